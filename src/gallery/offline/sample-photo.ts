/*
 * Draws a small picture on a canvas, encodes it as JPEG and stores it under a new id. The group
 * ties it to the record it belongs to, so callers must use the same group there.
 */
import { firstValueFrom } from 'rxjs';
import type { LocalFiles } from '@app/core/local/local-files';
import { Velmor } from '@app/core/velmor';

/** Puts a drawn picture among the files of a package, as if the user had taken it. */
export async function addSamplePhoto(files: LocalFiles, group: string): Promise<void> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 320, height: 240 });
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#b9b3a8';
  context.fillRect(0, 0, 320, 240);
  context.strokeStyle = '#4a443c';
  context.lineWidth = 4;
  context.stroke(new Path2D('M20 200 L90 130 L130 150 L210 70 L300 40'));
  // toBlob answers through a callback, and with null when it cannot encode the picture.
  const photo = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg'));

  const id = Velmor.uuid();
  // Writes the content before the record, so that no record is stored for a file that failed to be
  // written.
  await firstValueFrom(files.writeFile(id, photo!));
  const name = `${id}.jpg`;
  const creationTime = new Date().toISOString();
  await firstValueFrom(files.addOrUpdate({ id, uniqueId: id, group, name, type: 'image/jpeg', creationTime }));
}

/*
 * Plays through an app that ends behind the camera: one `PhotoService` asks for a photo and gets
 * no answer, then a second one receives it. The stored `awaited_photo` entry is what links the two
 * runs.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Subject } from 'rxjs';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { LocalFiles } from '@app/core/local/local-files';
import { PageModals } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { AttachmentSources } from '../files/attachment-sources';
import { PhotoService } from './photo.service';

/**
 * Hoisted because the mock factory below runs before ordinary constants exist. `take` never
 * settles, so the awaited entry is not deleted.
 */
const camera = vi.hoisted(() => ({
  take: vi.fn(() => new Promise(() => undefined)),
  give: (_photo?: Promise<Blob>): void => undefined,
}));
vi.mock('@app/platform/camera/device-camera', () => ({
  DeviceCamera: class {
    isReady = true;
    take = camera.take;
    /**
     * Each new service replaces `give`, so after the restart it leads to the second one.
     */
    onRestored = (tell: typeof camera.give) => void (camera.give = tell);
  },
}));
vi.mock('@app/platform/camera/redraw-picture', () => ({ redrawPicture: async (photo: Blob) => photo }));
// With `isReady` true, this lets `prepareBrowser` pass without a dialog.
vi.stubGlobal('GALLERY', false);

new VelmorEvent();

it('a photo for which the phone has ended the app reaches its record', async () => {
  Velmor.config = new AppConfig();
  const changes = new Subject<{ group: string }>();
  const run = () =>
    TestBed.resetTestingModule()
      .configureTestingModule({
        providers: [
          { provide: AttachmentSources, useValue: { changes } },
          { provide: Dialogs, useValue: {} },
          { provide: PageModals, useValue: {} },
        ],
      })
      .inject(PhotoService);
  const files = new LocalFiles(null, '', 'taken_up');
  const record = { group: 'problem', remark: '1#楼' };
  run().getPhoto({ table: files.table, record }, PhotoSource.Camera).subscribe();
  // The entry is written before the camera is called, so the restart can follow now.
  await expect.poll(() => camera.take.mock.calls.length).toBe(1);

  const restarted = run();
  // Subscribed before the photo arrives, since a Subject repeats nothing.
  const told = firstValueFrom(changes);
  camera.give(Promise.resolve(new Blob(['photo'], { type: 'image/jpeg' })));
  // `finish` stores the record and sets `returned` before it tells of the change.
  expect(await told).toMatchObject({ group: 'problem' });
  expect(await firstValueFrom(files.findAll())).toMatchObject([{ ...record, id: restarted.returned }]);
});

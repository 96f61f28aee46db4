import { Tables } from '@app/core/local/storage/tables';
import { fileAt } from './file-at';

/** Saves a marked photo beside the unmarked one, under its name with an "m" before it, and yields the new address. */
export async function saveMarked(address: string, picture: Blob): Promise<string> {
  const { files } = Tables.app;
  const photo = await fileAt(address);
  if (!photo) throw new Error('照片不在本机，无法保存');
  let name = `m${photo.name}`;
  while (files.find(`file/${name}`)) name = `m${name}`;
  await files.write(`file/${name}`, picture);
  return files.url(`file/${name}`);
}

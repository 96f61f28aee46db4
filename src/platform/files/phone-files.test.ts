// @vitest-environment jsdom
import { PhoneFiles, type ShellFilesystem } from './phone-files';

it('leaves the storage as it was when a file finds no room', async () => {
  const disk = new Map<string, number>();
  const grow = async ({ path, data }: { path: string; data: string }) => {
    // The piece is counted before the check, so a failed write leaves its beginning on the disk,
    // which the code under test has to clear away.
    disk.set(path, (disk.get(path) ?? 0) + data.length);
    if ([...disk.values()].reduce((sum, size) => sum + size) > 2_000_000) throw new Error('disk full');
  };
  const shell = {
    getUri: async () => ({ uri: 'disk:' }),
    readdir: async () => ({ files: [] }),
    writeFile: grow,
    appendFile: grow,
    deleteFile: async ({ path }: { path: string }) => void disk.delete(path),
    rename: async ({ from, to }: { from: string; to: string }) => {
      disk.set(to, disk.get(from)!);
      disk.delete(from);
    },
  };
  const files = new PhoneFiles(shell as unknown as ShellFilesystem);
  // A piece of 1,048,576 bytes becomes 1,398,104 base64 characters, so the first fits and the
  // second exceeds the 2,000,000.
  await expect(files.write('file/video', new Blob(['x'.repeat(3_000_000)]))).rejects.toThrow('disk full');
  await files.write('data/records.bin', new Blob(['[]']));
  // Neither the unfinished video nor a temporary name may remain.
  expect([...disk.keys()]).toEqual(['data/records.bin']);
});

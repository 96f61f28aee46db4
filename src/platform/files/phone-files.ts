import { Capacitor } from '@capacitor/core';
import { Directory, Filesystem, type FilesystemPlugin } from '@capacitor/filesystem';
import type { AppFile, AppFiles } from './app-files';
import { toDataUrl } from './data-url';
import { PathMap } from './path-map';

/** How much of a file crosses the bridge to the shell at once, in bytes. */
const PIECE = 1 << 20;

/** An unfinished file, and a finished one that is about to take the place of the old. */
const PART = '.part';
const NEXT = '.next';

const directory = Directory.Data;

export type ShellFilesystem = Pick<
  FilesystemPlugin,
  'appendFile' | 'deleteFile' | 'getUri' | 'mkdir' | 'readdir' | 'rename' | 'writeFile'
>;

/**
 * Files in the phone's shell. Its `rename` may remove the old file before it moves the new one; a finished file
 * therefore keeps a name of its own until it is in place, and a start after a crash puts it there.
 */
export class PhoneFiles implements AppFiles {
  private opening?: Promise<void>;
  private root = '';
  private readonly sizes = new PathMap<number>();
  private readonly writes = new Map<string, Promise<void>>();

  constructor(
    private readonly filesystem: ShellFilesystem = Filesystem,
    private readonly fetchFile = (url: string) => fetch(url, { cache: 'no-store' }),
  ) {}

  async list(name: string): Promise<AppFile[]> {
    await this.open();
    return [...this.sizes]
      .filter(([path]) => path.startsWith(`${name}/`))
      .map(([path, size]) => ({ name: path.slice(name.length + 1), size, url: this.url(path) }));
  }

  async read(path: string): Promise<Blob | undefined> {
    await this.open();
    if (!this.sizes.has(path)) return undefined;
    const response = await this.fetchFile(this.url(path));
    if (!response.ok) throw new Error(`cannot read ${path}: ${response.status}`);
    return response.blob();
  }

  /** Writes of one file wait for each other. */
  write(path: string, content: Blob): Promise<void> {
    const before = this.writes.get(path) ?? Promise.resolve();
    const write = before.catch(() => undefined).then(() => this.writeNow(path, content));
    this.writes.set(path, write);
    const forget = () => this.writes.get(path) === write && this.writes.delete(path);
    write.then(forget, forget);
    return write;
  }

  async move(path: string, target: string): Promise<void> {
    await this.open();
    await this.rename(path, target);
    this.sizes.set(target, this.sizes.get(path)!);
    this.sizes.delete(path);
  }

  async remove(path: string): Promise<void> {
    await this.open();
    if (!this.sizes.has(path)) return;
    await this.filesystem.deleteFile({ path, directory });
    this.sizes.delete(path);
  }

  url(path: string): string {
    return Capacitor.convertFileSrc(`${this.root}/${path.split('/').map(encodeURIComponent).join('/')}`);
  }

  find(path: string): string | undefined {
    return this.sizes.find(path);
  }

  private async writeNow(path: string, content: Blob): Promise<void> {
    await this.open();
    const part = { path: path + PART, directory };
    try {
      for (let start = 0; start === 0 || start < content.size; start += PIECE) {
        const url = await toDataUrl(content.slice(start, start + PIECE));
        const piece = { ...part, data: url.slice(url.indexOf(',') + 1) };
        await (start ? this.filesystem.appendFile(piece) : this.filesystem.writeFile(piece));
      }
    } catch (error) {
      // When the storage is full, a long video's beginning would leave no room for the next record.
      await this.filesystem.deleteFile(part).catch(() => undefined);
      throw error;
    }
    await this.rename(path + PART, path + NEXT);
    await this.rename(path + NEXT, path);
    this.sizes.set(path, content.size);
  }

  private open(): Promise<void> {
    this.opening ??= this.openNow().catch((error) => {
      this.opening = undefined;
      throw error;
    });
    return this.opening;
  }

  private async openNow(): Promise<void> {
    const { uri } = await this.filesystem.getUri({ path: '', directory });
    this.root = uri.replace(/\/$/, '');
    for (const name of ['data', 'file']) await this.openDirectory(name);
  }

  private async openDirectory(name: string): Promise<void> {
    const list = () => this.filesystem.readdir({ path: name, directory });
    const { files } = await list().catch(async () => {
      await this.filesystem.mkdir({ path: name, directory, recursive: true });
      return list();
    });
    const sizes = new Map(files.map((file) => [`${name}/${file.name}`, file.size]));
    for (const [path, size] of sizes) {
      if (path.endsWith(PART)) await this.filesystem.deleteFile({ path, directory });
      else if (path.endsWith(NEXT)) {
        await this.rename(path, path.slice(0, -NEXT.length));
        this.sizes.set(path.slice(0, -NEXT.length), size);
      } else if (!sizes.has(path + NEXT)) this.sizes.set(path, size);
    }
  }

  private rename(from: string, to: string): Promise<void> {
    return this.filesystem.rename({ from, to, directory, toDirectory: directory });
  }
}

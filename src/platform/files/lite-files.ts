/*
 * Keeps each file as a data URL under its path in the given `Storage`, so one string serves as
 * both content and address. There is no index: `list` and `find` go through the keys on each call.
 */
import type { AppFile, AppFiles } from './app-files';
import { fromDataUrl, toDataUrl } from './data-url';

/** Files in the key-value storage, for a browser that has nothing better. */
export class LiteFiles implements AppFiles {
  readonly isLite = true;

  constructor(private readonly storage: Storage) {}

  async list(directory: string): Promise<AppFile[]> {
    return Object.keys(this.storage)
      .filter((path) => path.startsWith(`${directory}/`))
      .map((path) => ({
        name: path.slice(directory.length + 1),
        size: this.storage.getItem(path)!.length,
        url: this.url(path),
      }));
  }

  async read(path: string): Promise<Blob | undefined> {
    const url = this.storage.getItem(path);
    return url === null ? undefined : fromDataUrl(url);
  }

  async write(path: string, content: Blob): Promise<void> {
    // Encoding comes first, and `setItem` throws without touching the old value when there is no
    // room.
    this.storage.setItem(path, await toDataUrl(content));
  }

  async move(path: string, target: string): Promise<void> {
    // Both copies exist for a moment; if the second does not fit, this throws before the first is
    // removed.
    this.storage.setItem(target, this.url(path));
    this.storage.removeItem(path);
  }

  async remove(path: string): Promise<void> {
    this.storage.removeItem(path);
  }

  url(path: string): string {
    return this.storage.getItem(path) ?? '';
  }

  find(path: string): string | undefined {
    return Object.keys(this.storage).find((name) => name === path || name.startsWith(`${path}.`));
  }
}

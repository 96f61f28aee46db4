import { Capacitor } from '@capacitor/core';
import { BrowserFiles } from './browser-files';
import { LiteFiles } from './lite-files';
import { PhoneFiles } from './phone-files';

export interface AppFile {
  name: string;
  size: number;
  /** An address that the web view can show. */
  url: string;
}

/** The app's own files, in its directories "data" and "file". A path is the directory, "/" and the file's name. */
export interface AppFiles {
  /** There is only the key-value storage, which holds a few megabytes. */
  readonly isLite?: boolean;
  list(directory: string): Promise<AppFile[]>;
  /** Yields nothing when there is no such file, and fails when there is one that cannot be read. */
  read(path: string): Promise<Blob | undefined>;
  /** Replaces the file whole or not at all. */
  write(path: string, content: Blob): Promise<void>;
  move(path: string, target: string): Promise<void>;
  remove(path: string): Promise<void>;
  /** The address at which the web view shows a file; known, like its path, once another operation has finished. */
  url(path: string): string;
  /** The path of a file that is named without its extension. */
  find(path: string): string | undefined;
}

export function openAppFiles(): AppFiles {
  if (Capacitor.isNativePlatform()) return new PhoneFiles();
  return typeof indexedDB === 'undefined' ? new LiteFiles(localStorage) : new BrowserFiles();
}

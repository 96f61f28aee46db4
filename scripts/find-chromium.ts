import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The browser for the tests: the one that CHROMIUM names, else the first on the PATH. */
export function findChromium(): string | undefined {
  return process.env.CHROMIUM || onPath(NAMES);
}

/** Chromium without its windows takes a third less time, but cannot print. */
export function findHeadlessShell(): string | undefined {
  return process.env.CHROMIUM || onPath(['chromium-headless-shell']);
}

function onPath(names: string[]): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find(existsSync);
}

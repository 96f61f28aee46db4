import { utf8ToBytes } from '@noble/hashes/utils.js';
import { openAppFiles, type AppFiles } from '@app/platform/app-files';
import { hashStr } from '../hash-str';
import { Table } from './table';

/** The longest file name that every phone takes, less what a file's working names add, in bytes. */
const NAME_LENGTH = 200;

/** All open tables of the app. */
export class Tables {
  private static instance?: Tables;
  private readonly open = new Map<string, { table: Table; until: number }>();
  private cleared: Promise<unknown> = Promise.resolve();

  constructor(readonly files: AppFiles) {}

  /** The one that the app's stores share. */
  static get app(): Tables {
    return (Tables.instance ??= new Tables(openAppFiles()));
  }

  get(key: string, lifetime: number): Table {
    const now = Date.now();
    const table = this.open.get(key)?.table ?? new Table(this.files, `data/${fileName(key)}`, this.cleared);
    this.open.set(key, { table, until: now + lifetime });
    for (const [other, { table, until }] of this.open) if (until < now && table.isSaved) this.open.delete(other);
    return table;
  }

  /** Resolves when everything that the tables have been asked for is done and written; fails when it can't be. */
  async settled(): Promise<void> {
    const ends = await Promise.allSettled([...this.open.values()].map(({ table }) => table.settled()));
    for (const end of ends) if (end.status === 'rejected') throw end.reason;
  }

  /** Empties the app's directories; whoever asks for a table meanwhile waits. */
  clear(): Promise<void> {
    const settled = this.settled().catch(() => undefined);
    this.open.clear();
    const cleared = this.cleared.then(async () => {
      await settled;
      for (const directory of ['data', 'file'])
        for (const { name } of await this.files.list(directory)) await this.files.remove(`${directory}/${name}`);
    });
    this.cleared = cleared.catch(() => undefined);
    return cleared;
  }
}

/** The table key with ".bin"; an address as key loses what a file name cannot hold. */
function fileName(key: string): string {
  const name = key.replace(/[%/?#\\]/g, encodeURIComponent);
  return `${utf8ToBytes(name).length > NAME_LENGTH ? hashStr(name) : name}.bin`;
}

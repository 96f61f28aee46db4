import { openAppFiles, type AppFiles } from '@app/platform/files/app-files';
import { fileName } from './file-name';
import { Table } from './table';

/** Goes last in a wipe: should that break off, the phone still knows whose the rest is. */
const SETTINGS = 'data/settings.bin';

/** All open tables of the app. */
export class Tables {
  private static instance?: Tables;
  private readonly open = new Map<string, { table: Table; until: number }>();
  private cleared: Promise<unknown> = Promise.resolve();
  /** How often everything has been wiped: what was read before is void. */
  wipes = 0;

  constructor(readonly files: AppFiles) {}

  /** The one that the app's stores share. */
  static get app(): Tables {
    return (Tables.instance ??= new Tables(openAppFiles()));
  }

  get(key: string, lifetime: number): Table {
    const now = Date.now();
    const table = this.open.get(key)?.table ?? new Table(this.files, `data/${fileName(key)}.bin`, this.cleared);
    this.open.set(key, { table, until: now + lifetime });
    for (const [other, { table, until }] of this.open) if (until < now && table.isSaved) this.open.delete(other);
    return table;
  }

  /** Resolves when everything that the tables have been asked for is done and written; fails when it can't be. */
  async settled(): Promise<void> {
    const ends = await Promise.allSettled([...this.open.values()].map(({ table }) => table.settled()));
    for (const end of ends) if (end.status === 'rejected') throw end.reason;
  }

  /** The paths of the files that were set aside as damaged when they were read: of these tables, or of any. */
  async damaged(keys?: string[]): Promise<string[]> {
    await this.cleared;
    const names = (await this.files.list('data')).map(({ name }) => name).filter((name) => name.endsWith('.damaged'));
    const isMeant = (name: string) => !keys || keys.some((key) => name.startsWith(`${fileName(key)}.`));
    return names.filter(isMeant).map((name) => `data/${name}`);
  }

  /** Empties the app's directories; whoever asks for a table meanwhile waits. */
  clear(): Promise<void> {
    this.wipes++;
    const settled = this.settled().catch(() => undefined);
    this.open.clear();
    const cleared = this.cleared.then(async () => {
      await settled;
      for (const directory of ['data', 'file'])
        for (const { name } of await this.files.list(directory))
          if (`${directory}/${name}` !== SETTINGS) await this.files.remove(`${directory}/${name}`);
      await this.files.remove(SETTINGS);
    });
    this.cleared = cleared.catch(() => undefined);
    return cleared;
  }
}

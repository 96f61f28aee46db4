import type { AppFiles } from '@app/platform/files/app-files';
import { Velmor } from '../../velmor';
import { copyRecord } from './copy-record';
import { TableText, type Rows } from './table-text';
import { decodeUtf8 } from './utf8';

/**
 * The records of one table key, in memory and in their file; every store that opens the key shares it. Reads and
 * changes take their turns in the order in which they were asked for. The rows inside are never edited, only
 * replaced: what comes in or goes out is a copy. A change that cannot be written is taken back.
 */
export class Table {
  /** Missing until the file has been read. */
  private rows?: Rows;
  /** What the file holds. */
  private written?: Rows;
  private readonly text = new TableText();
  /** How often the rows have gone back to what the file holds. */
  private setbacks = 0;
  private writing: Promise<void> = Promise.resolve();
  private waiting?: Promise<void>;
  private running = 0;

  constructor(
    private readonly files: AppFiles,
    private readonly path: string,
    private turn: Promise<unknown>,
  ) {}

  /** Whether the file tells all that memory knows. */
  get isSaved(): boolean {
    return !this.running && this.rows === this.written;
  }

  read<T>(look: (rows: Rows) => T): Promise<T> {
    return this.inTurn(async () => look(await this.load()));
  }

  /** Yields what the edit found out once its rows are in the file. */
  async change<T>(edit: (rows: Rows) => { rows: Rows; result: T }): Promise<T> {
    const { result, saved } = await this.inTurn(async () => {
      const { rows, result } = edit(this.rows ?? (await this.load()));
      this.rows = rows;
      return { result, saved: this.save() };
    });
    await saved;
    return result;
  }

  async replace(records: Rows): Promise<void> {
    const rows = records.map(copyRecord);
    const { saved } = await this.inTurn(async () => {
      this.rows = rows;
      return { saved: this.save() };
    });
    await saved;
  }

  /** Resolves when everything asked for so far has been done, and fails when some of it could not be written. */
  async settled(): Promise<void> {
    await this.turn;
    await (this.waiting ?? this.writing);
  }

  private async inTurn<T>(work: () => Promise<T>): Promise<T> {
    this.running++;
    const result = this.turn.then(work);
    this.turn = result.catch(() => undefined);
    try {
      return await result;
    } finally {
      this.running--;
    }
  }

  private async load(): Promise<Rows> {
    this.rows ??= this.written = await this.readFile();
    return this.rows;
  }

  private async readFile(): Promise<Rows> {
    const content = await this.files.read(this.path);
    if (!content) return [];
    try {
      const rows = JSON.parse(decodeUtf8(new Uint8Array(await content.arrayBuffer())));
      if (Array.isArray(rows)) return rows;
      throw new Error(`${this.path} holds no list`);
    } catch (error) {
      Velmor.events.emit('error:file', (error as Error).message);
      await this.files.move(this.path, `${this.path}.${Date.now()}.damaged`);
      return [];
    }
  }

  /** Changes that come while a write is under way share the next one. They build on it, and so fail with it. */
  private save(): Promise<void> {
    const { setbacks } = this;
    this.waiting ??= this.writing
      .catch((error) => {
        if (setbacks !== this.setbacks) throw error;
      })
      .then(() => {
        this.waiting = undefined;
        return (this.writing = this.writeFile());
      });
    return this.waiting;
  }

  private async writeFile(): Promise<void> {
    const rows = this.rows!;
    if (rows === this.written) return;
    try {
      const content = await this.text.of(rows, this.written);
      if (content) await this.files.write(this.path, content);
      this.written = rows;
    } catch (error) {
      this.rows = this.written;
      this.waiting = undefined;
      this.setbacks++;
      throw error;
    }
  }
}

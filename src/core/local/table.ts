import type { AppFiles } from '@app/platform/app-files';
import { Velmor } from '../velmor';
import { copyRecord } from './copy-record';
import { decodeUtf8 } from './utf8';

export type Rows = readonly any[];

interface Slice {
  rows: Rows;
  content: Blob;
}

/** How long a write may keep the app from answering the user, in milliseconds, and after how many rows it looks. */
const SLICE_TIME = 8;
const SLICE_ROWS = 200;

/**
 * The records of one table key, in memory and in their file; every store that opens the key shares it. Reads and
 * changes take their turns in the order in which they were asked for. The rows inside are never edited, only
 * replaced: what comes in or goes out is a copy.
 */
export class Table {
  /** Missing until the file has been read. */
  private rows?: Rows;
  /** What the file holds. */
  private written?: Rows;
  /** The written rows in portions, so that a change writes anew only what it touches. */
  private slices: Slice[] = [];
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
      const { rows, result } = edit(await this.load());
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

  /** Changes that come while a write is under way share the next one. */
  private save(): Promise<void> {
    this.waiting ??= this.writing
      .catch(() => undefined)
      .then(() => {
        this.waiting = undefined;
        return (this.writing = this.writeFile());
      });
    return this.waiting;
  }

  private async writeFile(): Promise<void> {
    const rows = this.rows!;
    const before = this.written;
    if (rows === before) return;

    let isChanged = rows.length !== before?.length;
    const slices: Slice[] = [];
    let pauseAt = performance.now() + SLICE_TIME;
    for (let start = 0; start < rows.length; start += SLICE_ROWS) {
      const slice = rows.slice(start, start + SLICE_ROWS);
      const known = this.slices[slices.length];
      if (known?.rows.length === slice.length && slice.every((row, index) => row === known.rows[index])) {
        slices.push(known);
        continue;
      }
      const text = JSON.stringify(slice).slice(1, -1);
      isChanged ||= text !== JSON.stringify(before!.slice(start, start + SLICE_ROWS)).slice(1, -1);
      slices.push({ rows: slice, content: new Blob([start ? ',' : '', text]) });
      if (performance.now() > pauseAt) {
        await new Promise((resolve) => setTimeout(resolve));
        pauseAt = performance.now() + SLICE_TIME;
      }
    }
    if (isChanged) await this.files.write(this.path, new Blob(['[', ...slices.map(({ content }) => content), ']']));
    this.slices = slices;
    this.written = rows;
  }
}

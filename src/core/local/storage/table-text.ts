export type Rows = readonly any[];

/** Neighbouring rows with their JSON, without the brackets. */
interface Slice {
  rows: Rows;
  content: Blob;
}

/** How long the work may keep the app from answering the user, in milliseconds. */
const WORK_TIME = 5;
/** From how many characters on a slice may end, and at how many it does. A large row is a slice of its own. */
const SHORT = 32_000;
const LONG = 64_000;

/**
 * The content of a table file, kept in slices: a change serialises only the slices that it touches, wherever the others
 * have moved. Rows are known by their identity, so they must never be edited.
 */
export class TableText {
  /** By their first row. */
  private slices = new Map<unknown, Slice>();
  private pauseAt = 0;

  /** Nothing when the rows say what those before did. */
  async of(rows: Rows, before?: Rows): Promise<Blob | undefined> {
    // A large row is serialised in one go: the tap that changed it is answered first.
    const hasLargeRow = [...this.slices.values()].some(({ rows, content }) => rows.length === 1 && content.size > LONG);
    this.pauseAt = hasLargeRow ? 0 : performance.now() + WORK_TIME;
    await this.pause();
    if (before && (await this.areEqual(rows, before))) return undefined;

    const slices: Slice[] = [];
    for (let start = 0; start < rows.length; start += slices.at(-1)!.rows.length) {
      slices.push(this.known(rows, start) ?? (await this.cut(rows, start)));
    }
    this.slices = new Map(slices.map((slice) => [slice.rows[0], slice]));
    return new Blob(['[', ...slices.flatMap(({ content }, index) => (index ? [',', content] : [content])), ']']);
  }

  private async areEqual(rows: Rows, before: Rows): Promise<boolean> {
    if (rows.length !== before.length) return false;
    for (const [index, row] of rows.entries()) {
      if (row === before[index]) continue;
      if (!isSame(row, before[index])) return false;
      await this.pause();
    }
    return true;
  }

  /** The short slice at the end is cut anew, or each added row would make one of its own. */
  private known(rows: Rows, start: number): Slice | undefined {
    const slice = this.slices.get(rows[start]);
    const isKept = slice && slice.content.size >= SHORT && start + slice.rows.length <= rows.length;
    return isKept && slice.rows.every((row, index) => row === rows[start + index]) ? slice : undefined;
  }

  private async cut(rows: Rows, start: number): Promise<Slice> {
    const texts: string[] = [];
    let end = start;
    for (let length = 0; end < rows.length; end++) {
      if (length >= SHORT && this.slices.has(rows[end])) break;
      // A slice whose rows have grown goes on to its old end: cut short, it would move those of all behind it.
      const isNearEnd = () => rows.slice(end, end + texts.length / 4).some((row) => this.slices.has(row));
      if (length >= LONG && !isNearEnd()) break;
      texts.push(JSON.stringify(rows[end]) ?? 'null');
      length += texts.at(-1)!.length;
    }
    await this.pause();
    const content = new Blob([new TextEncoder().encode(texts.join())]);
    await this.pause();
    return { rows: rows.slice(start, end), content };
  }

  /** When it is time for one. A hidden page has no user to answer, and its timers crawl. */
  private async pause(): Promise<void> {
    if (performance.now() < this.pauseAt || globalThis.document?.hidden) return;
    await new Promise((resolve) => setTimeout(resolve));
    this.pauseAt = performance.now() + WORK_TIME;
  }
}

/** Compares what JSON keeps of two values, and ends at the first difference: a large row takes long to serialise. */
export function isSame(one: any, other: any): boolean {
  if (!one || !other || typeof one !== 'object' || typeof other !== 'object') return Object.is(one, other);
  if (Array.isArray(one) !== Array.isArray(other) || one.length !== other.length) return false;
  for (const key in one) if (!isSame(one[key], other[key])) return false;
  for (const key in other) if (one[key] === undefined && other[key] !== undefined) return false;
  return true;
}

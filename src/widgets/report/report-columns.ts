import { textTail } from '../display/text-tail';

/** A column of a report table. Its functions are asked as a row comes near, not with each change of the page. */
export interface ReportColumn<Row> {
  title: string;
  /** What a cell reads. */
  text?: (row: Row, index: number) => string | number | null | undefined;
  /** What `text` is the end of. Its beginning follows where the texts of several things on a page are alike. */
  fullText?: (row: Row) => string | null | undefined;
  /** Instead of a text: the name of one of the host's `<ng-template reportCell="…" let-row>`. */
  cell?: string;
  /** Likewise, instead of the title. */
  head?: string;
  /** In pixels. A table that is narrower than the screen stretches its columns. */
  width?: number;
  isLeftAligned?: boolean;
  /** Over how many rows a cell reaches; 0 in the rows that a cell above covers. */
  rowspan?: (row: Row) => number;
  /** Shows the cell in red. */
  warns?: (row: Row) => boolean;
  /** Makes the cell a link. */
  tap?: (row: Row) => void;
  /** Where only some cells are links. */
  canTap?: (row: Row) => boolean;
}

/** A head over several columns, or over further groups. */
export interface ColumnGroup<Row> {
  title: string;
  columns: ReportColumns<Row>;
}

export type ReportColumns<Row> = readonly (ReportColumn<Row> | ColumnGroup<Row>)[];

export interface Head {
  title: string;
  template?: string;
  colspan: number;
  rowspan: number;
  /** Where it stays while the table scrolls sideways; only over frozen columns. */
  left?: number;
}

export interface PlacedColumn<Row> extends ReportColumn<Row> {
  width: number;
  left?: number;
}

export interface TableLayout<Row> {
  /** The rows of the table's head. */
  heads: Head[][];
  columns: PlacedColumn<Row>[];
  width: number;
}

const USUAL_WIDTH = 88;

/** What a column says of names that are longer than its cells, which show their ends. */
export const endOf = <Row>(nameOf: (row: Row) => string | null | undefined, width: number, dots = '..') => ({
  text: (row: Row) => dots + textTail(nameOf(row) ?? '', width),
  fullText: nameOf,
});

/** Places the columns, of which the first `frozen` stay in sight. A group without columns is left out. */
export function tableLayout<Row>(entries: ReportColumns<Row>, frozen: number): TableLayout<Row> {
  const heads = Array.from({ length: depthOf(entries) }, (): Head[] => []);
  const columns: PlacedColumn<Row>[] = [];
  let width = 0;

  const place = (entry: ReportColumns<Row>[number], level: number) => {
    const first = columns.length;
    const start = width;
    if ('columns' in entry) for (const inner of entry.columns) place(inner, level + 1);
    else {
      columns.push({ ...entry, width: entry.width ?? USUAL_WIDTH, left: first < frozen ? start : undefined });
      width += columns[first].width;
    }
    heads[level]?.push({
      title: entry.title,
      template: 'columns' in entry ? undefined : entry.head,
      colspan: columns.length - first,
      rowspan: 'columns' in entry ? 1 : heads.length - level,
      left: columns.length <= frozen ? start : undefined,
    });
  };
  for (const entry of entries) place(entry, 0);

  return { heads: heads.map((row) => row.filter(({ colspan }) => colspan)), columns, width };
}

/** Of a beginning that is short enough for one line. */
const SHORT = 4;

/**
 * For each row whose text stands for something else in another row: the beginning that the text lacks, as far as it
 * takes to tell them apart.
 */
export function beginnings<Row>({ text, fullText }: ReportColumn<Row>, rows: readonly Row[]): (string | undefined)[] {
  if (!fullText) return [];
  const cells = rows.map((row, index) => ({ end: String(text?.(row, index) ?? ''), full: fullText(row) ?? '' }));
  const meanings = new Map<string, Set<string>>();
  for (const { end, full } of cells) meanings.set(end, (meanings.get(end) ?? new Set()).add(full));
  return cells.map(({ end, full }) => {
    const others = [...meanings.get(end)!].filter((other) => other !== full);
    if (!others.length) return undefined;
    const differsAt = others.map((other) => [...full].findIndex((character, index) => character !== other[index]));
    const lacking = full.length - end.replace(/^\.+/, '').length;
    return full.slice(0, Math.min(lacking, Math.max(SHORT, ...differsAt.map((index) => index + 1))));
  });
}

function depthOf<Row>(entries: ReportColumns<Row>): number {
  const depths = entries.map((entry) => {
    if (!('columns' in entry)) return 1;
    const below = depthOf(entry.columns);
    return below && below + 1;
  });
  return Math.max(0, ...depths);
}

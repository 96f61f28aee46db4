/** One level of a target's name in a table. With a span of 0 it lies under a neighbour and is not drawn. */
export interface NameCell {
  name: string;
  colspan: number;
  rowspan: number;
}

export interface NameCells {
  /** The number of name columns, at least 1. */
  levels: number;
  /** For each name a cell in every column. */
  rows: NameCell[][];
}

export const isDrawn = ({ colspan, rowspan }: NameCell) => colspan > 0 && rowspan > 0;

/** Lays out names whose levels are joined by ">": equal texts merge downwards, whatever their parents, then sideways. */
export function nameCells(names: string[], leastLevels = 1): NameCells {
  const split = names.map((name) => name.split('>'));
  const levels = Math.max(leastLevels, ...split.map(({ length }) => length));
  const rows = split.map((parts) =>
    Array.from({ length: levels }, (_, level) => ({ name: parts[level] ?? '', colspan: 1, rowspan: 1 })),
  );
  for (let level = 0; level < levels; level++) {
    const column = rows.map((row) => row[level]);
    mergeRuns(column, 'rowspan', () => true);
  }
  for (const row of rows) mergeRuns(row, 'colspan', (head, cell) => head.rowspan === cell.rowspan);
  return { levels, rows };
}

function mergeRuns(cells: NameCell[], span: 'rowspan' | 'colspan', fits: (head: NameCell, cell: NameCell) => boolean) {
  let head: NameCell | undefined;
  for (const cell of cells) {
    if (cell.name && cell.name === head?.name && fits(head, cell)) {
      head[span]++;
      cell[span] = 0;
    } else head = cell;
  }
}

/** A row of a table that is a tree. One with `children`, however few, folds. */
export interface FoldRow {
  name: string;
  /** A second line. */
  note?: string;
  expand?: boolean;
  children?: this[];
  /** It folds without showing a triangle. */
  isUnmarked?: boolean;
}

/** The rows that are in sight, from top to bottom, each with its depth. */
export function unfolded<Row extends FoldRow>(rows: readonly Row[], depth = 0): [Row, number][] {
  return rows.flatMap((row): [Row, number][] => [
    [row, depth],
    ...(row.expand ? unfolded(row.children ?? [], depth + 1) : []),
  ]);
}

/** Opens or shuts the rows and all below them. */
export function setExpanded(rows: readonly FoldRow[], expand: boolean): void {
  for (const row of rows) {
    row.expand = expand;
    setExpanded(row.children ?? [], expand);
  }
}

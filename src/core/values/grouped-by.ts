/** The rows of each key, in the order in which the keys first appear. */
export function groupsByKey<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>();
  for (const row of rows) {
    const key = keyOf(row);
    if (!groups.get(key)?.push(row)) groups.set(key, [row]);
  }
  return groups;
}

/** The same groups without their keys. */
export function groupedBy<Row>(rows: readonly Row[], keyOf: (row: Row) => unknown): Row[][] {
  return [...groupsByKey(rows, keyOf).values()];
}

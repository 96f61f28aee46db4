/** Records by id, in the order in which they came. */
export class Table<Row extends { id?: unknown }> {
  private readonly rows = new Map<string, Row>();

  constructor(rows: Row[] = []) {
    this.put(rows);
  }

  all(test: (row: Row) => unknown = () => true): Row[] {
    return [...this.rows.values()].filter(test);
  }

  find(id: unknown): Row | undefined {
    return this.rows.get(String(id));
  }

  /** Adds rows, each in place of the one that has its id. */
  put(rows: Row[]): void {
    for (const row of rows) this.rows.set(String(row.id), row);
  }

  delete(ids: unknown[]): void {
    for (const id of ids) this.rows.delete(String(id));
  }
}

import { groupedBy } from '../src/core/values/grouped-by';

/** Records by id, in the order in which they came. */
export class Table<Row extends { id?: unknown }> {
  private readonly rows = new Map<string, Row>();
  /** For each field that `having` was asked for, the rows by its value. */
  private readonly indexes = new Map<keyof Row, Map<unknown, Row[]>>();

  constructor(rows: Row[] = []) {
    this.put(rows);
  }

  all(test: (row: Row) => unknown = () => true): Row[] {
    return [...this.rows.values()].filter(test);
  }

  find(id: unknown): Row | undefined {
    return this.rows.get(String(id));
  }

  /** Those with a value in a field that doesn't change while they are here. */
  having(field: keyof Row, value: unknown): Row[] {
    let index = this.indexes.get(field);
    if (!index) {
      index = new Map(groupedBy(this.all(), (row) => row[field]).map((rows) => [rows[0][field], rows]));
      this.indexes.set(field, index);
    }
    return [...(index.get(value) ?? [])];
  }

  /** Adds rows, each in place of the one that has its id. */
  put(rows: Row[]): void {
    this.indexes.clear();
    for (const row of rows) this.rows.set(String(row.id), row);
  }

  delete(ids: unknown[]): void {
    this.indexes.clear();
    for (const id of ids) this.rows.delete(String(id));
  }
}

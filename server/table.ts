import { groupsByKey } from '../src/core/values/grouped-by';

/** Records by id, in the order in which they came. */
export class Table<Row extends { id?: unknown }> {
  private readonly rows = new Map<string, Row>();
  /** Each is made when it is first asked for, and goes with the next change. */
  private readonly indexes = new Map<string, Map<unknown, Row[]>>();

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
    return this.indexed(String(field), (row) => row[field], value);
  }

  /** Likewise those whose value begins so, such as all that lies below a region. */
  beginning(field: keyof Row, start: string): Row[] {
    const { length } = start;
    return this.indexed(`${String(field)} ${length}`, (row) => String(row[field]).slice(0, length), start);
  }

  private indexed(name: string, keyOf: (row: Row) => unknown, key: unknown): Row[] {
    let index = this.indexes.get(name);
    if (!index) this.indexes.set(name, (index = groupsByKey(this.all(), keyOf)));
    return [...(index.get(key) ?? [])];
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

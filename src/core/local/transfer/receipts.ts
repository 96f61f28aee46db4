import { catchError, concatMap, forkJoin, map, of, tap, type Observable } from 'rxjs';
import { hashStr } from '../../values/hash-str';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';

/** That the server has taken a row, as it was then. */
interface Receipt {
  id: string;
  digest: string;
  /** The row went off, and no answer has come: the server may have it or not. */
  isOpen?: boolean;
  /** An earlier text of the row went off before: the server may have that one, also when it refuses this one. */
  hasEarlier?: boolean;
  /** The ids of what was ever sent of the row, where that can be deleted by itself. */
  sent?: string[];
  /** The same from an earlier build, with what was not finished and stayed here. */
  parts?: string[];
}

type Recorded = { id: RecordId | null };

export type RecordedTable<Row> = LocalTable<Row> & { partsOf?(row: Row): string[] };

/** Receipts that found no room on the phone, by table: they serve until the app ends. */
const unwritten = new Map<string, Map<string, Receipt>>();

/** What the server has taken of a table, in a table beside it. A row that is changed afterwards is a new one. */
export class Receipts<Row extends Recorded> {
  private readonly written: LocalTable<Receipt>;
  private readonly kept: Map<string, Receipt>;

  constructor(private readonly table: RecordedTable<Row>) {
    this.written = new LocalTable(`receipts-${table.table}`);
    this.kept = unwritten.get(table.table) ?? new Map();
    unwritten.set(table.table, this.kept);
  }

  /** Tells the rows that the server has as they are now, or those that went off without an answer. */
  noted(isOpen = false): Observable<(row: Row) => boolean> {
    return this.byId().pipe(
      map((receipts) => (row) => {
        const receipt = receipts.get(idText(row.id));
        // One that doesn't tell what was sent is renewed: the row goes once more.
        return !!receipt && !receipt.parts && !!receipt.isOpen === isOpen && receipt.digest === digestOf(row);
      }),
    );
  }

  /** Of the rows here of which the server has any state, or may have one. */
  ofRows(): Observable<Receipt[]> {
    return forkJoin([this.table.findAll(), this.byId()]).pipe(
      map(([rows, receipts]) => rows.flatMap(({ id }) => receipts.get(idText(id)) ?? [])),
    );
  }

  /**
   * Before rows go off, with what is `sent` of them. Those that `mustNotDouble` stay here where there is no room for that.
   */
  announce(rows: Row[], mustNotDouble = true, sent = rows): Observable<unknown> {
    const receipts = forkJoin([this.receiptsOf(rows, sent), this.byId()]).pipe(
      map(([receipts, earlier]) =>
        receipts.map((receipt) => {
          const before = earlier.get(receipt.id);
          const hasEarlier = !!before && (before.hasEarlier || before.digest !== receipt.digest);
          return { ...receipt, isOpen: true, hasEarlier };
        }),
      ),
    );
    if (!mustNotDouble) return receipts.pipe(concatMap((open) => this.note(open)));
    return receipts.pipe(
      concatMap((open) => this.write(open)),
      catchError(() => {
        throw NO_ROOM;
      }),
    );
  }

  accept(rows: Row[], sent = rows): Observable<unknown> {
    return this.receiptsOf(rows, sent).pipe(concatMap((receipts) => this.note(receipts)));
  }

  /** The server has refused the rows. Of their earlier texts it may have one all the same, which is none of these. */
  withdraw(rows: Row[]): Observable<unknown> {
    const ids = new Set(rows.map(({ id }) => idText(id)));
    const isRefused = ({ id, isOpen }: Receipt) => isOpen && ids.has(id);
    const earlier = [...this.kept.values()].filter(isRefused);
    for (const { id } of earlier) this.kept.delete(id);
    return this.written.removeAll(isRefused).pipe(
      map((removed) => [...removed, ...earlier].filter(({ hasEarlier }) => hasEarlier)),
      concatMap((left) => (left.length ? this.note(left.map((receipt) => ({ ...receipt, digest: '' }))) : of(null))),
    );
  }

  /** A receipt goes after its row, never before. Of a table that two businesses share, each sees only its own rows. */
  forgetGone(): Observable<unknown> {
    return this.table.local.findAll().pipe(
      map((rows) => new Set(rows.map(({ id }) => idText(id)))),
      concatMap((left) => {
        for (const id of this.kept.keys()) if (!left.has(id)) this.kept.delete(id);
        return this.written.removeAll(({ id }) => !left.has(id));
      }),
    );
  }

  private note(receipts: Receipt[]): Observable<unknown> {
    return this.write(receipts).pipe(
      catchError(() => {
        for (const receipt of receipts) this.kept.set(receipt.id, receipt);
        return of(null);
      }),
    );
  }

  private write(receipts: Receipt[]): Observable<unknown> {
    return this.written.append(receipts).pipe(tap(() => receipts.forEach(({ id }) => this.kept.delete(id))));
  }

  private receiptsOf(rows: Row[], sent: Row[]): Observable<Receipt[]> {
    const { table } = this;
    const receiptOf = (row: Row): Receipt => ({ id: idText(row.id), digest: digestOf(row) });
    if (!table.partsOf) return of(rows.map(receiptOf));
    const parts = new Map(sent.map((row) => [idText(row.id), table.partsOf!(row)]));
    return this.byId().pipe(
      map((earlier) =>
        rows.map(receiptOf).map((receipt) => {
          const known = [...(earlier.get(receipt.id)?.sent ?? []), ...(parts.get(receipt.id) ?? [])];
          return { ...receipt, sent: [...new Set(known)] };
        }),
      ),
    );
  }

  private byId(): Observable<Map<string, Receipt>> {
    const entry = (receipt: Receipt): [string, Receipt] => [receipt.id, receipt];
    return this.written.findAll().pipe(map((receipts) => new Map([...receipts.map(entry), ...this.kept])));
  }
}

export const NO_ROOM = { msg: '手机存储空间不足，请清理后再上传' };

const digestOf = (row: Recorded) => hashStr(JSON.stringify(row));

import { catchError, concatMap, map, of, type Observable } from 'rxjs';
import { hashStr } from '../../values/hash-str';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';

/** That the server has taken a row, as it was then. */
interface Receipt {
  id: string;
  digest: string;
  /** The row went off, and no answer has come: the server may have it or not. */
  isOpen?: boolean;
}

type Recorded = { id: RecordId | null };

/** Receipts that found no room on the phone, by table: they serve until the app ends. */
const unwritten = new Map<string, Map<string, Receipt>>();

/** What the server has taken of a table, in a table beside it. A row that is changed afterwards is a new one. */
export class Receipts<Row extends Recorded> {
  private readonly written: LocalTable<Receipt>;

  constructor(private readonly table: LocalTable<Row>) {
    this.written = new LocalTable(`receipts-${table.table}`);
  }

  /** Tells the rows that the server has as they are now, or those that went off without an answer. */
  noted(isOpen = false): Observable<(row: Row) => boolean> {
    return this.byId().pipe(
      map((receipts) => (row) => {
        const receipt = receipts.get(idText(row.id));
        return !!receipt && !!receipt.isOpen === isOpen && receipt.digest === receiptOf(row).digest;
      }),
    );
  }

  /** The ids of the rows of which the server has any state. */
  ids(): Observable<string[]> {
    return this.byId().pipe(map((receipts) => [...receipts.values()].flatMap(({ id, isOpen }) => (isOpen ? [] : id))));
  }

  /** Before rows go off that must not go twice. Fails without room: they then stay here. */
  announce(rows: Row[]): Observable<unknown> {
    return this.written.append(rows.map((row) => ({ ...receiptOf(row), isOpen: true }))).pipe(
      catchError(() => {
        throw NO_ROOM;
      }),
    );
  }

  accept(rows: Row[]): Observable<unknown> {
    const receipts = rows.map(receiptOf);
    return this.written.append(receipts).pipe(
      catchError(() => {
        const kept = unwritten.get(this.table.table) ?? new Map<string, Receipt>();
        for (const receipt of receipts) kept.set(receipt.id, receipt);
        unwritten.set(this.table.table, kept);
        return of(null);
      }),
    );
  }

  /** The server has refused the rows. */
  withdraw(rows: Row[]): Observable<unknown> {
    const ids = new Set(rows.map(({ id }) => idText(id)));
    return this.written.removeAll(({ id, isOpen }) => isOpen && ids.has(id));
  }

  /** A receipt goes after its row, never before. Of a table that two businesses share, each sees only its own rows. */
  forgetGone(): Observable<unknown> {
    return this.table.local.findAll().pipe(
      map((rows) => new Set(rows.map(({ id }) => idText(id)))),
      concatMap((left) => {
        for (const id of unwritten.get(this.table.table)?.keys() ?? [])
          if (!left.has(id)) unwritten.get(this.table.table)!.delete(id);
        return this.written.removeAll(({ id }) => !left.has(id));
      }),
    );
  }

  private byId(): Observable<Map<string, Receipt>> {
    return this.written
      .findAll()
      .pipe(
        map(
          (receipts) =>
            new Map([
              ...receipts.map((receipt): [string, Receipt] => [receipt.id, receipt]),
              ...(unwritten.get(this.table.table) ?? []),
            ]),
        ),
      );
  }
}

export const NO_ROOM = { msg: '手机存储空间不足，请清理后再上传' };

function receiptOf(row: Recorded): Receipt {
  return { id: idText(row.id), digest: hashStr(JSON.stringify(row)) };
}

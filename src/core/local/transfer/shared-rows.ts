import { concatMap, firstValueFrom, of, type Observable } from 'rxjs';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import { joinStates, type Dispute } from './join-states';
import { UploadQuestion } from './upload-question';

/** What the user has agreed to send over the work of others, until it has been sent. */
const agreed = new Set<string>();

/** Asks about every dispute once, before anything is sent. Each text names what differs, theirs and his. */
export function askAbout(disputes: string[]): void {
  const open = disputes.filter((text) => !agreed.has(text));
  if (!open.length) return;
  const yes = async () => open.forEach((text) => agreed.add(text));
  throw new UploadQuestion(`${open.join('；')}。再次上传将以您的为准`, { yes }, '再次上传');
}

/** After an upload: what others do from now on is asked about anew. */
export function forgetAgreements(): void {
  agreed.clear();
}

/**
 * Records that wait to take the place of the server's rows with their ids, which others may have changed meanwhile. The
 * records themselves stay as they were made; only what is sent is joined.
 */
export class SharedRows<Row extends { id: RecordId }> {
  /** The package's rows from which the records were begun; a download replaces them in the package. */
  private readonly begun: LocalTable<Row>;
  private states = new Map<string, { begun?: Row; theirs: Row }>();

  constructor(
    private readonly table: LocalTable<Row>,
    /** What is disputed, in the user's words, with both sides; nothing where he need not know. */
    private readonly tell: (dispute: Dispute, row: Row) => string | undefined,
    private readonly keyOf?: (row: any) => unknown,
  ) {
    this.begun = new LocalTable(`begun-${table.table}`);
  }

  /** Saves a record with the row from which it was begun. One that waits already goes on from its own. */
  save(record: Row, begun: Row): Observable<unknown> {
    return this.table.get(record.id).pipe(
      concatMap((waiting) => (waiting ? of(null) : this.begun.addOrUpdate(begun))),
      concatMap(() => this.table.addOrUpdate(record)),
    );
  }

  /** Before an upload, with the server's rows as they are now. Fails with a question where both sides differ. */
  async meet(theirs: Row[]): Promise<void> {
    const waiting = await firstValueFrom(this.table.findAll());
    const ids = new Set(waiting.map(({ id }) => idText(id)));
    await firstValueFrom(this.begun.removeAll(({ id }) => !ids.has(idText(id))));
    const begun = new Map((await firstValueFrom(this.begun.findAll())).map((row) => [idText(row.id), row]));
    this.states = new Map(theirs.map((row) => [idText(row.id), { begun: begun.get(idText(row.id)), theirs: row }]));
    askAbout(waiting.flatMap((row) => this.join(row).disputes.flatMap((dispute) => this.tell(dispute, row) ?? [])));
  }

  /** What is sent of a record. */
  joined(row: Row): Row {
    return this.join(row).row;
  }

  private join(row: Row): { row: Row; disputes: Dispute[] } {
    const state = this.states.get(idText(row.id));
    return state ? joinStates(state.begun, row, state.theirs, this.keyOf) : { row, disputes: [] };
  }
}

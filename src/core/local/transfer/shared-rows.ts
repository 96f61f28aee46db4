import { concatMap, defer, firstValueFrom, map, of, tap, toArray, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import { Velmor } from '../../velmor';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import { isSame, joinStates, type Dispute } from './join-states';
import { UploadQuestion } from './upload-question';

/** What the user has agreed to send over the work of others, until it has been sent. */
const agreed = new Set<string>();

/**
 * Asks about every dispute once, before anything is sent. Each text names what differs, theirs and his; where it doesn't,
 * `stateOf` tells what the user has agreed to.
 */
export function askAbout(disputes: string[], stateOf: (text: string) => unknown = () => ''): void {
  const keyOf = (text: string) => `${text} ${stateOf(text)}`;
  const open = disputes.filter((text) => !agreed.has(keyOf(text)));
  if (!open.length) return;
  const yes = async () => open.forEach((text) => agreed.add(keyOf(text)));
  throw new UploadQuestion(`${open.join('；')}。再次上传将以您的为准`, { yes }, '再次上传');
}

/** After an upload: what others do from now on is asked about anew. */
export function forgetAgreements(): void {
  agreed.clear();
}

export interface SharingRules<Row> {
  /** What a dispute is about, in the user's words; nothing where it only follows from another. */
  about: (dispute: Dispute, row: Row) => string | undefined;
  /** A disputed value as the user knows it. */
  words?: (value: any, field: string) => string | undefined;
  /** Tells the entries of a list apart: their ids when left out. */
  keyOf?: (entry: any) => unknown;
}

/**
 * Records that wait to take the place of the server's rows with their ids, which others may have changed meanwhile. The
 * records themselves stay as they were made; only what is sent is joined.
 */
export class SharedRows<Row extends { id: RecordId }> {
  /** The package's rows from which the records were begun; a download replaces them in the package. */
  private readonly begun: LocalTable<Row>;
  /** The records as they went off last, until the answer comes: where it is lost, the server may have them or not. */
  private readonly sent: LocalTable<Row>;
  private readonly states = new Map<string, { begun?: Row; theirs: Row }>();

  constructor(
    /** Of the business and its package. */
    name: string,
    private readonly rules: SharingRules<Row>,
  ) {
    this.begun = new LocalTable(`begun-${name}`);
    this.sent = new LocalTable(`sent-${name}`);
  }

  /** Before a record is saved, with the row from which it was begun. One that `waiting` yields goes on from its own. */
  begin(row: Row, waiting: Observable<unknown>): Observable<unknown> {
    return waiting.pipe(concatMap((isThere) => (isThere ? of(null) : this.begun.addOrUpdate(row))));
  }

  /** The ids of the records that were begun from a row of the server. */
  begunIds(): Observable<Set<string>> {
    return this.begun.findAll().pipe(map((rows) => new Set(rows.map(({ id }) => idText(id)))));
  }

  /** Before an upload: compares what waits with the server's rows as they are now, and asks where both sides differ. */
  async meet(waiting: Row[], theirs: Row[]): Promise<void> {
    const ids = new Set(waiting.map(({ id }) => idText(id)));
    const [begun, sent] = [await left(this.begun, ids), await left(this.sent, ids)];
    // Others have gone on from what has arrived, also where its answer was lost.
    const arrived = theirs.flatMap((row) => {
      const last = sent.get(idText(row.id));
      return last && this.isIn(row, last, begun.get(idText(row.id))) ? [last] : [];
    });
    for (const row of arrived) begun.set(idText(row.id), row);
    if (arrived.length) await noted(this.begun.append(arrived));
    this.states.clear();
    for (const row of theirs) this.states.set(idText(row.id), { begun: begun.get(idText(row.id)), theirs: row });
    askAbout(waiting.flatMap((row) => this.join(row).disputes.flatMap((dispute) => this.told(dispute, row))));
  }

  /** What is sent of a record. */
  joined(row: Row): Row {
    return this.join(row).row;
  }

  /** Sends records joined. Who changes one that was sent but still waits goes on from it as it is here. */
  send(rows: Row[], post: (rows: Row[]) => Observable<unknown>): Observable<unknown> {
    const joined = rows.map((row) => this.joined(row));
    const ids = new Set(rows.map(({ id }) => idText(id)));
    return defer(() => noted(this.sent.append(rows))).pipe(
      concatMap(() => post(joined)),
      tap(throwIfRefused),
      toArray(),
      concatMap(() => noted(this.begun.append(rows))),
      concatMap(() => noted(this.sent.removeAll(({ id }) => ids.has(idText(id))))),
    );
  }

  async clear(): Promise<void> {
    for (const table of [this.begun, this.sent]) await firstValueFrom(table.removeAll());
  }

  /** Whether the server's row has all that was changed in the one that was sent: joined once more, it stays as it is. */
  private isIn(theirs: Row, sent: Row, begun?: Row): boolean {
    const { row, disputes } = joinStates(begun, sent, theirs, this.rules.keyOf);
    const told = Object.entries(theirs).filter(([, value]) => value !== undefined);
    return !disputes.length && told.every(([field, value]) => isSame(row[field as keyof Row], value));
  }

  private told(dispute: Dispute, row: Row): string[] {
    const { about, words } = this.rules;
    const subject = about(dispute, row);
    const said = (value: unknown) => words?.(value, dispute.field) ?? String(value);
    return subject ? [`${subject}：他人为“${said(dispute.theirs)}”，您为“${said(dispute.mine)}”`] : [];
  }

  private join(row: Row): { row: Row; disputes: Dispute[] } {
    const state = this.states.get(idText(row.id));
    return state ? joinStates(state.begun, row, state.theirs, this.rules.keyOf) : { row, disputes: [] };
  }
}

/** A phone without room uploads all the same. */
const noted = (change: Observable<unknown>) => firstValueFrom(change).catch(Velmor.error());

/** The rows with these ids; the others go. */
async function left<Row extends { id: RecordId }>(table: LocalTable<Row>, ids: Set<string>): Promise<Map<string, Row>> {
  await noted(table.removeAll(({ id }) => !ids.has(idText(id))));
  return new Map((await firstValueFrom(table.findAll())).map((row) => [idText(row.id), row]));
}

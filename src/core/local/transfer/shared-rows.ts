import { catchError, concatMap, firstValueFrom, from, map, of, tap, toArray, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import { Velmor } from '../../velmor';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import { joinStates, type Dispute } from './join-states';
import { isRefusal } from './upload-outcome';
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

/** A record as it went off without an answer, each time: the server may have any of these states, or none. */
interface Unanswered<Row> {
  id: RecordId;
  states: Row[];
}

/**
 * Records that wait to take the place of the server's rows with their ids, which others may have changed meanwhile. The
 * records themselves stay as they were made; only what is sent is joined.
 */
export class SharedRows<Row extends { id: RecordId }> {
  /** The package's rows from which the records were begun; a download replaces them in the package. */
  private readonly begun: LocalTable<Row>;
  private readonly sent: LocalTable<Unanswered<Row>>;
  private readonly states = new Map<string, { begun?: Row; sent?: Row[]; theirs: Row }>();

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
    const anew = this.begun.addOrUpdate(row).pipe(concatMap(() => this.sent.delete(row.id)));
    return waiting.pipe(concatMap((isThere) => (isThere ? of(null) : anew)));
  }

  /** The ids of the records that were begun from a row of the server. */
  begunIds(): Observable<Set<string>> {
    return this.begun.findAll().pipe(map((rows) => new Set(rows.map(({ id }) => idText(id)))));
  }

  /** Before an upload: compares what waits with the server's rows as they are now, and asks where both sides differ. */
  async meet(waiting: Row[], theirs: Row[]): Promise<void> {
    const ids = new Set(waiting.map(({ id }) => idText(id)));
    const [begun, sent] = [await left(this.begun, ids), await left(this.sent, ids)];
    this.states.clear();
    for (const row of theirs) {
      const id = idText(row.id);
      this.states.set(id, { begun: begun.get(id), sent: sent.get(id)?.states, theirs: row });
    }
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
    const isOfThese = ({ id }: { id: RecordId }) => ids.has(idText(id));
    const deliver = (earlier: Unanswered<Row>[]) => {
      const before = new Map(earlier.map(({ id, states }) => [idText(id), states]));
      const open = rows.map((row) => ({ id: row.id, states: [...(before.get(idText(row.id)) ?? []), row] }));
      return from(noted(this.sent.append(open))).pipe(
        concatMap(() => post(joined)),
        tap(throwIfRefused),
        toArray(),
        catchError(async (failure) => {
          if (isRefusal(failure)) await noted(this.sent.local.exchange(isOfThese, earlier));
          throw failure;
        }),
      );
    };
    return this.sent.findAll(isOfThese).pipe(
      concatMap(deliver),
      concatMap(() => noted(this.begun.append(rows).pipe(concatMap(() => this.sent.removeAll(isOfThese))))),
    );
  }

  async clear(): Promise<void> {
    await firstValueFrom(this.begun.removeAll());
    await firstValueFrom(this.sent.removeAll());
  }

  private told(dispute: Dispute, row: Row): string[] {
    const { about, words } = this.rules;
    const subject = about(dispute, row);
    const said = (value: unknown) => words?.(value, dispute.field) ?? String(value);
    return subject ? [`${subject}：他人为“${said(dispute.theirs)}”，您为“${said(dispute.mine)}”`] : [];
  }

  private join(row: Row): { row: Row; disputes: Dispute[] } {
    const state = this.states.get(idText(row.id));
    return state ? joinStates(state.begun, row, state.theirs, this.rules.keyOf, state.sent) : { row, disputes: [] };
  }
}

/** A phone without room uploads all the same. */
const noted = (change: Observable<unknown>) => firstValueFrom(change).catch(Velmor.error());

/** The rows with these ids; the others go. */
async function left<Row extends { id: RecordId }>(table: LocalTable<Row>, ids: Set<string>): Promise<Map<string, Row>> {
  await noted(table.removeAll(({ id }) => !ids.has(idText(id))));
  return new Map((await firstValueFrom(table.findAll())).map((row) => [idText(row.id), row]));
}

import {
  catchError,
  concat,
  defer,
  EMPTY,
  firstValueFrom,
  ignoreElements,
  of,
  tap,
  throwError,
  type Observable,
} from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Velmor } from '../../velmor';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';

/** Why the server has not taken a record. It lies beside the record, whose text its receipt tells. */
export interface Refusal {
  id: string;
  text: string;
}

/** Of all businesses, by the ids of their records. */
export const refusedRecords = () => new LocalTable<Refusal>('refused_records');

/** Of records that are deleted: another with the same id begins anew. */
export const forgetRefusals = (ids: string[]) => refusedRecords().removeAll(({ id }) => ids.includes(id));

/** Answers of the 400s that are no verdict on what was sent: the login ran out, or the server is busy. */
const NO_VERDICT = [401, 408, 429];
const TOO_LARGE = 413;

/** Whether the server has judged what it was sent. Without a status the answer came as a success. */
export function isRefusal(failure: any): boolean {
  const { status, code, msg } = failure ?? {};
  const verdict = typeof status === 'number' ? status : code;
  if (typeof verdict !== 'number' || NO_VERDICT.includes(verdict)) return false;
  return typeof status === 'number' ? status >= 400 && status < 500 : verdict >= 400 && msg !== undefined;
}

/** How an upload goes: what the server refuses, and whether it takes anything. */
export class UploadOutcome {
  /** The records have arrived, but the package could not be renewed: it shows what was there before them. */
  isOutdated = false;

  private readonly records = new Map<string, string>();
  private readonly files: { file: FileRecord; text: string }[] = [];
  /** The records that the upload has looked at: what was said of them before no longer holds. */
  private readonly seen = new Set<string>();
  /** What waits for something that is closed or gone. */
  private readonly leftOut = new Set<string>();
  private hasTaken = false;
  private first?: object;

  /** Forgets the upload before. */
  begin(): void {
    this.records.clear();
    this.seen.clear();
    this.leftOut.clear();
    this.files.length = 0;
    this.hasTaken = this.isOutdated = false;
    this.first = undefined;
  }

  /**
   * Sends all pieces in one request. One that is refused is taken apart, down to the pieces that the server refuses by
   * themselves: these stay, and the others go. Any other failure is passed on.
   */
  deliver(all: string[], send: (pieces: string[]) => Observable<unknown>): Observable<never> {
    const pieces = all.filter((id) => !this.leftOut.has(id));
    if (all.length && !pieces.length) return EMPTY;
    return defer(() => send(pieces)).pipe(
      tap({ complete: () => (this.hasTaken ||= pieces.length > 0) }),
      ignoreElements(),
      catchError((failure) => {
        if (!pieces.length || !isRefusal(failure)) return throwError(() => failure);
        if (pieces.length === 1) {
          this.add(pieces[0], failure);
          return EMPTY;
        }
        const half = Math.ceil(pieces.length / 2);
        return concat(this.deliver(pieces.slice(0, half), send), this.deliver(pieces.slice(half), send));
      }),
    );
  }

  /** A refused file holds up nothing but its own record. */
  deliverFile(file: FileRecord, upload: Observable<unknown>): Observable<unknown> {
    return upload.pipe(
      catchError((failure) => {
        if (!isRefusal(failure)) return throwError(() => failure);
        this.first ??= failure;
        this.files.push({ file, text: `附件被拒（${wordsOf(failure)}）` });
        return of(null);
      }),
    );
  }

  /** Begins a table: `hasTaken` when the server has some of it from an upload that broke off. */
  look(ids: string[], hasTaken: boolean): void {
    for (const id of ids) this.seen.add(id);
    this.hasTaken ||= hasTaken;
  }

  private add(id: string, failure: object): void {
    this.first ??= failure;
    this.records.set(id, wordsOf(failure));
  }

  /** Holds a record back where there is a reason, which another refusal gives; yields it. */
  hold(id: RecordId | null, why: string | undefined): string | undefined {
    if (why) this.records.set(idText(id), why);
    return why;
  }

  /** Before the upload begins: the record stays, and is not sent. */
  leaveOut(id: RecordId, why: string): void {
    this.hold(id, why);
    this.leftOut.add(idText(id));
  }

  isLeftOut(id: RecordId): boolean {
    return this.leftOut.has(idText(id));
  }

  /** Why a record was refused or held back. */
  of(id?: RecordId): string | undefined {
    return this.records.get(idText(id));
  }

  /** Why a file was refused that passes the test. */
  ofFile(test: (file: FileRecord) => boolean): string | undefined {
    return this.files.find(({ file }) => test(file))?.text;
  }

  /** Marks the refused records. Where the server takes none at all, the upload fails with the reason. */
  async settle(): Promise<void> {
    const notes = [...this.records].map(([id, text]) => ({ id, text }));
    // Without room for the marks the user is told all the same.
    await firstValueFrom(refusedRecords().local.exchange(({ id }) => this.seen.has(id), notes)).catch(Velmor.error());
    if (this.first && !this.hasTaken) throw this.failure;
  }

  /** What was refused first, with the reason in words. */
  get failure(): { msg: string } | undefined {
    return this.first && { ...this.first, msg: wordsOf(this.first) };
  }

  /** What the user is told in the place of a plain success. */
  get summary(): string | undefined {
    const [text] = [...this.records.values(), ...this.files.map((refused) => refused.text)];
    if (text) return `部分记录未能上传：${text}`;
    return this.isOutdated ? '上传完成，但离线包未能更新，请稍后刷新' : undefined;
  }
}

export function wordsOf(failure: any): string {
  const words = failure.msg ?? failure.message;
  if (typeof words === 'string' && words) return words;
  return failure.status === TOO_LARGE ? '文件过大' : '服务器未接受';
}

import type { DestroyRef } from '@angular/core';
import { EMPTY, concatMap, of, tap, throwError, type Observable } from 'rxjs';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { toast } from '@app/core/toast';
import { Loader } from '@app/widgets/loading/loader';
import type { Refresher } from '@app/widgets/loading/pull-refresh.component';
import type { MessagePart } from './local-message-center';
import { isUnread } from './message-rules';

const FIRST_PART = 10;
/** A tab may need many to find a few of its own. */
const FURTHER_PART = 500;

/**
 * All messages received so far, hidden ones too. The server lists only what is unread, so its list shrinks while the user
 * reads: the next part begins after those of the received that are still in it. Every change makes a new `value`.
 */
export class MessageFeed extends Loader<PushMessage[]> {
  /** These are the phone's copies. */
  isCached = false;

  private cachedRows = 0;
  private isAppending = false;

  constructor(
    private readonly query: (skip: number, take: number) => Observable<MessagePart>,
    page: Pick<DestroyRef, 'onDestroy'>,
  ) {
    super(() => EMPTY, [], page);
  }

  override reload(pull?: Refresher): void {
    this.isAppending = false;
    this.ask(
      () => this.query(0, FIRST_PART).pipe(tap(failEmpty)),
      (part) => this.take(part, true),
      pull,
    );
  }

  override retry(): void {
    if (this.isAppending) this.append();
    else this.reload();
  }

  more(): void {
    if (this.isReady && this.hasMore) this.append();
  }

  markRead(messages: PushMessage[]): void {
    const isMeant = among(messages);
    this.change(this.value.map((message) => (isMeant(message) ? { ...message, checked: true } : message)));
  }

  remove(messages: PushMessage[]): void {
    const isMeant = among(messages);
    this.change(this.value.filter((message) => !isMeant(message)));
  }

  private get skip(): number {
    return this.isCached ? this.cachedRows : this.value.filter(isUnread).length;
  }

  private change(messages: PushMessage[]): void {
    this.value = messages;
    // What is on its way was counted before the change.
    if (this.isLoading) this.retry();
  }

  /** The server's list and the phone's copy count differently, so neither goes on where the other has stopped. */
  private append(): void {
    this.isAppending = true;
    const { isCached } = this;
    const next = (part: MessagePart) => {
      if (!!part.isCached === isCached) return of(part);
      return isCached ? this.query(0, FIRST_PART) : throwError(() => new Error('no further messages'));
    };
    this.ask(
      () => this.query(this.skip, FURTHER_PART).pipe(concatMap(next)),
      (part) => this.take(part, !!part.isCached !== isCached),
    );
  }

  private take({ items, totalNum, isCached = false }: MessagePart, isFirst: boolean): void {
    const before = isFirst ? [] : this.value;
    const isKnown = among(before);
    const fresh = items.filter((message) => !isKnown(message));
    this.value = [...before, ...fresh];
    this.isCached = isCached;
    this.cachedRows = (isFirst ? 0 : this.cachedRows) + items.length;
    this.hasMore = fresh.length > 0 && this.skip < totalNum;
    if (!this.hasMore && totalNum > FIRST_PART) toast('已加载完毕');
  }
}

/** Without a copy on the phone there is nothing to show but the failure. */
function failEmpty({ items, failure }: MessagePart): void {
  if (failure && !items.length) throw failure;
}

function among(messages: PushMessage[]): (message: PushMessage) => boolean {
  const ids = new Set(messages.map(({ id }) => String(id)));
  return ({ id }) => ids.has(String(id));
}

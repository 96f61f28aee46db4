import { catchError, map, of, tap, throwIfEmpty, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { LocalTable } from '@app/core/local/local-table';
import { Velmor } from '@app/core/velmor';

/** The server is asked for as many at least. */
const ONLINE_PART = 30;

export interface MessagePart {
  totalNum: number;
  items: PushMessage[];
  /** The server did not answer: these are the phone's copies, which all count as read. */
  isCached?: boolean;
  failure?: unknown;
}

/** The unread messages of the user who is signed in, and a copy of all that he has received on this phone. */
export class LocalMessageCenter extends LocalTable<PushMessage> {
  constructor(private readonly api: Api) {
    super(`message-center-${Velmor.user?.id}`);
  }

  /** Never fails. Only the server heeds `type`. */
  query(skip: number, take: number, type: number | string | null): Observable<MessagePart> {
    return this.api.push.getMessages(false, null, type, skip, Math.max(take, ONLINE_PART)).pipe(
      throwIfEmpty(),
      tap(({ items }) =>
        this.append(items.map((message) => ({ ...message, checked: true }))).subscribe({ error: Velmor.error() }),
      ),
      map(({ items, totalNum }) => ({ items, totalNum: totalNum ?? skip + items.length })),
      catchError((failure) => this.cached(skip, take).pipe(map((part) => ({ ...part, failure })))),
    );
  }

  private cached(skip: number, take: number): Observable<MessagePart> {
    return this.findAll(null, true).pipe(
      catchError(() => of([])),
      map((rows) => ({ totalNum: rows.length, items: rows.slice(skip, skip + take), isCached: true })),
    );
  }
}

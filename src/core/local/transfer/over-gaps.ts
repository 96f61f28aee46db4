import { defer, retry, tap, throwError, timer, type Observable } from 'rxjs';
import { isUnanswered } from '@app/api/refusal';

/** How long a gap in the network may last, and how long a request then waits before it tries again, in milliseconds. */
const GAP = 20_000;
const PAUSE = 1000;
/** So many requests given up in a row mean that the network is gone. Fewer may be at fault themselves. */
const LOST = 6;

/**
 * For many requests of which each may fail: together they wait out a short gap in the network. Once it lasts, the others
 * fail at once. One that alone gets no answer takes none with it.
 */
export function overGaps() {
  let since: number | undefined;
  let lost = 0;
  const answered = () => {
    since = undefined;
    lost = 0;
  };
  const delay = (failure: unknown) => {
    if (!isSilence(failure)) answered();
    else if (performance.now() - (since ??= performance.now()) < GAP) return timer(PAUSE);
    else lost++;
    return throwError(() => failure);
  };
  return <T>(request: Observable<T>): Observable<T> =>
    defer(() => (lost >= LOST ? throwError(() => ({ status: 0 })) : request)).pipe(tap(answered), retry({ delay }));
}

/** What is fetched as a file fails with the browser's own errors. */
const isSilence = (failure: any) => isUnanswered(failure) || ['TypeError', 'AbortError'].includes(failure?.name);

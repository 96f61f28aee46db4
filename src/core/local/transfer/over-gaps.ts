import { defer, retry, tap, throwError, timer, type Observable } from 'rxjs';
import { isUnanswered } from '@app/api/refusal';

/** How long a gap in the network may last, and how long a request then waits before it tries again, in milliseconds. */
const GAP = 20_000;
const PAUSE = 1000;

/**
 * For many requests of which each may fail: together they wait out a short gap in the network. Once it lasts, the others
 * fail at once.
 */
export function overGaps() {
  let since: number | undefined;
  const isGone = () => since !== undefined && performance.now() - since >= GAP;
  const delay = (failure: unknown) => {
    since = isSilence(failure) ? (since ?? performance.now()) : undefined;
    return since === undefined || isGone() ? throwError(() => failure) : timer(PAUSE);
  };
  return <T>(request: Observable<T>): Observable<T> =>
    defer(() => (isGone() ? throwError(() => ({ status: 0 })) : request)).pipe(
      tap(() => (since = undefined)),
      retry({ delay }),
    );
}

/** What is fetched as a file fails with the browser's own errors. */
const isSilence = (failure: any) => isUnanswered(failure) || ['TypeError', 'AbortError'].includes(failure?.name);

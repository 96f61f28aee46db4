import { catchError, concat, defer, EMPTY, from, mergeMap, retry, tap, throwError, timer, type Observable } from 'rxjs';
import { isUnanswered } from '@app/api/refusal';
import { isOtherUser } from '../../user/same-user';
import { inParts } from '../../values/in-parts';
import { Velmor } from '../../velmor';
import type { Task } from '../task-queue';

/** Under way at once. */
const REQUESTS = 6;
/** The work is divided into about so many tasks, so that the progress goes on. */
const STEPS = 100;
/** How long a gap in the network may last, and how long a request then waits before it tries again, in milliseconds. */
const GAP = 20_000;
const PAUSE = 1000;
const PHOTOS = 'photo-files$';

/** A task for photos. When it fails it is passed over, and the user is told that some are missing. */
export const photoTask = (observe: Observable<unknown>): Task => ({
  id: PHOTOS + Velmor.uuid(),
  observe,
  onErrorResumeNext: true,
});

export const isPhotoTask = ({ id }: Task): boolean => !!id?.startsWith(PHOTOS);

/** Fetches something for each key. Where one fails the others go on, and its task fails in the end. */
export function photoTasks(
  keys: string[],
  fetch: (key: string) => Observable<unknown>,
  { of = keys.length, patiently = overGaps() } = {},
): Task[] {
  return inParts(keys, Math.max(2 * REQUESTS, Math.ceil(of / STEPS))).map((part) => {
    const failures: unknown[] = [];
    const passOver = (failure: unknown) => {
      if (isOtherUser(failure)) throw failure;
      failures.push(failure);
      return EMPTY;
    };
    const work = from(part).pipe(mergeMap((key) => patiently(fetch(key)).pipe(catchError(passOver)), REQUESTS));
    return photoTask(
      concat(
        work,
        defer(() => (failures.length ? throwError(() => failures[0]) : EMPTY)),
      ),
    );
  });
}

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

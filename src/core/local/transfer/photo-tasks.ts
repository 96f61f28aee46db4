import { catchError, concat, defer, EMPTY, from, mergeMap, throwError, type Observable } from 'rxjs';
import { isOtherUser } from '../../user/same-user';
import { inParts } from '../../values/in-parts';
import { Velmor } from '../../velmor';
import type { Task, TaskQueue } from '../task-queue';

/** Under way at once. */
const REQUESTS = 6;
/** The work is divided into about so many tasks, so that the progress goes on. */
const STEPS = 100;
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
  patiently: TaskQueue['patiently'],
  count = keys.length,
): Task[] {
  return inParts(keys, Math.max(2 * REQUESTS, Math.ceil(count / STEPS))).map((part) => {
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

import { defer, isObservable, type Observable } from 'rxjs';
import { Velmor } from '../velmor';

/** What the start-up configuration's function under a key makes of a list; the list itself where there is none. */
export function throughHook<Row>(
  key: 'problemoff:batchResults:down' | 'problemoff:batchResults:up',
  rows: Row[],
  store: unknown,
): Observable<Row[]> {
  return defer(() => {
    const hook = Velmor.config.get(key);
    const result = typeof hook === 'function' ? hook(rows, store) : rows;
    return isObservable(result) ? (result as Observable<Row[]>) : Promise.resolve<Row[]>(result);
  });
}

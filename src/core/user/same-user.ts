import { defer, map, Subject, takeUntil, tap, type MonoTypeOperatorFunction } from 'rxjs';
import { Velmor } from '../velmor';

const OTHER_USER = { status: 401, msg: '已切换用户', isOtherUser: true };

export const isOtherUser = (failure: any): boolean => failure?.isOtherUser === true;

/** Tells that someone else takes the phone over, before its data is wiped for him. */
export const userLeaves = new Subject<void>();

/**
 * Binds work to the user who is signed in now: once someone else is, it does not begin, yields nothing more, and fails.
 * Work that begins while nobody is signed in is for whoever comes.
 */
export function asSameUser<T>(): MonoTypeOperatorFunction<T> {
  const user = Velmor.user?.id;
  if (user === undefined) return (work) => work;
  const check = () => {
    if (Velmor.user?.id !== user) throw OTHER_USER;
  };
  const stop = userLeaves.pipe(
    map(() => {
      throw OTHER_USER;
    }),
  );
  return (work) => defer(() => (check(), work)).pipe(tap(check), takeUntil(stop));
}

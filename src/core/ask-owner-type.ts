import { map, type Observable } from 'rxjs';
import type { Dialogs } from './dialogs';

/** Asks whether a record is kept from the supervision station; yields it as the record's `isownerType`. */
export function askOwnerType(dialogs: Pick<Dialogs, 'yesOrNo'>): Observable<0 | 1> {
  return dialogs.yesOrNo('数据是否不上传给质量安全监督站？').pipe(map((isKept) => (isKept ? 1 : 0)));
}

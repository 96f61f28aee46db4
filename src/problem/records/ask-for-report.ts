import type { Observable } from 'rxjs';
import type { Dialogs } from '@app/core/dialogs';

/** Yields when the user wants to leave all pages that he opened from a report. */
export function askForReport(dialogs: Dialogs): Observable<true> {
  return dialogs.confirm('是否回到报表', { ok: '是', cancel: '否' });
}

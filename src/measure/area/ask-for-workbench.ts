import type { Observable } from 'rxjs';
import type { Dialogs } from '@app/core/dialogs';

/** Yields when the user wants to leave for the workbench. */
export function askForWorkbench(dialogs: Dialogs): Observable<true> {
  return dialogs.confirm('是否回到工作台', { ok: '是', cancel: '否' });
}

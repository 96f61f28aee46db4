/*
 * Asks before unsaved input is lost; closing is left to the subscriber.
 */
import type { Observable } from 'rxjs';
import type { Dialogs } from '@app/core/dialogs';

export const askToLeave = (dialogs: Dialogs): Observable<true> =>
  dialogs.confirm('当前信息未保存，确定退出吗？', { ok: '是', cancel: '否', isDestructive: true });

import type { Observable } from 'rxjs';
import type { UnsavedChanges } from '@app/widgets/form/unsaved-changes';

/** Closes a page; `costsMore` tells whether something would be lost that its `changes` don't watch. */
export const leavePage = (changes: UnsavedChanges, costsMore?: Observable<boolean>): void =>
  changes.leave('当前信息未保存，确定退出吗？', costsMore, { ok: '是', cancel: '否' });

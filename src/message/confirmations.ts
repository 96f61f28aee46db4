import type { Dialogs } from '@app/core/dialogs';

export const confirmDeletion = (dialogs: Dialogs, header = '删除') =>
  dialogs.confirm('该过程不可逆，确定删除？', { header, isDestructive: true });

/** For the error feedback on warnings without a task, which could hold no remark. */
export const confirmWithoutRecord = (dialogs: Dialogs) =>
  dialogs.confirm('该预警没有处置记录，仅删除消息', { header: '错误反馈' });

/** Stands above the remark when only some of the warnings can hold it. */
export const SOME_WITHOUT_RECORD = '没有处置记录的预警仅删除消息';

export const confirmReading = (dialogs: Dialogs, header = '标记已读', remark = '') =>
  dialogs.confirm(`${remark}该过程不可逆，确定标记已读？`, { header });

import type { Dialogs } from '@app/core/dialogs';

export const confirmDeletion = (dialogs: Dialogs, header = '删除') =>
  dialogs.confirm('该过程不可逆，确定删除？', { header, isDestructive: true });

export const confirmReading = (dialogs: Dialogs, header = '标记已读') =>
  dialogs.confirm('该过程不可逆，确定标记已读？', { header });

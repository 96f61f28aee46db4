import type { Dialogs } from '@app/core/dialogs';

export const askToSubmit = (dialogs: Dialogs) => dialogs.confirm('是否提交当前操作？', { ok: '是', cancel: '否' });

/*
 * Asks for a yes or no before submitting, with `remark` placed directly before the question.
 */
import type { Dialogs } from '@app/core/dialogs';

export const askToSubmit = (dialogs: Dialogs, remark = '') =>
  dialogs.confirm(`${remark}是否提交当前操作？`, { ok: '是', cancel: '否' });

import { MarkLevel, PartyRoleType, RectifyAction } from '@app/api/v2/checks/problem.model';
import { lookOf } from './problem-looks';

type Labels = Record<number, string | undefined>;

const common: Labels = {
  [RectifyAction.Submit]: '提交整改',
  [RectifyAction.Reject]: '退回整改',
  [RectifyAction.Close]: '关闭问题',
  [RectifyAction.Unable]: '无法整改',
  [RectifyAction.WrongUnit]: '反馈错误',
  [RectifyAction.Divide]: '分工配置',
};

const labelOf = (labels: Labels) => (code?: number | null) => labels[code ?? NaN] ?? '';

/** A step of a problem's history in the record views; empty for a code that has no label. */
export const recordViewLabel = labelOf({
  ...common,
  [RectifyAction.ConfirmUnable]: '关闭问题',
  [RectifyAction.ConfirmDone]: '关闭问题',
  [RectifyAction.Raise]: '提出问题',
});

/** The same on the pages that answer a problem, and in their log. */
export const rectifyPageLabel = labelOf({ ...common, [RectifyAction.Raise]: '问题创建' });

/** The same in the log of a dust-control or evaluation problem. */
export const safetyLogLabel = labelOf({ ...common, [RectifyAction.Raise]: '创建问题' });

/** The same in the log of a problem that a patrol found. */
export const patrolLogLabel = labelOf({
  ...common,
  [RectifyAction.ConfirmDone]: '确认整改',
  [RectifyAction.Raise]: '问题创建',
});

export const problemStatusLabel = (status?: number | null) => lookOf(status).label ?? '';

export const partyLabel = labelOf({
  [PartyRoleType.Supervision]: '监理单位',
  [PartyRoleType.Construction]: '施工单位',
  [PartyRoleType.ThirdParty]: '第三方',
  [PartyRoleType.Subcontractor]: '分包单位',
  [PartyRoleType.Developer]: '甲方',
});

export const markLevelLabel = labelOf({
  [MarkLevel.Exemplary]: '优秀做法',
  [MarkLevel.Common]: '一般缺陷',
  [MarkLevel.Serious]: '严重缺陷',
});

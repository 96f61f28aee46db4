import dayjs, { type ConfigType } from 'dayjs';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import {
  CheckTaskProblemState as State,
  CheckTaskRectifySituation as Situation,
  CheckTaskRiskLevel as Risk,
  CheckTaskType,
  type CheckTask,
  type CheckTaskProblem,
  type CheckTaskReply,
} from '@app/api/v2/safety/check-task.model';
import { Velmor } from '@app/core/velmor';

type Labels = Record<number, string | undefined>;

export const taskTypeLabels: Labels = {
  [CheckTaskType.PatrolTeam]: '安全巡查队',
  [CheckTaskType.Daily]: '日常检查',
  [CheckTaskType.Special]: '专项检查',
  [CheckTaskType.ThirdParty]: '第三方检查',
};

export const stateLabels: Labels = {
  [State.ToRectify]: '待整改',
  [State.Planned]: '计划整改',
  [State.ToConfirm]: '待确认',
  [State.ToAccept]: '待验收',
  [State.Accepted]: '已验收',
};

export const situationLabels: Labels = {
  [Situation.Done]: '已完成整改',
  [Situation.Planned]: '计划整改',
  [Situation.Unable]: '无法整改',
};

export const riskLabels: Labels = {
  [Risk.Low]: '低风险',
  [Risk.Common]: '一般风险',
  [Risk.High]: '较大风险',
  [Risk.Major]: '重大风险',
};

export interface ReplyField {
  name: Exclude<keyof CheckTaskReply, 'rectifySituation'>;
  label: string;
  /** The situations that have it, a bit set. */
  situations: number;
}

const REPLY_FIELDS: ReplyField[] = [
  { name: 'rectifyUserName', label: '整改人', situations: Situation.Done },
  { name: 'rectifyPlanDate', label: '计划整改时间', situations: Situation.Planned },
  { name: 'reasonAnalyse', label: '隐患存在的原因分析', situations: Situation.Done | Situation.Planned },
  { name: 'rectifyMeasures', label: '整改措施', situations: Situation.Done },
  { name: 'notFinishedExplain', label: '未完成整改说明', situations: Situation.Planned },
  { name: 'rectifyPlan', label: '整改工作计划', situations: Situation.Planned },
  { name: 'remark', label: '备注', situations: Situation.Unable },
  { name: 'groupId', label: '整改后照片', situations: Situation.Done },
];

/** Differs after each reply and each review. */
export const answerOf = (problem: CheckTaskProblem): string => {
  const { state, rectifySituation, isQualified, checkOpinion } = problem;
  return JSON.stringify([
    state,
    rectifySituation,
    isQualified,
    checkOpinion,
    ...REPLY_FIELDS.map(({ name }) => problem[name]),
  ]);
};

export const fieldsOf = ({ rectifySituation }: CheckTaskReply) =>
  REPLY_FIELDS.filter(({ situations }) => situations & (rectifySituation ?? 0));

/** The contractor replies, everybody else reviews. */
export const rectifies = (roleType: number) => roleType === EnterpriseType.Construction;

export const isReadOnly = ({ state }: CheckTaskProblem, roleType: number) =>
  state === State.ToAccept || state === State.Accepted || (state === State.ToConfirm && rectifies(roleType));

const groupOf = (taskId: CheckTask['id'], kind: string) => `SOWLE-CheckTask-${taskId}-${kind}-`;

/** Of the service's own photos; without a problem, what those of all the task's problems begin with. */
export const albumGroup = (task: CheckTask, problem?: CheckTaskProblem) =>
  groupOf(task.id, 'Album') + (problem?.id ?? '');

const deadline = ({ checkDate, rectifyLimit }: CheckTask) => dayjs(checkDate).add(rectifyLimit ?? 0, 'day');

/** In whole days, cut toward zero. */
export function remainingTime(task: CheckTask, now?: ConfigType): string {
  const days = deadline(task).diff(now, 'day');
  return days < 0 ? `逾期${-days}天` : `剩余${days}天`;
}

/** How long the contractor has, and until when: a planned date takes the place of the task's limit, unless it was refused. */
export function periodOf(
  task: CheckTask,
  { rectifyPlanDate, state }: Pick<CheckTaskReply, 'rectifyPlanDate'> & { state?: number },
): { days: number; zgDate: Date } {
  if (!rectifyPlanDate || state === State.ToRectify)
    return { days: task.rectifyLimit, zgDate: deadline(task).toDate() };
  const planned = dayjs(rectifyPlanDate);
  return { days: planned.diff(task.checkDate, 'day'), zgDate: planned.toDate() };
}

/** A reviewer looks at the contractor's plan. He can't plan himself, so it is gone as soon as he replies. */
export const isPlanReview = ({ state, rectifySituation }: CheckTaskProblem, roleType: number) =>
  !rectifies(roleType) && state === State.Planned && rectifySituation === Situation.Planned;

/** The reply has been handed in, and is only read. */
export const isReplied = (problem: CheckTaskProblem, roleType: number) =>
  problem.state === State.ToConfirm || isPlanReview(problem, roleType);

/** The copy with which the form opens. The review of a reply begins as passed, that of a plan without a verdict. */
export function draftOf(task: CheckTask, problem: CheckTaskProblem, roleType: number): CheckTaskProblem {
  if (!isReplied(problem, roleType)) return freshReply(task, problem, roleType);
  return { ...problem, checkOpinion: null, isQualified: isPlanReview(problem, roleType) ? null : true };
}

/** Somebody who reviews passes his own reply, if he doesn't say otherwise. */
export function freshReply(task: CheckTask, problem: CheckTaskProblem, roleType: number): CheckTaskProblem {
  const draft = { ...problem };
  for (const { name } of REPLY_FIELDS) draft[name] = null;
  draft.checkOpinion = null;
  draft.isQualified = rectifies(roleType) ? null : true;
  draft.rectifySituation = Situation.Done;
  draft.groupId = `${groupOf(task.id, 'Rectify')}${problem.id}-${Velmor.uuid()}`;
  return draft;
}

/**
 * The problem in the state to which the form leads. Only now a new reply loses the fields that its situation doesn't
 * have: until then a choice of the wrong one costs neither words nor photos.
 */
export function submitted(draft: CheckTaskProblem, roleType: number): CheckTaskProblem {
  const sent = { ...draft };
  const situation = draft.rectifySituation ?? 0;
  if (!isReplied(draft, roleType))
    for (const { name, situations } of REPLY_FIELDS) if (!(situations & situation)) sent[name] = null;
  if (rectifies(roleType)) return { ...sent, state: situation === Situation.Planned ? State.Planned : State.ToConfirm };
  return draft.isQualified
    ? { ...sent, state: isPlanReview(draft, roleType) ? State.Planned : State.ToAccept }
    : { ...sent, state: State.ToRectify, rectifySituation: null };
}

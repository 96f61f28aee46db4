/*
 * Makes the tasks of an external inspection service, their problems, the log of replies and the
 * names of the photo groups. Everything grows from `found`: a row is a task, and each state in it
 * is a problem. The state decides which reply fields a problem carries, and the log and photo
 * groups are then read from the site's table of problems.
 */
import {
  CheckTaskProblemState as State,
  CheckTaskRectifySituation as Situation,
  type CheckTask,
  type CheckTaskProblem,
  type CheckTaskProblemLog,
} from '../../../src/api/v2/safety/check-task.model';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';

/** The engineerings that the external service inspects, by their source ids. */
export const inspected: Record<string, string> = {
  GC0000100001: '临江花园一期',
  GC0000200001: '望山雅苑一期',
  GC0000300001: '滨河小学扩建工程主体工程',
};

/**
 * The log compares these states by number, so it relies on their rising in the order in which a
 * problem moves on.
 */
const { ToRectify, Planned, ToConfirm, ToAccept, Accepted } = State;

/** The states of each task's problems. */
const found: number[][] = [
  [ToRectify, Planned, ToConfirm, ToAccept, Accepted],
  ...Array.from({ length: 11 }, (_, index) => (index % 2 ? [ToRectify, ToConfirm] : [ToRectify, ToRectify])),
  [ToAccept, Accepted],
  [Accepted],
];

const findings = [
  ['临边防护', '1#楼5层东侧', '楼层临边未设置防护栏杆', '《建筑施工高处作业安全技术规范》第4.1.1条'],
  ['脚手架', '2#楼南立面', '外架连墙件被拆除后未恢复', '《施工脚手架通用规范》第4.4.6条'],
  ['施工用电', '钢筋加工棚', '开关箱漏电保护器失灵', '《建筑施工安全检查标准》第3.14.3条'],
  ['起重机械', '1号塔吊', '吊钩防脱装置损坏', '《建筑施工安全检查标准》第3.17.3条'],
  ['消防安全', '木工加工区', '灭火器过期未更换', '《建设工程施工现场消防安全技术规范》第5.2.1条'],
];

/**
 * Ids count from 1, and the engineerings take turns: tasks 1, 4 and 7 belong to the first. The
 * remainder 3 must equal the number of entries in `inspected`, or some get no task. Task 1 was
 * checked 4 days ago, task 2 was checked 7 days ago.
 */
export const checkTasks = () =>
  new Table<CheckTask & { sourceId: string }>(
    found.map((_, index) => {
      const [sourceId, engineeringName] = Object.entries(inspected)[index % 3];
      const checkDate = daysFromNow(-4 - index * 3, '10:00');
      return { id: index + 1, sourceId, engineeringName, taskType: 2 ** (index % 4), checkDate, rectifyLimit: 15 };
    }),
  );

const contractor = {
  operateUserName: '陈志强',
  operatePhoneNumber: '13800001001',
  organizeName: '宏筑建筑工程有限公司',
};
const supervisor = {
  operateUserName: '李明远',
  operatePhoneNumber: '13800001002',
  organizeName: '明衡工程监理有限公司',
};

/**
 * Only a finished rectification has a `groupId`; a planned one has a date and an explanation
 * instead, and an unanswered problem has nothing.
 */
function replyTo(taskId: number, id: number, state: number) {
  if (state === ToRectify) return {};
  const reasonAnalyse = '班组交底不到位，日常巡查未及时发现';
  if (state === Planned)
    return {
      ...{ rectifySituation: Situation.Planned, rectifyPlanDate: daysFromNow(20, '00:00'), reasonAnalyse },
      ...{ notFinishedExplain: '材料尚未进场', rectifyPlan: '材料进场后两日内恢复' },
    };
  return {
    ...{ rectifySituation: Situation.Done, rectifyUserName: '孙立平', reasonAnalyse },
    rectifyMeasures: '已按规范整改，并重新交底',
    groupId: `SOWLE-CheckTask-${taskId}-Rectify-${id}-first`,
  };
}

export const checkTaskProblems = () =>
  new Table<CheckTaskProblem>(
    found.flatMap((states, task) =>
      states.map((state, index) => {
        // The second problem of task 3 is 302. Ids stay unique up to 100 problems a task.
        const [taskId, id] = [task + 1, (task + 1) * 100 + index + 1];
        const [targetName, position, problemDescription, dangerBasis] = findings[(task + index) % findings.length];
        const finding = { targetName, position, problemDescription, dangerBasis, riskLevel: 2 ** (index % 4) };
        return { id, taskId, state, ...finding, ...replyTo(taskId, id, state) };
      }),
    ),
  );

/** The oldest first. Each problem's `id` tells whose step it is. */
export const checkTaskLogs = (site: Site): (CheckTaskProblemLog & Pick<CheckTaskProblem, 'id'>)[] =>
  site
    .get(checkTaskProblems)
    .all(({ state }) => state !== ToRectify)
    .flatMap((problem) => {
      // The log shows the state right after the reply: an accepted problem had then only reached
      // ToConfirm, while a planned one stays Planned.
      const thenState = Math.min(problem.state, ToConfirm);
      const reply = { ...problem, ...contractor, thenState, creationTime: daysFromNow(-3, '15:30') };
      const review = { id: problem.id, ...supervisor, isQualified: true, thenState: ToAccept };
      // The supervisor's step exists from ToAccept on, a day after the reply, which itself follows
      // the newest check by a day. Acceptance adds no further entry.
      return problem.state < ToAccept ? [reply] : [reply, { ...review, creationTime: daysFromNow(-2, '09:10') }];
    });

/**
 * Each problem has an album, and a finished reply adds its own group: the five problems of task 1
 * give eight names.
 */
export const checkTaskPhotoGroups = (site: Site) =>
  site
    .get(checkTaskProblems)
    .all()
    .flatMap(({ id, taskId, groupId }) => [`SOWLE-CheckTask-${taskId}-Album-${id}`, ...(groupId ? [groupId] : [])]);

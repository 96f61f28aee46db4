/*
 * Turns the fixed schedule in NODES into dated tasks for each stage under construction. A stage's
 * age in days places today on that schedule, and stages that are behind get their later nodes
 * shifted. hasLostNode then looks for a task that is not OnSchedule; it matches by prefix, so a
 * project's id finds its stages' plans as long as their ids begin with it.
 */
import { ProjectStatus, RegionType } from '../../../src/api/v2/organisation/region.model';
import { CompleteType, type PlanTask, type StandardPlan } from '../../../src/api/v2/progress/plan.model';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { regions } from '../base/regions';

/** Each node with its first and last day, counted from the start of the works. */
const NODES: [name: string, start: number, end: number][] = [
  ['土方开挖及基坑支护', 0, 50],
  ['桩基工程', 40, 95],
  ['地下室结构出正负零', 90, 160],
  ['主体结构封顶', 155, 290],
  ['砌体及抹灰工程', 240, 350],
  ['外立面完成', 320, 410],
  ['室外管网及园林', 380, 460],
  ['竣工验收', 455, 500],
];
const DELAY = 25;

function tasksOf(id: string, age: number, isBehind: boolean): PlanTask[] {
  const day = (number: number) => daysFromNow(number - age, '00:00');
  const passed = (number: number) => (number <= age ? day(number) : null);
  return NODES.map(([name, start, end], index) => {
    // The first two nodes keep to the schedule even in a stage that is behind.
    const delay = isBehind && index > 1 ? DELAY : 0;
    const [actualStartTime, actualEndTime] = [passed(start + delay), passed(end + delay)];
    // At age 260 and behind, the third node ends on day 185 and is Late, while the fourth would
    // end on day 315 and is Overdue. The sixth, planned from day 320, stays OnSchedule.
    const lag = actualEndTime ? CompleteType.Late : CompleteType.Overdue;
    return {
      id: `${id}-${index + 1}`,
      name,
      completeType: delay && start <= age ? lag : CompleteType.OnSchedule,
      scheduledStartTime: day(start),
      scheduledEndTime: day(end),
      actualStartTime,
      actualEndTime,
    };
  });
}

/** A plan for each stage under construction. The first stage of every third project is behind it. */
export const plans = (site: Site) =>
  new Table<StandardPlan & { tasks: PlanTask[] }>(
    site
      .get(regions)
      .all(({ regionType, status }) => regionType === RegionType.Project && status === ProjectStatus.UnderConstruction)
      .flatMap((project) =>
        project.children.map((stage, order) => {
          const id = `plan-${stage.id}`;
          // Project 1 has ages 260 and 140 for its first two stages; just the first is behind, as
          // 1 % 3 is 1.
          const tasks = tasksOf(id, 270 - 120 * order - 10 * project.orderNo, !order && project.orderNo % 3 === 1);
          return { id, name: `${stage.name}总控计划`, projectId: project.id, periodId: stage.id, tasks };
        }),
      ),
  );

/** Whether a node of a project or of a stage lags. */
export const hasLostNode = (site: Site, regionId: string) =>
  site
    .get(plans)
    .all(({ periodId }) => periodId.startsWith(regionId))
    .some(({ tasks }) => tasks.some(({ completeType }) => completeType !== CompleteType.OnSchedule));

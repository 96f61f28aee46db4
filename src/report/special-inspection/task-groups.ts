/*
 * Shapes api lists for the report page: tasks grouped by their region, and regions as choices for
 * the filter. Both carry the region id as their id, which is how a choice finds its group.
 */
import type { Region } from '@app/api/v2/organisation/region.model';
import type { SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { groupedBy } from '@app/core/values/grouped-by';

type Task = Pick<SpecialTaskGroup, 'id' | 'regionId' | 'regionName' | 'taskName'>;

/** The tasks of one project. */
export interface TaskGroup {
  id: string;
  regionName: string;
  children: Task[];
}

export interface ProjectChoice {
  id: string;
  name: string;
}

/** In the order of each project's first task. */
export function taskGroups(tasks: readonly Task[]): TaskGroup[] {
  return groupedBy([...tasks], ({ regionId }) => regionId).map((children) => {
    // A group has at least one task, so the first can supply the id and name for all.
    const [{ regionId: id, regionName }] = children;
    return { id, regionName, children };
  });
}

/**
 * Only the second level can be chosen. A parent North with the child Tower gives "North - Tower",
 * and a parent without children gives nothing.
 */
export const projectChoices = (regions: readonly Region[]): ProjectChoice[] =>
  regions.flatMap((parent) =>
    (parent.children ?? []).map(({ id, name }) => ({ id, name: `${parent.name} - ${name}` })),
  );

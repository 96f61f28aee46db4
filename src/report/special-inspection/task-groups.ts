import type { Region } from '@app/api/v2/region.model';
import type { SpecialTaskGroup } from '@app/api/v2/special-check.model';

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
  return [...new Set(tasks.map(({ regionId }) => regionId))].map((id) => {
    const children = tasks.filter(({ regionId }) => regionId === id);
    return { id, regionName: children[0].regionName, children };
  });
}

export const projectChoices = (regions: readonly Region[]): ProjectChoice[] =>
  regions.flatMap((parent) =>
    (parent.children ?? []).map(({ id, name }) => ({ id, name: `${parent.name} - ${name}` })),
  );

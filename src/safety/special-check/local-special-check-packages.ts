/*
 * Flattens the server's grouped special-check tasks into entries that the base class can list,
 * download and open as packages. The group travels on each task, so a screen can gather the tasks
 * under their groups again. Project id and task id name a package, and the same pair opens the
 * local check that holds its data.
 */
import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { SpecialCheckGroup, SpecialCheckTask } from '@app/api/v2/safety/special-check.model';
import { LocalTaskPackages, type ListedPackage, type PackageName } from '@app/core/local/packages/local-task-packages';
import type { TaskProgress } from '@app/core/local/task-queue';
import { listOf } from '@app/core/local/transfer/download-table';
import { LocalSpecialCheck } from './local-special-check';

export interface GroupedTask extends SpecialCheckTask {
  /** Under which the server lists it. */
  group: Omit<SpecialCheckGroup, 'data'>;
}

export type TaskPackage = ListedPackage<GroupedTask>;

/** The special-check tasks, a package for each task and project. */
export class LocalSpecialCheckPackages extends LocalTaskPackages<LocalSpecialCheck, GroupedTask> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, `biz${BatchType.SpecialCheck}`);
  }

  protected queryEntries(): Observable<GroupedTask[]> {
    // A group with two tasks and one without `data` give two entries, each with the group's
    // remaining fields under `group`.
    return listOf(this.api.safe.querySpecialTaskApp(this.enterpriseId)).pipe(
      map((groups) => groups.flatMap(({ data, ...group }) => (data ?? []).map((task) => ({ ...task, group })))),
    );
  }

  protected nameOf({ projectId, id, taskName }: GroupedTask): PackageName {
    return { regionId: projectId, taskId: id, name: taskName };
  }

  protected open(projectId: string, taskId = ''): LocalSpecialCheck {
    return new LocalSpecialCheck(this.api, this.enterpriseId, projectId, taskId);
  }

  protected override progressText({ index, length }: TaskProgress): string {
    return `${index}/${length}`;
  }
}

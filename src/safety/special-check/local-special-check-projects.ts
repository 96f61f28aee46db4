import { map, type Observable } from 'rxjs';
import type { PackageProject } from '@app/core/local/packages/package.model';
import { groupedBy } from '@app/core/values/grouped-by';
import { LocalSpecialCheckPackages, type TaskPackage } from './local-special-check-packages';

/** The same packages as a project list shows them: each project with its tasks. */
export class LocalSpecialCheckProjects extends LocalSpecialCheckPackages {
  override query(isOnline = true): Observable<PackageProject[]> {
    const taskOf = ({ children }: PackageProject) => (children[0] as TaskPackage).entry;
    const asProject = (packages: PackageProject[]): PackageProject => ({
      id: taskOf(packages[0]).projectId,
      name: taskOf(packages[0]).projectName,
      sourceId: packages[0].sourceId,
      children: packages.flatMap(({ children }) => children),
    });
    return super
      .query(isOnline)
      .pipe(map((all) => groupedBy(all, (one) => `${one.sourceId} ${taskOf(one).projectId}`).map(asProject)));
  }

  /** The project list offers an upload also for a check that is only begun; it must not be told as done. */
  override upload(...[project, task, done, fail]: Parameters<LocalSpecialCheckPackages['upload']>): void {
    this.getItem(task.id)
      .isReady()
      .subscribe({
        next: (isReady) => (isReady ? super.upload(project, task, done, fail) : fail({ msg: '检查尚未完成' })),
        error: fail,
      });
  }
}

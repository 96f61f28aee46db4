/*
 * Offers the special-check packages by project and leaves loading, search and transfers to the
 * package screen. The page itself only supplies the local packages and turns a selection into a
 * push of the task list.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalSpecialCheckProjects } from './local-special-check-projects';

/** The special-check tasks by project, with a search. A tap leads to the tasks of that project. */
@Component({
  selector: 'special-check-project-list',
  imports: [PackageScreen],
  template: `
    <package-screen [local]="local" (selected)="goto($event)" />
  `,
})
export default class SpecialCheckProjectListPage {
  readonly local = new LocalSpecialCheckProjects(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  /**
   * The parent goes on as `region`, by whose id the task list narrows its tasks.
   */
  goto({ parent }: OpenedRegion): void {
    this.nav.push(() => import('./special-task-list.page'), { region: parent });
  }
}

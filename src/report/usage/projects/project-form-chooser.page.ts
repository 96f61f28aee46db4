/*
 * Gathers a choice of projects from two sources and hands it back when the modal is confirmed. The
 * sheet picks among the loaded projects under construction, while a second modal offers a wider
 * tree; both write to projForm, and the later answer replaces the earlier one. The chips show that
 * field and can shorten it. Nothing reaches the caller before confirm closes the modal with it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { FilterFrame } from '@app/widgets/report-filter/filter-frame.component';
import { companyProjects, type ProjectChoice, type ProjectNode } from './company-projects';
import { LibraryTargetSelectComponent } from './library-target-select.component';

/** A modal that collects projects as chips, and answers with a `ProjectChoice`. */
@Component({
  selector: 'project-form-chooser',
  imports: [FilterFrame, IonIcon, LibraryTargetSelectComponent, LoadState],
  template: `
    <filter-frame (cleared)="reback()" (confirm)="confirm()">
      <div class="list">
        <button class="row arrow" [disabled]="projectList.isEmpty" (click)="sheet.open()">选择在建项目</button>
        <button class="row arrow" (click)="itemSelected()">选择公司或项目</button>
      </div>
      @if (projForm?.length) {
        <div class="sub-title">已选择</div>
        <div class="chips">
          @for (project of projForm; track project.id) {
            <button class="chip selected" [attr.aria-label]="'移除' + project.name" (click)="close(project)">
              {{ project.name }}
              <ion-icon name="qv-close" />
            </button>
          }
        </div>
      }
      <load-state [of]="projectList" empty="暂无项目" />
    </filter-frame>
    <library-target-select #sheet [items]="projectList.value" (change)="projForm = $event" />
  `,
})
export default class ProjectFormChooserPage implements OnInit {
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * companyProjects supplies the id to ask for and then sorts the projects under the companies by
   * the beginning of their ids.
   */
  readonly projectList = loader(
    () =>
      companyProjects(this.api, (id) =>
        this.api.regions.query(id, null, RegionType.Project, null, ProjectStatus.UnderConstruction),
      ),
    [],
  );
  /**
   * Undefined and empty differ for the caller: the statistics page keeps its earlier filter on
   * undefined, but an empty list replaces it with an empty one.
   */
  projForm?: ProjectNode[];

  ngOnInit(): void {
    this.projectList.load();
  }

  itemSelected(): void {
    this.nav
      .modal(() => import('./select-content.page'))
      .subscribe(({ projForm }: ProjectChoice) => (this.projForm = projForm));
  }

  /** Takes a chip away. */
  close({ id }: ProjectNode): void {
    // Builds a new list without the project. Removing the last chip leaves an empty list, not
    // undefined.
    this.projForm = this.projForm?.filter((project) => project.id !== id);
  }

  /** 重置 */
  reback(): void {
    // An empty list rather than undefined, so that confirming afterwards really lifts the earlier
    // filter.
    this.projForm = [];
  }

  confirm(): void {
    this.nav.close({ projForm: this.projForm } satisfies ProjectChoice);
  }
}

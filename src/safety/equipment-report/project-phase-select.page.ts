/*
 * Lists the projects, folds out their phases and does one of two things with a tapped phase. As a
 * picker it answers the phase to the page that opened it; otherwise it queries the acceptances and
 * moves on to the table of counts. The search narrows the loaded list, and a new search text also
 * restarts the number of rows shown.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { withinPhase, type Phase } from './counted-records';
import { recordQuery } from './record-query';

/**
 * The folded state lives on the project object itself, where the template toggles it. Undefined
 * means folded.
 */
type Project = Region & { expand?: boolean };

/** The projects with their phases. A phase opens the table of its project's acceptances. */
@Component({
  selector: 'project-phase-select',
  imports: [IonContent, LoadState, PageHeader, SearchFilterPipe, VelmorSearchbarComponent, MoreRows, SlicePipe],
  template: `
    <page-header title="项目分期">
      <velmor-searchbar belowTitle (outPut)="search = $event; more.restart()" />
    </page-header>
    <ion-content>
      @let found = projects.value | searchFilter: search;
      <div class="list">
        @for (project of found | slice: 0 : more.shown; track project.id) {
          <button class="row fold" [attr.aria-expanded]="!!project.expand" (click)="project.expand = !project.expand">
            <span class="text">{{ project.name }}</span>
          </button>
          @if (project.expand) {
            @for (phase of project.children; track phase.id) {
              <button class="row phase" (click)="goto(project, phase)">{{ phase.name }}</button>
            }
          }
        }
      </div>
      <more-rows #more [of]="found.length" />
      <load-state [of]="projects" [isEmpty]="!found.length" />
    </ion-content>
  `,
  styles: `
    .phase {
      padding-left: 32px;
      background: var(--page);
    }
  `,
})
export default class ProjectPhaseSelectPage implements OnInit {
  /** Answers the phase instead, also by the event "selectRegion". */
  isPicker = false;

  search = '';
  /**
   * Joins both types as flags, so that one request covers projects and phases. The template takes
   * the phases from the `children` of each project.
   */
  readonly projects = loader<Project[]>(
    () => this.api.regions.query(Velmor.enterpriseId, Velmor.enterpriseId, RegionType.Project | RegionType.Stage),
    [],
  );

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  /**
   * Created for a picker too, since its services can be injected only while the page is
   * constructed.
   */
  private readonly query = recordQuery();

  ngOnInit(): void {
    this.projects.load();
  }

  goto(project: Region, { id: sId, name: sName }: Region): void {
    // The query covers the whole project; the phase only sets the prefix to cut off. With the
    // project 临江花园 and the phase 一期, the place 临江花园一期1#楼 becomes 1#楼, while places in 二期 keep
    // their full names.
    if (!this.isPicker)
      return this.query({ regionId: project.id }, (records) => withinPhase(records, project.name + sName));
    // The filter page shows `pName` and `sName` joined and queries by `sId`, so it needs all of
    // them.
    const phase: Phase = { sId, sName, pName: project.name };
    // Listeners of the event hear of the phase before the page closes; the opener then receives
    // the same object.
    Velmor.events.emit('selectRegion', phase);
    this.nav.close(phase);
  }
}

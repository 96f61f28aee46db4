/*
 * Shows projects as groups that unfold and lets one of their stages be picked. The opener sets
 * `withProject` and `next`, which shape both the request and the answer, so they must be in place
 * before `ngOnInit` loads. A chosen stage either opens `next` and leaves this page below it, or
 * goes out by event and as the result of closing. Fold state, names and ids are written on the
 * loaded records themselves.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { tap } from 'rxjs';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Navigator, type PageSource } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';
import { PageHeader } from '../page-header.component';
import { SearchFilterPipe } from '../search/search-filter.pipe';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';

interface Project extends Region {
  /** Its stages are shown. */
  expand?: boolean;
}

export interface ChosenStage extends Region {
  /** The names of the project and the stage. */
  allName?: string;
  /**
   * Set with `withProject`, and not when `next` is given.
   */
  parent?: Region;
}

/** Picks a stage (工程) among the site's projects. `openPicker` knows it under several names. */
@Component({
  selector: 'project-tree',
  imports: [IonContent, LoadState, MoreRows, PageHeader, SearchFilterPipe, SlicePipe, VelmorSearchbarComponent],
  template: `
    <page-header title="工程选择">
      <velmor-searchbar belowTitle (outPut)="search = $event; more.restart()"></velmor-searchbar>
    </page-header>
    <ion-content>
      @let projects = project.value | searchFilter: search;
      <div class="list">
        @for (group of projects | slice: 0 : more.shown; track group.id) {
          <button class="row fold" [attr.aria-expanded]="!!group.expand" (click)="expand(group)">
            <span class="text">{{ group.name }}</span>
          </button>
          @if (group.expand) {
            @for (stage of group.children; track stage.id) {
              <button class="row stage" (click)="select(stage, group)">
                <span class="text">{{ stage.name }}</span>
              </button>
            }
          }
        }
      </div>
      <more-rows #more [of]="projects.length"></more-rows>
      <load-state [of]="project" [isEmpty]="!projects.length" [empty]="search ? '没有匹配的项目' : '暂无项目'" />
    </ion-content>
  `,
  styles: `
    .stage {
      padding-left: 32px;
      background: var(--page);
    }
  `,
})
export default class ProjectTreePage implements OnInit {
  /** Offers only what is under construction; the answer brings its project, with members and extension. */
  withProject = false;
  /**
   * Opens for the chosen stage, which gets an id made of the ids at its source, and is told the whole `tree`. Without it
   * the stage is the answer.
   */
  next?: PageSource<any>;

  search = '';

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);

  /**
   * `leadOn` runs inside the pipe, before the projects are passed on, so the list is shown with
   * the ids already rewritten.
   */
  readonly project = loader<Project[]>(() => {
    const status = this.withProject ? ProjectStatus.UnderConstruction : undefined;
    const fields = this.withProject ? 'members,extends' : undefined;
    return this.api.regions
      .query(Velmor.enterpriseId, undefined, RegionType.Project | RegionType.Stage, undefined, status, fields)
      .pipe(tap((projects) => this.leadOn(projects)));
  }, []);

  ngOnInit(): void {
    this.project.load();
  }

  /**
   * Each project folds by itself; opening one does not close another.
   */
  expand(project: Project): void {
    project.expand = !project.expand;
  }

  select(stage: ChosenStage, project: Region): void {
    // Comes before the branch because both ways of answering hand over the name: project A and
    // stage B give "AB".
    stage.allName = project.name + stage.name;
    // On this way no event is sent and the page is not closed, so the user can come back and pick
    // another stage.
    if (this.next) {
      this.nav.push(this.next, { region: stage, tree: this.project.value });
      return;
    }
    // The project holds the stage among its children, so the two now refer to each other in a
    // circle and `JSON.stringify` on the stage would throw.
    if (this.withProject) stage.parent = project;
    // Sent before closing, so listeners have the stage while the page is still open.
    Velmor.events.emit('selectProject', stage);
    this.nav.close(stage);
  }

  private leadOn(projects: Region[]): void {
    if (!this.next) return;
    for (const project of projects) {
      // The project's id has to be replaced first, since the stage ids are built from it: source
      // ids P7 and S3 with a stage id 42 give "P7|S3|42".
      project.id = project.sourceId!;
      for (const stage of project.children ?? []) stage.id = [project.id, stage.sourceId, stage.id].join('|');
    }
    // With exactly one project that has exactly one stage there is nothing to choose, and `next`
    // opens at once. A second project or a second stage leaves the choice to the user.
    const [only, ...others] = projects;
    if (only?.children?.length === 1 && !others.length) this.select(only.children[0], only);
  }
}

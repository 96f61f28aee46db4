/*
 * Lists the projects under construction as rows that fold out to their stages, and opens the
 * acceptance chart of the stage that is tapped. The search text filters the loaded list without a
 * new request, and the rows are shown in portions. Each change of the search starts the portions
 * over, so the count of shown rows belongs to the new result. An empty result counts as an empty
 * list, even if projects were loaded.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

const { Project, Stage, Building, Basement, Outdoor } = RegionType;

/**
 * The template leaves out a child marked as hidden but doesn't look for such a mark on the project
 * itself.
 */
type ListedRegion = Omit<Region, 'children'> & { children?: (Region & { hidden?: boolean })[] };

/** The projects with their stages, each of which has a chart of its safety acceptance. */
@Component({
  selector: 'safety-region-list',
  imports: [
    IonContent,
    LoadState,
    PageHeader,
    PullRefresh,
    SearchFilterPipe,
    VelmorSearchbarComponent,
    MoreRows,
    SlicePipe,
  ],
  template: `
    <page-header title="项目列表">
      <velmor-searchbar belowTitle (outPut)="search = $event; more.restart()" />
    </page-header>
    <ion-content>
      <pull-refresh (pulled)="regions.reload($event)" />
      @let found = regions.value | searchFilter: search;
      @for (region of found | slice: 0 : more.shown; track region.id) {
        <div class="list">
          <button
            class="row fold"
            [attr.aria-expanded]="!!expand[region.id]"
            (click)="expand[region.id] = !expand[region.id]"
          >
            <span class="text">
              <b>{{ region.fullName || region.name }}</b>
            </span>
          </button>
          @if (expand[region.id]) {
            @for (child of region.children; track child.id) {
              @if (!child.hidden) {
                <button class="row arrow child" (click)="goto(child)">
                  <span class="text">{{ child.name }}</span>
                </button>
              }
            }
          }
        </div>
      }
      <more-rows #more [of]="found.length" />
      <load-state [of]="regions" [isEmpty]="!found.length" />
    </ion-content>
  `,
  styles: `
    .child {
      padding-left: calc(2 * var(--gap));
    }
  `,
})
export default class SafetyRegionListPage {
  /**
   * Set by the search bar and read by the filter in the template. The loaded regions stay as they
   * are, so clearing it needs no request.
   */
  search = '';
  /** By the region's id, so that a project stays open when the list comes anew. */
  readonly expand: Record<string, boolean> = {};

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The types are flags joined into one number, so a single query covers them all. The template
   * shows only two levels of the answer, the regions and their children.
   */
  readonly regions = loader<ListedRegion[]>(() => {
    const types = Project | Stage | Building | Basement | Outdoor;
    return this.api.regions.query(Velmor.enterpriseId, '', types, '', ProjectStatus.UnderConstruction);
  }, []);

  /**
   * Runs on each entry, so the list is also renewed on the way back from a chart.
   */
  ionViewWillEnter(): void {
    this.regions.reload();
  }

  /**
   * The whole region is handed over, since the chart page takes its id and its names from it and
   * doesn't ask for them itself.
   */
  goto(region: Region): void {
    this.nav.push(() => import('./safety-acceptance-chart.page'), { region });
  }
}

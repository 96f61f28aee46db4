/*
 * Offers a searchable list in one of two roles. Without `data` it loads the projects under
 * construction, and a tap queries the acceptances of that project. With `data` it shows the given
 * entries without a request and answers the tapped one to its opener. The presence of `data` alone
 * decides the role, both when loading and on a tap.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { of } from 'rxjs';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { recordQuery } from './record-query';

/**
 * Fits the regions that are loaded as well as the units that a caller passes in.
 */
interface Entry {
  id: string;
  /** The region to ask for, where that is not `id`. */
  sId?: string;
  name: string;
  /**
   * Shown in place of `name` unless it is missing or empty.
   */
  aliasName?: string;
}

/** The projects under construction. Each opens the table of its acceptances. */
@Component({
  selector: 'supply-part-select',
  imports: [IonContent, LoadState, MoreRows, PageHeader, SearchFilterPipe, SlicePipe, VelmorSearchbarComponent],
  template: `
    <page-header [title]="tittle">
      <velmor-searchbar belowTitle (outPut)="search = $event; more.restart()" />
    </page-header>
    <ion-content>
      @let found = entries.value | searchFilter: search : fields;
      <div class="list">
        @for (entry of found | slice: 0 : more.shown; track entry.id) {
          <button class="row" [class.arrow]="!data" (click)="select(entry)">{{ entry.aliasName || entry.name }}</button>
        }
      </div>
      <more-rows #more [of]="found.length" />
      <load-state [of]="entries" [isEmpty]="!found.length" />
    </ion-content>
  `,
})
export default class SupplyPartSelectPage implements OnInit {
  /**
   * A caller may set its own title, as the filter page does with 施工单位.
   */
  tittle = '项目';
  /** Units to offer instead: the page answers one of them, also by the event "selectSupply". */
  data?: Entry[];

  search = '';
  /**
   * `data` is tested at load time, after the caller has set it. An empty array counts as given, so
   * a phase without units leads to an empty list and not to the projects.
   */
  readonly entries = loader<Entry[]>(
    () =>
      this.data
        ? of(this.data)
        : this.api.regions.query(Velmor.enterpriseId, null, RegionType.Project, null, ProjectStatus.UnderConstruction),
    [],
  );

  /**
   * Both names go to the search, since a row may show either of them.
   */
  protected readonly fields = ['name', 'aliasName'];
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  /**
   * Created in both roles, because its services can be injected only during construction.
   */
  private readonly query = recordQuery();

  ngOnInit(): void {
    this.entries.load();
  }

  select(entry: Entry): void {
    // Falls back to `id` only where `sId` is null or undefined; an empty `sId` would be used as it
    // is.
    if (!this.data) return this.query({ regionId: entry.sId ?? entry.id });
    // The event goes out before the page closes and carries the same entry that the opener
    // receives.
    Velmor.events.emit('selectSupply', entry);
    this.nav.close(entry);
  }
}

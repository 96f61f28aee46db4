/*
 * Shows a building's mosaic either by processes or, on the other tabs, by measurement results. The
 * overridden getters ask isProcessTab and answer from the base class or from the measured loader,
 * so the shared template needs no cases of its own. A measurement load fetches floors and
 * libraries together, settles which libraries are selected, and then requests their records. That
 * selection lasts until another tab is opened or the filter replaces it.
 */
import { Component, inject } from '@angular/core';
import { forkJoin, map, of, switchMap, tap, type Observable } from 'rxjs';
import { stageOf } from '@app/api/region-ids';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { MeasureProgress } from '@app/api/v2/progress/progress.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';
import { isNumbered } from '@app/widgets/building/floor-stack';
import { measuredLibraries, sayingWhyItFailed, UNCHECKED } from '@app/widgets/chart/acceptance-progress';
import { loader } from '@app/widgets/loading/loader';
import { ItemMultiSelectPage } from '@app/widgets/popover/item-multi-select.page';
import { FloorMosaicPage, floorMosaicParts, standardTabs, type Edition } from './floor-mosaic-page';
import { everyBatch, measureMosaic } from './floor-mosaics';
import type { Process } from './process-choice';

/**
 * Region types are combined with a bitwise or, so that one number can name several of them.
 */
const { Building, Floor, Room, Road } = RegionType;
/** The type of what a road is divided into. */
const ROAD_PART = 65536;

const measureLegend = [
  { value: 0, label: '未验', color: UNCHECKED },
  { value: 1, label: '已验>=80分', color: '#4A90E2' },
  { value: 2, label: '已验<80分', color: 'rgba(255,141,18,1)' },
];

function configuredTabs(): typeof standardTabs {
  const tabs = Velmor.config.get('mosaic:types:bottom');
  // A missing or empty setting falls back to the standard tabs. Ids become numbers, so "2" turns
  // into 2, because tab ids are compared strictly with the numeric currentTab.
  return tabs?.length ? tabs.map(({ name, id }) => ({ name, id: Number(id) })) : standardTabs;
}

/** The progress of a building: processes, floor stack and, on the further tabs that a setting names, measurements. */
@Component({
  selector: 'progress-mosaic-report',
  imports: floorMosaicParts,
  templateUrl: './floor-mosaic-page.html',
  styleUrl: './floor-mosaic-page.css',
})
export default class ProgressMosaicReportPage extends FloorMosaicPage {
  readonly types = configuredTabs();
  measureCats?: Process[];
  /** Unset while the first library is to be taken. */
  selectedCats?: Process[];

  protected readonly edition: Edition = {
    stageOf,
    buildingTypes: Building | Road,
    floorTypes: Floor | Room | ROAD_PART,
    isStacked: isNumbered,
    rule: everyBatch,
    needsProgress: false,
    needsProcesses: true,
  };

  private readonly dialogs = inject(Dialogs);

  /**
   * Reads currentArea without a check, so it must not be loaded before an area is set.
   */
  private readonly measured = loader(() =>
    forkJoin([
      listOf(this.api.regions.query(Velmor.enterpriseId, this.currentArea!.id, Floor | Room)),
      this.libraries(),
    ]).pipe(
      switchMap(([floors, libraries]) => {
        // Fills in the first library only where the selection is unset. An empty array made by the
        // filter is not nullish and stays empty. The local constant makes sure that the mosaic is
        // built from the same libraries whose records were requested.
        const chosen = (this.selectedCats ??= libraries.slice(0, 1));
        return this.measurements(chosen).pipe(map((records) => measureMosaic(floors, chosen, records)));
      }),
    ),
  );

  override get legend() {
    return this.isProcessTab ? super.legend : measureLegend;
  }

  override get grid() {
    return this.isProcessTab ? super.grid : this.measured.value;
  }

  override get loading() {
    // Without an area there is nothing to measure yet, so the state of the base class is shown.
    return this.isProcessTab || !this.currentArea ? super.loading : this.measured;
  }

  override get canFilter() {
    return this.isProcessTab ? super.canFilter : !!this.measureCats?.length;
  }

  override get whyEmpty() {
    if (this.isProcessTab || !this.currentArea) return super.whyEmpty;
    // An empty selection asks for a choice in the filter; otherwise the text says that there is no
    // data.
    return this.canFilter && !this.selectedCats?.length ? '请点击右上角筛选检查项' : '暂无数据';
  }

  override changeTab(id: number): void {
    // Has to happen before the base class switches, so that a load for the new tab starts from its
    // default again. Tapping the current tab keeps the selection.
    if (id !== this.currentTab) this.selectedCats = undefined;
    super.changeTab(id);
  }

  override presentFilter(event: Event): void {
    if (this.isProcessTab) return super.presentFilter(event);
    this.dialogs
      .popover<ItemMultiSelectPage, Process[]>(event, ItemMultiSelectPage, {
        items: this.measureCats,
        item: this.selectedCats,
      })
      .subscribe((chosen) => {
        this.selectedCats = chosen;
        if (chosen.length) this.measured.load();
      });
  }

  protected override showTab(): void {
    // Measurement tabs load through their own loader and do not reach the showTab of the base
    // class.
    if (!this.isProcessTab) return this.measured.load();
    this.measured.clear();
    super.showTab();
  }

  protected override openRecord(item: { batchType: number; regionId: string; libraryId: string }): void {
    if (!Velmor.config.get('progress:new:report')) return super.openRecord(item);
    this.nav.push(() => import('@app/acceptance/batch-detail/acceptance-batch-detail.page'), { item });
  }

  private libraries(): Observable<Process[]> {
    // The categories are requested until one answer has arrived and are then reused across tabs.
    // The list is stored on success alone, so a failed request is tried again by the next load.
    // Storing it also makes canFilter true if it isn't empty.
    if (this.measureCats) return of(this.measureCats);
    return listOf(
      this.api.libraries.categories(Velmor.enterpriseId, BatchType.Measurement, null, 'libraries', IN_USE),
    ).pipe(
      map(measuredLibraries),
      tap((libraries) => (this.measureCats = libraries)),
    );
  }

  private measurements(libraries: Process[]): Observable<MeasureProgress[]> {
    // With no library selected the answer is an empty list, without a request.
    if (!libraries.length) return of([]);
    // The tab's id doubles as the batch type of the request: it picks the region types, and the
    // last argument is true for special checks alone.
    const type = this.currentTab;
    return listOf(
      this.api.reports.measureProgressDetail(
        Velmor.enterpriseId,
        this.currentArea!.id,
        type === BatchType.Measurement ? Building | Floor | Room : Floor | Room | Road | ROAD_PART,
        type,
        libraries.map(({ id }) => id).join(','),
        type === BatchType.SpecialCheck,
      ),
    ).pipe(sayingWhyItFailed());
  }
}

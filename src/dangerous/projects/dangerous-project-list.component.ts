/*
 * Lists a region's sub-projects from the tables on the device, filtered by state and category,
 * each with a photo, its age and its state. `ngOnInit` opens the region's store, and each time the
 * page comes into view the rows are read again. The filter page answers with a new `filterData`,
 * which the next load applies. A newly reported project shows up only after the package has been
 * refreshed from the server.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { DangerousProject } from '@app/api/v2/safety/dangerous.model';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { groupsByKey } from '@app/core/values/grouped-by';
import { Velmor } from '@app/core/velmor';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import type { LocalDangerous } from '../store/local-dangerous';
import { LocalDangerousPackages } from '../store/local-dangerous-packages';
import { mainGroup } from '../store/photo-groups';
import { ageText, ANY_STATE, passes, stateOf, type ProjectFilter } from './project-rows';

/** The sub-projects of a stage, as they were downloaded. */
@Component({
  selector: 'dangerous-project-list',
  imports: [
    DatePipe,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LoadState,
    MoreRows,
    PageHeader,
    PreloadImageComponent,
    RefusedNote,
  ],
  templateUrl: './dangerous-project-list.component.html',
  styles: `
    .photo {
      flex: none;
      width: 72px;
      height: 72px;
      overflow: hidden;
      border-radius: 6px;
      background: var(--page);
    }
    .name {
      display: flex;
      align-items: start;
      justify-content: space-between;
      gap: 8px;
    }
    .none {
      padding-top: 56px;
      color: var(--text-soft);
      text-align: center;
    }
  `,
})
export default class DangerousProjectListComponent implements OnInit {
  /**
   * Set by the opener; its id selects the store, and the whole region is handed on to the detail
   * and report pages.
   */
  region!: PackageRegion;

  /**
   * Has to be set before `data` first loads, as the loader reads its tables.
   */
  local!: LocalDangerous;
  filterData: ProjectFilter = { qualityState: ANY_STATE };
  /** A filter is held, which can be cleared. */
  isClear = false;

  private readonly packages = new LocalDangerousPackages(inject(Api), Velmor.enterpriseId);
  private readonly transfers = inject(PackageTransfers);
  private readonly nav = inject(Navigator);

  /**
   * Reads `filterData` at the time of each load, so changing the filter takes effect only with a
   * load after it.
   */
  readonly data = loader(
    () =>
      forkJoin([
        this.local.localDangerousRecord.findAll((record) => passes(record, this.filterData)),
        this.local.localDrawings.files.findAll(),
      ]).pipe(
        map(([records, photos]) => {
          // Grouped once, so each record finds its photos by a lookup instead of a search through
          // the whole table. The first photo of its main group is shown, and a record without one
          // still gets a row.
          const photosOf = groupsByKey(photos, ({ group }) => group);
          return records.map((record) => this.rowOf(record, photosOf.get(mainGroup(record.id))?.[0]));
        }),
      ),
    [],
  );

  ngOnInit(): void {
    this.local = this.packages.getItem(this.region.id);
  }

  /**
   * Ionic calls this on every entry, also on the way back from a page pushed on top, so a change
   * made there shows up. `ngOnInit` has run by the first time and has set `local`.
   */
  ionViewWillEnter(): void {
    this.data.reload();
  }

  /**
   * Looks up the update waiting for this project first; the detail page opens only when
   * `unlessHeld` lets it through, and a failure goes to `notLoaded`.
   */
  goDetail(data: DangerousProject): void {
    const { local, region } = this;
    this.transfers.unlessHeld(local, local.localDangerousRecordUp.get(data.id)).subscribe({
      next: () => this.nav.push(() => import('../update/dangerous-project-detail.component'), { data, region }),
      error: notLoaded(),
    });
  }

  /** Reports a new one. It comes to this list with the package, or the user would report it again. */
  goTo(): void {
    // The reload waits for the refresh, because `data` reads the device and would otherwise show
    // the rows from before the report.
    this.nav
      .push(() => import('./dangerous-project-add.component'), { region: this.region })
      .subscribe(() => void this.transfers.refresh(this.packages, this.region).then(() => this.data.reload()));
  }

  /** Opens the filter. */
  presentPopover(): void {
    const { filterData } = this;
    // The tree path is passed on its own as well, since the filter page fills its tree from
    // `selectedNode` and not from `filterData`.
    this.nav
      .modal(() => import('./dangerous-list-select.component'), { filterData, selectedNode: filterData.selectedNode })
      .subscribe((filter: ProjectFilter) => this.show(filter));
  }

  clear(): void {
    this.show({ qualityState: ANY_STATE });
  }

  /**
   * Sets the filter before loading, for the loader reads it.
   */
  private show(filter: ProjectFilter): void {
    this.filterData = filter;
    // State 7 without categories holds no filter, so `isClear` is false; state 2, or state 7 with
    // one category, makes it true.
    this.isClear = filter.qualityState !== ANY_STATE || !!filter.category?.length;
    this.data.load();
  }

  /**
   * The age is worked out here, so it stands still until the rows are read again.
   */
  private rowOf(record: DangerousProject, photo?: FileRecord) {
    const imgUrl = photo ? this.local.localDrawings.files.toLocal(photo) : '';
    return { record, imgUrl, time: ageText(record.lastModificationTime), state: stateOf(record) };
  }
}

/*
 * Lets the user choose targets in the upper panel and measure them on the drawing below. A choice
 * first runs the business's hook, then judges and stores what has been entered so far, and only
 * after that builds dataOutput, which brings up the drawing. The narrowed selection holds the same
 * value objects as the opener's data, so entries need no copying back. Leaving is refused while a
 * point is being entered; otherwise the check is judged once more before the page closes.
 */
import { Component, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concat, last, of, type Observable } from 'rxjs';
import { PointKind, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import { TargetKind, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { notSaved } from '@app/core/local/local-table';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { measuredMatter } from '@app/core/local/modules/measured-matter';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { MeasureBatchsMapComponent } from '@app/measure/editor/measure-batchs-map.component';
import { storeMatter } from '@app/measure/editor/store-matter';
import { HELP_CARD } from '@app/measure/help/help-card';
import type { BatchSelectEvent, BatchSelection } from '@app/measure/select/batch-selection.model';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { MeasureBatchsSelectTargetComponent } from './measure-batchs-select-target.component';
import { applyRequiredRate } from './required-rates';

/** Measures the targets of an open batch on its drawing. The values go into the opener's check, which stays whole. */
@Component({
  selector: 'measure-batchs-map-page',
  imports: [
    EmptyState,
    IonButton,
    IonContent,
    IonIcon,
    MeasureBatchsMapComponent,
    MeasureBatchsSelectTargetComponent,
    PageHeader,
  ],
  template: `
    <page-header title="原位标注" (back)="cancel()">
      <ion-button aria-label="指标说明" (click)="getHelp()"><ion-icon slot="icon-only" name="qv-tips" /></ion-button>
      <ion-button (click)="cancel()">完成</ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div class="column">
        <measure-batchs-select-target
          [filter]="filter"
          [data]="data"
          [local]="local"
          [working]="working"
          (selected)="batchsSelected($event)"
          (preSelected)="local.preSelected($event)"
        />
        <div class="area">
          @if (dataOutput) {
            <measure-batchs-map
              [data]="dataOutput"
              [local]="local"
              [showSearch]="showSearch"
              (selected)="mapSelected($event)"
              (workingChanged)="workingChanged($event)"
            />
          } @else {
            <empty-state icon="qv-ruler-c" text="请在上方选择实测项" />
          }
        </div>
      </div>
    </ion-content>
  `,
  styleUrl: '../../../measure/area/work-area.css',
  styles: `
    .column {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
  `,
})
export default class MeasureBatchsMapPage {
  local!: LocalMeasure;
  data!: BatchSelection;
  /** Narrows the targets on offer. */
  filter?: (target: LibraryTarget) => boolean;

  /** The selection for the chosen targets. */
  dataOutput?: BatchSelection;
  /** A point is being entered. */
  working = false;
  showSearch = false;

  @ViewChild(MeasureBatchsSelectTargetComponent) private readonly select!: MeasureBatchsSelectTargetComponent;
  private readonly nav = inject(Navigator);

  batchsSelected(event: BatchSelectEvent): void {
    this.tell(() => this.local.whenSelected(event));
    // The new selection waits for the save. If that fails, dataOutput stays as it was and the
    // panel's choice is withdrawn, so that both keep showing the same targets.
    this.save().subscribe({
      next: () => {
        // The filter makes a new array of the same objects; data itself keeps the full list, which
        // judge needs.
        const targetValues = this.data.targetValues.filter(isAmong(event.targets));
        this.dataOutput = { ...this.data, drawingId: event.drawing?.drawingId, event, targetValues };
      },
      error: (failure) => {
        notSaved()(failure);
        this.select.withdraw();
      },
    });
  }

  mapSelected(selection: BatchSelection): void {
    this.tell(() => this.local.mapSelected(selection));
    this.showSearch = false;
  }

  workingChanged(isWorking: boolean): void {
    this.working = isWorking;
    // The search comes back after an entry in pile regions only; choosing something on the drawing
    // hides it.
    if (!isWorking) this.showSearch = this.data.event.region.regionType === RegionType.Pile;
  }

  getHelp(): void {
    // Number is needed because the kind may come as a string; without a filter every target but
    // the control ones is explained.
    const isOffered = (one: LibraryTarget) => Number(one.target) !== TargetKind.Control && (this.filter?.(one) ?? true);
    const targets = this.data.event.targets.filter(isOffered);
    this.nav.modal(() => import('@app/measure/help/targets-popup.page'), { targets }, HELP_CARD);
  }

  cancel(): void {
    if (this.working) return toast('当前录入未完成，请返回或完成后切换！');
    // This rewrites results in the opener's own values, so points entered since the last save are
    // judged before the opener sees them.
    this.judge();
    this.nav.close();
  }

  /** Judges the check, and stores a copy of what it holds where the business stores without being asked. */
  save(): Observable<unknown> {
    const { local, data } = this;
    this.judge();
    // One emission is still needed here, since batchsSelected opens the drawing in its next
    // handler.
    if (!local.config.saveBatchsAndMatter) return of(undefined);
    // An absent setting counts as 1, so empty points are dropped by default when checkfull is set;
    // a setting of 0 keeps them.
    const dropsEmpty = local.checkfull && Number(Velmor.config.get('check:formula:16') ?? 1) !== 0;
    const drops = ({ dataType, values }: TargetValuePoint) =>
      dropsEmpty && dataType === PointKind.Values && !values?.[0];
    // The matter may hold values of other regions and targets; only those of this region and this
    // check are stored.
    const only = (value: TargetValueRecord) =>
      value.regionId === data.event.region.id && isAmong(data.event.targets)(value);
    const matter = measuredMatter(data.matter, { drops, only });
    // If nothing is left to store, the batch is not written either.
    const batch = matter.libraries.length ? local.batchs.addOrUpdate(data.batch) : of(undefined);
    // The matter is subscribed to only once the batch has been written, so a failed batch leaves
    // it unstored. Taking the last emission makes the caller's handler run once, after both.
    return concat(batch, storeMatter(local, matter)).pipe(last());
  }

  private judge(): void {
    const { event, targetValues } = this.data;
    // Target and value are paired by position, so both arrays must keep the same length and order;
    // otherwise one target's required rate would be applied to another's points.
    event.targets.forEach((target, index) => applyRequiredRate(target, targetValues[index]));
  }

  /** The business answers by rearranging its work area, where the panel that waits for this page must stay. */
  private tell(hook: () => void): void {
    const { config } = this.local;
    // These four settings are remembered before the hook and put back after it. Whatever else the
    // hook changes stays changed.
    const { map, checks, forms, saveBatchsAndMatter } = config;
    hook();
    Object.assign(config, { map, checks, forms, saveBatchsAndMatter });
  }
}

function isAmong(targets: LibraryTarget[]): (value: TargetValueRecord) => boolean {
  return ({ targetId }) => targets.some(({ id }) => id === targetId);
}

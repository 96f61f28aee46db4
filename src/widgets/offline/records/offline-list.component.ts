/*
 * Shows the records of one package in groups, the waiting ones first and those put aside after
 * them, and lets the user open, put aside or delete one. Loading and changing both go through an
 * OfflineRecords built on the current module. The loader fills the shown fields together, and each
 * change ends with a reload, so rows are read back from the tables and not patched by hand.
 * Opening only emits the item and leaves the rest to the parent.
 */
import { SlicePipe } from '@angular/common';
import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { forkJoin, tap } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '../../loading/load-state.component';
import { loader } from '../../loading/loader';
import { placed, type Placed } from '../../loading/long-groups';
import { MoreRows } from '../../loading/more-rows.component';
import { failureText } from '../../sender';
import { PackageTransfers } from '../package-transfers';
import { RefusedNote } from '../refused-note.component';
import { OfflineRecords } from './offline-records';
import type { RecordedGroup, RecordedItem } from './recorded-items';

/** What was recorded on the phone in one package and waits for its upload, or was put aside. */
@Component({
  selector: 'offline-list',
  imports: [IonItem, IonItemOption, IonItemOptions, IonItemSliding, LoadState, MoreRows, RefusedNote, SlicePipe],
  templateUrl: './offline-list.component.html',
  styles: `
    h2 {
      margin: 0;
      padding: 16px var(--gap) 0;
      font-size: 17px;
      font-weight: 600;
    }
    ion-item .row {
      margin-inline: calc(-1 * var(--gap));
      width: calc(100% + 2 * var(--gap));
    }
  `,
})
export class OfflineListComponent {
  @Input({ required: true }) local!: LocalMeasure;
  /** While the records are sent, none can be put aside or deleted: the server may have it already. */
  @Input() isSending = false;
  @Output() readonly selected = new EventEmitter<RecordedItem>();

  data: RecordedGroup[] = [];
  dataStash: RecordedGroup[] = [];
  /** Both, one after the other. */
  protected groups: Placed<RecordedGroup>[] = [];
  protected count = 0;
  /** Whether an upload would send anything, also what no row shows, such as a photo. */
  hasOffline = false;

  private readonly dialogs = inject(Dialogs);
  private readonly transfers = inject(PackageTransfers);

  /**
   * forkJoin emits once both sources have completed, so the rows and hasOffline change together.
   */
  readonly listed = loader(() =>
    forkJoin([this.records.list(), this.local.hasOffline()]).pipe(
      tap(([lists, hasOffline]) => {
        // Copies by key: the fields data and dataStash must be named as in RecordedLists, or they
        // would stay empty.
        Object.assign(this, lists, { hasOffline });
        this.groups = placed([...this.data, ...this.dataStash], ({ targets }) => targets);
        this.count = this.groups.reduce((sum, { targets }) => sum + targets.length, 0);
      }),
    ),
  );

  /**
   * For other batch types OfflineRecords.stash returns without doing anything, so offering it
   * there would look like a success.
   */
  get canStash(): boolean {
    return this.local.batchType === BatchType.ProcedureAcceptance;
  }

  /** The page calls it each time it has entered. */
  init(): Promise<void> {
    return new Promise((complete) => this.listed.reload({ complete }));
  }

  /**
   * What is put aside opens even during an upload, which leaves it out. For the rest, holds has
   * already told the user when it refuses.
   */
  open(item: RecordedItem, isStashed: boolean): void {
    if (isStashed || !this.transfers.holds(this.local)) this.selected.emit(item);
  }

  stash(item: RecordedItem): Promise<void> {
    return this.change((records) => records.stash(item), '暂存失败');
  }

  delete(item: RecordedItem, isStashed = false): void {
    this.dialogs
      .confirm('是否删除这条记录？它尚未上传，删除后无法恢复。', { ok: '删除' })
      .subscribe(() => void this.change((records) => records.delete(item, isStashed), '删除失败'));
  }

  /**
   * Made anew on each access, so it works on the module that local holds at that moment.
   */
  private get records(): OfflineRecords {
    return new OfflineRecords(this.local);
  }

  private async change(work: (records: OfflineRecords) => Promise<void>, failure: string): Promise<void> {
    try {
      await work(this.records);
    } catch (error) {
      Velmor.error()(error);
      toast(failureText(error, failure));
    }
    // Needed after a failure too: putting aside writes several tables in turn, so one that broke
    // off midway may have changed the rows.
    await this.init();
  }
}

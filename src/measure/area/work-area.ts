import {
  DestroyRef,
  Directive,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
  type OnChanges,
  type OnDestroy,
  type SimpleChanges,
  type TemplateRef,
  type Type,
} from '@angular/core';
import type { Subscription } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { LibraryFlag, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { whenKeeping } from '@app/core/local/kept-forms';
import { notSaved } from '@app/core/local/local-table';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { Timers } from '@app/map/timers';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import type { BatchSelectEvent, BatchSelection, RecentSelection, SelectionInit } from '../select/batch-selection.model';
import { LibraryFirstPanel } from '../select/library-first-panel';
import type { SelectionPanel } from '../select/selection-panel';
import { ChoiceRecords, removeEmptyMatters } from './choice-records';
import { recentSelections, rememberSelection } from './recent-selections';

/** What the template of a check panel gets: `<ng-template #checks let-data let-area="area">`. */
export interface ChecksContext {
  $implicit: BatchSelection;
  area: WorkArea;
}

/**
 * Records one offline business on one package: a bar to choose in, and below it what enters the values of the choice.
 * Choices and saves take turns, and no choice is left before it has been saved.
 */
@Directive()
export abstract class WorkArea implements OnChanges, OnDestroy {
  @Input({ required: true }) local!: LocalMeasure;
  /** The host's check panel, shown when the business asks for one. */
  @Input() checks?: TemplateRef<ChecksContext>;
  /** The host page's parameters for the selection panel. */
  @Input() init?: SelectionInit;
  @Input() bid?: string;
  @Input() drawingId?: string;

  /** A choice has its records, or one of its points has become current. */
  @Output() readonly selected = new EventEmitter<BatchSelection>();
  @Output() readonly preSelected = new EventEmitter<Partial<BatchSelectEvent>>();
  /** The choice before has been saved. */
  @Output() readonly libSelected = new EventEmitter<BatchSelectEvent>();
  @Output() readonly valueChanged = new EventEmitter<BatchSelection>();

  event?: BatchSelectEvent;
  roleType = inject(AuthService).getRoleType();
  readonly memberId = Velmor.user?.enterprise.mid;
  readonly workings = new Set<string>();
  showSearch = false;
  histories: RecentSelection[] = [];

  @ViewChild('map') map?: { markers: unknown[]; keepSent?(): void };
  panel!: SelectionPanel;
  /** What lies above the drawing; it takes the `area`. */
  readonly strip: Type<unknown> | null = null;

  protected records?: ChoiceRecords;

  private readonly transfers = inject(PackageTransfers);
  private readonly timers = new Timers();
  private turn: Promise<unknown> = Promise.resolve();
  private reopening?: Subscription;
  /** The business's own `config.forms`, which a form switches off when it closes. */
  private forms?: boolean;

  constructor() {
    // An upload takes the records away, and the form of a pile counts only once it is confirmed.
    const mayStore = () => !this.transfers.isBusy && !this.showsForms;
    inject(DestroyRef).onDestroy(whenKeeping(async () => mayStore() && this.records?.store()));
  }

  ngOnChanges({ local }: SimpleChanges): void {
    if (!local) return;
    this.release();
    this.forms = this.local.config.forms;
    this.reopening?.unsubscribe();
    if (this.local.config.deferIndex == null) return;
    this.reopening = recentSelections(this.local).subscribe({
      next: (histories) => {
        this.histories = histories;
        if (histories.length) this.goHistory(histories[0]);
      },
      error: Velmor.error(),
    });
  }

  ngOnDestroy(): void {
    this.reopening?.unsubscribe();
    this.timers.clear();
  }

  get data(): BatchSelection | undefined {
    return this.records?.data;
  }

  /** The panel that can reopen a choice, where it is shown. */
  get select(): LibraryFirstPanel | undefined {
    return this.panel instanceof LibraryFirstPanel ? this.panel : undefined;
  }

  get working(): boolean {
    return this.workings.size > 0;
  }

  get showsList(): boolean {
    return this.hasListedParts && this.local.batchType === BatchType.ProcedureAcceptance;
  }

  get showsMap(): boolean {
    return !this.hasListedParts && (this.local.config.map ?? !this.hasFlag(LibraryFlag.Forms));
  }

  get showsForms(): boolean {
    return this.local.config.forms ?? this.hasFlag(LibraryFlag.Forms);
  }

  get showsChecks(): boolean {
    return !!this.checks && !!this.local.config.checks;
  }

  /** Why the area is empty. */
  get hint(): string {
    if (!this.data) return '请在上方选择要录入的内容';
    return this.showsList || this.showsMap || this.showsForms || this.showsChecks ? '' : '当前选择没有可录入的内容';
  }

  /** Lets go of the choice without saving it: its tables have been changed by someone else. */
  release(): void {
    this.records = undefined;
    this.workings.clear();
  }

  batchsSelected(chosen: BatchSelectEvent): void {
    const { local } = this;
    const name = chosen.regionPath.map((region) => region.name).join('');
    const event = { ...chosen, region: { ...Velmor.copy(chosen.region, true), name } };
    rememberSelection(local, event).subscribe({ error: Velmor.error() });
    Velmor.events.emit('batchsSelected', event);
    this.inTurn(async () => {
      const isTaken = (await this.saved()) && (await this.take(local, event));
      if (!isTaken) this.panel.withdraw();
    });
  }

  /** `done` is called only when everything is on the phone; otherwise the user has been told. */
  save(done?: () => unknown): void {
    this.inTurn(async () => (await this.saved()) && done?.());
  }

  /**
   * Saves, since the last value may have been typed without the confirm key, and leaves the page by `go`. The workbench
   * counts what waits, so it is told when the empty choices have gone.
   */
  leave(go: () => void): void {
    this.save(() => {
      go();
      Velmor.events.emit('offline:refresh', {});
    });
  }

  /** Removes the checks in which nothing was measured; begins at once. */
  hack(): void {
    const { local } = this;
    this.inTurn(() => removeEmptyMatters(local));
  }

  whenPreSelected(event: Partial<BatchSelectEvent>): void {
    this.local.preSelected(event);
    this.preSelected.emit(event);
  }

  mapSelected(selection: BatchSelection): void {
    this.local.mapSelected(selection);
    this.showSearch = false;
    this.selected.emit(selection);
  }

  mapValueChanged(value: BatchSelection): void {
    this.valueChanged.emit(value);
  }

  workingChanged(name: string, isBusy: boolean): void {
    if (isBusy) this.workings.add(name);
    else this.workings.delete(name);
    if (!this.working) this.showSearch = this.hasListedParts;
  }

  /** A form has been saved. */
  onChanged(_value?: unknown): void {
    this.showSearch = this.hasListedParts && this.records?.regionType === RegionType.Pile;
  }

  goHistory(record: SelectionInit): void {
    if (!this.select) return;
    this.local.data = this.init?.real ? Object.assign(record, { real: this.init.real }) : record;
    this.select.loadPanel();
    this.timers.later(50, () => this.workingChanged('map', false));
  }

  selectRegion(regionId: string): void {
    this.select?.selectRegion(regionId);
  }

  joinTargets(targets?: LibraryTarget[]): string {
    return (targets ?? []).map(({ name }) => name).join(',');
  }

  hasFlag(bit: number): boolean {
    return !!((this.event?.library.flags ?? 0) & bit);
  }

  /** The panel to choose in. */
  abstract get selectType(): Type<SelectionPanel>;

  /** The chosen region is one whose piles or anchors are picked from a list, not on the drawing. */
  abstract get hasListedParts(): boolean;

  /** The records of a choice are there; they are stored and announced next. */
  protected abstract opened(records: ChoiceRecords): void;

  private inTurn(work: () => Promise<unknown>): void {
    this.turn = this.turn.then(work).catch(Velmor.error());
  }

  private async saved(): Promise<boolean> {
    try {
      this.map?.keepSent?.();
      await this.records?.save();
      return true;
    } catch (failure) {
      notSaved()(failure);
      return false;
    }
  }

  private async take(local: LocalMeasure, event: BatchSelectEvent): Promise<boolean> {
    this.libSelected.emit(event);
    this.roleType = event.tags?.roleType ?? this.roleType;
    const holds = () => this.transfers.holds(local);
    const stored = await ChoiceRecords.find(local, event, this, holds).catch(Velmor.error(() => toast('加载失败')));
    const isHeld = !!stored?.matter && local.config.saveBatchsAndMatter && holds();
    if (!stored || isHeld || local !== this.local) {
      // The save has removed the records of a choice without values, and that choice goes on.
      this.records?.store().catch(notSaved());
      return false;
    }

    this.release();
    local.config.forms = this.forms;
    local.whenSelected(event);
    this.event = event;
    this.records = new ChoiceRecords(local, event, this, stored);
    this.opened(this.records);
    this.records.store().catch(notSaved());
    this.selected.emit(this.records.data);
    return true;
  }
}

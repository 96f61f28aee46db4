import {
  Directive,
  EventEmitter,
  Input,
  Output,
  ViewChildren,
  inject,
  inputBinding,
  type Binding,
  type OnChanges,
  type OnDestroy,
  type QueryList,
  type Type,
} from '@angular/core';
import { concatMap, defer, firstValueFrom, of, tap } from 'rxjs';
import type { CoreBatchRecord, TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { Timers } from '@app/map/timers';
import { loader } from '@app/widgets/loading/loader';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { sender } from '@app/widgets/sender';
import type { CheckRow } from '../check-row';
import type { MeasureBatchsChecksToggleComponent } from '../measure-batchs-checks-toggle.component';
import type { BatchSelection } from '../../select/batch-selection.model';
import type { Answering, BatchEntry, PanelChoices } from '../batch/batch-entry.model';
import { isControlItem, isPassFail, judgeBatch, type CheckedResult } from '../batch/checked-result';
import type { PanelRules } from '../batch/panel-rules';
import { isChangedHere } from '../batch/party-slots';
import { PlaceBatches } from '../batch/place-batches';
import { PanelHost } from './panel-host';
import { PanelRow } from './panel-row.directive';

/** A target of the open batch, as a row shows it. */
export interface CheckItem {
  /** Among the targets of the selection. */
  index: number;
  target: LibraryTarget;
  value: TargetValueRecord;
  /** How the row begins. */
  checked: boolean;
}

/** The rows make their first points when they are shown. */
const ROWS_SHOWN = 300;
/** How often the panel looks whether the open batch is to be put aside. */
const DRAFT_PERIOD = 2000;
const NOT_SAVED = '未能保存到手机，请检查存储空间';
const NOT_SELF_CHECKED = ['0', '不合格'];

/**
 * The life of every check panel: it lists the batches of the selection, opens one, judges it, and saves or discards it.
 * A panel adds its screen, says who answers for the batch, and calls `store` when its own checks have passed.
 */
@Directive()
export abstract class CheckPanel<Row extends CheckRow = CheckRow> implements OnChanges, OnDestroy {
  @Input({ required: true }) data!: BatchSelection;
  @Input({ required: true }) local!: LocalMeasure;
  @Output() readonly workingChanged = new EventEmitter<boolean>();

  roleType = 0;
  batchs: CoreBatchRecord[] = [];
  batchsStash: CoreBatchRecord[] = [];
  /** Missing while the lists are shown. */
  entry?: BatchEntry;
  /** In the order of the targets, and by their kinds. */
  items: CheckItem[] = [];
  controlItems: CheckItem[] = [];
  generalItems: CheckItem[] = [];
  checkedResult?: CheckedResult;
  /** The contractor has checked the batch himself. */
  zj = true;

  /** For `<load-state>`. */
  readonly lists = loader(() => defer(() => this.readLists()).pipe(tap(() => this.listed())));

  @ViewChildren(PanelRow) private readonly rows?: QueryList<PanelRow>;
  protected abstract readonly rules: PanelRules;
  protected readonly savedText: string = '保存成功';
  protected batches!: PlaceBatches;
  protected readonly auth = inject(AuthService);
  protected readonly dialogs = inject(Dialogs);
  protected readonly nav = inject(Navigator);
  protected readonly timers = new Timers();

  private readonly host = inject(PanelHost, { optional: true });
  private readonly saving = sender();
  private readonly transfers = inject(PackageTransfers);
  private opensNew = true;
  /** Stands for the batch that is being opened. */
  private opening?: object;

  constructor() {
    if (this.host) this.host.panel = this;
  }

  ngOnChanges(): void {
    this.shut();
    if (this.data && this.local) this.initBatchs();
  }

  ngOnDestroy(): void {
    this.shut();
    if (this.host?.panel === this) this.host.panel = undefined;
  }

  /** A batch is open. */
  get selectedEnd(): boolean {
    return !!this.entry;
  }

  get isReview(): boolean {
    return !!this.entry?.isReview;
  }

  get targets(): LibraryTarget[] {
    return this.data.event.targets;
  }

  /** The rows of the targets that pass or fail as a whole. */
  get toggleValues(): MeasureBatchsChecksToggleComponent[] {
    return this.rowsWhere(isPassFail) as MeasureBatchsChecksToggleComponent[];
  }

  /** The rows of the measured targets. */
  get values(): Row[] {
    return this.rowsWhere((target) => !isPassFail(target)) as Row[];
  }

  /** The component that shows a target. */
  abstract rowType(target: LibraryTarget): Type<CheckRow>;

  /** Stands at the end of every row, which gets the taps that it doesn't stop. */
  readonly rowEnd?: Type<{ row: CheckRow }>;

  /** What a row is told, and what the panel hears of it. */
  rowBindings({ target, value, checked }: CheckItem): Binding[] {
    return [
      inputBinding('target', () => target),
      inputBinding('value', () => value),
      inputBinding('local', () => this.local),
      inputBinding('checked', () => checked),
    ];
  }

  /** Loads the lists. A spot check then opens its batch; with `auto`, a place without batches opens its first. */
  initBatchs(auto = true): void {
    this.opensNew = auto;
    [this.batchs, this.batchsStash] = [[], []];
    this.lists.load();
  }

  /** Opens a batch of the lists, or a new one. */
  newBatch(listed?: CoreBatchRecord): void {
    if (this.entry || this.opening) return;
    if (listed && this.batches.isRefused(listed)) return toast('您已完成该批次验收');
    if (listed && isChangedHere(listed) && this.transfers.holds(this.local)) return;
    const opening = (this.opening = {});
    this.works(true);
    this.open(opening, listed).catch(
      Velmor.error(() => {
        if (opening !== this.opening) return;
        this.shut();
        this.works(false);
        toast('加载失败');
      }),
    );
  }

  /** Whether the row of a target begins ticked, in a check that is new on the phone. */
  isChecked({ id }: LibraryTarget, { core }: BatchEntry): boolean {
    return !core.targets?.length || core.targets.includes(id);
  }

  /** How many control items ("1") or general items ("2") there are. */
  hasYbOrZk(kind: string | number): number {
    return (Number(kind) === 1 ? this.controlItems : this.generalItems).length;
  }

  checkResult(): CheckedResult {
    return (this.checkedResult = judgeBatch(this.targets, this.entry!.targetValues, this.rules.kindsBy));
  }

  changeZj(): void {
    this.zj = !this.zj;
    if (this.entry) this.noteSelfCheck(this.entry);
  }

  /** Goes back to the lists, and leaves the batch as it was saved last. Without `force` the user is asked first. */
  cancel(force = false, done?: () => void): void {
    const { entry, batches } = this;
    const work = async () => {
      if (entry) await batches.discard(entry);
      await batches?.dropMark();
    };
    const discard = () => this.saving.run(work, { failed: NOT_SAVED });
    const question = () => this.dialogs.confirm('是否丢弃未保存数据', { ok: '丢弃', isDestructive: true });
    const loses = defer(async () => !force && !!entry && (await this.loses(entry)));
    const given = loses.pipe(concatMap((isAsked) => (isAsked ? question() : of(true))));
    given.pipe(concatMap(discard)).subscribe(() => {
      this.close();
      done?.();
    });
  }

  /** Whether giving the open batch up costs something. */
  protected loses(entry: BatchEntry): Promise<boolean> {
    return this.batches.isChanged(entry);
  }

  /** Who answers for the open batch. */
  protected abstract get answering(): Answering;

  /** Proposes who answers for a batch that is about to be shown. */
  protected abstract initUnit(entry: BatchEntry): Promise<void>;

  protected async findRole(): Promise<number> {
    return this.auth.getRoleType();
  }

  protected batchesOf(roleType: number): PlaceBatches {
    const memberId = this.auth.current()?.enterprise.mid;
    return new PlaceBatches(this.local, this.data, { roleType, memberId }, this.rules);
  }

  /** Judges and saves the open batch, and goes back to the lists; one without a point is offered to be discarded. */
  protected store(done?: () => void): void {
    const { entry, batches, answering } = this;
    if (!entry) return;
    const result = this.checkResult();
    this.noteSelfCheck(entry);
    const save = async () => {
      const isSaved = await batches.save(entry, answering, result);
      if (isSaved) await this.saved(entry).catch(Velmor.error());
      return isSaved;
    };
    this.saving.run(save, { failed: NOT_SAVED }).subscribe((isSaved) => {
      if (!isSaved) return this.cancel();
      this.dialogs.toast(this.savedText);
      Velmor.events.emit('offline:refresh', {});
      this.close();
      done?.();
    });
  }

  /** The batch is on the phone: a panel may remember its choices or tidy up. */
  protected async saved(_entry: BatchEntry): Promise<void> {}

  /** The groups of the batch's photos, one for each photo. */
  protected async photoGroups({ batch }: BatchEntry): Promise<string[]> {
    const files = await firstValueFrom(this.local.files.findAll(({ group }) => group?.includes(batch.id)));
    return files.map(({ group }) => group);
  }

  /** No batch is open any more. */
  protected shut(): void {
    const { entry } = this;
    if (entry) {
      // The rows are gone before the batch is looked at.
      const choices = this.choices();
      entry.choices = () => choices;
      this.batches.leave(entry).catch(Velmor.error());
    }
    this.timers.clear();
    this.entry = this.opening = this.checkedResult = undefined;
    [this.items, this.controlItems, this.generalItems] = [[], [], []];
  }

  private async readLists(): Promise<void> {
    const { data } = this;
    const roleType = await this.findRole();
    const batches = this.batchesOf(roleType);
    const lists = await batches.list();
    if (data === this.data) Object.assign(this, { roleType, batches }, lists);
  }

  private listed(): void {
    const init = this.host?.init;
    if (init?.batchId) {
      const wanted = this.batchs.find(({ id }) => id === init.batchId);
      init.batchId = undefined;
      if (wanted) this.newBatch(wanted);
      else toast('离线包中未找到抽验的验收批，请刷新离线包后操作');
    } else if (this.opensNew && !this.batchs.length && !this.batchsStash.length) this.newBatch();
  }

  private async open(opening: object, listed?: CoreBatchRecord): Promise<void> {
    const { batches } = this;
    const entry = await batches.open(listed);
    if (opening === this.opening) await this.initUnit(entry);
    if (opening !== this.opening) return batches.leave(entry);

    const items = this.targets.map((target, index) => {
      const checked = entry.savedTargets?.includes(target.id) ?? this.isChecked(target, entry);
      return { index, target, value: entry.targetValues[index], checked };
    });
    this.items = items;
    this.controlItems = items.filter(({ target }) => isControlItem(target, this.rules.kindsBy));
    this.generalItems = items.filter((item) => !this.controlItems.includes(item));
    this.zj = !NOT_SELF_CHECKED.includes(String(entry.batch.tags));
    [this.entry, this.opening] = [entry, undefined];
    entry.choices = () => this.choices();
    if (entry.restored) toast('已恢复未保存的内容');
    this.timers.later(ROWS_SHOWN, () => {
      this.checkResult();
      this.keep(entry);
    });
  }

  private rowsWhere(fits: (target: LibraryTarget) => boolean): CheckRow[] {
    return this.rows?.filter(({ panelRow }) => fits(panelRow.target)).map(({ row }) => row) ?? [];
  }

  private choices(): PanelChoices {
    const isMeasured = new Set(this.values.filter(({ checked }) => checked).map(({ target }) => target.id));
    const ticked = this.items.filter(({ target, value }) => value.values.length || isMeasured.has(target.id));
    return { answering: this.answering, ticked: ticked.map(({ target }) => target.id) };
  }

  /** Now and again, until the batch is saved or discarded: the app may end before that. */
  private keep(entry: BatchEntry): void {
    this.batches.keep(entry).catch(Velmor.error());
    if (this.rules.readsStash) this.timers.later(DRAFT_PERIOD, () => this.keep(entry));
  }

  private noteSelfCheck({ batch }: BatchEntry): void {
    batch.tags = this.zj ? '1' : '0';
  }

  private close(): void {
    this.shut();
    this.works(false);
    this.initBatchs(false);
    if (!this.data.marker) return;
    this.local.config.checks = false;
    this.host?.markerLeft();
  }

  private works(isWorking: boolean): void {
    this.workingChanged.emit(isWorking);
    this.host?.panelWorks(isWorking);
  }
}

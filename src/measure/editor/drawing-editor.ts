/*
 * Takes a user's taps on a drawing through to stored measurements. A tap first has `leave` decide
 * whether the current point may be left; only then is another chosen or placed and its entry
 * opened. Changes in the entry are judged at once, and `saveMatters` judges the whole matter
 * again, recolours the markers and writes. `marker` is the point in hand and `pressMarker` the one
 * that an action such as deletion applies to, while `before` keeps the values with which the
 * current point began, for those that must be brought back.
 */
import {
  Directive,
  ElementRef,
  EventEmitter,
  HostListener,
  Input,
  Output,
  ViewChild,
  inject,
  type OnChanges,
  type SimpleChanges,
} from '@angular/core';
import { concatMap, filter, type Subscription } from 'rxjs';
import { BatchType, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { LibraryFlag } from '@app/api/v2/checks/library.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { bareId } from '@app/core/local/modules/joined-check';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { centreOf, type DrawnShape } from '@app/map/markers/drawn-shapes';
import type { MapOperateEvent } from '@app/map/markers/map-marker.model';
import { failureText } from '@app/widgets/sender';
import { presetsOf } from '../entry/marker-points';
import { ValueEntry } from '../entry/value-entry';
import type { ValueEntryChange, ValueEntryRow } from '../entry/value-entry.model';
import { isNumber } from '../formula/deviation';
import { filled } from '../formula/formula-provider';
import { TargetFormula } from '../formula/measure-codes';
import type { MeasureFormulaService } from '../formula/measure-formula.service';
import { leadingNumber } from '../formula/read-number';
import { bindLibExtend } from '../points/bind-lib-extend';
import { moveBatches } from '../points/marked-batches';
import { MarkerKind, type PointMarker } from '../points/point-marker.model';
import { chooseGroup, selectMarker } from '../points/target-groups';
import { newMarker } from '../points/to-map-marker';
import type { BatchSelection } from '../select/batch-selection.model';
import { MeasuredDrawing } from './drawing/measured-drawing';
import { allPass, checkLeaving, holdsValues, needsPopup } from './entry-rules';
import { dropPoints, isAllWell, judgeMatter, pointsAt, setAllWell, undoAllWell } from './matter-edits';
import { deleteUnusedGeometry, storeMatter } from './store-matter';

type Place = [latitude: number, longitude: number];

const HELD_BACK = '当前录入点数据录入不完整，请录完或长按该点删除';
export const INCOMPLETE = '当前录入点数据录入不完整，是否丢弃？';

/** Records measurements on a drawing: places points, has their values entered, judges them, and writes the matter. */
@Directive()
export abstract class DrawingEditor extends MeasuredDrawing implements OnChanges {
  /** Offers to find a point by its name. */
  @Input() showSearch = false;
  /** A point has become current. */
  @Output() readonly selected = new EventEmitter<BatchSelection>();
  /** The matter has been saved. */
  @Output() readonly valueChanged = new EventEmitter<BatchSelection>();
  /** Whether the values of a point are being entered. */
  @Output() readonly workingChanged = new EventEmitter<boolean>();

  @ViewChild(ValueEntry) input?: ValueEntry;
  @ViewChild('picker', { read: ElementRef }) private readonly picker!: ElementRef<HTMLElement>;

  value?: ValueEntryChange | null;
  isPopup = false;
  isNew = false;
  isAllWell = false;
  readonly defaultResult = 1;

  protected abstract readonly formulas: MeasureFormulaService;
  protected tools: string[] = [];
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  /** The value popup goes with any tap. The popup of a long press takes the tap, and goes with the second. */
  private popupGoes: 'with-tap' | 'at-second-tap' | 'at-next-tap' = 'with-tap';
  private announcing?: Subscription;
  private isSaveDue = false;
  private arrived = new Map<string, boolean>();
  /** The points of the current marker as they were when it was chosen. */
  private before: TargetValuePoint[] = [];

  /**
   * The timers and the group choice of the selection before end first, or they would act on the
   * new one. The report that no entry is going on comes after that clearing and before load, which
   * forgets the marker. It waits a turn, since a parent should not change its bindings while
   * Angular checks them.
   */
  ngOnChanges({ data }: SimpleChanges): void {
    if (!data) return;
    this.timers.clear();
    this.isSaveDue = false;
    this.announcing?.unsubscribe();
    this.closePopup();
    if (this.marker) this.timers.later(0, () => this.workingChanged.emit(false));
    this.value = undefined;
    this.load();
    if (!this.data) return;
    this.local.arrived().subscribe({ next: (arrived) => (this.arrived = arrived), error: Velmor.error() });

    const { mark, camera = Velmor.config.get('measure:batchs:camera') } = this.local.config;
    this.tools = [mark && !this.hasFlag(LibraryFlag.ExtendForms) ? 'pie' : [], camera ? 'camera' : []].flat();
    // Only pie and camera can be in the list, so a line or polygon tool is put down with each new
    // selection.
    if (!this.tools.includes(this.toolbar.current)) this.toolbar.current = '';
    this.isPopup = this.data.event.targets.some(needsPopup);
    this.isAllWell = isAllWell(this.data);
  }

  override ngOnDestroy(): void {
    if (this.isSaveDue) this.saveMatters();
    super.ngOnDestroy();
    this.announcing?.unsubscribe();
    if (this.marker) this.workingChanged.emit(false);
  }

  /** A phone may end the app once another is in front: a value still without its confirm key is saved before. */
  @HostListener('document:visibilitychange')
  hidden(): void {
    if (document.hidden && this.entered) this.saveMatters();
  }

  /** Every tap places a point, and passing points need no entry. */
  get isMarking(): boolean {
    return !this.version.isFirst && this.local.bsModel === 2;
  }

  /** The marker whose values are entered. A camera point is current only to be moved or deleted. */
  get entered(): PointMarker | undefined {
    return this.marker?.dataType === MarkerKind.Camera ? undefined : this.marker;
  }

  /**
   * A click ends a move in progress and then goes on only if `leave` lets it: at once, after the
   * user has agreed to discard, or not at all. Other commands, such as the move that `editing`
   * sends, go straight to the base class.
   */
  override operate(event: MapOperateEvent): void {
    if (event.cmd !== 'click') return super.operate(event);
    this.cancelEdit();
    this.leave(() => this.operateClick(event));
  }

  /**
   * After a long press the first tap finds 'at-second-tap', changes it to 'at-next-tap' and is
   * used up; the second one reaches the base class. Without a popup, the first tap does so
   * already.
   */
  override operateClick(event: MapOperateEvent): void {
    this.release();
    if (this.popup && this.popupGoes === 'at-second-tap') this.popupGoes = 'at-next-tap';
    else super.operateClick(event);
  }

  override current(marker?: PointMarker): void {
    // The mark of a new point is read once and then removed, so choosing the same point again no
    // longer counts as new.
    this.isNew = this.isMarking && !!marker?.tag.isNew;
    delete marker?.tag.isNew;
    if (this.marker && this.marker !== marker) this.closePopup();
    super.current(marker);
  }

  override press(event: Event, marker: PointMarker): void {
    event.preventDefault();
    const leaving = checkLeaving(this.formulas, this.rows, this.local.checkfull);
    // No question is asked: it would open under the finger, and lifting that would answer it.
    if (marker !== this.marker && leaving !== 'free' && holdsValues(this.rows)) return toast(HELD_BACK);
    this.closePopup();
    this.cancelEdit();
    this.isNew = false;
    this.setCurrent(marker);
    this.workingChanged.emit(true);
    this.popupGoes = 'at-second-tap';
    this.offerActions(marker);
  }

  /**
   * Preset points and those from the server get `tag.point` when the drawing is loaded, and they
   * keep their place.
   */
  override moveMarker(): void {
    if (this.pressMarker?.tag.point) toast('非新录入位置，不能修改');
    else super.moveMarker();
  }

  /**
   * Without an argument this asks for the marker being edited. With one it starts an edit: the
   * flag is set before getMarkerResult, which takes an edited marker out of its colour layer. A
   * drawn shape gets a handle, whose new place comes back as a 'move' command.
   */
  override editing(marker?: PointMarker): PointMarker | undefined {
    if (!marker) return super.editing();
    marker.status.editing = true;
    this.getMarkerResult(marker);
    const putDown = (latlng: Place) => this.operate({ cmd: 'move', marker: { id: marker.id, latlng, status: {} } });
    if (marker.tag.layer) this.shapes?.offerHandle(marker, (place) => this.zone.run(() => putDown(place)));
    return super.editing(marker);
  }

  override cancelEdit(marker = this.editing()): PointMarker | undefined {
    if (!super.cancelEdit(marker)) return undefined;
    this.shapes?.removeHandle();
    this.getMarkerResult(marker!);
    return marker;
  }

  /** The user's own wish. A point that the server may have stays until the next upload has ended. */
  deleteMarker(): void {
    const points = pointsAt(this.data.matter, this.pressMarker?.id ?? '');
    this.local.checkDeletion(points.map(bareId)).then(
      () => this.removeMarker(),
      Velmor.error((failure) => {
        this.closePopup();
        toast(failureText(failure, '删除失败'));
      }),
    );
  }

  /**
   * Works on `pressMarker`, so callers set that first. It is read before the fields are cleared,
   * and a marker that the drawing does not hold is not passed to `deleted`.
   */
  override removeMarker(): void {
    const pressed = this.pressMarker;
    this.cancelEdit();
    this.closePopup();
    this.pressMarker = undefined;
    if (this.batches?.some(({ geomeryPointId }) => geomeryPointId === pressed?.id))
      return toast('该位置已有验收批，不能删除');
    this.setCurrent();
    if (pressed && this.markers.includes(pressed)) this.deleted(pressed);
    this.workingChanged.emit(false);
  }

  /** Deletes the current point, which holds nothing or not enough. One that the server may have is as before instead. */
  removePoint(): void {
    if (this.mayBeSent) {
      this.bringBack();
      return this.release();
    }
    this.pressMarker = this.marker;
    this.removeMarker();
  }

  /** The current point may have been emptied instead of deleted. */
  keepSent(): void {
    const isEmptied = (point: TargetValuePoint) =>
      !filled(point.values).length && filled(this.formerly(point)?.values).length > 0;
    if (this.mayBeSent && this.pointsInHand.some(isEmptied)) this.bringBack();
  }

  private get mayBeSent(): boolean {
    return !!this.marker && this.before.some((point) => this.arrived.has(bareId(point)));
  }

  private formerly(point: TargetValuePoint): TargetValuePoint | undefined {
    return this.before.find((one) => bareId(one) === bareId(point));
  }

  private get pointsInHand(): TargetValuePoint[] {
    return this.marker ? pointsAt(this.data.matter, this.marker.id) : [];
  }

  /**
   * Overwrites the points in place, so that the matter keeps its own objects, and leaves them
   * their present id, as only the bare ids were compared.
   */
  private bringBack(): void {
    for (const point of this.pointsInHand)
      Object.assign(point, Velmor.copy(this.formerly(point), true), { id: point.id });
    this.saveMatters();
    toast('该点可能已上传，不能清空，已恢复原值');
  }

  /**
   * Judges and recolours what the entry reports, but writes nothing. Presets without a value are
   * added first, so that the judging, which is handed cacheTargets, finds them there.
   */
  inputsChanged(change: ValueEntryChange | null): void {
    this.value = change;
    if (!change) return;
    const { formulas, cacheTargets, defaultResult, marker } = this;
    if (marker?.tag.measure && this.passesPresets()) this.passUnmeasuredPresets(change.inputs);
    for (const input of change.inputs)
      for (const point of [...input.values])
        formulas.setResult(point, input.target, input, false, cacheTargets, defaultResult, marker);
    this.recolour();
  }

  inputsComplete(): void {
    this.leave(() => this.release());
  }

  /** A switch shows what the save judges. Typed values are judged already, so their key is answered first. */
  needSave(isTyped?: boolean): void {
    // Typed values put the save off by a turn. Further calls within that turn still lead to one
    // save, because the first timer to run clears isSaveDue and the others then do nothing. A
    // pass/fail entry is saved at once.
    if (!isTyped || this.input?.isPassFail) return this.saveMatters();
    this.isSaveDue = true;
    this.timers.later(0, () => this.isSaveDue && this.saveMatters());
  }

  /**
   * The judging comes first, as the colours and the stored matter rest on its results. The matter
   * is written only where the settings ask for it, but `valueChanged` goes out either way and does
   * not wait for the storage.
   */
  saveMatters(strict = false): void {
    const { data, local } = this;
    this.isSaveDue = false;
    if (!data?.matter) return;
    this.judge(strict);
    this.isAllWell = isAllWell(data);
    this.recolour();
    // Outside, or each step of the writing would have all points checked for changes.
    if (local.config.saveBatchsAndMatter)
      this.zone.runOutsideAngular(() => storeMatter(local, data.matter).subscribe({ error: notSaved() }));
    this.valueChanged.emit(data);
  }

  /** 1 is "测量完成"; any other code takes it back. */
  setAllokOrfail(code: number): void {
    if (code === 1) setAllWell(this.data, this.local);
    else undoAllWell(this.data);
    this.saveMatters();
  }

  protected judge(strict: boolean): void {
    const { data, formulas, defaultResult, marker, version } = this;
    judgeMatter(data, { formulas, defaultResult, marker, strict, keepsBegun: version.isFirst });
  }

  /** Whether the preset points that have no value yet count as passed. */
  protected abstract passesPresets(): boolean;

  /** The rows of the current point; none while the entry still shows the one before. */
  protected get rows(): ValueEntryRow[] {
    return this.input?.inputs.filter(({ value }) => value.geomeryPointId === this.entered?.id) ?? [];
  }

  protected askToDiscard(message: string, then?: () => void): void {
    const { marker } = this;
    const ok = this.toolbar.current === 'task' ? '丢弃新增' : '丢弃';
    this.dialogs
      .confirm(message, { header: '是否丢弃？', ok, cancel: '继续录入', isDestructive: true })
      .subscribe(() => {
        // Another point may have become current while the dialog was open; the answer was not
        // meant for that one, so nothing is removed.
        if (marker !== this.marker) return;
        this.removePoint();
        then?.();
      });
  }

  protected override setCurrent(marker?: PointMarker): void {
    this.announcing?.unsubscribe();
    const before = this.marker;
    super.setCurrent(marker);
    // Copied only when the point really changes: setting the same one again after some typing must
    // not replace the values to which bringBack returns.
    if (marker !== before) this.before = Velmor.copy(this.pointsInHand, true);
    // Being current decides whether a marker lies in a colour layer, so both the one left and the
    // one chosen are worked out again.
    for (const one of [before, this.marker]) if (one) this.getMarkerResult(one);
  }

  protected override chosen(marker: PointMarker): void {
    const { data, local, formula } = this;
    this.pressMarker = undefined;
    this.workingChanged.emit(formula !== TargetFormula.PassFail && formula !== TargetFormula.PointPassFail);
    // bindLibExtend answers before the group is chosen, and only after that is the selection
    // updated and announced. The entry opens without waiting for this, and setCurrent ends it when
    // the point is left.
    this.announcing = bindLibExtend(marker, data, local, 'none')
      .pipe(concatMap(() => chooseGroup(marker, data.event.targets, this.dialogs, this.uniqueId)))
      .subscribe(() => {
        selectMarker(marker, data, this.cacheTargets);
        this.selected.emit(data);
      });
    this.showEntry(marker);
  }

  protected override get isPlacing(): boolean {
    return this.isMarking || ['pie', 'camera'].includes(this.toolbar.current);
  }

  protected override tappedMarker(marker: PointMarker): void {
    if (marker.dataType === MarkerKind.Camera) this.addCamera(marker);
    else this.current(marker);
  }

  /**
   * Marking mode goes before the tools: even with the camera chosen it places by 'pie'. A Photo
   * formula gives such a point the camera kind, but only the camera tool opens a record at once.
   */
  protected tappedDrawing(latlng: Place): void {
    const kind = this.formula === TargetFormula.Photo ? MarkerKind.Camera : MarkerKind.Point;
    if (this.toolbar.current === 'pie' || this.isMarking) this.place('pie', this.markerAt(latlng, kind));
    else if (this.toolbar.current === 'camera') this.place('camera', this.markerAt(latlng, MarkerKind.Camera));
  }

  protected drawn(layer: DrawnShape): void {
    const marker = this.markerAt(centreOf(layer), MarkerKind.Drawn);
    marker.tag.layer = layer;
    marker.tag.geo.geometry = JSON.stringify(layer.toGeoJSON());
    this.leave(() => {
      this.release();
      this.place('line', marker);
    });
  }

  /**
   * The marker has its new place already, and `from` is where it was. The geometry, the points and
   * any batches each hold the place and must agree. A plain point at [30, 120] is stored as
   * '30,120', with lat '30' and lng '120'; a drawn shape has its geometry shifted instead.
   */
  protected moved(marker: PointMarker, from: Place): void {
    const [lat, lng] = marker.latlng.map(String);
    const geometry = this.shapes?.shift(marker, from) ?? `${lat},${lng}`;
    this.local.localGeo.addOrUpdateInvoke(Object.assign(marker.tag.geo, { geometry, uniqueId: this.uniqueId }));
    for (const point of pointsAt(this.data.matter, marker.id)) Object.assign(point, { lat, lng });
    if (this.batches) moveBatches(this.local, marker.id, from, marker.latlng).catch(notSaved());
    this.saveMatters();
    this.rateRefresh();
    // The map overlooks the tap that ends a drag only as long as the marker can be dragged.
    this.timers.later(10, () => this.cancelEdit(marker));
    if (marker === this.entered) this.showEntry(marker);
  }

  protected override deleted(marker: PointMarker): void {
    const { data, local } = this;
    // The values go first, because both the saving and the search for unused geometry below read
    // the matter.
    dropPoints(data, marker.id);
    // Preset points and those from the server lose only their values; their marker stays.
    if (!marker.tag.point) {
      this.markers = this.markers.filter((one) => one !== marker);
      if (!marker.tag.layer || local.batchType !== BatchType.ProcedureAcceptance) this.shapes?.remove(marker);
    }
    this.saveMatters();
    deleteUnusedGeometry(local, marker.id, data.matter).subscribe({ error: notSaved() });
    this.rateRefresh();
  }

  /** Goes on from the current point, unless that needs more values or the user wants to keep at it. */
  private leave(goOn: () => void): void {
    // An 'incomplete' entry without a popup keeps the point and shows a message; with a popup, or
    // when 'half', the user is asked. An 'empty' point is removed, and only where
    // `version.isFirst` holds does the action then go on, so elsewhere such a tap does no more
    // than clear the point. In marking mode a point whose rows all pass is questioned too.
    this.keepSent();
    const leaving = checkLeaving(this.formulas, this.rows, this.local.checkfull);
    if (leaving === 'incomplete' && !this.popup) {
      toast(HELD_BACK);
      this.current(this.marker);
    } else if (leaving === 'incomplete' || leaving === 'half') this.askToDiscard(INCOMPLETE, goOn);
    else if (leaving === 'empty') {
      this.removePoint();
      if (this.version.isFirst) goOn();
    } else if (this.isMarking && this.entered && allPass(this.rows))
      this.askToDiscard('合格点不需要录入，是否丢弃？', goOn);
    else goOn();
  }

  private release(): void {
    if (this.popupGoes === 'with-tap') this.closePopup();
    if (!this.marker) return;
    this.setCurrent();
    this.workingChanged.emit(false);
  }

  /** Brings the point clear of the keys, and opens its values beside it. */
  private showEntry(marker: PointMarker): void {
    this.map.showClear(marker);
    if (!this.isPopup) return;
    // Another point may be chosen within these 400 ms, so the popup opens only if this one is
    // still current.
    this.timers.later(400, () => {
      if (marker !== this.marker) return;
      this.closePopup();
      this.popupGoes = 'with-tap';
      this.popup = this.map.popup(marker, this.picker.nativeElement);
    });
  }

  private markerAt(latlng: Place, dataType: number): PointMarker {
    const { uniqueId, loGroupId: group, targetText: text } = this;
    const geo = { id: Velmor.uuid(), uniqueId, group, geometry: latlng.join(','), aliasName: text, dataType };
    return newMarker(latlng, dataType, uniqueId, { type: 'task', geo, text, isNew: true });
  }

  /**
   * The check may answer late, so its result is dropped if another selection has come by then. Pie
   * and line points join the drawing at once, a new camera point only through its record.
   */
  private place(tool: string, marker: PointMarker): void {
    const { data, local } = this;
    local
      .whenAddPoint(tool, marker, data.matter, data.targetValues, data.event.targets)
      .pipe(filter((isAllowed) => isAllowed && data === this.data))
      .subscribe({
        next: () => {
          if (tool !== 'camera') return this.addMarker(marker);
          marker.drawingId = data.drawingId;
          marker.tag.type = 'camera';
          this.addCamera(marker);
        },
        error: Velmor.error(),
      });
  }

  private addMarker(marker: PointMarker): void {
    this.local.localGeo.addOrUpdateInvoke(marker.tag.geo);
    this.append(marker);
  }

  /** Opens the record of a camera point. A new one reaches the drawing only with its record. */
  private addCamera(marker: PointMarker): void {
    const { data, local } = this;
    if (local.aqStatus) return;
    this.nav
      .modal(() => import('../point-records/measure-point-record.page'), { local, marker, data })
      .pipe(filter(Boolean))
      .subscribe(() => {
        if (!this.markers.includes(marker)) this.addMarker(marker);
        this.saveMatters();
      });
  }

  /**
   * Works target by target. With preset markers A, B and C and a value at A alone, B and C each
   * get a point, whose limitValue is the preset's leading number, or null if there is none. A
   * marker without a preset for that target is passed over.
   */
  private passUnmeasuredPresets(rows: ValueEntryRow[]): void {
    const targets = rows.map(({ target }) => target);
    for (const [index, target] of targets.entries()) {
      const points = this.cacheTargets.find(({ targetId }) => targetId === target.id)?.values ?? [];
      const measured = new Set(points.map(({ geomeryPointId }) => geomeryPointId));
      for (const marker of this.markers.filter(({ id, tag }) => tag.measure && !measured.has(id))) {
        const preset = presetsOf(marker, targets)[index];
        if (preset === undefined) continue;
        const [lat, lng] = marker.latlng.map(String);
        const point = this.input!.newTargetValue(target, 1, 0, marker.id, lat, lng);
        const design = leadingNumber(preset);
        points.push({ ...point, limitValue: isNumber(design) ? design : null });
      }
    }
  }
}

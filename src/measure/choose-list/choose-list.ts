/*
 * Loads the piles below a chosen region as markers, and turns a tap on one into a changed
 * selection. New `data` resets the list, reads the target records of the chosen region and loads
 * the piles. A tap sets the current marker after a short delay, binds its form, lets a group be
 * chosen, and then writes the pile into `data.event.region` and emits the same `data` object.
 * `stop` and `setCurrent` cancel a pick that is still under way, so that a late answer can't
 * overwrite a newer selection.
 */
import {
  Directive,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnChanges,
  type OnDestroy,
  type SimpleChanges,
} from '@angular/core';
import { concatMap, forkJoin, tap, type Subscription } from 'rxjs';
import type { TargetValueRecord } from '@app/api/v2/checks/batch.model';
import { isFilled } from '@app/core/local/modules/measured-matter';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Timers } from '@app/map/timers';
import { listen } from '@app/widgets/listen';
import { loader } from '@app/widgets/loading/loader';
import { TargetFormula } from '../formula/measure-codes';
import { bindLibExtend } from '../points/bind-lib-extend';
import type { PointMarker } from '../points/point-marker.model';
import { chooseGroup, selectMarker } from '../points/target-groups';
import type { BatchSelection } from '../select/batch-selection.model';
import { DONE, loadPiles, regionsBelow } from './load-piles';
import { MarkerSearch } from './marker-search';

export interface ChooseListVersion {
  /** The types of regions whose parts are listed. */
  regionTypes: number[];
  /** A picked pile takes the type of the region that it lies in. */
  keepsRegionType: boolean;
}

/** Lists the piles of a region in place of its drawing. The one that is picked becomes the selection's region. */
@Directive()
export abstract class ChooseList extends MarkerSearch implements OnChanges, OnDestroy {
  @Input({ required: true }) data!: BatchSelection;
  @Input({ required: true }) local!: LocalMeasure;
  @Input() showSearch = false;
  @Output() readonly selected = new EventEmitter<BatchSelection>();
  /** The list changes no values: the work area binds it as it does for the drawing. */
  @Output() readonly valueChanged = new EventEmitter<BatchSelection>();
  @Output() readonly workingChanged = new EventEmitter<boolean>();

  markers: PointMarker[] = [];
  marker?: PointMarker;
  formula = 0;
  /**
   * The records of the chosen region, not of a pile: they decide which piles count as done and are
   * handed on when one is picked.
   */
  cacheTargets: TargetValueRecord[] = [];
  uniqueId = '';

  protected abstract readonly version: ChooseListVersion;
  protected readonly done = DONE;
  protected readonly piles = loader(() =>
    forkJoin([
      loadPiles(this.local, { ...this.data, targetValues: this.cacheTargets }, this.region, (tree) => this.zj(tree)),
      this.local.matters.findAll(({ libraries }) =>
        libraries?.some((one) => one.libraryId === this.data.event.library.id),
      ),
    ]).pipe(
      tap(([{ uniqueId, markers, begun }, checks]) => {
        // Both lists must be in place before `markChecked` runs, which reads `accepted` and
        // returns early without markers.
        this.accepted = [...begun, ...checks.map(({ regionId }) => regionId)];
        this.uniqueId = uniqueId;
        this.markers = markers;
        this.markChecked();
      }),
    ),
  );

  private readonly dialogs = inject(Dialogs);
  private readonly timers = new Timers();
  private picking?: Subscription;
  /** The places that have a check of their own on the phone, or something on the server. */
  private accepted: string[] = [];

  constructor() {
    super();
    // A pile's form tells this while it is being saved.
    listen('measure:batchs:map:rate', () => this.timers.later(0, () => this.markChecked()));
  }

  /**
   * Only a new `data` resets the list. Pending work is stopped first, so a delayed pick from the
   * old selection can't fire into the new one.
   */
  ngOnChanges({ data }: SimpleChanges): void {
    if (!data) return;
    this.stop();
    this.markers = [];
    this.marker = undefined;
    this.piles.clear();
    // Without a marker this only withdraws the pick, telling the work area that nothing is open.
    // On the first change there is nothing to withdraw.
    if (!data.firstChange) this.current();
    if (this.data) this.initEvent();
  }

  ngOnDestroy(): void {
    this.stop();
    if (this.marker) this.workingChanged.emit(false);
  }

  /**
   * Remembers the chosen region before a pick replaces `event.region`. With region AB and pile AB1
   * picked, `event.region` becomes AB1 while `chosenRegion` stays AB, so the list still shows the
   * piles of AB. The load comes last because it uses `cacheTargets`.
   */
  initEvent(): void {
    const { event, matter } = this.data;
    this.data.chosenRegion ??= event.region;
    this.formula = event.targets[0]?.formula ?? 0;
    this.cacheTargets = event.targets.flatMap(
      ({ id }) => this.local.getTarget(matter, event.library.id, this.region, id) ?? [],
    );
    this.piles.load();
  }

  /** The piles of the chosen region. */
  zj(tree: Region[]): Region[] {
    const { id, regionType } = this.region;
    return this.version.regionTypes.includes(regionType) ? regionsBelow(tree, id) : [];
  }

  /**
   * Clears an open pile at once, so `workingChanged` emits false before the delayed pick of the
   * next one, even when the same pile is tapped again.
   */
  operateClick(marker: PointMarker): void {
    if (this.marker) this.setCurrent();
    this.current(marker);
  }

  current(marker?: PointMarker): void {
    this.timers.later(10, () => {
      this.setCurrent(marker);
      if (!this.marker) return;
      this.marker.drawingId = this.data.drawingId;
      this.emit(this.marker);
    });
  }

  /**
   * The region changes only after both the form is bound and the group is chosen. If the
   * subscription is dropped before that, the selection keeps its former region.
   */
  emit(marker: PointMarker): void {
    const { data } = this;
    this.picking = bindLibExtend(marker, data, this.local, 'own')
      .pipe(concatMap(() => chooseGroup(marker, data.event.targets, this.dialogs, this.uniqueId)))
      .subscribe(() => {
        selectMarker(marker, data, this.cacheTargets);
        const pile = { id: marker.id, name: marker.tag.text ?? '' } as Region;
        if (this.version.keepsRegionType) pile.regionType = this.region.regionType;
        data.event.region = pile;
        this.selected.emit(data);
      });
  }

  private get region(): Region {
    return this.data.chosenRegion ?? this.data.event.region;
  }

  /**
   * An id that is not in the list, or none, leaves no marker current. Working is reported as true
   * only for a picked pile whose formula is not `PassFail`.
   */
  private setCurrent(marker?: PointMarker): void {
    this.picking?.unsubscribe();
    for (const one of this.markers) one.status.current = one.id === marker?.id;
    this.marker = this.markers.find(({ status }) => status.current);
    this.markChecked();
    this.workingChanged.emit(!!this.marker && this.formula !== TargetFormula.PassFail);
  }

  /**
   * Recomputed from scratch each time, so a pile loses its mark when its local records are gone.
   * Forms count only when filled in.
   */
  private markChecked(): void {
    if (!this.markers.length) return;
    const { libraries, values } = this.local.flatMatterChildCollection(this.data.matter);
    const forms = libraries.flatMap(({ libraryExtends = [] }) => libraryExtends).filter(isFilled);
    const recorded = new Set([...this.accepted, ...[...values, ...forms].map(({ geomeryPointId }) => geomeryPointId)]);
    for (const { id, tag } of this.markers) tag.checked = recorded.has(id);
  }

  private stop(): void {
    this.timers.clear();
    this.picking?.unsubscribe();
  }
}

/*
 * Loads the drawing of a selection and keeps its markers coloured by what has been measured at
 * them. `load` resets the state and fetches the drawing, `show` parks the markers in
 * `toolbar.data` until the picture is in place, and `placeMarkers` then moves them to `markers`;
 * `added` puts each on the map or among the shapes. `recolour` groups the values by point and
 * leaves the outcome in the markers' tags, so it has to follow any change of the values.
 */
import { Directive, Input, NgZone, inject } from '@angular/core';
import { tap } from 'rxjs';
import type { TargetValueRecord } from '@app/api/v2/checks/batch.model';
import { PRESET_POINTS } from '@app/api/v2/checks/library.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { groupsByKey } from '@app/core/values/grouped-by';
import { Velmor } from '@app/core/velmor';
import { DrawingPage } from '@app/map/drawing/drawing-page';
import { centreOf, DrawnShapes, type DrawnShape } from '@app/map/markers/drawn-shapes';
import { readOutlines } from '@app/map/drawing/read-outlines';
import { MapService } from '@app/map/map-service';
import type { IMapMarker } from '@app/map/markers/map-marker.model';
import type { OutlineFeature } from '@app/map/markers/map-markers.directive';
import { listen } from '@app/widgets/listen';
import { loader } from '@app/widgets/loading/loader';
import { TargetFormula } from '../../formula/measure-codes';
import type { MarkedBatch } from '../../points/marked-batches';
import { MarkerKind, type PointMarker } from '../../points/point-marker.model';
import { valuesOfGroup } from '../../points/target-groups';
import type { BatchSelection } from '../../select/batch-selection.model';
import type { EditorVersion } from '../editor-version';
import { loadDrawing, type LoadedDrawing } from './load-drawing';
import type { DrawingLabel, MapDrawMarkerComponent } from './map-draw-marker.component';

/** Shows what has been measured: the drawing of a selection, its points in the colours of their results, its areas. */
@Directive()
export abstract class MeasuredDrawing extends DrawingPage<PointMarker> {
  @Input({ required: true }) data!: BatchSelection;
  @Input({ required: true }) local!: LocalMeasure;

  /** `current` is the tool: "pie", "camera", "line", "polygon" or none. `data` waits for the picture. */
  readonly toolbar: { current: string; data?: PointMarker[] } = { current: '' };
  formula = 0;
  uniqueId = '';
  loGroupId = '';
  /** The matter's entries of all chosen targets. */
  cacheTargets: TargetValueRecord[] = [];
  labels: DrawingLabel[] = [];
  targetText = '';

  protected abstract readonly version: EditorVersion;
  protected readonly Formula = TargetFormula;
  protected readonly MarkerKind = MarkerKind;
  protected readonly zone = inject(NgZone);
  protected picture: 'loading' | 'shown' | 'failed' = 'loading';
  protected shapes?: DrawnShapes;
  /**
   * Reads cacheTargets when it runs, so `load` fills them before it starts this.
   */
  protected readonly drawing = loader(() =>
    loadDrawing(this.local, { ...this.data, targetValues: this.cacheTargets }, !this.version.isFirst).pipe(
      tap((drawing) => this.show(drawing)),
    ),
  );

  private readonly roleType = inject(AuthService).getRoleType();
  private readonly rmap = inject(MapService);
  /** What the marks of a drawing show that only leads to a check panel. */
  protected batches?: MarkedBatch[];
  private points = new Map<string, MarkedBatch[]>();
  private remoteValues = new Map<string, { targetId: string }[]>();

  constructor() {
    super();
    listen('measure:batchs:map:rate', () => this.rateRefresh());
  }

  /**
   * The shapes are made once, with the first picture that loads, and before the markers are
   * placed, as the labels depend on them. After a failure the markers are placed all the same if
   * there is a map.
   */
  inited(isLoaded: boolean): void {
    this.picture = isLoaded ? 'shown' : 'failed';
    if (!isLoaded) toast('加载图纸失败');
    else if (!this.shapes) this.prepareShapes();
    if (this.map.map) this.placeMarkers();
  }

  /** Asks for the picture once more. */
  retry(): void {
    this.picture = 'loading';
    this.map.retry();
  }

  /**
   * A missing selection or missing flags count as 0. With flags 6, bit 2 is set (6 & 2 = 2) and
   * bit 1 is not.
   */
  hasFlag(bit: number): boolean {
    return !!((this.data?.event.library.flags ?? 0) & bit);
  }

  setToolbar(name: string, event: Event): void {
    // Keeps the tap from going on to the elements around the button. Choosing the tool in use puts
    // it down.
    event.stopPropagation();
    event.preventDefault();
    this.toolbar.current = this.toolbar.current === name ? '' : name;
    this.shapes?.useTool(this.toolbar.current);
  }

  override added(added: IMapMarker): void {
    const marker = added as PointMarker;
    const { tag } = marker;
    if (tag.isNew && marker.dataType !== MarkerKind.Camera) this.current(marker);
    else delete tag.isNew;

    // A marker with a shape takes the shape's centre as its place and is tapped through the shape.
    // Any other goes on the map itself, except one of the kind Shape, which is left out when it
    // has no layer.
    const layer = this.shapes?.add(marker);
    if (layer) {
      marker.latlng = centreOf(layer);
      this.timers.later(500, () => this.listenTo(layer, marker));
    } else if (marker.dataType !== MarkerKind.Shape) {
      this.map.add(marker);
      tag.l1 = marker.layer;
    }
  }

  markerInit({ marker }: MapDrawMarkerComponent): void {
    this.shapes?.addName(marker.el!, marker.LatLng);
  }

  /** A preset point shows its part of the house, any other the number of its group. */
  getText({ tag }: PointMarker): string {
    return (tag.measure ? tag.text || tag.title : tag.title || tag.text) ?? '';
  }

  /** Works out the marker's shape and colour. Colour layers may be clustered, so the one in hand lies outside them. */
  getMarkerResult(marker: PointMarker, isCamera = marker.dataType === MarkerKind.Camera): Record<string, boolean> {
    const { id, tag, status } = marker;
    const values = this.points.get(id) ?? [];
    // Combined bit by bit: results 1 and 2 give 3, in either order. The icon classes are worked
    // out again only when this number changes or when there are none yet.
    const results = values.reduce((all, { result }) => all | result, 0);
    if (!tag.r || tag.results !== results) {
      const classes = this.local.pointIcon([{ values }], this.data.event.targets, id, this.roleType, isCamera);
      Object.assign(tag, { r: classes, results });
      marker.layer = ['red', 'yellow'].find((colour) => classes[colour]) ?? 'green';
    }

    // Undefined means no colour layer. The switch below runs outside Angular's zone, so that
    // moving a marker starts no change detection.
    const layer = status.current || status.editing ? undefined : marker.layer;
    if (tag.mk && layer !== tag.l1) {
      this.zone.runOutsideAngular(() => this.map.switchLayer(tag.l1, layer, marker));
      tag.l1 = layer;
    }
    return tag.r!;
  }

  /** The share of the marker's targets that have a value at it, here or on the server. */
  getMarkerPercent({ id, tag }: PointMarker): number {
    // Counts targets, not values: of four targets, with a server value for the first and local
    // results for the first and second, two are done, which gives '2/4' and 0.5. A local value
    // with result 0 does not count, and without targets the share is 0.
    const all = tag.extend ? valuesOfGroup(this.cacheTargets, this.data.event.targets, tag.extend) : this.cacheTargets;
    if (!all.length) return 0;
    const values = [
      ...(this.remoteValues.get(id) ?? []),
      ...(this.points.get(id) ?? []).filter(({ result }) => result),
    ];
    const done = all.filter(({ targetId }) => values.some((value) => value.targetId === targetId)).length;
    tag.p1 = `${done}/${all.length}`;
    return done / all.length;
  }

  /** Labels the lines and areas with their progress, or with their names. */
  rateRefresh(): void {
    if (!this.shapes || !this.data) return;
    this.recolour();
    const { regionType } = this.data.event.region;
    // All bits of the region type must lie in the mask: mask 6 covers type 2 (6 & 2 = 2), but not
    // type 8 (6 & 8 = 0).
    const hasNames = (this.version.namesAreasIn & regionType) === regionType;
    const labels = this.markers.flatMap((marker) => {
      const { tag } = marker;
      const hasRate = this.local.config.reate !== false && tag.finishedRate;
      if (!tag.layer || !(hasRate || hasNames)) return [];
      // Called for the count that it leaves in the tag and the text below reads: a rate of 50 with
      // '2/4' becomes '50%(2/4)'.
      this.getMarkerPercent(marker);
      return { marker, text: hasRate ? `${tag.finishedRate}%${tag.p1 ? `(${tag.p1})` : ''}` : (tag.text ?? '') };
    });
    this.shapes.label(labels, (marker) => this.zone.run(() => this.operate({ cmd: 'click', marker })));
  }

  /** The user has drawn a line or an area. */
  protected abstract drawn(layer: DrawnShape): void;

  /** Forgets the selection before, and loads the one in `data`. */
  protected load(): void {
    // The state of the selection before goes first, so that without data an empty drawing remains
    // and no old marker waits to be placed.
    this.markers = [];
    this.labels = [];
    this.marker = this.pressMarker = this.toolbar.data = this.batches = undefined;
    this.shapes?.clear();
    this.drawing.clear();
    if (!this.data) return;

    const { matter, event } = this.data;
    const { targets, library, region } = event;
    this.formula = targets[0]?.formula ?? 0;
    this.cacheTargets = targets.flatMap(({ id }) => this.local.getTarget(matter, library.id, region, id) ?? []);
    this.targetText = [...new Set(targets.map(({ aliasName }) => aliasName ?? ''))].join('');
    this.drawing.load();
  }

  /** After any change of the values or of the current marker; the template only shows what this leaves in the tags. */
  protected recolour(): void {
    const points = this.batches ?? ([] as MarkedBatch[]).concat(...this.cacheTargets.map(({ values }) => values));
    // The grouping comes first, as the results and shares below are read from it.
    this.points = groupsByKey(points, ({ geomeryPointId }) => geomeryPointId);
    for (const marker of this.markers) {
      const { id, tag } = marker;
      this.getMarkerResult(marker);
      if (this.formula === TargetFormula.Progress) tag.share = this.getMarkerPercent(marker);
      tag.groupIndex = this.points.get(id)?.[0].groupIndex;
      tag.title = String(tag.groupIndex ?? '');
    }
  }

  protected append(marker: PointMarker): void {
    // A new array instead of a push, so that bindings which compare by reference see the change.
    this.markers = [...this.markers, marker];
    this.recolour();
  }

  private show(drawing?: LoadedDrawing): void {
    if (!drawing) return toast('加载图纸失败，请联系管理员重新配置此图纸并刷新离线数据！');
    this.uniqueId = drawing.uniqueId;
    this.loGroupId = drawing.loGroupId;
    this.batches = drawing.batches;
    this.remoteValues = groupsByKey(drawing.remoteValues, ({ geomeryPointId }) => geomeryPointId);
    this.geometry = readOutlines(this.data.event.drawing?.polygon);
    this.toolbar.data = drawing.markers;
    const isPreset = this.data.event.targets.some(({ options = 0 }) => options & PRESET_POINTS);
    if (isPreset && !this.local.config.mark && !drawing.markers.some(({ tag }) => tag.measure))
      toast('请先在“预设点位”中设置点位');
    // Another picture has to load first, and `inited` places the markers then. The same picture
    // takes them at once if it is shown, and is asked for again if it failed; while it is still
    // loading, `inited` is yet to come.
    if (drawing.pic !== this.pic) {
      this.pic = drawing.pic;
      this.picture = 'loading';
    } else if (this.picture === 'shown') this.placeMarkers();
    else if (this.picture === 'failed') this.retry();
  }

  private placeMarkers(): void {
    // The waiting markers are taken once, so a further call without a new load changes nothing.
    if (!this.toolbar.data) return;
    this.markers = this.toolbar.data;
    this.toolbar.data = undefined;
    this.labels = this.version.isFirst || !this.shapes ? [] : labelsOf(this.geometry ?? []);
    this.recolour();
  }

  private prepareShapes(): void {
    const { map, raster } = this.map.map!;
    const shapes = (this.shapes = new DrawnShapes(map, raster));
    // Clears the tool only if it is still the chosen one, so that the end of an earlier tool does
    // not put down its successor.
    const putAway = (tool: string) => {
      if (this.toolbar.current === tool) this.toolbar.current = '';
    };
    this.rmap.getPM().subscribe({
      next: () => shapes.addTools((layer) => this.zone.run(() => this.drawn(layer)), putAway),
      error: Velmor.error(),
    });
  }

  private listenTo(layer: DrawnShape, marker: PointMarker): void {
    // Else the drawing beneath would take the same tap for a new point.
    layer.options.bubblingMouseEvents = false;
    layer.on('click', () => this.zone.run(() => this.operate({ cmd: 'click', marker })));
    layer.on('contextmenu', ({ originalEvent }) => this.zone.run(() => this.press(originalEvent, marker)));
    // Only the last marker with a shape refreshes the labels, so that loading many shapes does not
    // label them all again for each.
    if (marker === this.markers.filter(({ tag }) => tag.layer).at(-1)) this.rateRefresh();
  }
}

/**
 * Only outlines of type 'marker' with coordinates become labels; a missing name gives an empty
 * text.
 */
function labelsOf(outlines: OutlineFeature[]): DrawingLabel[] {
  return outlines.flatMap(({ type, properties, coordinates }) =>
    type === 'marker' && coordinates
      ? { id: Velmor.uuid(), name: properties?.['name'] ?? '', LatLng: coordinates }
      : [],
  );
}

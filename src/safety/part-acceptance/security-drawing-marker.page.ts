/*
 * Shows the points of one part and sub-item as numbered pins and lets the user add, edit, move and
 * delete them. `ngOnInit` creates the `PartPoints` and loads the drawing; the records are read and
 * turned into pins once `inited` reports that it is there. Adding and editing go through
 * `describe`, which opens the entry form with a callback onto `PartPoints.reSet`, and the pins
 * change after the records are stored. Moves and deletions show first and are stored afterwards,
 * so their failures have to put the display back.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, defaultIfEmpty, defer, firstValueFrom, tap } from 'rxjs';
import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { DrawingTable } from '@app/core/local/models/drawings/drawing-table';
import { bareId } from '@app/core/local/modules/joined-check';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { DrawingPage } from '@app/map/drawing/drawing-page';
import type { Pin } from '@app/map/drawing/drawing-pin.component';
import { PagePins } from '@app/map/drawing/page-pins.component';
import { PinActions } from '@app/map/drawing/pin-actions.component';
import { readOutlines } from '@app/map/drawing/read-outlines';
import { MapMarkersDirective, type OutlineFeature } from '@app/map/markers/map-markers.directive';
import { showAboveCentre } from '@app/map/raster/show-above-centre';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText } from '@app/widgets/sender';
import type { LocalSecurityAcceptance } from './local-security-acceptance';
import { PartPoints } from './part-points';
import type { SecurityProblemEntryResult, SubItem } from './point-entry.model';
import type SecurityProblemEntryPage from './security-problem-entry.page';

/** Not drawn: the view is fitted to it, and so to the whole drawing. */
const WHOLE_FRAME = {
  type: 'Feature',
  properties: {},
  geometry: {
    type: 'Polygon',
    options: { show: true, fill: 0, weight: 0 },
    // prettier-ignore
    coordinates: [[[0, 0], [0, -256], [256, 0], [0, 0]]],
  },
} as unknown as OutlineFeature;

/** The colours of a `<drawing-pin>`. */
const [RED, GREEN] = [1, 2];

/**
 * The first record speaks for all, since a point holds either the passing item alone or problems.
 * The list must not be empty; `PartPoints.read` has an entry only for a point with a record.
 */
const colourOf = ([{ result }]: TargetValuePoint[]) => (result === PointResult.Pass ? GREEN : RED);

/** The points of one part and sub-item on the part's drawing. What it shows is what the phone has stored. */
@Component({
  selector: 'security-drawing-marker',
  imports: [IonButton, IonContent, IonIcon, LoadState, MapMarkersDirective, PageHeader, PagePins, PinActions],
  templateUrl: './security-drawing-marker.page.html',
  styles: `
    .tool {
      position: absolute;
      z-index: 1000;
      top: 12px;
      right: 12px;
      box-shadow: 0 1px 4px rgb(0 0 0 / 40%);
    }
  `,
})
export default class SecurityDrawingMarkerPage extends DrawingPage<Pin> implements OnInit {
  /**
   * These three are handed over by the page that opens this one, and `ngOnInit` needs them.
   */
  local!: LocalSecurityAcceptance;
  region!: { id: string; name: string };
  secItem!: SubItem;

  /** "active" while a tap on the drawing adds a point. */
  toolbar = '';

  readonly drawing = loader(() => this.openDrawing());
  /**
   * `defer` reads the table anew on each load. The whole pin list is replaced and numbered from 1
   * in the order read.
   */
  readonly records = loader(() =>
    defer(() => this.points.read()).pipe(
      tap((points) => (this.markers = [...points.values()].map((records, index) => pinOf(records, index + 1)))),
    ),
  );

  /**
   * Created in `ngOnInit`, because `local`, `region` and `secItem` are not set yet while fields
   * are initialised. One instance serves the whole page: its queue of changes lives on the
   * instance, so a second one would not wait for the first.
   */
  private points!: PartPoints;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly roleType = inject(AuthService).getRoleType();

  ngOnInit(): void {
    this.points = new PartPoints(this.local, this.region, this.secItem, this.roleType);
    this.drawing.load();
  }

  /**
   * Without a drawing there is nothing to pin to, so the records are not read.
   */
  inited(isLoaded: boolean): void {
    if (isLoaded) this.records.load();
    else this.dialogs.toast('加载图纸失败');
  }

  /**
   * Pressing the same tool again switches it off. The click is stopped so that handlers on the
   * elements around the button do not take it too.
   */
  setToolbar(name: string, event: Event): void {
    event.stopPropagation();
    this.toolbar = this.toolbar === name ? '' : name;
  }

  appCenter(): void {
    this.dialogs.confirm('是否回到应用中心', { ok: '是', cancel: '否' }).subscribe(() => this.nav.openDesktop(0));
  }

  /**
   * The id is made before the form opens, because the group of the photos is built from it while
   * no record exists yet. Giving up adds no pin. The tool stays active, so the next tap adds
   * another point.
   */
  async pointDetail(latlng: [number, number]): Promise<void> {
    const id = Velmor.uuid();
    const records = await this.describe(id, latlng);
    if (!records) return;
    // With four pins on the drawing, the new one gets number 5.
    const pin = pinOf(records, this.markers.length + 1);
    pin.tag.isNew = true;
    this.markers.push(pin);
  }

  async pointDetailEdit(marker: Pin): Promise<void> {
    const ponits = marker.tag.val as TargetValuePoint[];
    const records = await this.describe(marker.id, marker.latlng, { ponits });
    if (!records) return;
    // The pin is changed in place and keeps its number. `val` has to be renewed with the colour,
    // since the next edit and `removeMarker` take the records from it.
    Object.assign(marker.tag, { val: records, status: colourOf(records) });
    this.current(marker);
  }

  /** The point's photos go with it. */
  override removeMarker(): void {
    const records = (this.pressMarker?.tag.val ?? []) as TargetValuePoint[];
    this.dialogs
      .confirm('是否删除该验收点及其照片？', { ok: '删除' })
      .pipe(concatMap(() => this.local.checkDeletion(records.map(bareId))))
      .subscribe({
        // Runs when the user has agreed and `checkDeletion` has answered; if that fails, the pin
        // stays and a toast tells why.
        next: () => super.removeMarker(),
        error: Velmor.error((failure) => toast(failureText(failure, '删除失败'))),
      });
  }

  protected override get isPlacing(): boolean {
    return this.toolbar === 'active';
  }

  /**
   * With the tool off, a tap beside the pins calls `setCurrent` without one.
   */
  protected tappedDrawing(latlng: [number, number]): void {
    if (this.toolbar === 'active') void this.pointDetail(latlng);
    else this.setCurrent();
  }

  protected override tappedMarker(marker: Pin): void {
    void this.pointDetailEdit(marker);
  }

  /**
   * The pin already stands at its new place when this runs. If storing fails, both the pin's data
   * and the marker on the map go back to `from`; resetting one alone would leave them apart.
   */
  protected moved(marker: Pin, from: [number, number]): void {
    this.points.move(marker.id, marker.latlng).catch((failure) => {
      notSaved()(failure);
      marker.latlng = from;
      marker.tag.mk?.setLatLng(from);
    });
  }

  /**
   * Fails only when the records could not be taken out, as `remove` handles a failure with the
   * photos itself. The table is then unchanged, and the reload brings the pin back.
   */
  protected override deleted({ id }: Pin): void {
    this.points.remove(id).catch((failure) => {
      notSaved()(failure);
      this.records.reload();
    });
  }

  protected override chosen({ latlng }: Pin): void {
    if (this.map.map) showAboveCentre(this.map.map.map, latlng);
  }

  /** Yields the point's new records, or nothing when the user gives up. The form stays open until they are written. */
  private describe(id: string, latlng: [number, number], before: Partial<SecurityProblemEntryPage> = {}) {
    const { local, region, secItem, points } = this;
    const { drawingId } = this.drawing.value!;
    // Stays undefined when the user leaves without saving, which callers take as "nothing
    // changed". After a failed attempt, a second one replaces it, so the last write counts.
    let written: Promise<TargetValuePoint[]> | undefined;
    // The point id comes from the form, not from `id`: a restored draft brings its own. Awaiting
    // here lets the form see a failure and stay open.
    const write = async (result: SecurityProblemEntryResult, pointId: string) => {
      written = points.reSet({ id: pointId, latlng, drawingId }, result);
      await written;
    };
    const params = { ...before, id, local, region, secItem, group: points.groupOf(id), write };
    // A form that is dismissed may complete without a value, on which `firstValueFrom` would
    // reject; the null prevents that.
    const closed = this.nav.modal(() => import('./security-problem-entry.page'), params).pipe(defaultIfEmpty(null));
    // The back button can close the form while it writes; a failure has been told there.
    return firstValueFrom(closed).then(() => written?.catch(() => undefined));
  }

  /**
   * Yields undefined when the part has no drawing. `geometry` and `pic` are set before it returns,
   * so they are ready once the loader has its value.
   */
  private async openDrawing(): Promise<RegionDrawing | undefined> {
    const { drawings } = this.local;
    const drawing = DrawingTable.query(await firstValueFrom(drawings.upFrom(this.region.id)), this.region);
    if (!drawing) return undefined;
    const file = await firstValueFrom(drawings.files.get(drawing.drawingId));
    const outlines = readOutlines(drawing.polygon);
    // A drawing without outlines still needs something to fit the view to.
    this.geometry = outlines.length ? outlines : [WHOLE_FRAME];
    this.pic = drawings.files.toLocal(file ?? drawing.drawingId);
    return drawing;
  }
}

/**
 * Place and type are taken from the first record, which is enough because `move` writes the same
 * place into each record of a point. Places are stored as text, so "-5" becomes -5 here. The
 * anchor at 15 of 30 puts the icon's middle on the spot.
 */
function pinOf(records: TargetValuePoint[], number: number): Pin {
  const [{ geomeryPointId, lat, lng, dataType }] = records;
  return {
    id: geomeryPointId,
    latlng: [Number(lat), Number(lng)],
    iconSize: [30, 30],
    iconAnchor: [15, 15],
    dataType,
    tag: { type: 'task', text: number, status: colourOf(records), val: records },
    status: { selected: false, editing: false, current: false },
  };
}

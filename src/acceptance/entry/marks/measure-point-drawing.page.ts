/*
 * Shows a target's drawing with a pin for each marked place, and lets the user add, describe, move
 * and delete marks. Loading starts on init, and once the picture is there the pins are built from
 * the value's points. Adding or editing opens the description modal first, and the point is
 * written when that answers. Pins carry the point objects themselves, so a change through a pin is
 * a change of the value, with no step for saving.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { finalize, forkJoin, map, of, type Observable } from 'rxjs';
import {
  PointResult,
  type DescribedMark,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { DrawingPage } from '@app/map/drawing/drawing-page';
import type { Pin } from '@app/map/drawing/drawing-pin.component';
import { findOutlines } from '@app/map/drawing/find-drawing';
import { PagePins } from '@app/map/drawing/page-pins.component';
import { PinActions } from '@app/map/drawing/pin-actions.component';
import { MapMarkersV2Directive } from '@app/map/markers/map-markers.directive';
import { placeOf } from '@app/map/raster/drawing-plane';
import { showAboveCentre } from '@app/map/raster/show-above-centre';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { removeMark } from './failure-marks';

/**
 * These are the same objects as in the value, not copies; moving and describing rely on that.
 */
const pointsOf = ({ tag }: Pin) => tag.val as TargetValuePoint[];

/** Marks and describes the places at which a pass-or-fail target fails. It writes into the target's value at once. */
@Component({
  selector: 'measure-point-drawing',
  imports: [IonButton, IonContent, IonIcon, LoadState, MapMarkersV2Directive, PageHeader, PagePins, PinActions],
  templateUrl: './measure-point-drawing.page.html',
  styleUrl: '../../../map/drawing/drawing-marker.page.css',
  styles: `
    .chip {
      position: absolute;
      top: 12px;
      right: 12px;
      display: flex;
      align-items: center;
      gap: 4px;
      min-height: 44px;
      box-shadow: 0 1px 4px rgb(0 0 0 / 35%);
    }
    p.help {
      top: 68px;
    }
  `,
})
export default class MeasurePointDrawingPage extends DrawingPage<Pin> implements OnInit {
  value!: TargetValueRecord;
  target!: LibraryTarget;
  drawing?: RegionDrawing;
  local!: LocalMeasure;
  region!: { id: string };
  /** The group of the target's photos; each mark gets one below it. */
  group!: string;

  /** "active" while a tap on the drawing adds a mark. */
  toolbar = '';

  protected readonly picture = loader(() => this.readPicture());
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.picture.load();
  }

  inited(isLoaded: boolean): void {
    if (!isLoaded) return toast('加载图纸失败');
    // Points that share an id end up on one pin, and those without a place get none.
    for (const point of this.value.values) this._initMarker(point);
  }

  setToolbar(name: string, event: Event): void {
    // Keeps the tap on the button from reaching the elements around it as well. A second tap on
    // the same tool switches it off.
    event.stopPropagation();
    this.toolbar = this.toolbar === name ? '' : name;
  }

  /** Adds a mark, once it has been described. */
  pointDetail(latlng: [number, number]): void {
    const { described, values } = this.value;
    // A description that was begun but never became a point is taken up again under its old id, so
    // its text and photo group are found again. If a point already has that id, the draft belongs
    // to an existing mark, and the new one needs an id of its own.
    const isBegun = described && !values.some(({ geomeryPointId }) => geomeryPointId === described.id);
    const mark = isBegun ? described : { id: Velmor.uuid(), text: '' };
    const { id } = mark;
    const group = `${this.group}-${id}`;
    // Until the modal answers, the value gets no point, only the draft that describe keeps in it.
    this.describe(group, mark).subscribe((description) => {
      const [lat, lng] = latlng.map(String);
      const point = this.local.newTargetValuePoint(this.value, id, group, lat, lng, this.drawing!.drawingId);
      // The failure is written twice, as the point's result and, in text form, as its measured
      // value.
      Object.assign(point, { description, result: PointResult.Burst, values: [String(PointResult.Burst)] });
      this._initMarker(point, true);
      this.ok();
    });
  }

  pointDetailEdit(marker: Pin): void {
    const [point] = pointsOf(marker);
    const { described } = this.value;
    // An unfinished draft for this very mark wins over the stored description, as it may hold
    // newer text.
    const mark = described?.id === marker.id ? described : { id: marker.id, text: point.description ?? '' };
    // A point without a photo group gets one made from the target's group and the pin's id, such
    // as "g-7" for "g" and "7"; an existing group is kept.
    this.describe((point.groupId ||= `${this.group}-${marker.id}`), mark).subscribe((description) => {
      point.description = description;
      this.current(marker);
      this.ok();
    });
  }

  /** Tells that a mark was added or described. */
  ok(): void {
    Velmor.events.emit('biz16384:set:ponit', this.value);
  }

  cancel(): void {
    this.nav.close();
  }

  protected override get isPlacing(): boolean {
    return this.toolbar === 'active';
  }

  protected tappedDrawing(latlng: [number, number]): void {
    if (this.toolbar === 'active') this.pointDetail(latlng);
    else this.current();
  }

  protected override tappedMarker(marker: Pin): void {
    this.pointDetailEdit(marker);
  }

  protected moved(marker: Pin): void {
    const [lat, lng] = marker.latlng.map(String);
    // Every point that shares the pin moves with it; places are stored as strings.
    for (const point of pointsOf(marker)) Object.assign(point, { lat, lng });
  }

  protected override deleted(marker: Pin): void {
    // If these are the value's last points, one stays behind without a place, so the target does
    // not lose its failure along with its pin.
    removeMark(this.value, pointsOf(marker), this.group);
  }

  protected override chosen({ latlng }: Pin): void {
    if (this.map.map) showAboveCentre(this.map.map.map, latlng);
  }

  private readPicture(): Observable<string | undefined> {
    const { drawing, local } = this;
    if (!drawing) return of(undefined);
    const { files } = local.drawings;
    // Both the file and the outlines must have arrived before the picture is handed on.
    return forkJoin([files.get(drawing.drawingId), findOutlines(local, drawing, this.region.id)]).pipe(
      map(([file, outlines]) => {
        this.geometry = outlines;
        // When no file is stored, the drawing's id is resolved in its place.
        this.pic = files.toLocal(file ?? drawing.drawingId);
        // An empty path is reported as a failed load from here, and the picture becomes undefined.
        if (!this.pic) this.inited(false);
        return this.pic || undefined;
      }),
    );
  }

  private describe(group: string, mark: DescribedMark): Observable<string> {
    const { value, local } = this;
    // Another mark's unfinished draft is set aside while this one is described and put back
    // afterwards. If this mark is itself the draft, nothing is put back and it is cleared.
    const other = value.described === mark ? undefined : value.described;
    value.described = mark;
    // The finalize step runs on an answer, an error or an unsubscribe alike, and only after the
    // caller has received the text.
    return this.nav
      .modal(() => import('./point-description.page'), { group, local, mark })
      .pipe(finalize(() => (value.described = other)));
  }

  /** Points at one place share a marker; a point without a place has none. */
  private _initMarker(point: TargetValuePoint, isNew = false): void {
    const latlng = placeOf(point);
    const known = this.markers.find(({ id }) => id === point.geomeryPointId);
    // The check for the point itself keeps it from being listed twice on its pin if it is passed
    // in again.
    if (known && !known.tag.val.includes(point)) known.tag.val.push(point);
    if (known || !latlng) return;
    this.markers.push({
      id: point.geomeryPointId,
      latlng,
      iconSize: [30, 30],
      iconAnchor: [15, 15],
      dataType: point.dataType,
      tag: { type: 'task', text: this.markers.length + 1, status: 1, val: [point], isNew },
      status: { selected: false, editing: false, current: false },
    });
  }
}

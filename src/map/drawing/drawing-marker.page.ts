/*
 * Lets the user put numbered pins on a region's drawing and hands their points back to the page
 * that opened it. The drawing is found first, then its picture and outlines are loaded, and the
 * pins are placed once `inited` hears that the picture is there. Taps, drags and deletions run
 * through `DrawingPage`, which calls back into this class. Each pin holds its point in `tag.val`,
 * so the answer is gathered from the pins and no second list has to be kept.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { of } from 'rxjs';
import { PointKind, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { readJson } from '@app/core/values/read-json';
import { remember } from '@app/core/values/remember';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import type { MapOperateEvent } from '../markers/map-marker.model';
import { MapMarkersV2Directive } from '../markers/map-markers.directive';
import { placeOf } from '../raster/drawing-plane';
import { showAboveCentre } from '../raster/show-above-centre';
import { DrawingPage } from './drawing-page';
import type { Pin } from './drawing-pin.component';
import { findDrawing, findOutlines } from './find-drawing';
import { PagePins } from './page-pins.component';
import { PinActions } from './pin-actions.component';

/** What the page needs of a business module. One without batches gets bare points. */
export type DrawingStore = Pick<LocalMeasure, 'drawings' | 'houseModel' | 'houseDrawing'> &
  Partial<Pick<LocalMeasure, 'newTargetValuePoint'>>;

/** The position marked last, and the switch that offers it for the next problem. */
const LAST_PLACE = 'biz256_latlng_cache';

/** Marks places on the drawing of a region. Answers with the points, or with nothing when it is cancelled. */
@Component({
  selector: 'drawing-marker',
  imports: [IonButton, IonContent, IonFooter, IonIcon, MapMarkersV2Directive, PageHeader, PagePins, PinActions],
  templateUrl: './drawing-marker.page.html',
  styleUrl: './drawing-marker.page.css',
})
export default class DrawingMarkerPage extends DrawingPage<Pin> implements OnInit {
  /** A new place takes the place of the one before. */
  singleModel = false;
  /** The points marked before. They stay as they are; the answer holds copies. */
  vps: TargetValuePoint[] = [];
  region!: { id: string; name?: string };
  local!: DrawingStore;
  /** The drawing to mark on; without it the region's is looked for. */
  drawing?: RegionDrawing;

  /**
   * The name of the open tool, or an empty text for none. The help is open at first, until a tap
   * on the drawing or on a tool.
   */
  toolbar = 'help';

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    // A drawing that was handed in is wrapped, so that both cases take the same path below.
    const drawing = this.drawing ? of(this.drawing) : findDrawing(this.local, this.region.id);
    drawing.subscribe({
      next: (found) => {
        if (found) this.open(found);
        else {
          // Without a drawing there is nothing to mark, so the page closes as if cancelled.
          toast('未给区域配置图纸!');
          this.close(false);
        }
      },
      error: Velmor.error(() => this.inited(false)),
    });
  }

  /**
   * Also called with false from here, when the search or the file fails or there is no picture to
   * show.
   */
  inited(isLoaded: boolean): void {
    if (isLoaded) this.placeFirst();
    else this.dialogs.toast('加载图纸失败');
  }

  override operateClick(event: MapOperateEvent): void {
    this.toolbar = '';
    super.operateClick(event);
  }

  setToolbar(name: string, event: Event): void {
    // Keeps the tap on a tool from reaching the elements around it.
    event.stopPropagation();
    this.toolbar = this.toolbar === name ? '' : name;
  }

  close(isConfirmed: boolean): void {
    // Each pin is made with one record, and that one is its answer.
    const points = this.markers.flatMap(({ tag }) => tag.val.slice(0, 1)) as TargetValuePoint[];
    // Confirming without a point keeps the page open; cancelling goes through.
    if (isConfirmed && !points.length) return this.dialogs.toast('请在图纸上标记位置!');
    // The first point whose place `placeOf` accepts is stored, as the pair of latitude and
    // longitude that `readPlace` expects.
    const marked = points.find(placeOf);
    if (marked) remember(LAST_PLACE, JSON.stringify([marked.lat, marked.lng]));
    this.nav.close(isConfirmed ? points : undefined);
  }

  protected tappedDrawing(latlng: [number, number]): void {
    // Has to come before `toPin`, which numbers a pin by the markers already there: the only pin
    // is then 1 again.
    if (this.singleModel) this.markers = [];
    this.markers.push(this.toPin(this.newPoint(latlng)));
  }

  protected moved({ tag, latlng }: Pin): void {
    // The base class has already set the pin's `latlng`. The record must follow, since the answer
    // is made of records and not of pins.
    Object.assign(tag.val[0], toTexts(latlng));
  }

  protected override chosen({ latlng }: Pin): void {
    if (this.map.map) showAboveCentre(this.map.map.map, latlng);
  }

  private open(drawing: RegionDrawing): void {
    // `newPoint` takes the drawing's id from here, so this is set before any pin can be placed.
    this.drawing = drawing;
    // The outlines load beside the picture, and a failure here doesn't keep the picture from
    // showing.
    findOutlines(this.local, drawing, this.region.id).subscribe({
      next: (outlines) => (this.geometry = outlines),
      error: Velmor.error(),
    });
    const { files } = this.local.drawings;
    files.get(drawing.drawingId).subscribe({
      next: (file) => {
        // Without a file record the drawing's id itself is looked up. An empty result counts as a
        // failed load.
        this.pic = files.toLocal(file ?? drawing.drawingId);
        if (!this.pic) this.inited(false);
      },
      error: Velmor.error(() => this.inited(false)),
    });
  }

  private placeFirst(): void {
    // Dragging writes into the point, so without copies a cancelled page would have moved the
    // caller's points.
    const points = this.vps.map((point) => ({ ...point }));
    this.markers = [];
    // The last place is offered only when the caller brought no points and the switch is on.
    if (!points.length && Velmor.config.get(LAST_PLACE)) {
      const last = readPlace(Velmor.Storage?.getItem(LAST_PLACE));
      if (last) points.push(this.newPoint(last));
    }
    // One at a time, because `toPin` counts the markers so far: three points become 1, 2 and 3,
    // where a single `map` would make each of them 1.
    for (const point of points) this.markers.push(this.toPin(point));
  }

  private newPoint(latlng: [number, number]): TargetValuePoint {
    const { lat, lng } = toTexts(latlng);
    const noTarget = {} as TargetValueRecord;
    const { drawingId } = this.drawing!;
    const geomeryPointId = Velmor.uuid();
    // A store with batches builds the point itself, here with an empty record since no target is
    // known yet. Another store gets a bare point with the same place and drawing.
    const point = this.local.newTargetValuePoint?.(noTarget, geomeryPointId, '', lat, lng, drawingId, undefined, false);
    return point ?? ({ id: Velmor.uuid(), geomeryPointId, lat, lng, drawingId } as TargetValuePoint);
  }

  /**
   * The anchor is half the size, so the middle of the pin lies on the place. `isNew` makes the pin
   * current when it reaches the drawing, and `added` then deletes the flag.
   */
  private toPin(point: TargetValuePoint): Pin {
    return {
      id: point.geomeryPointId!,
      latlng: [Number(point.lat), Number(point.lng)],
      iconSize: [30, 30],
      iconAnchor: [15, 15],
      dataType: point.dataType ?? PointKind.Values,
      tag: { type: 'task', text: this.markers.length + 1, status: 1, val: [point], isNew: true },
      status: { selected: false, editing: false, current: false },
    };
  }
}

/**
 * Points keep their coordinates as text; `toPin` turns them back into numbers.
 */
const toTexts = ([lat, lng]: [number, number]) => ({ lat: String(lat), lng: String(lng) });

function readPlace(text?: string | null): [number, number] | undefined {
  // A stored pair such as [12, 34] is flattened into its two numbers. Anything that isn't an
  // array, or nothing at all, still destructures, with `lng` undefined.
  const [lat, lng] = [readJson(text)].flat();
  return placeOf({ lat, lng });
}

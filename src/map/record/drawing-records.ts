import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  Output,
  inject,
  type AfterViewInit,
  type OnChanges,
  type OnDestroy,
} from '@angular/core';
import type { Subscription } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { MapService, type DrawingMapOptions } from '../map-service';
import type { DrawingMap, DrawingOptions, SheetLoadEvent } from '../raster/drawing-map';
import type { MapRecord } from './map-record.model';
import { RecordLayer, type RecordLook } from './record-layer';

/** Records on a drawing. What differs between the widgets are the look and the way in which the map follows them. */
@Directive()
export abstract class DrawingRecords implements AfterViewInit, OnChanges, OnDestroy {
  /** The drawing's address. */
  @Input() pic?: string;
  @Input() markers?: MapRecord[] | null;
  /** The tapped record; null for a tap beside all. */
  @Output() readonly onSelected = new EventEmitter<MapRecord | null>();
  /** Each record before it is drawn. */
  @Output() readonly onFilter = new EventEmitter<MapRecord>();
  /** The drawing has loaded, or could not be; `target` is the map. */
  @Output() readonly onPicLoad = new EventEmitter<SheetLoadEvent>();

  map?: DrawingMap;
  protected abstract readonly look: RecordLook;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rmap = inject(MapService);
  private readonly zone = inject(NgZone);
  private loading?: Subscription;
  private records?: RecordLayer;

  ngAfterViewInit(): void {
    this.loading = this.zone.runOutsideAngular(() =>
      this.rmap.get().subscribe({ next: () => this.start(), error: Velmor.error() }),
    );
  }

  ngOnChanges(): void {
    this.randerMarkers();
  }

  ngOnDestroy(): void {
    this.loading?.unsubscribe();
    this.map?.map.remove();
  }

  invalidateSize(): void {
    this.map?.map.invalidateSize();
  }

  randerMarkers(): void {
    const { map, pic, markers, records } = this;
    if (!map || !records || !pic || !markers) return;
    this.zone.runOutsideAngular(() => {
      if (map.uri !== pic) map.pic(pic);
      records.draw(markers, () => this.show(records));
    });
  }

  protected options(): { map?: DrawingMapOptions; drawing: DrawingOptions } {
    return { drawing: { online: true } };
  }

  /** Brings what was drawn into view. */
  protected show(_records: RecordLayer): void {}

  private start(): void {
    const { map: mapOptions, drawing } = this.options();
    this.map = this.rmap.pic(this.host, this.pic ?? '', mapOptions, drawing);
    const { map, raster } = this.map;
    this.records = new RecordLayer(raster, map, this.look, {
      select: (record) => this.zone.run(() => this.onSelected.emit(record)),
      filter: (record) => this.zone.run(() => this.onFilter.emit(record)),
    });
    map.on('sheet:load', (event) => {
      this.zone.run(() => this.onPicLoad.emit(event as SheetLoadEvent));
      this.randerMarkers();
    });
  }
}

import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  Output,
  inject,
  type AfterViewInit,
  type OnChanges,
  type OnDestroy,
  type SimpleChanges,
} from '@angular/core';
import type L from 'leaflet';
import type { Subscription } from 'rxjs';
import type { Project } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { readLatLng } from '../coordinates/position-text';
import { MapService } from '../map-service';
import type { MapRecord } from './map-record.model';
import { RecordLayer } from './record-layer';

/** Records on a map around a project. */
@Component({ selector: 'geo-map', template: '', styles: ':host { display: block; height: 100% }' })
export class GeoMapComponent implements AfterViewInit, OnChanges, OnDestroy {
  @Input() project?: Pick<Project, 'extend'>;
  @Input() markers?: MapRecord[] | null;
  @Output() readonly onSelected = new EventEmitter<MapRecord | null>();
  /** Each record before it is drawn. */
  @Output() readonly onFilter = new EventEmitter<MapRecord>();

  map?: L.Map;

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

  ngOnChanges({ markers }: SimpleChanges): void {
    if (markers && this.markers) this.randerMarkers();
  }

  ngOnDestroy(): void {
    this.loading?.unsubscribe();
    this.map?.remove();
  }

  invalidateSize(): void {
    this.map?.invalidateSize();
  }

  randerMarkers(): void {
    const { map, records } = this;
    if (!map || !records) return;
    this.zone.runOutsideAngular(() =>
      records.draw(this.markers ?? [], (drawn) => {
        const geometry = drawn[0]?.geoData!.geometry;
        if (drawn.length !== 1 || geometry?.type !== 'Point') return;
        const [longitude, latitude] = geometry.coordinates;
        map.flyTo([latitude, longitude], 12);
      }),
    );
  }

  private start(): void {
    const center = readLatLng(this.project?.extend?.latitudeAndLongitude);
    this.map = this.rmap.map(this.host, { zoom: 12, ...(center && { center }) });
    this.records = new RecordLayer(
      this.rmap.raster!,
      this.map,
      { marksFiles: true, tagsRecords: true, labels: 'areas' },
      {
        select: (record) => this.zone.run(() => this.onSelected.emit(record)),
        filter: (record) => this.zone.run(() => this.onFilter.emit(record)),
      },
    );
    this.randerMarkers();
  }
}

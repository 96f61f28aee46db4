/*
 * Shows the shape of a region on a map and lets the user put one point on it, which closes the
 * page at once. When the map has loaded, the stored shape is read, drawn and zoomed to, and from
 * then on the page listens for a drawn point. That point is moved onto the region if the region is
 * a line, and becomes the answer. Going back answers with 'cancel' instead of a feature.
 */
import { Component, NgZone, ViewChild, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Feature, LineString, Point } from 'geojson';
import type { GeoJSONSource } from 'maplibre-gl';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { readFeature } from '../home/project-shapes';
import { EpcMapDirective } from '../layout/epc-map.directive';
import { MapService } from '../map-service';
import { featureBounds } from '../vector/feature-bounds';
import { nearestOnLine } from './nearest-on-line';
import { regionLayers } from './region-layers';

/** Marks where on a region of an engineering something was checked. Answers with the point as a feature. */
@Component({
  selector: 'epc-biz-map',
  imports: [EpcMapDirective, IonContent, PageHeader],
  template: `
    <page-header title="位置" (back)="back()" />
    <ion-content [scrollY]="false"><div epc-map [isDrawing]="true" (mapLoad)="mapLoad()"></div></ion-content>
  `,
})
export default class EpcBizMapComponent {
  region!: Pick<Region, 'id' | 'name' | 'regionType'>;
  local!: Pick<LocalMeasure, 'remoteGeo'>;
  /** Its `extends` names the icon of its points; "line" and "polygon" have none. */
  library?: Pick<LibraryRecord, 'extends'>;
  /** The place marked before; `isRemote` among its properties says that it came from the server. */
  feature?: Feature;
  batch?: unknown;

  /**
   * Set before the listener for drawn points is added, so `take` can rely on it. It stays
   * undefined if no record held a readable shape.
   */
  private regionShape?: Feature;

  @ViewChild(EpcMapDirective) private readonly layout!: EpcMapDirective;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly rmap = inject(MapService);
  private readonly zone = inject(NgZone);

  mapLoad(): void {
    const map = this.layout.map!;
    const draw = this.layout.draw!;
    const { feature } = this;
    const icon = this.library?.extends;
    const isRemote = !!feature?.properties?.['isRemote'];

    this.local.remoteGeo
      .find(({ id }) => id === this.region.id)
      .subscribe({
        // A place that came from the server is passed on to be drawn among the shapes of the
        // region. Any other is left to the drawing control further down, so no place is shown
        // twice.
        next: (record) => {
          if (record) this.initMap([record], isRemote ? feature : undefined);
          else this.dialogs.toast('该部位没有地图数据，无法标记位置');
        },
        error: Velmor.error(() => this.dialogs.toast('地图数据读取失败，无法标记位置')),
      });
    // This does not wait for the region: an earlier place can be seen before its surroundings are.
    if (feature && !isRemote && icon !== 'line' && icon !== 'polygon') draw.add(feature);
    draw.changeMode('draw_point');
    // The drawing control turns a style into two layers, one for its cold source and one for its
    // hot source, so the icon must be set on both. The id has to match the one in the drawing
    // styles.
    if (icon)
      for (const part of ['cold', 'hot']) map.setLayoutProperty(`gl-draw-point-inactive.${part}`, 'icon-image', icon);
  }

  back(): void {
    this.nav.close('cancel');
  }

  /** Answers with the marked place. */
  ok(): void {
    this.nav.close(this.feature);
  }

  private initMap(records: DrawingGeometry[], extra?: Feature): void {
    const map = this.layout.map!;
    const { id, name, regionType } = this.region;
    const shapes = records.flatMap((record) => {
      const shape = readFeature(record);
      // The region's own values overwrite those stored with the record, because the layers filter
      // by type and print the name. The type is written twice, as some labels filter by
      // `regionTextType`.
      const properties = { ...shape?.properties, id, name, regionType, regionTextType: regionType };
      return shape ? [{ ...shape, id, properties }] : [];
    });
    this.regionShape = shapes.at(-1);
    const features = extra ? [...shapes, extra] : shapes;
    const data = { type: 'FeatureCollection' as const, features };
    const source = map.getSource<GeoJSONSource>('regions');
    if (source) source.setData(data);
    else map.addSource('regions', { type: 'geojson', data });
    for (const layer of regionLayers) map.addLayer(layer);
    // The place marked before does not count for the view, only the region does. Without a
    // readable shape the bounds are empty and the map stays where it is.
    const bounds = featureBounds(this.rmap.vector!, shapes);
    if (!bounds.isEmpty()) map.fitBounds(bounds, { padding: 40, maxZoom: 18, linear: true, animate: false });
    map.on('draw.create', (event: unknown) => {
      const [drawn] = (event as { features: Feature[] }).features;
      // Enters Angular's zone, so that the page notices the change even if the map calls from
      // outside it.
      this.zone.run(() => this.take(drawn));
    });
  }

  private take(drawn: Feature): void {
    const draw = this.layout.draw!;
    // Removes both the earlier place and the point just drawn, so that a single one is left after
    // the next `add`.
    draw.deleteAll();
    const line = this.regionShape?.geometry as LineString | undefined;
    if (drawn.geometry.type === 'Point' && line?.type === 'LineString') {
      const point: Point = drawn.geometry;
      // Copies are made, so the feature from the event keeps its coordinates. A region that is an
      // area leaves the point where it was drawn.
      drawn = { ...drawn, geometry: { ...point, coordinates: nearestOnLine(line.coordinates, point.coordinates) } };
    }
    // Adding through the control's own methods fires no `draw.create`, so this does not lead back
    // here.
    draw.add(drawn);
    this.feature = drawn;
    this.ok();
  }
}

/*
 * Draws on a map the way a recorder took during one recording. The playback page supplies the
 * recording and the person; ngOnInit then loads the points, and the map is created only once there
 * are some.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import type { Recorder, Recording } from '@app/api/v2/files/recorder.model';
import { VideoPlatform } from '@app/api/video-platform';
import { WebMapComponent, type TrackPoint } from '@app/map/position/web-map.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { spanOf } from './recorder-days';

/** The way that a recorder went while it recorded. */
@Component({
  selector: 'camera-track',
  imports: [IonContent, LoadState, PageHeader, WebMapComponent],
  template: `
    <page-header [title]="personnel.name" />
    <ion-content>
      <load-state [of]="path" empty="暂无轨迹" icon="qv-map" />
      @if (!path.isEmpty) {
        <div appBaiduMap class="map" [path]="path.value"></div>
      }
    </ion-content>
  `,
  styles: `
    .map {
      height: 500px;
    }
  `,
})
export default class CameraTrackPage implements OnInit {
  item!: Recording;
  personnel!: Recorder;

  private readonly platform = inject(VideoPlatform);

  /**
   * The time span is worked out from the recording, while the provider comes from the person. The
   * map wants numbers with x as longitude: a point with x "120.5" and y "30.2" becomes lng 120.5
   * and lat 30.2.
   */
  readonly path = loader<TrackPoint[]>(
    () =>
      this.platform
        .track(this.item, this.personnel.provider, spanOf(this.item))
        .pipe(map((points) => points.map(({ x, y }) => ({ lng: Number(x), lat: Number(y) })))),
    [],
  );

  ngOnInit(): void {
    this.path.load();
  }
}

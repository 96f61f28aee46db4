import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Recorder, Recording } from '@app/api/v2/recorder.model';
import { VideoPlatform } from '@app/api/video-platform';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { WebMapComponent, type TrackPoint } from '@app/map/position/web-map.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { spanOf } from './recorder-days';

/** The way that a recorder went while it recorded. */
@Component({
  selector: 'camera-track',
  imports: [IonContent, PageHeader, WebMapComponent],
  template: `
    <page-header [title]="personnel.name" />
    <ion-content [scrollY]="false"><div appBaiduMap class="map" [path]="path"></div></ion-content>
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

  path: TrackPoint[] = [];

  private readonly platform = inject(VideoPlatform);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.platform.track(this.item, this.personnel.provider, spanOf(this.item)).subscribe({
      next: (points) => {
        this.path = points.map(({ x, y }) => ({ lng: Number(x), lat: Number(y) }));
        if (!points.length) this.dialogs.toast('暂无轨迹');
      },
      error: Velmor.error(() => this.dialogs.toast('轨迹加载失败')),
    });
  }
}

/*
 * Hands a project's markers to the map directive and, once that reports that it is ready, centres
 * the view on a lone marker. The opener supplies project and markers.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator } from '@app/core/navigator';
import type { HomeMarker } from '@app/map/layout/home-marker.model';
import { MapLayoutGlDirective } from '@app/map/layout/map-layout-gl.directive';
import { PageHeader } from '@app/widgets/page-header.component';

/** A project's markers on the vector map. */
@Component({
  selector: 'progress-project-map',
  imports: [IonButton, IonContent, IonIcon, MapLayoutGlDirective, PageHeader],
  template: `
    <page-header [title]="project.name">
      <ion-button aria-label="关闭" (click)="backToTab()">
        <ion-icon slot="icon-only" name="qv-close"></ion-icon>
      </ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div #layout="mapLayoutGl" map-layout-gl [markers]="markers" (inited)="centre(layout)"></div>
    </ion-content>
  `,
  styles: `
    [map-layout-gl] {
      height: 100%;
    }
  `,
})
export default class ProgressProjectMapPage {
  /**
   * Must be set before the first rendering, since the template reads its name without a check.
   */
  project!: { name: string };
  markers: HomeMarker[] = [];

  private readonly nav = inject(Navigator);

  /** The map itself fits only several markers. */
  centre({ map, layers }: MapLayoutGlDirective): void {
    // With no marker or with several the view is left as the directive set it. One marker gives no
    // extent to fit, hence the fixed zoom; without a map nothing happens.
    if (layers.length === 1) map?.jumpTo({ center: layers[0].getLngLat(), zoom: 15 });
  }

  backToTab(): void {
    this.nav.popTo(0);
  }
}

import { Component, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/widgets/page-header.component';
import { MapLayout3Directive, type CurrentPosition } from '../layout/map-layout3.directive';

/** Shows one stored position. */
@Component({
  selector: 'nearest-location',
  imports: [IonContent, MapLayout3Directive, PageHeader],
  template: `
    <page-header title="位置" />
    <ion-content [scrollY]="false">
      <div map-layout3 [point]="true" [current]="position"></div>
    </ion-content>
  `,
})
export default class NearestLocationPage implements OnInit {
  /** In degrees, joined by a comma. Its records name either of the two first. */
  current = '';
  position?: CurrentPosition;

  ngOnInit(): void {
    // Everywhere in China the longitude is the larger number, and the map wants it in `latitude`.
    const [latitude = '', longitude = ''] = this.current.split(',').sort((one, other) => Number(other) - Number(one));
    this.position = { latitude, longitude };
  }
}

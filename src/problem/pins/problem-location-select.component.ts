/*
 * Shows one pin on a drawing and closes with its coordinates. The opener supplies the drawing and
 * the starting place; once the picture has loaded, `inited` sets the pin by the same method that
 * handles a tap. Setting and moving the pin both end in `latlng`, which is what `save` answers.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { DrawingPage } from '@app/map/drawing/drawing-page';
import { DrawingPin, type Pin } from '@app/map/drawing/drawing-pin.component';
import { MapMarkerV2Directive } from '@app/map/markers/map-marker.directive';
import { MapMarkersDirective } from '@app/map/markers/map-markers.directive';
import { PageHeader } from '@app/widgets/page-header.component';
import { newPin, type PinDrawing } from './pin-drawing';

/** Shows where a problem lies; a tap puts it elsewhere. Answers the place. */
@Component({
  selector: 'problem-location-select',
  imports: [DrawingPin, IonButton, IonContent, MapMarkersDirective, MapMarkerV2Directive, PageHeader],
  template: `
    <page-header title="问题位置">
      <ion-button (click)="save()">确定</ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <div hidden>
        @for (marker of markers; track marker.id) {
          <drawing-pin [marker]="marker" [mapMarker]="marker" (added)="added($event)" (removed)="removed($event)" />
        }
      </div>
      <div
        map-markers
        [pic]="drawing.pic"
        [geometry]="drawing.geometry"
        (inited)="inited($event)"
        (operate)="operate($event)"
      ></div>
    </ion-content>
  `,
})
export default class ProblemLocationSelectComponent extends DrawingPage<Pin> {
  /**
   * Both fields have no default and must be set before the first render, which already reads the
   * picture and the geometry.
   */
  drawing!: PinDrawing;
  latlng!: [number, number];

  private readonly nav = inject(Navigator);

  /**
   * If loading fails there is no pin, but `latlng` keeps the given place, so `save` still answers
   * that.
   */
  inited(isLoaded: boolean): void {
    if (isLoaded) this.tappedDrawing(this.latlng);
    else toast('加载图纸失败');
  }

  save(): void {
    this.nav.close(this.latlng);
  }

  protected tappedDrawing(latlng: [number, number]): void {
    this.markers = [newPin(Velmor.uuid(), latlng)];
    // Without this call `latlng` would keep the former place, and `save` would answer it.
    this.moved(this.markers[0]);
  }

  protected moved({ latlng }: Pin): void {
    this.latlng = latlng;
  }
}

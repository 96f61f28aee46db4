/*
 * Lets the user type a marker's text on an on-screen keyboard and pick from the markers that
 * match. Opening the layer shows the list and moves the keyboard's band to the end of the page
 * body; picking a marker writes its text into the box, emits the marker and closes the layer. The
 * typed text and the open state, `keyValue` and `showKey`, live in the inherited search.
 */
import {
  Component,
  EventEmitter,
  Input,
  Output,
  type OnChanges,
  type OnDestroy,
  type SimpleChanges,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import type { PointMarker } from '../points/point-marker.model';
import { MarkerSearch } from './marker-search';

/** A search box over a drawing, which drops down the markers that it finds. */
@Component({
  selector: 'marker-list-popup',
  imports: [IonIcon, KeyboardComponent],
  template: `
    <div #bar>
      <button class="search" [class.active]="showKey" [class.filled]="keyValue" (click)="openLayer()">
        <ion-icon name="qv-search"></ion-icon>
        {{ keyValue || '搜索' }}
      </button>
      @if (showKey) {
        <div class="list">
          @for (marker of filterMarker(); track marker) {
            <button class="row" (click)="sendData(marker)">{{ marker.tag.text }}</button>
          } @empty {
            <div class="row disabled">没有符合的编号</div>
          }
        </div>
      }
    </div>
    <div #band class="band">
      @if (showKey) {
        <keyboard (key)="onKey($event)" />
      }
    </div>
  `,
  styleUrl: './search-field.css',
  styles: `
    .list {
      max-height: 150px;
      margin: 2px 0 0;
      overflow-y: auto;
      box-shadow: 0 2px 8px rgb(0 0 0 / 30%);
    }
    .band {
      position: fixed;
      inset: auto 0 0;
      z-index: 1000;
    }
  `,
})
export class MarkerListPopupPage extends MarkerSearch implements OnChanges, OnDestroy {
  @Input({ required: true }) markers: PointMarker[] = [];
  /** Each change of it empties the box. */
  @Input() showSearch = false;
  @Output() readonly outPut = new EventEmitter<PointMarker>();

  ngOnChanges({ showSearch }: SimpleChanges): void {
    if (showSearch) this.keyValue = '';
  }

  ngOnDestroy(): void {
    // The band may lie in the body by now, outside this component's own element, so it is taken
    // away by hand.
    this.band?.nativeElement.remove();
  }

  override openLayer(): void {
    super.openLayer();
    // Appending a band that is in the body already only moves it, so opening repeatedly adds no
    // second one.
    if (this.showKey) document.body.append(this.band!.nativeElement);
  }

  sendData(marker: PointMarker): void {
    this.keyValue = marker.tag.text ?? '';
    this.outPut.emit(marker);
    this.showKey = false;
  }
}

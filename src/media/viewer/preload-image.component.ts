/*
 * Draws a thumbnail from one address and two flags. A new `src` sets the address and clears both
 * flags, and the image's load or error event then sets one of them. A retry clears the failure and
 * renews the address, which puts an image element back into the view.
 */
import { Component, Input, type OnChanges, type SimpleChanges } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { isVideo, renewed } from '@app/api/stored-file';
import { listen } from '@app/widgets/listen';
import { displayAddress } from '../files/display-address';
import { videoPicture } from './video-picture';

/**
 * A thumbnail that shows a spinner until its picture has loaded, and says when that fails. It tries again when the network
 * changes, and at a tap. It fills its place in width unless `width` is given.
 */
@Component({
  selector: 'preload-image',
  imports: [IonSpinner],
  template: `
    @if (isFailed) {
      <span>加载失败</span>
    } @else {
      <ion-spinner name="bubbles" [paused]="true"></ion-spinner>
    }
    <ng-content></ng-content>
    @if (address && !isFailed) {
      <img alt="" [src]="address" (load)="isLoaded = true" (error)="isFailed = true" />
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      overflow: hidden;
    }
    :host::before {
      content: '';
      display: block;
      padding-top: var(--height);
    }
    span {
      position: absolute;
      inset: 0;
      display: flex;
      align-items: center;
      justify-content: center;
      color: var(--text-soft);
      font-size: 14px;
    }
    ion-spinner {
      position: absolute;
      inset: 0;
      margin: auto;
    }
    img {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
      object-fit: cover;
      opacity: 0;
    }
    :host(.img-loaded) ion-spinner {
      display: none;
    }
    :host(.img-loaded) img {
      opacity: 1;
      transition: opacity 0.5s;
    }
  `,
  host: {
    '[class.img-loaded]': 'isLoaded',
    '(click)': 'retry()',
    '[style.width.px]': 'width',
    '[style.--height]': '(100 * ratio.h) / ratio.w + "%"',
  },
})
export class PreloadImageComponent implements OnChanges {
  @Input() src?: string | null;
  /**
   * Keeps the height before the picture is there, as a share of the width: 4 by 3 gives a padding
   * of 75%.
   */
  @Input() ratio = { w: 1, h: 1 };
  @Input() width?: number;

  address = '';
  isLoaded = false;
  isFailed = false;

  constructor() {
    // Thumbnails that have not failed ignore the event, because `retry` returns at once for them.
    listen('network:changed', () => this.retry());
  }

  ngOnChanges({ src }: SimpleChanges): void {
    // A change of `ratio` or `width` alone must not start the picture anew.
    if (!src) return;
    const address = displayAddress(this.src);
    // An image element cannot draw a video file, so a fixed picture takes its place.
    this.address = isVideo({ url: address, name: '' }) ? videoPicture() : address;
    // The flags belong to the former picture; a failure left standing would keep the new one from
    // being drawn.
    this.isLoaded = this.isFailed = false;
  }

  retry(): void {
    if (!this.isFailed) return;
    this.isFailed = false;
    this.address = renewed(this.address);
  }
}

import { Component, ElementRef, NgZone, ViewChild, inject, type AfterViewInit, type OnDestroy } from '@angular/core';
import SignaturePad from 'signature_pad';

/** Where a finger signs. It fills its place, and keeps what was drawn when the phone is turned. */
@Component({
  selector: 'drawing-area',
  template: `
    <canvas #canvas aria-label="签名区"></canvas>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      background: #fff;
    }
    canvas {
      display: block;
      touch-action: none;
    }
  `,
})
export class DrawingAreaComponent implements AfterViewInit, OnDestroy {
  @ViewChild('canvas') private readonly canvas!: ElementRef<HTMLCanvasElement>;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly observer = new ResizeObserver(() => this.fit());
  private pad?: SignaturePad;

  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() => {
      this.pad = new SignaturePad(this.canvas.nativeElement, { minWidth: 3, maxWidth: 5 });
      this.observer.observe(this.host);
    });
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
    this.pad?.off();
  }

  clear(): void {
    this.pad?.clear();
  }

  /** The drawing as a data address; nothing when there is none. */
  read(): string | null {
    return !this.pad || this.pad.isEmpty() ? null : this.pad.toDataURL();
  }

  private fit(): void {
    const canvas = this.canvas.nativeElement;
    const { clientWidth: width, clientHeight: height } = this.host;
    if (!width || !height) return;
    const scale = Math.min(1, width / canvas.width, height / canvas.height);
    const strokes = this.pad!.toData();
    Object.assign(canvas, { width, height });
    // The first size is that of an empty canvas.
    if (!strokes.length) return this.clear();
    for (const { points } of strokes)
      for (const point of points) {
        point.x *= scale;
        point.y *= scale;
      }
    this.pad!.fromData(strokes);
  }
}

import { Component, ElementRef, NgZone, ViewChild, inject, type AfterViewInit, type OnDestroy } from '@angular/core';
import SignaturePad from 'signature_pad';
import { fitStrokes } from './fit-strokes';

/** Opaque, since a server may keep thumbnails in a form that shows what is transparent in black. */
const PEN = { minWidth: 3, maxWidth: 5, backgroundColor: '#fff' };

/** Where a finger signs. It fills its place, and keeps what was drawn when the phone is turned. */
@Component({
  selector: 'drawing-area',
  template: `
    <canvas #canvas aria-label="签名区" (pointerdown)="isBlank = false"></canvas>
    @if (isBlank) {
      <p>请在框内签名</p>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      margin: 12px var(--gap);
      overflow: hidden;
      border: 2px dashed var(--text-faint);
      border-radius: var(--radius);
      background: #fff;
    }
    p {
      position: absolute;
      inset: 45% 0 auto;
      margin: 0;
      color: var(--text-faint);
      font-size: 20px;
      text-align: center;
      pointer-events: none;
    }
    canvas {
      display: block;
      touch-action: none;
    }
  `,
})
export class DrawingAreaComponent implements AfterViewInit, OnDestroy {
  isBlank = true;

  @ViewChild('canvas') private readonly canvas!: ElementRef<HTMLCanvasElement>;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly observer = new ResizeObserver(() => this.fit());
  private pad?: SignaturePad;

  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() => {
      this.pad = new SignaturePad(this.canvas.nativeElement, PEN);
      this.observer.observe(this.host);
    });
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
    this.pad?.off();
  }

  clear(): void {
    this.pad?.clear();
    this.isBlank = true;
  }

  /** The drawing as a data address; nothing when there is none. */
  read(): string | null {
    return !this.pad || this.pad.isEmpty() ? null : this.pad.toDataURL();
  }

  private fit(): void {
    const canvas = this.canvas.nativeElement;
    const { clientWidth: width, clientHeight: height } = this.host;
    if (!width || !height) return;
    Object.assign(canvas, { width, height });
    this.pad!.fromData(fitStrokes(this.pad!.toData(), width - PEN.maxWidth, height - PEN.maxWidth));
  }
}

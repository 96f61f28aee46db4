/*
 * Stacks two canvases of the same pixel size: the lower holds the photo, the upper takes the
 * strokes. Clearing can therefore wipe the strokes alone, and the two are merged only for saving.
 * A stroke runs through `start`, `draw` and `end`, which share `last`.
 */
import { Component, ElementRef, EventEmitter, Input, Output, ViewChild, type AfterViewInit } from '@angular/core';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { toJpeg } from '@app/platform/camera/redraw-picture';
import { fetchFile } from '@app/platform/files/fetch-file';
import { displayAddress } from '../files/display-address';
import { saveMarked } from '../files/save-marked';
import { PEN_COLORS, type PenColor } from './pen-colors';

/** As large as the viewer ever shows a photo. */
const MAX_SIDE = 2048;
/**
 * Width of a stroke on the screen, in CSS pixels.
 */
const PEN_SIZE = 3;

/** A photo on which a finger draws. */
@Component({
  selector: 'photo-sketch',
  template: `
    <canvas #photo></canvas>
    <canvas
      #marks
      id="sketchpad"
      (pointerdown)="start($event)"
      (pointermove)="draw($event)"
      (pointerup)="end()"
      (pointercancel)="end()"
    ></canvas>
  `,
  styles: `
    :host {
      display: grid;
      grid-template: minmax(0, 1fr) / minmax(0, 1fr);
      place-items: center;
      min-height: 0;
      background: #000;
    }
    canvas {
      grid-area: 1 / 1;
      max-width: 100%;
      max-height: 100%;
    }
    #sketchpad {
      /* WebKit lays the photo on top otherwise. */
      position: relative;
      touch-action: none;
    }
  `,
})
export class PhotoSketchComponent implements AfterViewInit {
  /**
   * Loaded once, after the view exists; a later change loads no other photo.
   */
  @Input({ required: true }) src?: string;
  @Input() color: PenColor = 'red';
  /** The photo is there, and can be drawn on. */
  @Output() readonly ready = new EventEmitter<void>();

  @ViewChild('photo') private readonly photo!: ElementRef<HTMLCanvasElement>;
  @ViewChild('marks') private readonly marks!: ElementRef<HTMLCanvasElement>;
  /**
   * Where the stroke has got to. Undefined between strokes, so a mouse that moves without a press
   * draws nothing.
   */
  private last?: [x: number, y: number];
  /**
   * Set by a press, even without a move, and reset by `clear`.
   */
  private isMarked = false;

  async ngAfterViewInit(): Promise<void> {
    try {
      const image = await createImageBitmap(await fetchFile(displayAddress(this.src)));
      // Shrinks but never enlarges: 4096 × 3072 gives 0.5 and canvases of 2048 × 1536, while 800 ×
      // 600 stays.
      const scale = Math.min(1, MAX_SIDE / Math.max(image.width, image.height));
      for (const { nativeElement } of [this.photo, this.marks]) {
        // Setting a size empties a canvas, so this has to come before the drawing.
        nativeElement.width = Math.round(image.width * scale);
        nativeElement.height = Math.round(image.height * scale);
      }
      const { width, height } = this.photo.nativeElement;
      this.photo.nativeElement.getContext('2d')!.drawImage(image, 0, 0, width, height);
      // Releases the decoded pixels at once instead of leaving them to garbage collection.
      image.close();
      this.ready.emit();
    } catch (error) {
      Velmor.error()(error);
      toast('照片加载失败');
    }
  }

  clear(): void {
    this.isMarked = false;
    const { width, height } = this.marks.nativeElement;
    this.marks.nativeElement.getContext('2d')!.clearRect(0, 0, width, height);
  }

  /** Yields the address of the photo to use from now on. An unmarked one stays as it is. */
  async save(): Promise<string> {
    return this.isMarked ? saveMarked(this.src!, await this.picture()) : this.src!;
  }

  start(event: PointerEvent): void {
    // Further fingers are not primary; following them would make the line jump between fingers.
    if (!event.isPrimary) return;
    // Moves and the release keep coming here when the finger slides off the canvas.
    this.marks.nativeElement.setPointerCapture(event.pointerId);
    this.isMarked = true;
    this.last = this.pointOf(event);
    this.draw(event);
  }

  draw(event: PointerEvent): void {
    if (!this.last || !event.isPrimary) return;
    const canvas = this.marks.nativeElement;
    const context = canvas.getContext('2d')!;
    context.strokeStyle = PEN_COLORS[this.color];
    // A canvas 2048 wide and shown at 512 gets lines of 3 × 2048 / 512 = 12 pixels, which look 3
    // wide.
    context.lineWidth = (PEN_SIZE * canvas.width) / canvas.clientWidth;
    context.lineCap = context.lineJoin = 'round';
    context.beginPath();
    context.moveTo(...this.last);
    // Between two frames a finger leaves several points.
    const steps = event.getCoalescedEvents?.() ?? [];
    // The event itself serves where the browser lacks the method or lists nothing. `last` follows
    // each point, so the next call joins on where this one stops.
    for (const step of steps.length ? steps : [event]) context.lineTo(...(this.last = this.pointOf(step)));
    context.stroke();
  }

  end(): void {
    this.last = undefined;
  }

  /**
   * Merges on a canvas of its own, photo first and strokes above, so the strokes on screen can
   * still be cleared if saving fails.
   */
  private picture(): Promise<Blob> {
    const photo = this.photo.nativeElement;
    const whole = document.createElement('canvas');
    whole.width = photo.width;
    whole.height = photo.height;
    const context = whole.getContext('2d')!;
    context.drawImage(photo, 0, 0);
    context.drawImage(this.marks.nativeElement, 0, 0);
    return toJpeg(whole, 1);
  }

  /** In the canvas's own pixels. */
  private pointOf({ clientX, clientY }: PointerEvent): [x: number, y: number] {
    const canvas = this.marks.nativeElement;
    const { left, top, width, height } = canvas.getBoundingClientRect();
    // With the canvas 2048 wide, shown at 512 from left 100, a `clientX` of 228 gives 128 × 2048 /
    // 512 = 512.
    return [((clientX - left) * canvas.width) / width, ((clientY - top) * canvas.height) / height];
  }
}

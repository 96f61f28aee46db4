import { Directive, ElementRef, EventEmitter, NgZone, Output, inject, type OnDestroy } from '@angular/core';

const PRESS_TIME = 500;
/** How far a resting finger may slip, in pixels. */
const SLIP = 10;

/** Tells of a finger that rests on the element. The tap that ends with it is swallowed. */
@Directive({ selector: '[longPress]' })
export class LongPressDirective implements OnDestroy {
  @Output() readonly longPress = new EventEmitter<PointerEvent>();

  private readonly zone = inject(NgZone);
  private start?: PointerEvent;
  private timer?: ReturnType<typeof setTimeout>;
  private isPressed = false;

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // A finger that moves over the element concerns nobody else.
    this.zone.runOutsideAngular(() => {
      element.addEventListener('pointerdown', (event) => this.begin(event));
      element.addEventListener('pointermove', (event) => this.move(event));
      for (const end of ['pointerup', 'pointercancel']) element.addEventListener(end, () => this.end());
      // Phones show a menu of their own for a long press.
      for (const tap of ['click', 'contextmenu']) element.addEventListener(tap, (event) => this.swallow(event));
    });
  }

  ngOnDestroy(): void {
    this.end();
  }

  private begin(event: PointerEvent): void {
    this.end();
    this.isPressed = false;
    this.start = event;
    this.timer = setTimeout(() => {
      this.isPressed = true;
      this.zone.run(() => this.longPress.emit(event));
    }, PRESS_TIME);
  }

  private move({ clientX, clientY }: PointerEvent): void {
    if (this.start && Math.hypot(clientX - this.start.clientX, clientY - this.start.clientY) > SLIP) this.end();
  }

  private end(): void {
    clearTimeout(this.timer);
    this.start = undefined;
  }

  private swallow(event: Event): void {
    if (event.type === 'click' && !this.isPressed) return;
    event.preventDefault();
    event.stopPropagation();
  }
}

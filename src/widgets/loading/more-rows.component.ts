import {
  Component,
  ElementRef,
  Input,
  ViewChild,
  type AfterViewInit,
  type OnChanges,
  type OnDestroy,
} from '@angular/core';

/** What a slow phone draws without a stall while the list scrolls. */
const STEP = 5;
const FIRST = 20;

/**
 * Lets a long list render in parts, as its end comes near:
 * `@for (row of rows | slice: 0 : more.shown; track row.id) { … } <more-rows #more [of]="rows.length" />`
 */
@Component({
  selector: 'more-rows',
  template: `
    <div #reach></div>
  `,
  styles: `
    :host {
      display: block;
      position: sticky;
      left: 0;
    }
    div {
      position: absolute;
      bottom: 0;
      width: 1px;
      height: 1000px;
      pointer-events: none;
    }
  `,
})
export class MoreRows implements AfterViewInit, OnChanges, OnDestroy {
  @Input({ required: true }) of!: number;
  shown = FIRST;

  @ViewChild('reach') private readonly reach!: ElementRef<HTMLElement>;
  private readonly observer = new IntersectionObserver((entries) => {
    if (entries.at(-1)!.isIntersecting && this.shown < this.of) {
      this.shown += STEP;
      this.look();
    }
  });

  ngAfterViewInit(): void {
    this.look();
  }

  ngOnChanges(): void {
    if (this.reach) this.look();
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }

  /** For another list, such as the result of a search. */
  restart(): void {
    this.shown = FIRST;
    this.look();
  }

  /** Observing anew reports at once, also when the end has stayed in sight. */
  private look(): void {
    this.observer.disconnect();
    this.observer.observe(this.reach.nativeElement);
  }
}

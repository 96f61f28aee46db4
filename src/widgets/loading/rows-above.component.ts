import { Component, ElementRef, Input, ViewChild, inject, type OnChanges, type OnDestroy } from '@angular/core';

const STEP = 10;

/**
 * Lets a long list open at the row that was chosen before, and draws those above it as they come near. Stands before the
 * `.list`: `<rows-above #above [chosen]="place" />`, `rows | slice: above.start : above.first + more.shown` and
 * `<more-rows #more [of]="rows.length - above.first" />`.
 */
@Component({
  selector: 'rows-above',
  template: `
    <div #reach></div>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      /* What the browser keeps in place are the rows in sight. */
      overflow-anchor: none;
    }
    div {
      position: absolute;
      inset: 0 auto -500px 0;
      width: 1px;
      pointer-events: none;
    }
  `,
  host: { '[style.height]': "'calc(var(--row) * ' + start + ')'" },
})
export class RowsAbove implements OnChanges, OnDestroy {
  /** Its place in the list, -1 for none. A new one is scrolled to. */
  @Input({ required: true }) chosen!: number;
  /** Where the drawing began. */
  first = 0;
  /** The first row that is drawn now. */
  start = 0;

  @ViewChild('reach', { static: true }) private readonly reach!: ElementRef<HTMLElement>;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly observer = new IntersectionObserver((entries) => {
    if (!entries.at(-1)!.isIntersecting) return;
    this.start = Math.max(0, this.start - STEP);
    this.look();
  });
  private sizes?: ResizeObserver;

  ngOnChanges(): void {
    this.ngOnDestroy();
    this.first = this.start = Math.max(0, this.chosen - STEP);
    if (this.chosen >= 0) void this.showChosen();
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
    this.sizes?.disconnect();
  }

  /** The list of a new page has no height yet. */
  private async showChosen(): Promise<void> {
    const { host } = this;
    const scroller =
      host.closest<HTMLElement>('.columns > *') ?? (await host.closest('ion-content')!.getScrollElement());
    const middleOf = (element: Element) => {
      const { top, height } = element.getBoundingClientRect();
      return top + height / 2;
    };
    const sizes = (this.sizes = new ResizeObserver(() => {
      const row = host.parentElement!.querySelector('.selected');
      if (!scroller.clientHeight || !row) return;
      sizes.disconnect();
      scroller.scrollTop += middleOf(row) - middleOf(scroller);
      this.look();
    }));
    sizes.observe(scroller);
  }

  /** Observing anew reports at once, also when they have stayed near. */
  private look(): void {
    this.observer.disconnect();
    if (this.start) this.observer.observe(this.reach.nativeElement);
  }
}

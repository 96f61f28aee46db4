import { Directive, ElementRef, Injector, Input, afterNextRender, inject } from '@angular/core';

/** `<button [inSight]="tab === openTab">`: keeps the active tab in the middle of a bar that is wider than the screen. */
@Directive({ selector: '[inSight]' })
export class InSight {
  private readonly tab = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  @Input({ required: true }) set inSight(isActive: boolean) {
    if (isActive) afterNextRender(() => this.show(), { injector: this.injector });
  }

  /** Not by `scrollIntoView`, which moves the page as well while that is entering. */
  private show(): void {
    const bar = this.tab.parentElement!;
    const middleOf = (element: HTMLElement) => {
      const { left, width } = element.getBoundingClientRect();
      return left + width / 2;
    };
    bar.scrollLeft += middleOf(this.tab) - middleOf(bar);
  }
}

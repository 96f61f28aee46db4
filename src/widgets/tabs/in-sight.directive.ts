import { Directive, ElementRef, Injector, Input, afterNextRender, inject } from '@angular/core';

/** `<button [inSight]="tab === openTab">`: the active tab of a bar that is wider than the screen is always in sight. */
@Directive({ selector: '[inSight]' })
export class InSight {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  @Input({ required: true }) set inSight(isActive: boolean) {
    if (isActive)
      afterNextRender(() => this.host.scrollIntoView({ block: 'nearest', inline: 'nearest' }), {
        injector: this.injector,
      });
  }
}

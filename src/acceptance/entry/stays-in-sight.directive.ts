import { Directive, ElementRef, inject } from '@angular/core';

/** The phone's keyboard needs a moment to come and to go. */
const KEYBOARD_TIME = 300;

/** Keeps a description in sight above the phone's keyboard, and puts back the page that the keyboard has pushed up. */
@Directive({ selector: 'input.des', host: { '(focus)': 'ionFocus()', '(blur)': 'onBlurMethod()' } })
export class StaysInSight {
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;

  ionFocus(): void {
    setTimeout(() => this.element.scrollIntoView({ block: 'nearest' }), KEYBOARD_TIME);
  }

  onBlurMethod(): void {
    setTimeout(() => window.scrollTo(0, 0), KEYBOARD_TIME);
  }
}

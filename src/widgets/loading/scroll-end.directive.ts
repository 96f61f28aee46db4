import { Directive, ElementRef, EventEmitter, HostListener, Output, inject } from '@angular/core';

const NEAR = 5;

/** Tells when its element has been scrolled to the end, with each scroll event there. */
@Directive({ selector: '[scrollEnd]' })
export class ScrollEndDirective {
  @Output() readonly scrollEnd = new EventEmitter<true>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @HostListener('scroll')
  onScroll(): void {
    const { scrollTop, scrollHeight, clientHeight } = this.element;
    if (scrollTop > 0 && scrollHeight - scrollTop - clientHeight < NEAR) this.scrollEnd.emit(true);
  }
}

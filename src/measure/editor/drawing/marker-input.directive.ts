import { Directive, ElementRef, EventEmitter, Output, inject, type AfterViewInit, type OnDestroy } from '@angular/core';

/** A field on a drawing: it takes the focus once it has reached its place. */
@Directive({ selector: '[marker-input]' })
export class MarkerInputDirective implements AfterViewInit, OnDestroy {
  @Output() readonly destroy = new EventEmitter<void>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private timer?: ReturnType<typeof setTimeout>;

  ngAfterViewInit(): void {
    this.timer = setTimeout(() => this.element.focus(), 300);
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    this.destroy.emit();
  }
}

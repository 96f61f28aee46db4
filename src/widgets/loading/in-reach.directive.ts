import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnChanges,
  type OnDestroy,
} from '@angular/core';

/** Tells when its element comes into sight, also when it is in sight from the start. */
@Directive({ selector: '[inReach]' })
export class InReach implements OnChanges, OnDestroy {
  /** When this changes it tells again, if it has stayed in sight. */
  @Input({ required: true }) lookAgainFor: unknown;
  @Output() readonly inReach = new EventEmitter<void>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly observer = new IntersectionObserver((entries) => {
    if (entries.at(-1)!.isIntersecting) this.inReach.emit();
  });

  ngOnChanges(): void {
    this.observer.disconnect();
    this.observer.observe(this.element);
  }

  ngOnDestroy(): void {
    this.observer.disconnect();
  }
}

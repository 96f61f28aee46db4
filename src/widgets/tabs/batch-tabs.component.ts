/*
 * Draws one button for each batch and tells the page which one was tapped. The highlight follows
 * `current`, matched by `batchid`, so it moves only when the page sets that input. With
 * `startsAtEnd` the bar scrolls to its far end once, a moment after its view is ready.
 */
import { Component, ElementRef, EventEmitter, Input, Output, inject } from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import type { BatchTab } from '@app/api/v2/checks/batch.model';

/** The batches of a place and library, four in sight at a time. */
@Component({
  selector: 'batch-tabs',
  template: `
    @for (batch of batches; track batch.batchid) {
      @let isCurrent = batch.batchid === current?.batchid;
      <button role="tab" [attr.aria-selected]="isCurrent" [class.active]="isCurrent" (click)="selected.emit(batch)">
        第{{ (numberedBy === 'batchNo' && batch.batchNo) || $index + 1 }}批
      </button>
    }
  `,
  styles: `
    :host {
      flex: none;
    }
    button {
      flex: 0 0 25%;
    }
  `,
  host: { class: 'nav-tabs', role: 'tablist' },
})
export class BatchTabs implements AfterViewInit, OnDestroy {
  @Input({ required: true }) batches: BatchTab[] = [];
  @Input() current?: BatchTab;
  /**
   * A missing or zero `batchNo` falls back to the position counted from 1, so the third batch
   * without a number reads 第3批.
   */
  @Input() numberedBy: 'batchNo' | 'position' = 'batchNo';
  /** Brings the newest batches into sight. */
  @Input() startsAtEnd = false;
  @Output() readonly selected = new EventEmitter<BatchTab>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private scrolling?: ReturnType<typeof setTimeout>;

  ngAfterViewInit(): void {
    if (this.startsAtEnd) this.scrolling = setTimeout(() => (this.host.scrollLeft = this.host.scrollWidth), 100);
  }

  ngOnDestroy(): void {
    // Without this the timer could still run for a bar that is gone.
    clearTimeout(this.scrolling);
  }
}

import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  inject,
  type AfterViewInit,
  type OnDestroy,
} from '@angular/core';
import { CloseOnBack } from './close-on-back.directive';

/** The second half of a doubled tap arrives by then, and would choose or close what the user hasn't seen yet. */
const RISE = 350;

/**
 * A panel that rises over the lower part of its page, with 取消 and 确定. Stands inside an `@if`, best beside
 * `ion-content`, where it covers the header too. Its content fills it; a `[barButton]` joins the bar.
 */
@Component({
  selector: 'bottom-sheet',
  imports: [CloseOnBack],
  template: `
    <div class="cover" (closeOnBack)="dismiss.emit()">
      <div class="sheet" role="dialog" [attr.aria-label]="title">
        @if (hasBar) {
          <div class="sheet-bar">
            <button (click)="dismiss.emit()">{{ cancelText }}</button>
            <b>{{ title }}</b>
            <ng-content select="[barButton]"></ng-content>
            <button (click)="confirm.emit()">{{ confirmText }}</button>
          </div>
        }
        <ng-content></ng-content>
      </div>
    </div>
  `,
  styles: `
    .cover {
      position: fixed;
    }
    :host(.rising)::after {
      position: fixed;
      inset: 0;
      z-index: 101;
      content: '';
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class BottomSheet implements AfterViewInit, OnDestroy {
  @Input() title = '';
  @Input() cancelText = '取消';
  @Input() confirmText = '确定';
  /** False when the page has its own buttons for it. */
  @Input() hasBar = true;
  @Output() readonly dismiss = new EventEmitter<void>();
  @Output() readonly confirm = new EventEmitter<void>();

  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private content?: HTMLElement | null;
  private timer?: ReturnType<typeof setTimeout>;

  /**
   * A sheet that rises from inside the content covers the page's header and footer too. A rule with :has() would have
   * the browser search every page's content after each change in it.
   */
  ngAfterViewInit(): void {
    this.content = this.element.closest('ion-content');
    this.content?.style.setProperty('z-index', '11');
    this.element.classList.add('rising');
    this.timer = setTimeout(() => this.element.classList.remove('rising'), RISE);
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    const sheets = [...(this.content?.querySelectorAll('bottom-sheet') ?? [])];
    if (sheets.every((sheet) => sheet === this.element)) this.content?.style.removeProperty('z-index');
  }
}

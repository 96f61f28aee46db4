/*
 * Shows the pass standard of one target in an overlay that is moved out of its host to the end of
 * the body. Closing merely emits `closeEmit`; the box stays until the host removes the component,
 * and that also takes the moved element away.
 */
import { Component, ElementRef, EventEmitter, Input, Output, inject, type OnDestroy } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { CloseOnBack } from '@app/widgets/dialog/close-on-back.directive';

type Tip = Pick<LibraryTarget, 'name' | 'checkOkDescription'>;

/** What a target must be like to pass, in a box over the whole screen. Its host shows it with `@if`. */
@Component({
  selector: 'acceptance-standard-tips',
  imports: [CloseOnBack, IonIcon],
  template: `
    <div class="box" role="dialog" aria-label="验收标准" (closeOnBack)="close()">
      <h2>验收标准</h2>
      <b>{{ tip?.name }}</b>
      <p>{{ tip?.checkOkDescription || '暂无验收标准' }}</p>
      <button aria-label="关闭" (click)="close()"><ion-icon name="qv-close-c" /></button>
    </div>
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      z-index: 2000;
      display: grid;
      place-items: center;
      padding: 24px;
      background: rgb(0 0 0 / 50%);
    }
    .box {
      display: grid;
      grid-template-rows: auto auto minmax(0, 1fr) auto;
      width: 100%;
      max-height: 80vh;
      padding: 0 20px 8px;
      border-radius: var(--radius);
      background: var(--surface);
      color: var(--text);
    }
    h2 {
      font-size: 18px;
      text-align: center;
    }
    p {
      overflow-y: auto;
      line-height: 1.6;
      white-space: pre-line;
    }
    button {
      justify-self: center;
      width: 44px;
      height: 44px;
      font-size: 30px;
    }
  `,
})
export class AcceptanceStandardTipsComponent implements OnDestroy {
  @Input() tip?: Tip;
  @Output() readonly closeEmit = new EventEmitter<void>();

  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  /**
   * Inside a transformed ancestor, `position: fixed` is measured against that ancestor, not the
   * screen. The timer is needed because field initialisers run before Angular has put the element
   * in its place.
   */
  private readonly move = setTimeout(() => document.body.append(this.element));

  ngOnDestroy(): void {
    // Without this, a box destroyed before the timer fires would still be appended to the body,
    // with nothing left to remove it.
    clearTimeout(this.move);
    this.element.remove();
  }

  setValue(tip: Tip): void {
    this.tip = tip;
  }

  close(): void {
    this.closeEmit.emit();
  }
}

import { Component, EventEmitter, Output, ViewChild } from '@angular/core';
import { DrawingAreaComponent } from './drawing-area.component';

/** A panel to sign on. Its host hides it on `cancelOutPut`, which comes before `sureOutPut` too. */
@Component({
  selector: 'signature',
  imports: [DrawingAreaComponent],
  template: `
    <div class="sheet-bar">
      <button (click)="cancel()">取消</button>
      <button class="again" (click)="reset()">重签</button>
      <button (click)="sure()">确定</button>
    </div>
    <drawing-area></drawing-area>
  `,
  styles: `
    :host {
      display: flow-root;
      padding-bottom: var(--ion-safe-area-bottom, 0);
      background: var(--surface);
    }
    drawing-area {
      height: 300px;
    }
  `,
})
export class SignatureComponent {
  @Output() readonly cancelOutPut = new EventEmitter<void>();
  /** The drawing as a data address; null when there is none. */
  @Output() readonly sureOutPut = new EventEmitter<string | null>();

  @ViewChild(DrawingAreaComponent) private readonly area!: DrawingAreaComponent;

  sure(): void {
    const signature = this.area.read();
    this.cancelOutPut.emit();
    this.sureOutPut.emit(signature);
  }

  cancel(): void {
    this.cancelOutPut.emit();
  }

  reset(): void {
    this.area.clear();
  }
}

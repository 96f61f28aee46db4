import { Component, EventEmitter, Input, Output } from '@angular/core';
import { NG_VALUE_ACCESSOR, type ControlValueAccessor } from '@angular/forms';

const ALL = '全部';

/** Chooses between all items, those not yet accepted and the accepted ones. Also a form control. */
@Component({
  selector: 'accept-status-nav',
  template: `
    <div class="nav-tabs" role="tablist">
      @for (tab of tabs; track tab) {
        <button
          role="tab"
          [attr.aria-selected]="tab.caption === value"
          [class.active]="tab.caption === value"
          (click)="setValue(tab.caption)"
        >
          @if (tab.dot) {
            <i [class]="tab.dot"></i>
          }
          {{ tab.caption }}
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
    button {
      flex: 1 1 0;
    }
    i {
      width: 12px;
      height: 12px;
      border: 2px solid var(--grey);
      border-radius: 50%;
    }
    .filled {
      border-color: var(--green);
      background: var(--green);
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: AcceptStatusNavComponent, multi: true }],
})
export class AcceptStatusNavComponent implements ControlValueAccessor {
  /** Accepted from the pages that give it; the three tabs are always there. */
  @Input() excludeStatus?: unknown;
  /** After a tap on another tab. */
  @Output() readonly change = new EventEmitter<string>();

  value = ALL;
  /** The captions that a model may write. */
  data = new Set(['不合格', '合格', '待确认', '未验']);

  protected readonly tabs = [{ caption: ALL }, { caption: '未验', dot: 'hollow' }, { caption: '已验', dot: 'filled' }];
  private onChange?: (value: string) => void;

  @Input() set items(captions: (string | null | undefined)[] | null | undefined) {
    if (captions) this.data = new Set(captions.map((caption) => caption ?? ''));
  }

  setValue(caption: string): void {
    if (caption === this.value) return;
    this.value = caption;
    this.onChange?.(caption);
    this.change.emit(caption);
  }

  writeValue(value: string): void {
    this.value = this.data.has(value) ? value : ALL;
  }

  registerOnChange(onChange: (value: string) => void): void {
    this.onChange = onChange;
  }

  registerOnTouched(): void {
    // A tab always has a value, so there is nothing to check when the user leaves it.
  }
}

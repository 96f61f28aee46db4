import { Component, ElementRef, Input, ViewChild, type OnChanges } from '@angular/core';
import JsBarcode from 'jsbarcode';

/** A code as bars above its text. One that bars cannot hold, such as a Chinese one, shows as the text alone. */
@Component({
  selector: 'bar-code',
  template: `
    <svg #bars aria-hidden="true" [class.away]="!hasBars"></svg>
    <div>{{ code }}</div>
  `,
  styles: `
    :host {
      display: block;
      font-size: 14px;
      text-align: center;
    }
    svg {
      max-width: 100%;
    }
    .away {
      display: none;
    }
  `,
})
export class BarCode implements OnChanges {
  @Input({ required: true }) code!: string;

  @ViewChild('bars', { static: true }) private readonly bars!: ElementRef<SVGElement>;
  protected hasBars = false;

  ngOnChanges(): void {
    const valid = (isValid: boolean) => (this.hasBars = isValid);
    JsBarcode(this.bars.nativeElement, this.code, { height: 44, margin: 0, displayValue: false, valid });
  }
}

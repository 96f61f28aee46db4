import { Component, Input, type OnChanges } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { refusedRecords } from '@app/core/local/transfer/upload-outcome';
import { Velmor } from '@app/core/velmor';
import { listen } from '../listen';

/** In a row of what waits for its upload: why the server has refused it, in its own words. */
@Component({
  selector: 'refused-note',
  template: `
    @if (text) {
      <span class="status danger">未能上传：{{ text }}</span>
    }
  `,
  styles: `
    span {
      display: block;
      font-size: 14px;
    }
  `,
})
export class RefusedNote implements OnChanges {
  /** The ids of the records that the row stands for. */
  @Input() records?: (string | undefined)[];
  /** The reason itself, where the row stands for a whole package. */
  @Input() text?: string;

  constructor() {
    listen('offline:refresh', () => this.read());
  }

  ngOnChanges(): void {
    this.read();
  }

  private read(): void {
    const { records } = this;
    if (!records) return;
    const isMeant = ({ id }: { id: string }) => records.includes(id);
    firstValueFrom(refusedRecords().find(isMeant)).then((refusal) => (this.text = refusal?.text), Velmor.error());
  }
}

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
      <small class="status danger">未能上传：{{ text }}</small>
    }
  `,
})
export class RefusedNote implements OnChanges {
  /** The ids of the records that the row stands for. */
  @Input({ required: true }) records!: (string | undefined)[];

  protected text?: string;

  constructor() {
    listen('offline:refresh', () => this.read());
  }

  ngOnChanges(): void {
    this.read();
  }

  private read(): void {
    const isMeant = ({ id }: { id: string }) => this.records.includes(id);
    firstValueFrom(refusedRecords().find(isMeant)).then((refusal) => (this.text = refusal?.text), Velmor.error());
  }
}

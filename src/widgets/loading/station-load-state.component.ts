import { Component, Input } from '@angular/core';
import { NOT_CONFIGURED, type DocumentServer } from '@app/api/station/document-server';
import { EmptyState } from './empty-state.component';
import { LoadState } from './load-state.component';
import type { Loader } from './loader';

/** How a request to a document server stands. Where none is configured, no retry would help: it says that instead. */
@Component({
  selector: 'station-load-state',
  imports: [EmptyState, LoadState],
  template: `
    @if (server.index < 0) {
      <empty-state role="alert" icon="qv-danger" [text]="notConfigured" />
    } @else {
      <load-state [of]="of" [isEmpty]="isEmpty" [empty]="empty" />
    }
  `,
})
export class StationLoadState {
  @Input({ required: true }) server!: DocumentServer;
  @Input({ required: true }) of!: Loader<any>;
  @Input() isEmpty?: boolean;
  @Input() empty = '暂无数据';

  protected readonly notConfigured = NOT_CONFIGURED;
}

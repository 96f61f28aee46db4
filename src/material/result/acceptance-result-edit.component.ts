import { Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { NO_ROLE } from '../store/material-config';
import { PhotoPair } from './photo-pair.component';
import { ResultChips } from './result-chips.component';
import { ResultLines } from './result-lines';
import { ResultRows } from './result-rows.component';

/** The results with every section open, and with the server's photos beside the new ones. Photos change no result here. */
@Component({
  selector: 'acceptance-result-edit',
  imports: [EmptyState, FormsModule, PhotoPair, ResultChips, ResultRows],
  templateUrl: './acceptance-result-edit.component.html',
})
export class AcceptanceResultEditComponent extends ResultLines {
  protected override readonly timeLabel = '时间：';
  protected readonly NO_ROLE = NO_ROLE;
}

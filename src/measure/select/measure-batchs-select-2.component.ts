import { Component } from '@angular/core';
import { LibraryFirstPanel } from './library-first-panel';
import { CLOSED, PANEL_PARTS } from './selection-panel';

/** Asks for the library, the targets and the region of a measurement. */
@Component({
  selector: 'measure-batchs-select-2',
  imports: PANEL_PARTS,
  templateUrl: './selection-panel.html',
  styleUrl: './selection-panel.css',
})
export class MeasureBatchsSelect2Component extends LibraryFirstPanel {
  protected defer(index: number): void {
    this.timers.later(50, () => this.select(index));
  }

  protected override notRestored(): void {
    this.selectedIndex = CLOSED;
  }
}

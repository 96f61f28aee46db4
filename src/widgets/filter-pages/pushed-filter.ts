import { Directive, inject, type OnInit } from '@angular/core';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { TreeChip } from '../tree/tree-chips.component';
import type { TreeFilter } from '../tree/tree-select-screen.component';

/** A filter page with a block of projects, which is pushed. It answers its opener, and by the event "filterData". */
@Directive()
export abstract class PushedFilter<Result extends { xm?: TreeChip[] }> implements OnInit {
  /** The answer of the last time. It is never changed. */
  selecteds?: Partial<Result> | null;

  abstract readonly regionList: TreeFilter;

  private readonly nav = inject(Navigator);
  private isAnswered = false;

  ngOnInit(): void {
    this.regionList.selectItem = [...(this.selecteds?.xm ?? [])];
  }

  protected get projects(): TreeChip[] {
    return this.regionList.selectItem ?? [];
  }

  reset(): void {
    this.regionList.selectItem = [];
  }

  protected answer(result: Result): void {
    if (this.isAnswered) return;
    this.isAnswered = true;
    Velmor.events.emit('filterData', result);
    this.nav.close(result);
  }
}

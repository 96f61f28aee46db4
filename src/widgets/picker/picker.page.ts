import { Directive, inject, type OnInit } from '@angular/core';
import { Navigator } from '@app/core/navigator';
import type { EventName } from '@app/core/events';
import { Velmor } from '@app/core/velmor';
import { preselected } from './preselected';
import type { SelectableItem } from './selectable-item.model';

/**
 * What all pickers have in common: records of the page that asks, some of them checked, and the way to answer.
 * A search only narrows what is shown: what it hides stays checked and belongs to the answer.
 */
@Directive()
export abstract class PickerPage<Item extends SelectableItem = SelectableItem> implements OnInit {
  title = '';
  data: Item[] = [];
  /** Several records may be checked. */
  muti = false;
  /** Ids or account numbers joined by ",": checked from the start. */
  selectIds?: string | number;
  /** What of a record `selectIds` names. */
  idFields: readonly string[] = ['accountNumber', 'id'];
  /** Answers by its result alone, even when it has an event. */
  isPop = false;
  /** Also carries the answer to whoever listens while the picker is open. */
  event?: EventName;

  protected readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.data ??= [];
    for (const item of preselected(this.data, this.selectIds, this.idFields)) item.checked = true;
  }

  /** Without `muti` a tap on the checked record leaves none checked. */
  select(item: Item): void {
    const isChecked = !item.checked;
    if (!this.muti) for (const other of this.data) other.checked = false;
    item.checked = isChecked;
  }

  ok(): void {
    this.answer(this.data.filter((item) => item.checked));
  }

  protected answer(result: unknown): void {
    if (this.event && !this.isPop) Velmor.events.emit(this.event, result as any);
    this.nav.close(result);
  }
}

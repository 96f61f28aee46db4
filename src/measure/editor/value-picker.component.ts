import { Component, ElementRef, Input, inject, type AfterViewChecked } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { ValueEntry } from '../entry/value-entry';
import type { ValueEntryChange } from '../entry/value-entry.model';

/** The values of the current point as cells, and its secondaries to choose from. A tap moves the entry's cursor. */
@Component({
  selector: 'value-picker',
  imports: [IonIcon],
  templateUrl: './value-picker.component.html',
  styleUrl: './value-picker.component.css',
  // A button that has gone with its tap no longer tells the map that it lay in a popup: the tap would place a point.
  host: { '[class.cells]': 'hasCells', '(click)': '$event.stopPropagation()' },
})
export class ValuePicker implements AfterViewChecked {
  @Input({ required: true }) entry!: ValueEntry;
  @Input() value?: ValueEntryChange | null;
  /** Without them it offers only the secondaries. */
  @Input() hasCells = true;
  /** Secondaries go by their short names where they have one. */
  @Input() hasAliases = true;

  /** The row whose secondaries are listed. */
  protected listIndex = 0;
  protected readonly Result = PointResult;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private cursor?: Element | null;

  /** The cursor stays in sight where there are more cells than fit. */
  ngAfterViewChecked(): void {
    const cursor = this.host.querySelector<HTMLElement>('.editing');
    if (cursor && cursor !== this.cursor) this.host.scrollTop = cursor.offsetTop - this.host.clientHeight / 2;
    this.cursor = cursor;
  }

  setPopupList(index: number): void {
    this.entry.isList = !this.entry.isList;
    this.listIndex = index;
  }

  protected label(index: number, text: string): string {
    return this.value!.inputs.length > 1 ? `${this.value!.inputs[index].target.name} ${text}` : text;
  }
}

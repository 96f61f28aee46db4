import { Component, ElementRef, EventEmitter, Input, Output, inject, type OnChanges } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import type { SheetItem, SheetProblem } from './score-sheet';

/** The keypad has taken its room from the sheet by then. */
const SCROLL_DELAY = 100;

/** A check item of a score sheet: its problems and its deduction. */
@Component({
  selector: 'sheet-item',
  imports: [ChoiceMark, IonIcon],
  templateUrl: './sheet-item.component.html',
  styleUrl: './sheet-item.component.css',
  host: { class: 'list' },
})
export class SheetItemComponent implements OnChanges {
  @Input({ required: true }) item!: SheetItem;
  /** The keypad types its deduction. */
  @Input() isTyped = false;
  @Output() readonly toggled = new EventEmitter<SheetProblem>();
  @Output() readonly opened = new EventEmitter<SheetProblem>();
  @Output() readonly added = new EventEmitter<void>();
  @Output() readonly minus = new EventEmitter<void>();
  @Output() readonly plus = new EventEmitter<void>();
  @Output() readonly typing = new EventEmitter<void>();

  isFolded = false;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnChanges(): void {
    if (this.isTyped) setTimeout(() => this.host.scrollIntoView({ block: 'end', behavior: 'smooth' }), SCROLL_DELAY);
  }
}

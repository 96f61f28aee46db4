/*
 * Shows one check item and passes on what the user does with it. The item is the parent's own
 * object, not a copy, so changes on either side reach the other. Conclusions, the opening of a
 * problem and the two kinds of choice go out as events, which the parent answers by changing the
 * item or opening a page. The getters turn the item's current state into text at each reading.
 */
import { Component, EventEmitter, Input, Output, type OnChanges } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';
import { SpecialCheckTargetFlags } from '@app/api/v2/safety/special-check.model';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import type { FilesModule } from '@app/media/files/files-module';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { DateField } from '@app/widgets/dates/date-field.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { ChoiceChips, type ChipChoice } from '../../check-items/choice-chips.component';
import { Conclusion, Demand, hasPhotoField, type SpecialCheckItem } from './special-check-items';

/** The phone's keyboard has come or gone by then. */
const KEYBOARD_TIME = 300;

/** The block of one item, with the input that its kind asks for. What is typed goes into the item. */
@Component({
  selector: 'special-check-item',
  imports: [ChoiceChips, ChoiceField, DateField, FormsModule, ImagesCameraComponent, IonIcon],
  templateUrl: './special-check-item.component.html',
  styles: `
    :host {
      display: block;
      margin-bottom: 12px;
    }
    .fail ion-icon {
      color: var(--red);
    }
    small {
      font-weight: 400;
    }
  `,
  host: { class: 'list' },
})
export class SpecialCheckItemBlock implements OnChanges {
  @Input({ required: true }) item!: SpecialCheckItem;
  @Input({ required: true }) local!: FilesModule;
  /**
   * Carries a `Conclusion` value, which the parent puts into `passStatus`.
   */
  @Output() readonly concluded = new EventEmitter<string>();
  @Output() readonly problemOpened = new EventEmitter<void>();
  @Output() readonly singleChoice = new EventEmitter<void>();
  @Output() readonly multipleChoice = new EventEmitter<void>();

  protected readonly kinds = SpecialCheckTargetFlags;
  protected readonly demands = Demand;
  protected readonly problem = Conclusion.Problem;
  protected readonly hasPhotoField = hasPhotoField;
  protected readonly sourceType = PhotoSource.Camera | PhotoSource.Album;
  /**
   * The values are the strings "1", "2" and "4". They must stay strings, because the problem
   * conclusion is compared with `===`.
   */
  protected readonly conclusions: ChipChoice[] = [
    { name: '无此项', value: Conclusion.NotApplicable },
    { name: '无问题', value: Conclusion.NoProblem },
    { name: '有问题', value: Conclusion.Problem },
  ];
  protected answers: ChipChoice[] = [];

  ngOnChanges(): void {
    // The label is both name and value, so a yes/no answer is kept as its word: labels 有 and 无
    // give the value 有 or 无. Built here and not in a getter, so that the array stays the same
    // until an input changes.
    this.answers = [this.item.pre, this.item.after].map((name) => ({ name, value: name }));
  }

  protected get text(): string {
    // Null and undefined become an empty text, while 0 stays visible as "0".
    return String(this.item.value ?? '');
  }

  protected get selectedNames(): string {
    // Two chosen options give "选项2,选项12", none gives an empty text.
    return this.item.selected.map(({ name }) => name).join();
  }

  /** Keeps the field that is typed into above the keyboard. */
  protected sClick({ target }: Event): void {
    // "nearest" scrolls no further than needed, so a field already in view stays where it is.
    setTimeout(() => (target as HTMLElement).scrollIntoView({ block: 'nearest' }), KEYBOARD_TIME);
  }

  /** The keyboard leaves the window pushed up. */
  protected onBlurMethod(): void {
    setTimeout(() => window.scrollTo(0, 0), KEYBOARD_TIME);
  }
}

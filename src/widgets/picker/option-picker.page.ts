import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '../form/choice-mark.component';
import { EmptyState } from '../loading/empty-state.component';
import { PageHeader } from '../page-header.component';
import { SearchFilterPipe } from '../search/search-filter.pipe';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import type { KeyValueOption } from './key-value-option.model';

/** `key1` is the key in the lists of lines, sections and sites. */
type Option = Partial<KeyValueOption> & { value: string; key1?: KeyValueOption['key'] };

const TYPED = 'qt';

/** Picks one of a few options. `openPicker` knows it under several names, each with its own fields set. */
@Component({
  selector: 'option-picker',
  imports: [
    ChoiceMark,
    EmptyState,
    FormsModule,
    IonButton,
    IonContent,
    PageHeader,
    SearchFilterPipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header [title]="title">
      @if (search && canAdd) {
        <ion-button (click)="newData()">新增</ion-button>
      }
      @if (isOther) {
        <ion-button (click)="sure()">确定</ion-button>
      }
      @if (search) {
        <velmor-searchbar belowTitle (outPut)="searchWord = $event"></velmor-searchbar>
      }
    </page-header>
    <ion-content>
      <div class="list">
        @for (option of data | searchFilter: searchWord : ['value']; track $index) {
          <button class="row" [class.selected]="option === selectedItem" (click)="select(option)">
            <span class="text">{{ option.value }}</span>
            <choice-mark [checked]="option === selectedItem" />
          </button>
        } @empty {
          <empty-state></empty-state>
        }
        @if (isOther) {
          <label class="field stacked">
            <span>{{ otherOption }}</span>
            <textarea [placeholder]="'请输入' + otherOption" [(ngModel)]="other"></textarea>
          </label>
        }
      </div>
    </ion-content>
  `,
})
export default class OptionPickerPage implements OnInit {
  title = '';
  data: Option[] = [];
  /** The key of the option that was chosen before. */
  sel?: unknown;
  search = false;
  keyField: 'key' | 'key1' = 'key';
  /** The user may type a value that is not in the list. */
  canAdd = true;
  /** Asks for a value at once when there is nothing to choose; the others do so only with `search`. */
  asksWhenEmpty = false;
  /** The option that needs a text of its own, which then takes the place of its value. */
  otherOption?: string;
  other = '';

  searchWord = '';
  selectedItem?: Option;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.data ??= [];
    this.selectedItem = this.data.find(({ [this.keyField]: key }) => key && String(key) === String(this.sel));
    if (this.data.length === 0 && this.canAdd && (this.search || this.asksWhenEmpty)) this.newData();
  }

  get isOther(): boolean {
    return this.otherOption !== undefined && this.selectedItem?.value === this.otherOption;
  }

  select(option: Option): void {
    this.selectedItem = option;
    if (!this.isOther) this.nav.close(option);
  }

  sure(): void {
    this.nav.close({ ...this.selectedItem, value: this.other });
  }

  newData(): void {
    this.dialogs
      .prompt<{ name: string }>([{ name: 'name', placeholder: `请输入${this.title}` }], { header: '新增' })
      .subscribe(({ name }) => this.nav.close({ value: name, [this.keyField]: TYPED }));
  }
}

import { SlicePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { ChoiceMark } from '../form/choice-mark.component';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';
import { RowsAbove } from '../loading/rows-above.component';
import { PageHeader } from '../page-header.component';
import { PinyinService } from '../search/pinyin.service';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import { PickerPage } from './picker.page';
import type { SelectableItem } from './selectable-item.model';

/** Picks from a list of records. `openPicker` knows it under several names, each with its own fields set. */
@Component({
  selector: 'list-picker',
  imports: [
    ChoiceMark,
    IonButton,
    IonContent,
    LoadState,
    MoreRows,
    PageHeader,
    RowsAbove,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header [title]="title">
      @if (!answersAtOnce) {
        <ion-button [disabled]="!records.hasAnswer" (click)="ok()">确定</ion-button>
      }
      <velmor-searchbar belowTitle (outPut)="outs($event); more.restart()"></velmor-searchbar>
    </page-header>
    <ion-content>
      <rows-above #above [chosen]="chosen" />
      <div class="list">
        @for (item of items | slice: above.start : above.first + more.shown; track item) {
          <button class="row" [class.selected]="!answersAtOnce && item.checked" (click)="select(item)">
            <span class="text">
              {{ textOf(item) }}
              @for (note of notesOf(item); track $index) {
                <small>{{ note }}</small>
              }
            </span>
            @if (!answersAtOnce) {
              <choice-mark [checked]="item.checked" [several]="muti" />
            }
          </button>
        }
      </div>
      <more-rows #more [of]="items.length - above.first"></more-rows>
      <load-state [of]="records" [isEmpty]="!items.length" />
    </ion-content>
  `,
})
export default class ListPickerPage<Item extends SelectableItem = SelectableItem> extends PickerPage<Item> {
  /** The first tap answers with the record itself; nothing is checked or confirmed. */
  answersAtOnce = false;
  /** A tap also confirms; without `muti` it chooses its record even when that was checked. */
  confirmsOnTap = false;
  /** What a search finds a record by. The first that the record has is shown. */
  wordsOf: (item: Item) => readonly (string | undefined)[] = ({ aliasName, name }) => [aliasName, name];
  /** Lines in small type under the text. */
  notesOf: (item: Item) => readonly string[] = () => [];
  /** Reads the records, when the page that asks has none. */
  load?: (api: Api) => Observable<Item[]>;

  /** What the search shows. */
  items: Item[] = [];
  /** The place of the first record that was checked from the start. */
  protected chosen = -1;

  private readonly api = inject(Api);
  private readonly pinyin = inject(PinyinService);
  private search = '';

  readonly records = loader(() => (this.load?.(this.api) ?? of(this.data)).pipe(tap((items) => this.show(items))));

  override ngOnInit(): void {
    super.ngOnInit();
    this.records.load();
  }

  outs(text: string): void {
    this.search = text;
    this.chosen = -1;
    this.items = this.data.filter(
      (item) => !text || this.wordsOf(item).some((words) => this.pinyin.matches(words, text)),
    );
  }

  override select(item: Item): void {
    if (this.answersAtOnce) return this.answer(item);
    if (this.confirmsOnTap && !this.muti) item.checked = false;
    super.select(item);
    if (this.confirmsOnTap) this.ok();
  }

  textOf(item: Item): string | undefined {
    return this.wordsOf(item).find(Boolean);
  }

  private show(items: Item[]): void {
    this.data = items;
    this.outs(this.search);
    if (!this.search && !this.answersAtOnce) this.chosen = items.findIndex(({ checked }) => checked);
  }
}

/*
 * Lets the user search problem items, tick one and confirm it. Opening clears old ticks and fills
 * the list; typing then narrows `items`, while the ticks live on the records in `data`. Confirming
 * therefore looks through `data`, and both ways out end in the inherited `answer`.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { ChoiceMark } from '../form/choice-mark.component';
import { EmptyState } from '../loading/empty-state.component';
import { MoreRows } from '../loading/more-rows.component';
import { PageHeader } from '../page-header.component';
import { PinyinService } from '../search/pinyin.service';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import { PickerPage } from './picker.page';
import type { SearchItem } from './search-item.model';

/**
 * Caps the list just while the search is empty; matches are not cut, though the template still
 * reveals them in portions.
 */
const SHOWN_WITHOUT_SEARCH = 100;

/** Finds one problem item in all libraries at once. */
@Component({
  selector: 'item-search',
  imports: [ChoiceMark, EmptyState, IonButton, IonContent, MoreRows, PageHeader, SlicePipe, VelmorSearchbarComponent],
  template: `
    <page-header title="搜索" [hasBack]="false">
      <ion-button startButtons (click)="back()">取消</ion-button>
      <ion-button (click)="ok()">确定</ion-button>
      <velmor-searchbar belowTitle (outPut)="outs($event); more.restart()"></velmor-searchbar>
    </page-header>
    <ion-content>
      <div class="list">
        @for (item of items | slice: 0 : more.shown; track $index) {
          <button class="row" [class.selected]="item.checked" (click)="select(item)">
            <span class="text">{{ item.name }}</span>
            <choice-mark [checked]="item.checked" />
          </button>
        } @empty {
          <empty-state></empty-state>
        }
      </div>
      <more-rows #more [of]="items.length"></more-rows>
    </ion-content>
  `,
})
export default class ItemSearchPage extends PickerPage<SearchItem> {
  items: SearchItem[] = [];

  private readonly pinyin = inject(PinyinService);

  override ngOnInit(): void {
    // A tick from an earlier search may lie where this one does not show it.
    for (const item of this.data) item.checked = false;
    // Fills the list at the start, before anything is typed.
    this.outs('');
  }

  /**
   * `name` must contain the text literally, while `libName` and `orginal` are compared through the
   * pinyin service. Ticks are left alone, so a ticked item may drop out of sight.
   */
  outs(text: string): void {
    this.items = text
      ? this.data.filter(
          ({ libName, name, orginal }) =>
            name.includes(text) || this.pinyin.matches(libName, text) || this.pinyin.isIn(orginal, text),
        )
      : this.data.slice(0, SHOWN_WITHOUT_SEARCH);
  }

  override ok(): void {
    // Searches `data` rather than `items`, so a tick hidden by a later search still counts.
    const item = this.data.find(({ checked }) => checked);
    // Changes the record itself, so whoever handed over the list sees the new `name` too.
    if (item) item.name = item.orginal;
    this.answer(item ?? null);
  }

  /**
   * Gives the same answer as confirming with nothing ticked.
   */
  back(): void {
    this.answer(null);
  }
}

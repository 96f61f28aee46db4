import { SlicePipe } from '@angular/common';
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { EmptyState } from '../empty-state.component';
import { MoreRows } from '../more-rows.component';
import { PageHeader } from '../page-header.component';
import { SearchFilterPipe } from '../search/search-filter.pipe';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import { PickerPage } from './picker.page';
import type { SelectableItem } from './selectable-item.model';

/** Picks from a list of records. `openPicker` knows it under several names, each with its own fields set. */
@Component({
  selector: 'list-picker',
  imports: [
    SlicePipe,
    IonButton,
    IonContent,
    IonIcon,
    EmptyState,
    MoreRows,
    PageHeader,
    SearchFilterPipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header [title]="title">
      @if (!answersAtOnce) {
        <ion-button (click)="ok()">确定</ion-button>
      }
      <velmor-searchbar belowTitle (outPut)="search = $event"></velmor-searchbar>
    </page-header>
    <ion-content>
      @let items = data | searchFilter: search : searchFields;
      <div class="list">
        @for (item of items | slice: 0 : more.shown; track $index) {
          <button class="row" [class.selected]="!answersAtOnce && item.checked" (click)="select(item)">
            @if (!answersAtOnce) {
              <ion-icon [name]="item.checked ? 'checkmark-circle' : 'radio-button-off'"></ion-icon>
            }
            <span class="text">
              {{ textOf(item) }}
              @for (note of notesOf(item); track $index) {
                <small>{{ note }}</small>
              }
            </span>
          </button>
        } @empty {
          <empty-state></empty-state>
        }
      </div>
      <more-rows #more [of]="items.length"></more-rows>
    </ion-content>
  `,
})
export default class ListPickerPage<Item extends SelectableItem = SelectableItem> extends PickerPage<Item> {
  /** The first tap answers with the record itself; nothing is checked or confirmed. */
  answersAtOnce = false;
  searchFields: readonly string[] = ['aliasName', 'name'];
  /** The first of these fields that the record has is shown. */
  textFields: readonly string[] = ['aliasName', 'name'];
  /** Lines in small type under the text. */
  notesOf: (item: Item) => readonly string[] = () => [];

  override select(item: Item): void {
    if (this.answersAtOnce) this.answer(item);
    else super.select(item);
  }

  textOf(item: Item): unknown {
    return this.textFields.map((field) => (item as unknown as Record<string, unknown>)[field]).find(Boolean);
  }
}

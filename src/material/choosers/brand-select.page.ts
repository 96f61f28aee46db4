/*
 * Lists the brands in `data`, filtered by the search text, and passes a tapped one to the
 * inherited `select`. A brand typed in by hand takes a longer path: `brandCustom` adds it to the
 * list, selects it, joins it to `material.brand` and stores that through `local`. So `material`
 * and `local` must be set before anything is typed in.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { Material } from '@app/api/v2/materials/material.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { PickerPage } from '@app/widgets/picker/picker.page';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import type { LocalMaterial } from '../store/local-material';
import { joinNames } from '../store/name-lists';
import { askBrand } from './ask-text';

/**
 * The row shows its second line as soon as either of these two is there.
 */
interface Brand extends SelectableItem {
  phoneNumber?: string;
  /** A note beside the phone number. */
  nametip?: string;
}

/** Chooses brands of a material. One that is typed in stays with the material. */
@Component({
  selector: 'brand-select',
  imports: [
    ChoiceMark,
    EmptyState,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    PageHeader,
    SearchFilterPipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header [title]="title">
      <ion-button (click)="ok()">确定</ion-button>
      <velmor-searchbar #bar belowTitle (outPut)="search = $event" />
    </page-header>
    <ion-content>
      <div class="list">
        @for (item of data | searchFilter: search : searched; track item.id) {
          <button class="row" [class.selected]="item.checked" (click)="select(item)">
            <choice-mark [checked]="item.checked" [several]="muti" />
            <span class="text">
              {{ item.aliasName || item.name }}
              @if (item.phoneNumber || item.nametip) {
                <small>{{ item.phoneNumber }} {{ item.nametip }}</small>
              }
            </span>
          </button>
        } @empty {
          <empty-state text="暂无品牌，可手动录入" />
        }
      </div>
    </ion-content>
    <ion-footer class="bottom-bar">
      <ion-button fill="outline" (click)="bar.cancelS(); brandCustom()">
        <ion-icon slot="start" name="ios-add" />
        手动录入
      </ion-button>
    </ion-footer>
  `,
})
export default class BrandSelectPage extends PickerPage<Brand> {
  material!: Material;
  local!: LocalMaterial;
  override event = 'selectSupply' as const;

  search = '';

  /**
   * The row shows the alias where there is one, but a brand is found by its plain name too.
   */
  protected readonly searched = ['aliasName', 'name'];
  private readonly dialogs = inject(Dialogs);

  /**
   * A name that is already listed changes nothing, not even the selection. `askBrand` lets no
   * comma, bar or colon through, so one typed name can't turn into several when the joined text is
   * split again.
   */
  brandCustom(): void {
    askBrand(this.dialogs).subscribe((name) => {
      if (this.data.some((item) => item.name === name)) return;
      // The name serves as the id. It is unique among the names, since a known one was turned away
      // above.
      const item = { id: name, name };
      // A new array instead of a push, so that a binding that compares references notices the
      // change.
      this.data = [...this.data, item];
      this.select(item);
      this.material.brand = joinNames([this.material.brand, name]);
      // `material` is already changed here: if storing fails, the error is reported, but the brand
      // stays in memory and in the list.
      this.local.amend(this.material, { brand: this.material.brand }).subscribe({ error: notSaved() });
    });
  }
}

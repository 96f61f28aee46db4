/*
 * Lets the user tick regions out of `data` and closes with the ticked ones. The ticks are a set of
 * the region objects themselves, filled from `selected` at the start; `isAll` is worked out from
 * that set, and assigning it fills or empties the set.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { BatchRegionShip } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** Asks which regions a batch covers, and answers with the ticked ones. */
@Component({
  selector: 'check-regions',
  imports: [ChoiceMark, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="批次范围"><ion-button (click)="ok()">确定</ion-button></page-header>
    <ion-content>
      <div class="list">
        <button class="row" role="checkbox" [attr.aria-checked]="isAll" (click)="isAll = !isAll">
          <b class="text">全选</b>
          <choice-mark [checked]="isAll" [several]="true" />
        </button>
        @for (region of data; track region.id) {
          <button class="row" role="checkbox" [attr.aria-checked]="ticked.has(region)" (click)="toggle(region)">
            <span class="text">{{ region.name }}</span>
            <choice-mark [checked]="ticked.has(region)" [several]="true" />
          </button>
        }
      </div>
    </ion-content>
  `,
})
export default class CheckRegionsComponent implements OnInit {
  data: Region[] = [];
  /** The batch's range so far. */
  selected?: BatchRegionShip[];

  /** Kept here, not on the regions: the ticks of one batch would show in the next. */
  protected ticked = new Set<Region>();
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // Matched by id. A region in `selected` that `data` does not offer gets no tick and so drops
    // out of the answer.
    this.ticked = new Set(this.data.filter(({ id }) => this.selected?.some(({ regionId }) => regionId === id)));
  }

  get isAll(): boolean {
    // Comparing sizes is enough, as the set holds nothing but members of `data`. With no regions
    // at all this is true.
    return this.ticked.size === this.data.length;
  }

  set isAll(isAll: boolean) {
    this.ticked = new Set(isAll ? this.data : []);
  }

  toggle(region: Region): void {
    // delete() returns false if the region was not in the set, and just then it is added.
    if (!this.ticked.delete(region)) this.ticked.add(region);
  }

  ok(): void {
    // Filtering `data` gives the answer in the order of the list, not of the ticking. It may be
    // empty.
    this.nav.close(this.data.filter((region) => this.ticked.has(region)));
  }
}

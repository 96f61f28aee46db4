/*
 * Lists the companies of an engineering with a tick for each and hands the ticked ones back. The
 * page loads them once on opening and marks those that were chosen before. From then on the ticks
 * live in the loaded rows themselves: the boxes and `pickOnly` change them in place, and `sure`
 * reads them.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import type { ProjectCompany } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';

type Company = ProjectCompany & { checked: boolean };

/** Picks the units that a document is copied to. A tap on a name picks that one alone, the boxes pick several. */
@Component({
  selector: 'copy-list',
  imports: [ChoiceMark, IonButton, IonContent, LoadState, MoreRows, PageHeader, SlicePipe],
  template: `
    <page-header title="抄送单位"><ion-button (click)="sure()">确定</ion-button></page-header>
    <ion-content>
      <div class="list">
        @for (company of data.value | slice: 0 : more.shown; track company.id) {
          <div class="row">
            <button class="text" (click)="pickOnly(company)">{{ company.orgName }}</button>
            <button
              role="checkbox"
              [attr.aria-label]="company.orgName"
              [attr.aria-checked]="company.checked"
              (click)="company.checked = !company.checked"
            >
              <choice-mark [checked]="company.checked" [several]="true" />
            </button>
          </div>
        }
      </div>
      <more-rows #more [of]="data.value.length" />
      <load-state [of]="data" />
    </ion-content>
  `,
  styles: `
    .row {
      padding: 0;
    }
    button {
      padding: 15px var(--gap);
      text-align: start;
    }
  `,
})
export default class CopyListComponent implements OnInit {
  /**
   * Has to be set before `ngOnInit`, which starts the load that reads it.
   */
  engineeringid!: string;
  /** The units that were chosen before. */
  noticedata?: { id: string | number }[];

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);

  readonly data = loader<Company[]>(() => {
    // Ids are compared as strings, so an earlier choice of 7 matches a company with the id "7".
    // Without an earlier choice the set is empty and nothing is ticked.
    const chosen = new Set(this.noticedata?.map(({ id }) => String(id)));
    return this.api.regions
      .projectCompanyQuery(Velmor.enterpriseId, this.engineeringid)
      .pipe(map((companies) => companies.map((company) => ({ ...company, checked: chosen.has(String(company.id)) }))));
  }, []);

  ngOnInit(): void {
    this.data.load();
  }

  /**
   * Compares by identity, so `picked` must be a row of `data.value` and not a copy. The page stays
   * open until `sure`.
   */
  pickOnly(picked: Company): void {
    for (const company of this.data.value) company.checked = company === picked;
  }

  /**
   * Goes through all loaded rows, also those not shown yet. With nothing ticked an empty list goes
   * out. Listeners of the event get the same array as the opener of the page, and get it first.
   */
  sure(): void {
    const companies = this.data.value.filter(({ checked }) => checked);
    Velmor.events.emit('copylist', companies);
    this.nav.close(companies);
  }
}

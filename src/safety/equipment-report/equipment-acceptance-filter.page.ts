/*
 * Collects a phase, a construction company and a period, and hands them to the shared record
 * query, which opens the table of counts. The phase has to come first, because the companies are
 * requested for it, and choosing a phase drops the company chosen before. Both choices are made on
 * pages of their own that answer through the navigator.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap } from 'rxjs';
import { Api } from '@app/api/api';
import { PartnerType, type PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { DateDraft } from '@app/widgets/dates/date-draft';
import { lastDays, lastMonths } from '@app/widgets/dates/date-range';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { FilterDates } from '@app/widgets/report-filter/filter-dates.component';
import { sender } from '@app/widgets/sender';
import { unitIdOf } from '../equipment/equipment-people';
import type { Phase } from './counted-records';
import { recordQuery } from './record-query';

/**
 * Counted in months: 1200 are a hundred years, so 全部 remains a range with a start like the other
 * periods.
 */
const CENTURY = 1200;

/** Asks whose acceptances of equipment are to be counted, where and when. */
@Component({
  selector: 'equipment-acceptance-filter',
  imports: [ChoiceField, FilterDates, IonButton, IonContent, IonFooter, PageHeader],
  template: `
    <page-header title="安全验收记录查询" />
    <ion-content>
      <div class="list">
        <choice-field
          label="项目分期"
          [value]="region ? region.pName + region.sName : ''"
          [isRequired]="true"
          (choose)="chooseRegion()"
        />
        <choice-field
          label="施工单位"
          [value]="company?.aliasName || company?.name"
          [isRequired]="true"
          (choose)="chooseCompany()"
        />
      </div>
      <filter-dates [dates]="dates" (edited)="dates.dateType = null" />
    </ion-content>
    <ion-footer class="bottom-bar"><ion-button (click)="sure()">确定</ion-button></ion-footer>
  `,
})
export default class EquipmentAcceptanceFilterPage {
  region?: Phase;
  company?: PartnerUnit;
  /**
   * Holds the period as a draft. An edit of the dates by hand sets `dateType` to null, so that no
   * ready-made period stays marked for them.
   */
  readonly dates = new DateDraft([
    lastDays(1, 7, '近一周'),
    lastMonths(2, 1, '近一月'),
    lastMonths(3, 3, '近三月'),
    lastMonths(0, CENTURY, '全部'),
  ]);

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly asking = sender();
  /**
   * Has to be created together with the page, because `recordQuery` injects its services.
   */
  private readonly query = recordQuery();

  constructor() {
    // A period is selected from the start. `sure` checks the phase and the company but not the
    // dates.
    this.dates.selectTime(1);
  }

  /**
   * With `isPicker` the page of phases answers the tapped phase instead of querying its project.
   */
  chooseRegion(): void {
    this.nav
      .push(() => import('./project-phase-select.page'), { isPicker: true })
      .subscribe((phase) => this.selectRegion(phase));
  }

  /**
   * The company belongs to the list of the former phase, so it must be chosen again, even if the
   * same phase is picked twice.
   */
  selectRegion(phase: Phase): void {
    this.region = phase;
    this.company = undefined;
  }

  chooseCompany(): void {
    const { region } = this;
    if (!region?.sId) return toast('请先选择项目分期');
    // Uses the local `region`, so the request stays with the phase that was checked above.
    const units = () =>
      this.api.regions.partners(Velmor.enterpriseId, region.sId, '', PartnerType.Construction, 'teams');
    // `concatMap` opens the picker only after the units have arrived. A missing answer must become
    // an empty array: without `data` the picker would list projects and query the tapped one
    // itself.
    this.asking
      .run(units, { failed: '加载失败' })
      .pipe(
        concatMap((data) =>
          this.nav.push(() => import('./supply-part-select.page'), { data: data ?? [], tittle: '施工单位' }),
        ),
      )
      .subscribe((unit) => (this.company = unit));
  }

  /**
   * Stops at the first thing that is missing, the phase before the company, and names it in a
   * toast. The query itself opens the next page.
   */
  sure(): void {
    if (!this.region) return toast('请选择项目分期');
    if (!this.company) return toast('请选择施工单位');
    const { fromDate, toDate } = this.dates;
    this.query({ regionId: this.region.sId, unitId: unitIdOf(this.company), fromDate, toDate });
  }
}

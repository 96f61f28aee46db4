import { DatePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, filter, map } from 'rxjs';
import { RectifyState, type ListedPlan, type PlanContent } from '@app/api/v2/progress/daily-plan.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { askToSubmit } from '../station/ask-to-submit';
import { StateDot } from '../station/document-names';
import { expireDate } from '../station/expire-date';
import { printer } from '../station/printer';
import { DailySupervisionApi } from './daily-supervision-api';
import { isToRectify, RectifyStatePipe } from './rectify-state.pipe';

const TABS: StateTab[] = [
  { name: '全部', value: 0 },
  { name: '待整改', value: RectifyState.ToRectify, dot: StateDot.orange },
  { name: '待验证', value: RectifyState.ToVerify, dot: StateDot.blue },
  { name: '已关闭', value: RectifyState.Closed, dot: StateDot.red },
];

const counted = (contents: PlanContent[] = []) =>
  TABS.map((tab) => ({ ...tab, count: new RectifyStatePipe().transform(contents, tab.value).length }));

/** A daily-supervision plan with its problems. It is handed in once none is left to rectify. */
@Component({
  selector: 'inspection-problem',
  imports: [DatePipe, IonButton, IonContent, IonFooter, PageHeader, RectifyStatePipe, StateTabs, StationLoadState],
  templateUrl: './inspection-problem.component.html',
})
export default class InspectionProblemComponent {
  item!: Pick<ListedPlan, 'id'> & Partial<ListedPlan>;

  /** The plan's tab is shown, not that of its problems. */
  do = true;
  statuses = counted();
  status = 0;

  protected readonly api = inject(DailySupervisionApi);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  private readonly printPaper = printer();

  readonly document = loader(() =>
    this.api.plan(this.item.id).pipe(
      filter((plan) => !!plan),
      map((plan) => {
        this.statuses = counted(plan.planContentDtos);
        const planUsers = (plan.planUsersDtos ?? []).map(({ name }) => name).join();
        return { ...plan, planUsers, expireDate: expireDate(plan.time, plan.rectifyLimit) };
      }),
    ),
  );

  ionViewWillEnter(): void {
    this.document.reload();
  }

  /** A plan that is being verified, or is closed, is not handed in again. */
  get isOpen(): boolean {
    const plan = this.document.value;
    return !!plan && plan.rectifyState !== RectifyState.ToVerify && plan.rectifyState !== RectifyState.Closed;
  }

  goProblem(item: PlanContent): void {
    this.nav.push(() => import('./inspection-problem-view.component'), { document: this.document.value, item });
  }

  print(): void {
    this.printPaper(this.api.server, 'plan', this.item.id);
  }

  submit(state: number): void {
    const { id, planContentDtos } = this.document.value!;
    if (planContentDtos?.some(({ rectifyState }) => isToRectify(rectifyState)))
      return this.dialogs.toast('有问题待整改无法提交');
    askToSubmit(this.dialogs)
      .pipe(
        concatMap(() =>
          this.sending.run(() => this.api.patchPlan(id, state), { done: '提交成功', failed: '提交失败' }),
        ),
      )
      .subscribe(() => this.nav.close());
  }
}

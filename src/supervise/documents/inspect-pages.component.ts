/*
 * Shows the opinion on an inspection inside a sign block, which gets the whole component through
 * `of`. `fetch` reads the opinion by the item's `bid` and passes it on once the delivery check has
 * answered, so `autograph` is set before the paper can appear. The engineering and sender names
 * come from the item and need no load, while the name and date stay blank until `paper` has a
 * value.
 */
import { DatePipe } from '@angular/common';
import { Component } from '@angular/core';
import { concatMap, map, tap, type Observable } from 'rxjs';
import type { OpinionPlan } from '@app/api/v2/safety/station-notice.model';
import { deliveryCheck } from '../delivery/delivery-check';
import { SignBlock } from '../sign-off/sign-block.component';
import { opinionSignOff } from '../sign-off/sign-off-variants';
import { found, SignedPage } from '../sign-off/signed-page';
import { DOCUMENT_CLOSURE } from '../station/document-closure-api';
import { printer } from '../station/printer';
import { PaperField } from './paper-field.component';

/** The opinion that a station has written on an inspection. */
@Component({
  selector: 'inspect-pages',
  imports: [DatePipe, PaperField, SignBlock],
  template: `
    <sign-block heading="监督检查意见书" [of]="this" (pdf)="toseepdf()">
      <div class="list">
        <paper-field label="工程名称:" [value]="item.engineeringName" />
        <paper-field label="检查名称:" [value]="paper.value?.name" />
        <paper-field label="检查日期:" [value]="paper.value?.checkDate | date: 'yyyy-MM-dd'" />
        <paper-field label="发起人:" [value]="item.startUserName" />
      </div>
    </sign-block>
  `,
})
export default class InspectPagesComponent extends SignedPage<OpinionPlan> {
  protected readonly variant = opinionSignOff;
  private readonly printPaper = printer();
  private readonly checkDelivery = deliveryCheck();

  /**
   * Needs a loaded paper, since its id is read without a null check.
   */
  toseepdf(): void {
    this.printPaper(this.server, 'plan', this.paper.value!.id);
  }

  protected fetch(): Observable<OpinionPlan> {
    return this.server.get<OpinionPlan>(`${DOCUMENT_CLOSURE}/queryPlanInfo/${this.item.bid}`).pipe(
      map(found),
      concatMap((plan) => this.checked(plan)),
    );
  }

  /**
   * Runs the check for its side effect on `autograph` and then gives back the same plan. The
   * answer is stored as it comes, so true there stands for blocked. `concatMap` in `fetch` waits
   * for this, and an error in the check becomes an error of the whole load.
   */
  private checked(plan: OpinionPlan): Observable<OpinionPlan> {
    const { item, engSource } = this;
    return this.checkDelivery({
      unitType: item.unitType,
      sourceId: item.sourceId,
      missing:
        '本单位暂未上传执法文书电子送达确认书不能进行电子签名，请先发起执法文书电子送达确认书流程等待监督员审核通过后签收。',
      form: { type: 'jd', jditem: item, engSource },
    }).pipe(
      tap((isBlocked) => (this.autograph = isBlocked)),
      map(() => plan),
    );
  }
}

/*
 * Shows a notice to resume work, with a row that leads to the stop orders behind it. One request
 * by the item's `bid` supplies the whole paper, and the template waits for it before drawing any
 * field. Where the notice has no content, or an empty one, the fixed wording in `reason` is shown
 * in its place. The PDF is asked for by the notice's own id, so it needs the loaded paper.
 */
import { DatePipe } from '@angular/common';
import { Component } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { SIGNED_FOR } from '@app/api/v2/messages/approval.model';
import type { ResumptionOrder } from '@app/api/v2/safety/station-notice.model';
import { SignBlock } from '../sign-off/sign-block.component';
import { resumptionOrderSignOff } from '../sign-off/sign-off-variants';
import { found, SignedPage } from '../sign-off/signed-page';
import { PaperField } from './paper-field.component';
import { StopOrderRow } from './stop-order-row.component';

const ORDERS = 'LawEnforcementDoc/RecoverConstruction';

/** The first station's notice that work may resume. */
@Component({
  selector: 'resumption-order',
  imports: [DatePipe, PaperField, SignBlock, StopOrderRow],
  template: `
    <sign-block heading="复工通知书" [of]="this" [hasPdf]="ifpdfs" (pdf)="pdf()">
      @if (paper.value; as data) {
        <div class="list">
          <paper-field label="工程名称:" [value]="data.engineeringName" />
          <stop-order-row [server]="server" [planDocumentId]="data.planDocumentId" [code]="data.docCode" />
          <paper-field label="单位类型:" [value]="data.unitTypeName" />
          <paper-field label="责任单位:" [value]="data.blameCompany" />
          <paper-field label="停工日期:" [value]="data.stopWorkDate | date: 'yyyy-MM-dd'" />
          <paper-field label="停工范围:" [value]="data.stopWorkRange" />
          <paper-field label="复工范围:" [value]="data.recoverWorkRange" />
          <div class="field stacked">
            <span>通知内容:</span>
            <span>{{ data.content || reason }}</span>
          </div>
          <paper-field label="监督人员:" [value]="data.signUserNames" />
          <paper-field label="签发日期:" [value]="data.signDate | date: 'yyyy-MM-dd'" />
          <paper-field label="抄送单位:" [value]="data.copyCompanyNames" />
        </div>
      }
    </sign-block>
  `,
})
export default class ResumptionOrderPage extends SignedPage<ResumptionOrder> {
  /** What a notice says that has no words of its own. */
  readonly reason =
    '鉴于你单位提交了《整改情况报告书》及《复工申请书》，经现场核查，所列问题已整改完毕，同意恢复施工。' +
    '施工期间，工程各参建单位应继续落实质量安全主体责任，加强检查，及时消除隐患。';
  override readonly offersUnsigned = true;

  protected readonly variant = resumptionOrderSignOff;

  /** The paper can be seen as a PDF. */
  get ifpdfs(): boolean {
    // Either condition is enough: a notice in the signed state offers its PDF even when `ifnopdf`
    // is set. The state is read with `?.` because the sign block asks for this value outside the
    // template's check for a loaded paper.
    return !this.ifnopdf || this.paper.value?.state === SIGNED_FOR;
  }

  /**
   * Reads the id from the loaded paper, so it must not run before the load is done. The same id
   * goes into the path and the group: id A asks for `A/GenerateFile` under
   * `LawEnforcementDoc/RecoverConstruction`, with the group `safeQualitySupervise_doc_A`.
   */
  pdf(): void {
    const { id } = this.paper.value!;
    this.showPdf(`${ORDERS}/${id}/GenerateFile`, { fileType: 'pdf', groupID: `safeQualitySupervise_doc_${id}` });
  }

  /**
   * `bid` of the item finds the notice here, whereas `pdf` uses the `id` that comes back with it.
   * The two should not be swapped.
   */
  protected fetch(): Observable<ResumptionOrder> {
    return this.server.get<ResumptionOrder>(`${ORDERS}/${this.item.bid}`).pipe(map(found));
  }
}

/*
 * Shows a notice to resume work that is put together from two requests. `fetch` finds the notice
 * in a list filtered by the item's `bid`, then adds the project it belongs to, because the
 * template reads `data.project` without a null check. The permit shown is the project's, with the
 * notice's own licence as the fallback. The stop orders are reached through a row of their own.
 */
import { DatePipe } from '@angular/common';
import { Component } from '@angular/core';
import { concatMap, map, of, type Observable } from 'rxjs';
import { SIGNED_FOR } from '@app/api/v2/messages/approval.model';
import type { ReviewNotice, SupervisedProject } from '@app/api/v2/safety/station-notice.model';
import type { Page } from '@app/api/v2/system/page.model';
import { SignBlock } from '../sign-off/sign-block.component';
import { reviewNoticeSignOff, type ReviewNoticeOfProject } from '../sign-off/sign-off-variants';
import { found, SignedPage } from '../sign-off/signed-page';
import { PaperField } from './paper-field.component';
import { StopOrderRow } from './stop-order-row.component';

const NOTICES = 'routineSupervision/ReWork';

/** The other stations' notice that work may resume, wholly or in part. */
@Component({
  selector: 'rework-detail',
  imports: [DatePipe, PaperField, SignBlock, StopOrderRow],
  template: `
    <sign-block heading="复工通知书" [of]="this" [hasPdf]="ifpdfs" (pdf)="pdf()">
      @if (paper.value; as data) {
        <div class="list">
          <paper-field label="工程名称:" [value]="data.engineeringName" />
          <stop-order-row [server]="server" [planDocumentId]="data.planDocumentId" [code]="data.stopWorkNumber" />
          <paper-field label="施工许可证:" [value]="data.project.workPermit ?? data.constructionLicence" />
          <paper-field label="单位类型:" [value]="data.unitTypeName" />
          <paper-field label="责任单位:" [value]="data.responsibilityUnit" />
          <paper-field label="复工条件:" [value]="work" />
          <paper-field label="复工项目或部位:" [value]="data.partCondition" />
          <div class="field stacked">
            <span>通知内容:</span>
            <span>{{ data.noticeContext }}</span>
          </div>
          <paper-field label="监督人员:" [value]="data.supervisorPersonalName" />
          <paper-field label="签发日期:" [value]="data.supervisorDate | date: 'yyyy-MM-dd'" />
          @if (data.nextUserId) {
            <paper-field label="审批人:" [value]="data.nextUserName" />
          }
        </div>
      }
    </sign-block>
  `,
})
export default class ReviewNoticeDetailPage extends SignedPage<ReviewNoticeOfProject> {
  protected readonly variant = reviewNoticeSignOff;

  /**
   * Comparing as text accepts both the number 1 and the string '1'. Everything else reads as
   * partly met, including a missing value, which becomes the text 'undefined'.
   */
  get work(): string {
    return String(this.paper.value?.allCondition) === '1' ? '全部达到' : '部分达到';
  }

  /** The paper can be seen as a PDF. */
  get ifpdfs(): boolean {
    // The notice must be there because `pdf` uses its id. After that any one of the three is
    // enough: no `ifnopdf`, a signed status, or an item whose action is `SIGNED_FOR`.
    const notice = this.paper.value;
    return !!notice && (!this.ifnopdf || notice.status === SIGNED_FOR || this.item.action === SIGNED_FOR);
  }

  pdf(): void {
    this.showPdf(`${NOTICES}/GetReviewNoticeFile/${this.paper.value!.id}/pdf`);
  }

  /**
   * The server answers with a page even for a single id, so the first row is taken. An empty or
   * missing page hands undefined to `found`. The second request has to wait for the first, since
   * the engineering id stands in the notice.
   */
  protected fetch(): Observable<ReviewNoticeOfProject> {
    return this.server.get<Page<ReviewNotice>>(`${NOTICES}/GetReviewNoticeList`, { Id: this.item.bid }).pipe(
      map((page) => found(page?.items?.[0])),
      concatMap((notice) => this.projectOf(notice).pipe(map((project) => ({ ...notice, project })))),
    );
  }

  /**
   * Gives the project's details, starting from what the notice itself knows. Without an
   * engineering id there is nothing to ask for, and the licence alone makes up the project.
   */
  private projectOf({ engineeringId, constructionLicence }: ReviewNotice): Observable<SupervisedProject> {
    const known = { workPermit: constructionLicence };
    if (!engineeringId) return of(known);
    // The project's own fields are spread last and win: licence A and a project permit B give B.
    // If `extend` is absent or has no `workPermit`, A stays. A permit that is present but null
    // replaces A here, and the template's `??` then goes back to the licence. An error is not
    // caught, so it fails the load of the notice too.
    return this.server
      .get<{ id: string; extend?: SupervisedProject }>(`projects/${engineeringId}`)
      .pipe(map((project) => ({ ...known, ...project.extend })));
  }
}

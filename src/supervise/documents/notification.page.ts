/*
 * Shows a notice about the supervision of a project together with the people in charge at three of
 * its companies. `fetch` loads the notice and the companies side by side and fills `units` before
 * the notice is passed on, because the template draws both as soon as the paper has a value. The
 * kind of the notice, looked up by its type, decides the title and the label of the reason.
 */
import { DatePipe } from '@angular/common';
import { Component } from '@angular/core';
import { forkJoin, map, type Observable } from 'rxjs';
import { documentTitles, noticeKinds } from '@app/api/station/document-titles';
import { SIGNED_FOR } from '@app/api/v2/messages/approval.model';
import type { ProjectCompany, SupervisionNotice } from '@app/api/v2/safety/station-notice.model';
import { SignBlock } from '../sign-off/sign-block.component';
import { noticeSignOff } from '../sign-off/sign-off-variants';
import { found, SignedPage } from '../sign-off/signed-page';
import { PaperField } from './paper-field.component';

const NOTICES = 'LawEnforcementDoc/SafeQualitySupervise';

/** Of the owner, the builder and the supervision firm. */
const CONTACTS = [
  { companyType: 32768, nameLabel: '项目负责人:', phoneLabel: '项目负责人电话:' },
  { companyType: 2, nameLabel: '项目经理:', phoneLabel: '项目经理电话:' },
  { companyType: 1, nameLabel: '总监:', phoneLabel: '总监电话:' },
];

/** A notice that the supervision of a project is suspended, will be, is resumed or has ended. */
@Component({
  selector: 'notification-page',
  imports: [DatePipe, PaperField, SignBlock],
  template: `
    <sign-block [heading]="title" [of]="this" [hasPdf]="ifpdfs" (pdf)="pdf()">
      @if (paper.value; as data) {
        <div class="list">
          <paper-field label="工程名称:" [value]="item.engineeringName" />
          <paper-field label="项目地址:" [value]="data.projectAddress" />
          @for (unit of units; track unit.companyType) {
            <paper-field [label]="unit.nameLabel" [value]="unit.contactName" />
            <paper-field [label]="unit.phoneLabel" [value]="unit.contactPhone" />
          }
          <paper-field [label]="kind ? kind.reasonLabel + ':' : ''" [value]="data.reason" />
          @if (data.endDate) {
            <paper-field label="异议提交截止时间:" [value]="data.endDate | date: 'yyyy-MM-dd'" />
          }
          <label class="field stacked">
            <span>告知书内容</span>
            <textarea rows="5" readonly [value]="data.content ?? ''"></textarea>
          </label>
        </div>
      }
    </sign-block>
  `,
})
export default class NotificationPage extends SignedPage<SupervisionNotice> {
  /**
   * Has the order of `CONTACTS`, not that of the server's list, and stays empty until `fetch` has
   * its answers.
   */
  units: ((typeof CONTACTS)[number] & ProjectCompany)[] = [];

  protected readonly variant = noticeSignOff;

  /**
   * Undefined before the notice has loaded, and also for a type that `noticeKinds` does not list.
   * The template then leaves the label of the reason empty.
   */
  get kind() {
    return this.paper.value && noticeKinds[this.paper.value.type];
  }

  /**
   * Uses the item's type as long as there is no kind, so a heading can show during the load. If
   * neither leads to a title, the heading is empty.
   */
  get title(): string {
    return documentTitles[this.kind?.informtype ?? this.item.type] ?? '';
  }

  /** The paper can be seen as a PDF. */
  get ifpdfs(): boolean {
    // A loaded notice is required because `pdf` reads its type and id. Beyond that one condition
    // is enough: with `ifnopdf` set and a notice not yet in the signed state, an item whose action
    // is `SIGNED_FOR` still offers the PDF.
    const notice = this.paper.value;
    return !!notice && (!this.ifnopdf || notice.state === SIGNED_FOR || this.item.action === SIGNED_FOR);
  }

  pdf(): void {
    const { type, id } = this.paper.value!;
    // Type 3 and id A give `safeQualitySupervise_3_doc_A`. The path below takes the item's `bid`
    // instead of this id.
    const groupID = `safeQualitySupervise_${type}_doc_${id}`;
    this.showPdf(`${NOTICES}/${this.item.bid}/GenerateFile`, { fileType: 'pdf', groupID });
  }

  /**
   * `forkJoin` emits once both requests have completed, and an error in either one fails the load.
   */
  protected fetch(): Observable<SupervisionNotice> {
    const { bid } = this.item;
    return forkJoin([
      this.server.get<SupervisionNotice>(`${NOTICES}/${bid}`),
      this.server.get<ProjectCompany[] | null>('LawEnforcementDoc/Company', { bid }),
    ]).pipe(
      map(([notice, companies]) => {
        // Each contact keeps its row even if the project has no such company: spreading undefined
        // adds nothing, so the labels remain and the name and phone are blank. The contact is
        // spread last so that its labels and `companyType` win. Of two companies with the same
        // type the first is taken, and a null list counts as no companies.
        this.units = CONTACTS.map((contact) => ({
          ...companies?.find(({ companyType }) => companyType === contact.companyType),
          ...contact,
        }));
        return found(notice);
      }),
    );
  }
}

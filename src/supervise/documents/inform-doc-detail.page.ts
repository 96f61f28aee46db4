import { DatePipe } from '@angular/common';
import { Component } from '@angular/core';
import { of, type Observable } from 'rxjs';
import type { ApprovalItem } from '@app/api/v2/messages/approval.model';
import { SignBlock } from '../sign-off/sign-block.component';
import { informationSignOff } from '../sign-off/sign-off-variants';
import { SignedPage } from '../sign-off/signed-page';
import { PaperField } from './paper-field.component';

/** Any other paper of a station. All that it says stands in its PDF. */
@Component({
  selector: 'inform-doc-detail',
  imports: [DatePipe, PaperField, SignBlock],
  template: `
    <sign-block heading="文书详情" [of]="this" (pdf)="pdf()">
      <div class="list">
        <paper-field label="事项名称:" [value]="item.typeName" />
        <paper-field label="工程名称:" [value]="item.engineeringName" />
        <paper-field label="发起人:" [value]="item.startUserName" />
        <paper-field label="发起时间:" [value]="item.startTime | date: 'yyyy-MM-dd HH:mm'" />
      </div>
    </sign-block>
  `,
})
export default class InformDocDetailPage extends SignedPage<ApprovalItem> {
  protected readonly variant = informationSignOff;

  pdf(): void {
    this.showPdf(`LawEnforcementDoc/InformDoc/${this.item.bid}/GenerateFile`, { fileType: 'pdf' });
  }

  protected fetch(): Observable<ApprovalItem> {
    return of(this.item);
  }
}

/*
 * Takes the approver's opinion and sends it in two steps, first to the application and then to the
 * document server that keeps the flow. If the second fails, the page stays open with the text
 * locked, and another press goes on with the flow without filing the application again. The page
 * closes with the opinion as its answer when both steps are through.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { tap } from 'rxjs';
import { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import { isLogged } from '@app/api/station/matter-log';
import type { ItemApproval } from '@app/api/v2/messages/approval.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { darkened } from '@app/theme/contrast';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';

const ONLY_SAVED = 1;

/**
 * Sends a step of a hoisting-machinery application with the approver's opinion. It answers with the opinion once the
 * application and its flow both have it; the opener says 提交成功.
 */
@Component({
  selector: 'write-remark',
  imports: [FormsModule, IonContent, IonFooter, PageHeader],
  template: `
    <page-header [title]="title" (back)="changes.leave('所填内容尚未提交，是否放弃？')" />
    <ion-content>
      <textarea
        [attr.aria-label]="title"
        [placeholder]="'请输入' + title"
        [readonly]="isFiled"
        [(ngModel)]="remark"
      ></textarea>
    </ion-content>
    @if (!sending.isBusy) {
      <ion-footer><button [style.background]="blue" (click)="sure()">提交</button></ion-footer>
    }
  `,
  styles: `
    textarea {
      display: block;
      width: 100%;
      height: 200px;
      padding: 12px var(--gap);
      border: 0;
      outline: 0;
      background: var(--surface);
      font-size: 14px;
      resize: none;
    }
    ion-footer {
      padding-bottom: var(--ion-safe-area-bottom, 0);
    }
    button {
      display: block;
      width: 100%;
      height: 50px;
      color: #fff;
      font-size: 16px;
    }
  `,
})
export default class WriteRemarkComponent implements OnInit {
  /** The text to begin with. */
  sel?: string;
  /**
   * Also labels the text field and, after "请输入", makes its placeholder.
   */
  title = '';
  /** The application. */
  dangerousdata!: { remark?: string };
  model!: Pick<ItemApproval, 'itemApproval'>;
  /** Goes in the place of `model` while the matter is only saved. */
  minmodel!: object;

  remark = '';
  /** The application has the opinion, so the flow must get the same one. */
  isFiled = false;
  readonly sending = sender();
  readonly changes = new UnsavedChanges();

  protected readonly blue = darkened('#1B82D2');
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly server = inject(DocumentServers).at(DocumentServerIndex.HoistingApprovals);

  ngOnInit(): void {
    this.remark = this.sel ?? '';
    this.changes.watch(() => this.remark);
  }

  sure(): void {
    const { remark, dangerousdata, model, minmodel } = this;
    if (!remark) return toast('请填写意见');
    // Written into the opener's own objects before either request, so they keep the opinion even
    // when sending fails. `minmodel` has it only if it shares `itemApproval` with `model`.
    dangerousdata.remark = model.itemApproval.remark = remark;
    // A matter with `BidStatus` 1 is saved with the short body; with 2, say, or none, the whole
    // `model` is posted to the flow.
    const [operation, body] =
      model.itemApproval.BidStatus === ONLY_SAVED ? ['SaveItemApproval', minmodel] : ['postFlowApproval', model];
    const { partyId } = Velmor.user!.enterprise;
    this.sending
      .run(async (step) => {
        // `throwIfRefused` makes an error of a refusal that arrives as a normal answer, so the
        // flow is not asked before the application has accepted the opinion.
        await step('application', () =>
          this.api.dangerous.postMachineItemApprove(partyId, dangerousdata).pipe(tap(throwIfRefused)),
        );
        // Stands after the first step, so a refused application leaves the text open to change.
        this.isFiled = true;
        // The last function covers a lost answer, such as a 504: the next try looks in the
        // matter's log first and, if the step is there, counts it as done instead of posting it
        // twice.
        await step<unknown>(
          'flow',
          () => this.server.post(`WaitIAudit/${operation}`, body).pipe(tap(throwIfRefused)),
          () => isLogged(this.server, model.itemApproval),
        );
      })
      .subscribe(() => this.nav.close(remark));
  }
}

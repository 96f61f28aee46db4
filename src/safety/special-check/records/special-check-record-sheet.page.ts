/*
 * Shows one uploaded check as header facts and results grouped by library, and keeps three
 * signature slots beside it. Two loaders start together: one fetches the results, the other the
 * stored signatures. The facts come from the row that opened the page, not from the fetched
 * detail. Signatures are edited on another page in the slot's own array, then stored when that
 * page completes, and closing asks first if a slot still differs from the server.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { ClosingState, InspectionResult } from '@app/api/v2/reports/safety-report.model';
import type {
  SpecialCheckDetail,
  SpecialCheckRecord,
  SpecialCheckResult,
} from '@app/api/v2/safety/special-check.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { groupedBy } from '@app/core/values/grouped-by';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { SignatureSlot } from './signature-slot';
import { closingLabel, dashedDate, resultLabels, valuesText } from './special-check-labels';

/** The slots are numbered in this order, from 1. */
const ROLES = ['施工单位', '监理单位', '建设单位'];

/** The uploaded result of one special check, item by item, with the signatures under it. */
@Component({
  selector: 'special-check-record-sheet',
  imports: [ImagesCameraComponent, IonButton, IonContent, LoadState, PageHeader],
  templateUrl: './special-check-record-sheet.page.html',
  styleUrl: './special-check-record-sheet.page.css',
})
export default class SpecialCheckRecordSheetPage implements OnInit {
  /**
   * Must be set before `ngOnInit`, because both loaders read its ids.
   */
  navData!: SpecialCheckRecord;
  SelfExamTitle?: string;
  type?: number;

  /**
   * The request is built inside the function because `api` is initialised further down and
   * `navData` is set from outside; neither exists yet when this field is.
   */
  readonly detailsData = loader(() =>
    this.api.safe
      .professionalCheckReportDetail(Velmor.enterpriseId, this.navData.id)
      .pipe(map((detail) => (detail ? this.sheetOf(detail) : undefined))),
  );
  /**
   * Index 0 becomes number 1. `Promise.all` fails as a whole, so one slot that cannot load leaves
   * none of them from that run.
   */
  readonly slots = loader(() => Promise.all(ROLES.map((role, index) => this.slotOf(role, index + 1).load())), []);

  protected readonly sending = sender();
  protected readonly open = ClosingState.Open;
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.detailsData.load();
    this.slots.load();
  }

  goto({ batchId, libraryId, targetId }: SpecialCheckResult): void {
    const type = this.type || BatchType.SpecialCheck;
    // A result row holds only ids, so the full problem record has to be fetched before it can be
    // shown.
    const asking = () =>
      this.api.batchs.targetValues(Velmor.enterpriseId, type, null, batchId, null, null, null, null, libraryId);
    this.sending.run(asking, { failed: '加载失败' }).subscribe((values) => {
      // The answer can hold more than the tapped row, so batch and target must both match.
      const data = values?.find((value) => value.batchId === batchId && value.targetId === targetId);
      if (data) this.nav.push(() => import('@app/problem/records/problem-record-view.page'), { data, id: data.id });
      else toast('未找到问题记录');
    });
  }

  pdf(): void {
    const { id, regionId } = this.navData;
    const exporting = () =>
      this.api.safe.exportProfessionalCheckReportDetail(Velmor.enterpriseId, id, null, regionId, 'PDF');
    this.sending
      .run(exporting, { failed: '下载失败' })
      .subscribe((item) => this.nav.push(() => import('@app/media/pdf/file-preview.page'), { item }));
  }

  goSignature(slot: SignatureSlot): void {
    // The signature list gets the slot's array itself and changes it in place. No result has to be
    // passed back, and replacing the array here with a copy would lose the changes.
    this.nav
      .push(() => import('@app/media/signature/signature-list.page'), {
        sendSignature: slot.pictures,
        group: slot.group,
      })
      .subscribe({ complete: () => this.signature(slot) });
  }

  /** Stores what the signature list has left in the slot. */
  signature(slot: SignatureSlot): void {
    // An unchanged slot sends nothing. After a failed save the slot still counts as unsaved, so
    // `close` goes on asking.
    if (!slot.isSaved) this.sending.run(() => slot.save(), { failed: '签名保存失败' });
  }

  close(): void {
    // `every` also holds for an empty list, so a page without loaded slots closes at once.
    if (this.slots.value.every(({ isSaved }) => isSaved)) return this.nav.close();
    this.dialogs
      .confirm('签名尚未保存，是否放弃？', { ok: '放弃', isDestructive: true })
      .subscribe(() => this.nav.close());
  }

  private slotOf(role: string, number: number): SignatureSlot {
    // For matter 'm7' the second role gets the group 'm7-signature-2'. The number is the only link
    // between role and group, so reordering `ROLES` would show stored signatures under another
    // role.
    return new SignatureSlot(this.api, role, `${this.navData.matterId}-signature-${number}`);
  }

  private sheetOf({ checkResults }: SpecialCheckDetail) {
    const { name, region, checkedUnit, checkedUser, checkedDate } = this.navData;
    // Answers win over the result label: ['是', '否'] is shown as '是,否', while null or an empty list
    // gives an empty text and falls back to the label.
    const lines = (checkResults ?? []).map((result) => ({
      ...result,
      isProblem: result.result === InspectionResult.Problem,
      conclusion: valuesText(result.values) || resultLabels[result.result],
      closing: closingLabel(result.result, result.status),
    }));
    // A date '2023年5月6日' is shown as '2023-05-06'. The check for a missing date is needed because
    // dayjs takes undefined as the present moment.
    return {
      datalist: groupedBy(lines, ({ libraryId }) => libraryId),
      facts: [
        { label: '检查名称', text: name || this.SelfExamTitle },
        { label: '工程名称', text: region },
        { label: '检查单位', text: checkedUnit },
        { label: '检查人', text: checkedUser },
        { label: '检查日期', text: checkedDate && dayjs(dashedDate(checkedDate)).format('YYYY-MM-DD') },
      ],
    };
  }
}

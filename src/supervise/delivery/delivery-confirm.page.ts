import { Component, inject, ViewChild, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, lastValueFrom, map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import { projectOf } from '@app/api/region-ids';
import { engSourceEntry, unitTypeName } from '@app/api/station/eng-source-entry';
import { ApprovalTab, type ApprovalItem } from '@app/api/v2/messages/approval.model';
import type { EngineeringPost } from '@app/api/v2/organisation/engineering.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { ConfirmationStatus, EngEquipmentType, type EngEquipment } from '@app/api/v2/safety/dangerous.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { FileUploadV2Component } from '@app/media/documents/file-upload-v2.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { ChosenStage } from '@app/widgets/project/project-tree.page';
import { sender } from '@app/widgets/sender';
import { plainSourceId, queryConfirmations } from './confirmations';

const { UnderReview, Approved, Returned } = ConfirmationStatus;

const STATES: Record<number, { text: string; look: string } | undefined> = {
  [UnderReview]: { text: '审核中', look: 'waiting' },
  [Approved]: { text: '已通过', look: 'pass' },
  [Returned]: { text: '已退回', look: 'fail' },
};

/** A unit accepts that documents are served to it electronically, and a supervisor reviews that. Answers true when sent. */
@Component({
  selector: 'delivery-confirm',
  imports: [FileUploadV2Component, ImagesCameraComponent, IonButton, IonContent, IonFooter, LoadState, PageHeader],
  templateUrl: './delivery-confirm.page.html',
  styles: `
    .cut {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export default class DeliveryConfirmPage implements OnInit {
  /** "add" for a new form. */
  type?: string | number;
  /** `ApprovalTab` */
  filter?: number;
  engSource: EngineeringPost[] = [];
  /** The confirmation as the centre lists it. */
  item?: ApprovalItem;
  /** The document, or the inspection opinion, that cannot be signed for without it. */
  kfitem?: ApprovalItem;
  jditem?: ApprovalItem;
  /** What the unit has filed so far. */
  ifitem?: EngEquipment[];

  projectdata?: Pick<Region, 'id' | 'name' | 'sourceId'>;
  /** Its id is the type of the unit. */
  company?: { id: string; name: string };
  fileLength = 0;
  imageLength = 0;
  /** Project and subject follow from what led here. */
  isSettled = false;

  @ViewChild(ImagesCameraComponent) private camera?: ImagesCameraComponent;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  /** The stored record, if there is one: a unit has only one for an engineering. */
  readonly stored = loader(() => this.fetch());

  ngOnInit(): void {
    this.stored.load();
  }

  get status(): number | undefined {
    return this.stored.value?.status;
  }

  get state() {
    return STATES[this.status ?? 0];
  }

  get hasFooter(): boolean {
    return this.filter !== ApprovalTab.Handled && this.stored.isReady && this.status !== Approved;
  }

  get isUnderReview(): boolean {
    return this.status === UnderReview;
  }

  get isReviewer(): boolean {
    return this.filter === ApprovalTab.Pending;
  }

  /** What a supervisor looks at, or has approved, stays as it is. */
  get isView(): boolean {
    return !this.hasFooter || this.isUnderReview;
  }

  get group(): string | undefined {
    const { projectdata, company } = this;
    return projectdata && company && `law-enforcement-${projectdata.id}-${company.id}`;
  }

  selProject(): void {
    openPicker(this.nav, 'DeliveryEngineeringSelectPage', {}).subscribe(({ id, sourceId, allName }: ChosenStage) => {
      if (id === this.projectdata?.id) return;
      this.projectdata = { id, sourceId, name: allName! };
      this.choose(undefined);
    });
  }

  /** Chooses for which of his units the user confirms. */
  selresponsibility(): void {
    if (!this.projectdata) return toast('请选择工程');
    const sourceId = plainSourceId(this.projectdata.sourceId);
    const posts = this.engSource.filter((post) => plainSourceId(post.sourceId) === sourceId).map(engSourceEntry);
    const units = new Map(posts.map((post) => [String(post.UnitType), post.UnitTypeName || post.UnitName]));
    if (!units.size) return toast('您在该工程没有岗位，请选择其他工程');
    const choices = [...units].map(([id, name]) => ({ text: name, value: { id, name } }));
    this.dialogs.choose(choices, '责任主体').subscribe((company) => this.choose(company));
  }

  submit(): void {
    const { projectdata, company } = this;
    if (!projectdata) return toast('请选择工程');
    if (!company) return toast('请选择责任主体');
    // The widget shows its photos a moment before it tells their count.
    const imageLength = this.imageLength || (this.camera?.imgsContainer.length ?? 0);
    if (!this.fileLength && !imageLength) return toast('请上传附件或照片');
    const work = async () => {
      // The photo widget counts those too that are still on their way.
      const photos = await lastValueFrom(this.api.files.query(`${this.group}-image`));
      if (photos.length < imageLength) throw new Error('照片尚未上传完成，请稍后再提交');
      // After an answer that got lost, the record is there already.
      const sourceId = plainSourceId(projectdata.sourceId);
      const [stored] = await lastValueFrom(queryConfirmations(this.api, company.id, sourceId));
      if (stored?.status === Approved) throw new Error('本单位的确认书已审核通过，无需再次提交');
      await this.save({
        extend: Velmor.uuid(),
        equipmentNo: Velmor.uuid(),
        ...(stored ?? this.stored.value),
        projectId: projectOf(projectdata.id),
        engineeringId: projectdata.id,
        engineeringName: projectdata.name,
        type: EngEquipmentType.DeliveryConfirmation,
        bid: company.id,
        unitTypeName: company.name,
        sourceId,
        status: UnderReview,
      });
    };
    this.sending.run(work, { done: '提交成功' }).subscribe(() => this.nav.close(true));
  }

  review(passes: boolean): void {
    const record = { ...this.stored.value!, status: passes ? Approved : Returned };
    this.dialogs
      .confirm(passes ? '通过后不能再更改，确定通过？' : '确定退回？')
      .pipe(concatMap(() => this.sending.run(() => this.save(record), { done: passes ? '已通过' : '已退回' })))
      .subscribe(() => this.nav.close(true));
  }

  private async save(record: EngEquipment): Promise<void> {
    const { enterpriseId } = Velmor;
    throwIfRefused(await lastValueFrom(this.api.dangerous.putEngEquipment(enterpriseId, [record], { appends: true })));
  }

  private choose(company: typeof this.company): void {
    this.company = company;
    this.fileLength = this.imageLength = 0;
    this.stored.load();
  }

  private fetch(): Observable<EngEquipment | undefined> {
    const { item, projectdata, company } = this;
    if (item)
      return this.api.dangerous
        .getEngEquipment(Velmor.enterpriseId, item.bid)
        .pipe(tap((record) => this.settleOn(record, item)));
    if (projectdata && company)
      return queryConfirmations(this.api, company.id, projectdata.sourceId ?? '').pipe(map(([first]) => first));
    const document = this.kfitem ?? this.jditem;
    if (!document || projectdata) return of(undefined);
    const [filed] = this.ifitem ?? [];
    if (filed) this.settleOn(filed, document);
    return filed ? of(filed) : this.findStage(document);
  }

  /** A station numbers its engineerings in its own way; only their source ids are ours. */
  private findStage(document: ApprovalItem): Observable<undefined> {
    const sourceId = plainSourceId(document.sourceId);
    return this.api.regions.query(Velmor.enterpriseId, undefined, RegionType.Project | RegionType.Stage).pipe(
      map((projects) => {
        const stages = projects.flatMap(({ children }) => children ?? []);
        const stage = stages.find((one) => plainSourceId(one.sourceId) === sourceId);
        if (stage) this.settleOn({ engineeringId: stage.id, bid: document.unitType }, document);
        return undefined;
      }),
    );
  }

  private settleOn(record: Pick<EngEquipment, 'engineeringId' | 'bid' | 'unitTypeName'>, item: ApprovalItem): void {
    this.projectdata = { id: record.engineeringId, name: item.engineeringName, sourceId: item.sourceId };
    this.company = { id: String(record.bid), name: record.unitTypeName || unitTypeName(Number(record.bid)) };
    this.isSettled = true;
  }
}

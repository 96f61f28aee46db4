/*
 * Files the confirmation of one responsible party for an engineering, with attachments as
 * documents or photos. Choosing an engineering loads the records already filed and proposes the
 * party of the first one. Engineering and party together form the group under which both widgets
 * keep their files, so they appear only when both are chosen. Saving requires uploaded
 * attachments, asks for the records again and then updates the party's record or adds one.
 */
import { Component, inject, ViewChild, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, lastValueFrom, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import { isOnServer } from '@app/api/stored-file';
import { ConfirmationStatus, EngEquipmentType, type EngEquipment } from '@app/api/v2/safety/dangerous.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { FileUploadComponent } from '@app/media/documents/file-upload.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import { EngineeringChoice } from './engineering-choice';
import { EngineeringFields } from './engineering-fields.component';

/**
 * The ids are text and end up as the `bid` of a record, so a `bid` from the server is turned into
 * text before it is compared with them.
 */
const PARTIES = [
  { id: '32768', name: '建设单位' },
  { id: '2', name: '施工单位' },
  { id: '1', name: '监理单位' },
];

/** The file with the blank form. */
const FORM_ID = '59c709e3-9b0c-43c5-9ec6-6486427fecd1';

const { DeliveryConfirmation } = EngEquipmentType;
const { Approved, UnderReview } = ConfirmationStatus;

/** A responsible party files its consent to be served enforcement documents electronically. Each has one record. */
@Component({
  selector: 'eng-equipment-record',
  imports: [
    EngineeringFields,
    FileUploadComponent,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadState,
    PageHeader,
  ],
  template: `
    <page-header title="电子送达确认书" />
    <ion-content>
      <div class="list">
        <engineering-fields [of]="choice" />
        <button class="field required arrow" (click)="selLiability()">
          <span>责任主体</span>
          <span [class.placeholder]="!party">{{ party?.name ?? '请选择' }}</span>
        </button>
        <button class="row arrow" (click)="gotoPDF()"><span class="text">查看确认书模板</span></button>
      </div>
      <load-state [of]="filed" empty="" />
      @if (group) {
        <div class="sub-title">附件</div>
        <div class="list"><file-upload [group]="group + '-file'" [addFileFlag]="true" [delFlag]="true" /></div>
        <div class="sub-title">照片</div>
        <div class="list ion-padding">
          <images-camera [group]="group + '-image'" [sourceType]="3" [isOnline]="true" />
        </div>
      } @else {
        <p class="form-hint">选择工程和责任主体后上传确认书的附件或照片</p>
      }
    </ion-content>
    <ion-footer class="bottom-bar"><ion-button (click)="submit()">保存</ion-button></ion-footer>
  `,
})
export default class EngEquipmentRecordPage implements OnInit {
  party?: (typeof PARTIES)[number];
  /**
   * The party is reset before loading, because `filed` sets it only where none is chosen; the
   * former engineering's party would otherwise remain.
   */
  readonly choice = new EngineeringChoice((engineering) => {
    this.party = undefined;
    if (engineering) this.filed.load();
    else this.filed.clear();
  }, '工程选择');
  /**
   * `??=` keeps a party that the user picked while the records were loading. Without a record, or
   * with a `bid` that is not in `PARTIES`, the party stays undefined and has to be chosen.
   */
  readonly filed = loader<EngEquipment[]>(
    () =>
      this.choice
        .records(DeliveryConfirmation)
        .pipe(tap(([first]) => (this.party ??= PARTIES.find(({ id }) => id === String(first?.bid))))),
    [],
  );

  @ViewChild(FileUploadComponent) private readonly documents?: FileUploadComponent;
  @ViewChild(ImagesCameraComponent) private readonly camera?: ImagesCameraComponent;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  ngOnInit(): void {
    this.choice.projects.load();
  }

  /**
   * Engineering 7 and party 2 give "law-enforcement-7-2", to which the template adds "-file" or
   * "-image". Another party means another group and thus other attachments. Changing the pattern
   * would cut the page off from files stored under the old names.
   */
  get group(): string | undefined {
    const { engineering } = this.choice;
    return engineering && this.party && `law-enforcement-${engineering.id}-${this.party.id}`;
  }

  selLiability(): void {
    openPicker(this.nav, 'ProjectSelectPage', { title: '责任主体', data: PARTIES }).subscribe(
      (party) => (this.party = party),
    );
  }

  /**
   * The preview opens only after the file's entry has been fetched; a failure shows the message
   * and leaves the page as it is.
   */
  gotoPDF(): void {
    this.sending
      .run(() => this.api.files.get(FORM_ID), { failed: '加载失败' })
      .subscribe((item) => this.nav.push(() => import('@app/media/pdf/file-preview.page'), { item }));
  }

  /**
   * What is missing is reported before the question is asked. Sending starts only once the dialog
   * yields, and the page closes only after the save went through.
   */
  submit(): void {
    const missing = this.findMissing();
    if (missing) return toast(missing);
    const texts = { done: '保存成功！', failed: '保存失败，请重试！' };
    this.dialogs
      .confirm('确认保存？')
      .pipe(concatMap(() => this.sending.run(() => this.save(), texts)))
      .subscribe(() => this.nav.close());
  }

  /** As the user sees them: the widgets tell their counts a moment later. */
  private get attachments() {
    // Documents and photos count together, so a single one of either kind is enough; a widget that
    // isn't there adds nothing.
    return [this.documents, this.camera].flatMap((widget) => widget?.imgsContainer ?? []);
  }

  /**
   * Reports one gap at a time, in the order in which the user fills the page in.
   */
  private findMissing(): string | undefined {
    if (this.choice.missing) return this.choice.missing;
    if (!this.party) return '请选择责任主体！';
    return this.attachments.length ? undefined : '请上传附件！';
  }

  private async save(): Promise<void> {
    // Thrown within the promise, so that unfinished uploads end the run as a failed save and no
    // record is sent.
    if (!this.attachments.every(isOnServer)) throw new Error('附件尚未上传完成，请稍后再保存');
    // Party and engineering are certain here, because `submit` goes on only if `findMissing` found
    // no gap.
    const party = this.party!;
    const { name, sourceId } = this.choice.engineering!;
    // Asked anew: after an answer that got lost, the record is there already.
    const filed = await lastValueFrom(this.choice.records(DeliveryConfirmation));
    // Undefined when the party files for the first time; spreading it below then adds nothing.
    const own = filed.find(({ bid }) => String(bid) === party.id);
    // The order of the spreads matters: the existing record comes first, so that it keeps its id
    // and other fields while those listed after it are set anew. `extend` and `equipmentNo` get a
    // new id only where they are empty, so saving again doesn't change them.
    const record: EngEquipment = {
      ...own,
      ...this.choice.ids,
      type: DeliveryConfirmation,
      bid: party.id,
      unitTypeName: party.name,
      engineeringName: name,
      sourceId,
      extend: own?.extend || Velmor.uuid(),
      equipmentNo: own?.equipmentNo || Velmor.uuid(),
      // A draft, or one that was returned, would go on counting as missing.
      status: Number(own?.status) === Approved ? Approved : UnderReview,
    };
    const { enterpriseId } = Velmor;
    // Waiting for the answer inside `throwIfRefused` makes a refusal reject the promise, and the
    // page then stays open.
    throwIfRefused(await lastValueFrom(this.api.dangerous.putEngEquipment(enterpriseId, [record], { appends: true })));
  }
}

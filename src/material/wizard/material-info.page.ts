import { Component, ViewChild, inject, type AfterViewInit, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, defer, of, tap, type Observable } from 'rxjs';
import {
  SupplyType,
  type DeliveryNoteLine,
  type Material,
  type MaterialAcceptanceRecord,
  type MaterialAcceptanceRow,
} from '@app/api/v2/materials/material.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { VisitPhotos } from '@app/media/files/visit-photos';
import { NumberKeypadComponent } from '@app/widgets/keyboard/number-keypad.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import { MaterialBrandSelectComponent } from '../choosers/material-brand-select.component';
import { MaterialRegionSelectComponent } from '../choosers/material-region-select.component';
import { MaterialSelectComponent } from '../choosers/material-select.component';
import { AcceptanceResultComponent } from '../result/acceptance-result.component';
import type { LocalMaterial } from '../store/local-material';
import { materialRole, NO_ROLE, type MaterialRole } from '../store/material-config';
import { linesOf } from '../store/result-rules';
import { missingInEntry, missingInReview, stagingRefusal, Step, stepRefusal } from './draft-checks';
import { MaterialBaseInfoComponent } from './material-base-info.component';
import { MaterialDetailComponent } from './material-detail.component';
import { MaterialDraft } from './material-draft';
import { MaterialRemarkComponent } from './material-remark.component';
import { MaterialSummary } from './material-summary.component';

const TABS = [
  { step: Step.Basics, name: '基本信息' },
  { step: Step.Materials, name: '材料明细' },
  { step: Step.Photos, name: '附件' },
  { step: Step.Results, name: '验收结果' },
];

/** Records a delivery in four steps, or takes a downloaded one further. Both end in the phone's tables. */
@Component({
  selector: 'material-info',
  imports: [
    AcceptanceResultComponent,
    EmptyState,
    IonButton,
    IonContent,
    IonFooter,
    MaterialBaseInfoComponent,
    MaterialBrandSelectComponent,
    MaterialDetailComponent,
    MaterialRegionSelectComponent,
    MaterialRemarkComponent,
    MaterialSelectComponent,
    MaterialSummary,
    NumberKeypadComponent,
    PageHeader,
  ],
  templateUrl: './material-info.page.html',
  styles: `
    .nav-tabs button {
      padding-inline: 2px;
      font-size: 15px;
    }
    i {
      width: 20px;
      border-radius: 50%;
      background: var(--grey);
      color: #fff;
      font-size: 14px;
      font-style: normal;
      line-height: 20px;
    }
    .active i {
      background: var(--highlight);
    }
    .typing {
      --padding-bottom: 200px;
    }
  `,
  host: {
    '(window:keyboardWillShow)': 'showFooter = false',
    '(window:keyboardDidShow)': 'showFocused()',
    '(window:keyboardWillHide)': 'showFooter = true',
  },
})
export default class MaterialInfoComponent implements OnInit, AfterViewInit, OnDestroy {
  local!: LocalMaterial;
  /** The record is entered here; else it was downloaded. */
  isAdd = false;
  item?: MaterialAcceptanceRecord;
  /** These three make a new record. */
  region!: OpenedRegion;
  supplyType: number = SupplyType.Developer;
  sourceData?: DeliveryNoteLine[];

  /** None for a user whom the configuration gives no part. */
  draft?: MaterialDraft;
  step: number = Step.Basics;
  tabs = TABS;
  showFooter = true;
  isChoosingMaterial = false;
  /** The row whose brand is being changed. */
  brandRow?: MaterialAcceptanceRow;

  protected readonly Step = Step;
  protected readonly NO_ROLE = NO_ROLE;
  @ViewChild(IonContent) private readonly content?: IonContent;
  @ViewChild(NumberKeypadComponent) private readonly keypad?: NumberKeypadComponent;
  private photos?: VisitPhotos;
  private isSaved = false;
  private atStart = '';
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly saving = sender();

  ngOnInit(): void {
    const role = materialRole(this.local.config);
    if (!role) return;
    const draft = (this.draft = this.item ? MaterialDraft.of(this.item, role) : this.begin(role));
    this.photos = new VisitPhotos(this.local.files, draft.data.id);
    this.isChoosingMaterial = draft.canChangeMaterial;
    if (!this.isAdd) {
      this.tabs = TABS.filter(({ step }) => step !== Step.Materials);
      this.step = Step.Results;
    } else if (draft.material && !draft.data.sourceId)
      this.local
        .materialOf(draft.material.id)
        .subscribe({ next: (material) => material && draft.chooseMaterial(material), error: notLoaded() });
  }

  /** The step of the results has completed the record by now. */
  ngAfterViewInit(): void {
    this.atStart = JSON.stringify(this.draft?.data);
  }

  ngOnDestroy(): void {
    if (!this.isSaved && !this.saving.isBusy) this.photos?.dropAdded().catch(notSaved());
  }

  /** A review closes unasked where nothing has been changed. */
  back(): void {
    const { photos } = this;
    if (!photos) return this.nav.close();
    const ask = () => this.dialogs.confirm('确认退出录入信息？', { isDestructive: true });
    const isEdited = this.isAdd || JSON.stringify(this.draft!.data) !== this.atStart;
    (isEdited ? ask() : defer(() => photos.isChanged()).pipe(concatMap((isChanged) => (isChanged ? ask() : of(true)))))
      // Before the list reads what waits for its upload.
      .pipe(concatMap(() => photos.takeBack()))
      .subscribe({ next: () => this.nav.close(), error: Velmor.error(() => this.nav.close()) });
  }

  pre(): void {
    this.show(this.step - 1);
  }

  setStep(step: number): void {
    const refusal = this.isAdd && stepRefusal(this.draft!, this.local.config, step);
    if (refusal) toast(refusal);
    else this.show(step);
  }

  takeMaterial(material: Material): void {
    const draft = this.draft!;
    const costsLines = material.id !== draft.material?.id && linesOf(draft.data).length > 0;
    const question = '更换材料将清除已录入的品牌和规格型号，确定更换？';
    (costsLines ? this.dialogs.confirm(question, { isDestructive: true }) : of(true))
      .pipe(concatMap(() => this.local.contractBrandsOf(material)))
      .subscribe({
        next: (agreed) => {
          draft.chooseMaterial(material, agreed);
          this.isChoosingMaterial = false;
        },
        error: notLoaded(),
      });
  }

  takeBrand(row: MaterialAcceptanceRow, name: string): void {
    if (this.draft!.changeBrand(row, name)) this.brandRow = undefined;
    else toast(`已有品牌${name}`);
  }

  addModel(row: MaterialAcceptanceRow): void {
    const params = { material: this.draft!.material, currentMaterial: row, local: this.local };
    this.nav
      .push(() => import('../choosers/material-model-select.page'), params)
      .subscribe((names) => this.draft!.addModels(row, names));
  }

  staging(): void {
    const { data } = this.draft!;
    const refusal = stagingRefusal(this.draft!);
    if (refusal) return toast(refusal);
    this.local.hasArrived(data.id).subscribe({
      next: (hasArrived) => {
        // Its last photos would stay behind.
        if (hasArrived) toast('记录已上传，不能暂存，请确认后再次上传');
        else this.save(this.local.stage(data), '暂存成功！');
      },
      error: notLoaded(),
    });
  }

  confirm(): void {
    const draft = this.draft!;
    this.photos!.all().then((photos) => {
      const groups = photos.map(({ group }) => group);
      if (this.isWhole(missingInEntry(draft, this.local.config, groups)))
        this.save(this.local.confirm(draft.finished(true)));
    }, notLoaded());
  }

  /** Saves a review. */
  sure(): void {
    const draft = this.draft!;
    if (this.isWhole(missingInReview(draft, this.local.config)))
      this.save(this.local.review(draft.finished(false), this.item!));
  }

  protected showFocused(): void {
    document.activeElement?.scrollIntoView({ block: 'nearest' });
  }

  private begin(role: MaterialRole): MaterialDraft {
    const { id, name, parent } = this.region;
    const head = { supplyType: this.supplyType, regionId: id, regionName: (parent?.name ?? '') + name };
    return MaterialDraft.begin(head, role, this.sourceData);
  }

  private show(step: number): void {
    this.step = step;
    this.keypad?.onKey('hide');
    void this.content?.scrollToTop();
  }

  /** Tells the user what is missing. */
  private isWhole(missing: string[]): boolean {
    const data = missing.map((text, index) => ({ content: `${index + 1}.${text}` }));
    if (data.length) openPicker(this.nav, 'DataPopupPage', { heading: '缺失项', data });
    return !data.length;
  }

  /** The photos stay as soon as one table has the record, whatever becomes of the other. */
  private save(writing: Observable<unknown>, done?: string): void {
    this.saving
      .run(() => writing.pipe(tap(() => (this.isSaved = true))), { done, failed: '未能保存到手机，请检查存储空间' })
      .subscribe(() => this.nav.close());
  }
}

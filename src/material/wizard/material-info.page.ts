/*
 * Turns one `MaterialDraft` into a stored record. On init the role is taken from the configuration
 * and the draft is made, from `item` or from the region, the supply type and the note; the steps
 * then edit that one object. `staging` and `confirm` store an entry, `sure` a review, and all
 * three go through `save`, which closes the page. `local`, and either `item` or `region`, have to
 * be set before init, which reads them at once.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, defer, firstValueFrom, of, shareReplay, type Observable } from 'rxjs';
import {
  SupplyType,
  type DeliveryNoteLine,
  type Material,
  type MaterialAcceptanceRecord,
  type MaterialAcceptanceRow,
} from '@app/api/v2/materials/material.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { NumberKeypadComponent } from '@app/widgets/keyboard/number-keypad.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import { InSight } from '@app/widgets/tabs/in-sight.directive';
import { MaterialBrandSelectComponent } from '../choosers/material-brand-select.component';
import { MaterialRegionSelectComponent } from '../choosers/material-region-select.component';
import { MaterialSelectComponent } from '../choosers/material-select.component';
import { AcceptanceResultComponent } from '../result/acceptance-result.component';
import { takeFindings } from '../result/result-lines';
import type { LocalMaterial } from '../store/local-material';
import { materialRole, NO_ROLE, type MaterialRole } from '../store/material-config';
import { linesOf } from '../store/result-rules';
import { missingInEntry, missingInReview, stagingRefusal, Step, stepRefusal } from './draft-checks';
import { MaterialBaseInfoComponent } from './material-base-info.component';
import { MaterialDetailComponent } from './material-detail.component';
import { MaterialDraft } from './material-draft';
import { MaterialRemarkComponent } from './material-remark.component';
import { MaterialSummary } from './material-summary.component';

/**
 * A review shows this list without the materials, so a tab is known by its `step` and not by its
 * place: the second tab is the materials in one case and the photos in the other.
 */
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
    InSight,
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
export default class MaterialInfoComponent implements OnInit {
  local!: LocalMaterial;
  /** The record is entered here; else it was downloaded. */
  isAdd = false;
  /**
   * The draft edits a copy, so `sure` can pass this one along as it was opened.
   */
  item?: MaterialAcceptanceRecord;
  /** These three make a new record. */
  region!: OpenedRegion;
  supplyType: number = SupplyType.Developer;
  /**
   * Left undefined without a note, never empty: the key of the kept entry reads its first line.
   */
  sourceData?: DeliveryNoteLine[];

  /** None for a user whom the configuration gives no part. */
  draft?: MaterialDraft;
  step: number = Step.Basics;
  tabs = TABS;
  showFooter = true;
  isChoosingMaterial = false;
  /** The row whose brand is being changed. */
  brandRow?: MaterialAcceptanceRow;

  /**
   * A template reaches only the members of its class, hence these two.
   */
  protected readonly Step = Step;
  protected readonly NO_ROLE = NO_ROLE;
  @ViewChild(IonContent) private readonly content?: IonContent;
  @ViewChild(NumberKeypadComponent) private readonly keypad?: NumberKeypadComponent;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly saving = sender();
  /**
   * Given as a function because `local` is not set yet when the fields are initialised.
   */
  private readonly changes = new UnsavedChanges(() => this.local.files);

  /**
   * Without a role it ends before there is a draft. A record entered earlier knows its material
   * only by id, name and unit, so the last branch looks it up and chooses it again: as the id is
   * the same, `chooseMaterial` takes over the catalogue's data and returns before it would clear
   * the rows.
   */
  ngOnInit(): void {
    const role = materialRole(this.local.config);
    if (!role) return;
    const { item, local, isAdd } = this;
    const draft = (this.draft = item ? MaterialDraft.of(item, role) : this.begin(role));
    // Works on the draft's copy, so `item` stays as downloaded, and comes before the entry is
    // handed on below.
    if (!isAdd) takeFindings(draft.data, role);
    this.changes.watch(() => draft.entry);
    // The key of an item is its id. A new record is known by what it was begun with: region r1,
    // supply type 2 and invoice n7 give "r1,2,n7", and without a note "r1,2,".
    this.changes.keep(draft, 'entry', {
      of: item?.id ?? [this.region.id, this.supplyType, this.sourceData?.[0].invoiceId].join(),
      isNew: !item,
      // Each new draft gets a fresh id, so the group is built from the entry passed in and not
      // from the draft begun here.
      group: ({ record }) => `${record.id}*`,
    });

    const { material, data } = draft;
    // Nothing to choose for a downloaded record or a delivery note: `canChangeMaterial` is false
    // for both.
    this.isChoosingMaterial = draft.canChangeMaterial && !material;
    if (!isAdd) {
      this.tabs = TABS.filter(({ step }) => step !== Step.Materials);
      this.step = Step.Results;
    } else if (material && !data.sourceId)
      local
        .materialOf(material.id)
        .subscribe({ next: (known) => known && draft.chooseMaterial(known), error: notLoaded() });
  }

  /** A review closes unasked where nothing has been changed. */
  back(): void {
    // True for an entry as soon as it has a draft; false for a review and for a user without a
    // role.
    this.changes.leave('确认退出录入信息？', of(this.isAdd && !!this.draft), { ok: '确定' });
  }

  /** Goes back to the step before. */
  pre(): void {
    // Going back skips the checks of `setStep`, so an unfinished step can be left this way.
    this.show(this.step - 1);
  }

  /**
   * Only an entry can be refused a step; in a review every tab opens.
   */
  setStep(step: number): void {
    const refusal = this.isAdd && stepRefusal(this.draft!, this.local.config, step);
    if (refusal) toast(refusal);
    else this.show(step);
  }

  /**
   * Asks only when the id differs and there are lines to lose. The draft is changed after the
   * contract brands have been loaded, so a failed load leaves the old material with its rows.
   */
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

  /**
   * After a refusal `brandRow` stays set, so the choice is still open for another brand.
   */
  takeBrand(row: MaterialAcceptanceRow, name: string): void {
    if (this.draft!.changeBrand(row, name)) this.brandRow = undefined;
    else toast(`已有品牌${name}`);
  }

  /**
   * `addModels` skips names the row already has, so a model picked twice still gives one line.
   */
  addModel(row: MaterialAcceptanceRow): void {
    const params = { material: this.draft!.material, currentMaterial: row, local: this.local };
    this.nav
      .push(() => import('../choosers/material-model-select.page'), params)
      .subscribe((names) => this.draft!.addModels(row, names));
  }

  /**
   * Stores the data as it stands, without `finished`: a staged record keeps even what was typed
   * for a verdict since changed.
   */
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

  /**
   * The photos are not part of the record, so their groups are read first for the check.
   * `finished` works on a copy, which leaves the draft intact if the write fails.
   */
  confirm(): void {
    const draft = this.draft!;
    this.local.files.findAll().subscribe({
      next: (photos) => {
        const groups = photos.map(({ group }) => group);
        if (this.isWhole(missingInEntry(draft, this.local.config, groups)))
          this.save(this.local.confirm(draft.finished(true)));
      },
      error: notLoaded(),
    });
  }

  /** Saves a review. */
  sure(): void {
    // False makes `finished` tidy only the lines marked with `isHandleStatus`.
    const draft = this.draft!;
    if (this.isWhole(missingInReview(draft, this.local.config)))
      this.save(this.local.review(draft.finished(false), this.item!));
  }

  /**
   * Waits for the keyboard to be up, as only then the remaining height is known; "nearest" moves
   * nothing that is already in view.
   */
  protected showFocused(): void {
    document.activeElement?.scrollIntoView({ block: 'nearest' });
  }

  private begin(role: MaterialRole): MaterialDraft {
    const { id, name, parent } = this.region;
    // The brackets matter: `+` binds tighter than `??`, so without them a region with a parent
    // would get the parent's name alone. Parent "A" and name "B" give "AB".
    const head = { supplyType: this.supplyType, regionId: id, regionName: (parent?.name ?? '') + name };
    return MaterialDraft.begin(head, role, this.sourceData);
  }

  /**
   * The keypad may still be editing a line of the step that is left, so it is closed too.
   */
  private show(step: number): void {
    this.step = step;
    this.keypad?.onKey('hide');
    void this.content?.scrollToTop();
  }

  /** Tells the user what is missing. */
  private isWhole(missing: string[]): boolean {
    // Two missing things are listed as "1.…" and "2.…" and give false; an empty list opens nothing
    // and gives true.
    const data = missing.map((text, index) => ({ content: `${index + 1}.${text}` }));
    if (data.length) openPicker(this.nav, 'DataPopupPage', { heading: '缺失项', data });
    return !data.length;
  }

  /** The form ends as soon as one table has the record, whatever becomes of the other. */
  private save(writing: Observable<unknown>, done?: string): void {
    // `moving` is subscribed twice, once for its first value inside `keptBy` and once for its
    // whole course. Without the replay the record would be written twice.
    const moving = writing.pipe(shareReplay());
    // Deferred, so nothing is written before `run` subscribes.
    const moved = defer(() => this.changes.keptBy(() => firstValueFrom(moving))).pipe(concatMap(() => moving));
    this.saving.run(() => moved, { done, failed: '未能保存到手机，请检查存储空间' }).subscribe(() => this.nav.close());
  }
}

/*
 * Lists the deliveries of one region and starts what can be done with them: entering, reopening,
 * deleting, uploading and refreshing. Opening a region sets its local store and then loads; the
 * read merges the store's tables into days, and find narrows these to what the template shows. The
 * wizard does the actual entry and gets the same store, so the list is read again when the page is
 * entered, when a transfer ends and after a deletion.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import { SupplyType, type DeliveryNoteLine } from '@app/api/v2/materials/material.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { CodeScanner } from '@app/widgets/code-scanner.service';
import type { Notice } from '@app/widgets/dialog/notice.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { placed, type Placed } from '@app/widgets/loading/long-groups';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { PinyinService } from '@app/widgets/search/pinyin.service';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { failureText, sender } from '@app/widgets/sender';
import { TitleChoice } from '@app/widgets/title-choice.component';
import { askText } from '../choosers/ask-text';
import type { LocalMaterial } from '../store/local-material';
import { LocalMaterialPackages } from '../store/local-material-packages';
import { materialConfig, materialRole, NO_ROLE, NoteEntry, supplyTypes } from '../store/material-config';
import { noteByCode, noteByNumber, type FoundNote } from './delivery-notes';
import { dayGroups, isEntered, statusLabel, type DayGroup, type ListedRecord } from './listed-records';
import MaterialRegionListPage from './material-region-list.page';

const LEGEND: Notice[] = [
  { name: '未上传', content: '材料验收数据目前仍在手机本地，待上传', class: 'no-up' },
  { name: '待送检', content: '送检的材料，未上传取样照片，需要上传取样照片后，状态调整为“送检中”', class: 'inspected' },
  { name: '送检中', content: '材料送检，待送检结果出来后，需要完善送检报告信息', class: 'inspected' },
  {
    name: '不合格待处理',
    content: '材料验收结果为不合格，待不合格处理结果确认后，需要完善处理结果记录',
    class: 'unqualified',
  },
];

/**
 * Handed over as a function, so the wizard's code is loaded when it is first opened and not
 * together with the list.
 */
const wizard = () => import('../wizard/material-info.page');

/** The deliveries of one region, day by day: those recorded on the phone, and those that wait for the user's party. */
@Component({
  selector: 'material-acceptance-list',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadState,
    MoreRows,
    PackageProgress,
    PageHeader,
    SlicePipe,
    TitleChoice,
    VelmorSearchbarComponent,
    RefusedNote,
  ],
  templateUrl: './material-acceptance-list.page.html',
  styleUrl: './material-acceptance-list.page.css',
})
export default class MaterialAcceptanceListPage implements OnInit {
  /**
   * Must be set by whoever opens the page before ngOnInit runs; later it changes through open,
   * together with local and title.
   */
  region!: OpenedRegion;

  local!: LocalMaterial;
  title = '';
  search = '';
  /** Only what waits for its upload is listed. */
  isPending = false;
  /**
   * Taken from the store at the last read. It decides whether upload goes ahead, whatever the
   * search or isPending hides.
   */
  hasLocal = false;
  /** A delivery is put aside here, be it listed or not. */
  hasAside = false;
  /** The days and records that the search finds. */
  found: Placed<DayGroup>[] = [];
  /**
   * The number of records found, not of days.
   */
  count = 0;
  /**
   * Can be missing for a user without a part in the acceptance; the list then stays empty and
   * emptyText says why.
   */
  readonly role = materialRole(materialConfig());
  readonly data = loader(() => this.read(), []);

  protected readonly statusLabel = statusLabel;
  protected readonly supplyTypes = supplyTypes;
  private readonly locals = new LocalMaterialPackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly pinyin = inject(PinyinService);
  private readonly scanner = inject(CodeScanner);
  private readonly transfers = inject(PackageTransfers);
  private readonly asking = sender();

  constructor() {
    // takeUntilDestroyed without an argument needs an injection context, which is why this stands
    // in the constructor. A finished transfer can have changed the tables, so they are read again.
    this.transfers.ended.pipe(takeUntilDestroyed()).subscribe(() => this.data.reload());
  }

  ngOnInit(): void {
    this.open(this.region, false);
  }

  ionViewWillEnter(): void {
    // Ionic calls this also on the way back from the wizard, so a record saved there shows up
    // without further action.
    this.data.reload();
  }

  get progress(): string | undefined {
    return this.transfers.progress(this.locals, this.region.id);
  }

  /**
   * The order matters: without a role nothing could be listed whatever the search, and a search
   * explains an empty list better than the pending view does. The last hint is needed because that
   * view leaves out records put aside, though hasAside still knows of them.
   */
  get emptyText(): string {
    if (!this.role) return NO_ROLE;
    if (this.search) return '未找到相关材料';
    return this.isPending && this.hasAside ? '仅有暂存的材料，可点标题从离线包查看' : '暂无待处理的材料验收';
  }

  /**
   * A row without a brand yields an empty array, which flatMap drops, so "A", none and "B" become
   * "A,B" with no gap. Repeated brands are kept.
   */
  getBrandlNames({ materialAcceptance }: ListedRecord): string {
    return materialAcceptance.flatMap(({ brandName }) => brandName || []).join(',');
  }

  /** Downloads the package anew. */
  reflash(): void {
    this.dialogs
      .confirm('是否刷新离线包？', { ok: '刷新' })
      .subscribe(() => this.transfers.refresh(this.locals, this.region));
  }

  upload(): void {
    // Records put aside do not make hasLocal true by themselves, so the user is told to open and
    // confirm them instead of hearing that there is nothing.
    if (!this.hasLocal) return toast(this.hasAside ? '暂存的材料需先打开并确认，才能上传' : '未找到要上传的数据');
    this.dialogs
      .confirm('是否上传数据？', { ok: '上传' })
      .subscribe(() => this.transfers.upload(this.locals, this.region.parent, this.region));
  }

  /** Chooses another region. */
  change(): void {
    this.nav
      .modal<MaterialRegionListPage, OpenedRegion | { region: OpenedRegion; isPending: true }>(
        MaterialRegionListPage,
        { isPop: true, current: this.region.id },
        { backdropDismiss: true },
      )
      .subscribe({
        // The answer is a bare region or one wrapped with isPending; the presence of that key
        // tells them apart, and the wrapped form switches the list to what waits for its upload.
        next: (answer) => ('isPending' in answer ? this.open(answer.region, true) : this.open(answer, false)),
        // Records can be deleted there.
        complete: () => this.data.reload(),
      });
  }

  /**
   * The read passes its days in, because data.value does not hold them until the read has emitted.
   * A call with the search alone filters what was loaded last, so typing needs no new read.
   */
  find(search: string, days = this.data.value): void {
    this.search = search;
    const isFound = ({ name }: ListedRecord) => !search || this.pinyin.matches(name, search);
    // New groups are made and the loaded ones stay whole, so a shorter search can bring records
    // back.
    const groups = days.map(({ day, batchs }) => ({ day, batchs: batchs.filter(isFound) }));
    this.found = placed(
      groups.filter(({ batchs }) => batchs.length),
      ({ batchs }) => batchs,
    );
    // Days without a hit add 0. With two days of 3 and 2 records and a search that fits one of the
    // first day, found has one day and count is 1.
    this.count = groups.reduce((sum, { batchs }) => sum + batchs.length, 0);
  }

  /** Explains the labels. */
  purchaseStandard(): void {
    // The entries are copied, since adding the colon to LEGEND itself would add another at the
    // next opening.
    const data = LEGEND.map((entry) => ({ ...entry, name: `${entry.name}：` }));
    openPicker(this.nav, 'DataPopupPage', { heading: '说明', data });
  }

  add(): void {
    // The setting is a set of bits, so typing and scanning of a note can be offered separately,
    // together or not at all. When it is missing it counts as 0, and the three supply types alone
    // remain.
    const entries = this.local.config.isQrCode ?? 0;
    const choices = [
      ...(entries & NoteEntry.Typed ? [{ text: '甲供(供应链)手录', value: () => this.typeNote() }] : []),
      ...(entries & NoteEntry.Scanned ? [{ text: '甲供(供应链)扫码', value: () => this.scanNote() }] : []),
      ...[SupplyType.Developer, SupplyType.ContractorByDeveloper, SupplyType.Contractor].map((type) => ({
        text: supplyTypes[type],
        value: () => this.enter(type),
      })),
    ];
    // The value of a choice is a function, so nothing starts until the user has picked one.
    this.dialogs.choose(choices, '供货方式选择').subscribe((begin) => begin());
  }

  goto(item: ListedRecord): void {
    // While a transfer holds this store, a record that waits for upload must not be edited under
    // it. Downloads and records put aside still open.
    if (item.localType === 'up' && this.transfers.holds(this.local)) return;
    this.nav.push(wizard, { item, local: this.local, isAdd: isEntered(item) });
  }

  /**
   * The store is taken once at the start, so the check and the deletion use the one that held the
   * record, even if another region is opened before the question is answered.
   */
  delete(record: ListedRecord): void {
    const { local } = this;
    const { id, localType } = record;
    if (localType === 'up' && this.transfers.holds(local)) return;
    // A record entered here is lost with its photos, while for a downloaded one just the user's
    // handling goes, and a refresh brings it back.
    const question = isEntered(record)
      ? '确定删除该记录及其照片？'
      : '确定删除本次处理？刷新离线包后可重新处理该记录。';
    // The check must emit before discard is called. If it fails, nothing is discarded and the
    // error handler shows the reason.
    this.dialogs
      .confirm(question, { ok: '删除' })
      .pipe(
        concatMap(() => local.checkDeletion([id])),
        concatMap(() => local.discard(id)),
      )
      .subscribe({
        next: () => this.data.reload(),
        error: Velmor.error((failure) => toast(failureText(failure, '删除失败'))),
      });
  }

  /**
   * Switches the page to a region. The read takes local and isPending from the page, so both must
   * be set before load.
   */
  private open(region: OpenedRegion, isPending: boolean): void {
    this.region = region;
    this.isPending = isPending;
    this.title = (region.parent?.name ?? '') + region.name;
    this.local = this.locals.getItem(stageOf(region.id));
    // Clears the rows of the former region at once, while the search text stays and applies to the
    // new one.
    this.find(this.search, []);
    this.data.load();
  }

  /**
   * forkJoin emits once, after the sources have completed, so the list and both flags come from
   * the same read. For the pending view the downloads are not read at all, but the records put
   * aside are, as hasAside needs them.
   */
  private read(): Observable<DayGroup[]> {
    const { local, role, isPending } = this;
    return forkJoin({
      up: local.localRecord_up.findAll(),
      dow: isPending ? of([]) : local.localRecord_down.findAll(),
      aside: local.localRecord_staging.findAll(),
      hasLocal: local.hasOffline(),
    }).pipe(
      map(({ hasLocal, aside, ...tables }) => {
        // Without a role there are no fields to judge a record by, so no days are made; the flags
        // below are set nonetheless.
        const groups = role ? dayGroups({ ...tables, staging: isPending ? [] : aside }, role.acceptor) : [];
        this.hasLocal = hasLocal;
        this.hasAside = aside.length > 0;
        this.find(this.search, groups);
        return groups;
      }),
    );
  }

  private typeNote(): void {
    askText(this.dialogs, '送货单编号').subscribe((number) => this.enterNote(() => noteByNumber(this.local, number)));
  }

  private scanNote(): void {
    this.scanner.scan().subscribe((code) => this.enterNote(() => noteByCode(this.local, code)));
  }

  /**
   * A string is the reason why the note cannot be used and is shown as it is; lines go on to the
   * wizard as a developer's supply. A failed search gets its own text through the sender.
   */
  private enterNote(find: () => Promise<FoundNote>): void {
    this.asking
      .run(find, { failed: (failure) => failureText(failure, '送货单查询失败，请检查网络连接') })
      .subscribe((note) => (typeof note === 'string' ? toast(note) : this.enter(SupplyType.Developer, note)));
  }

  /**
   * Starts a new record, with sourceData left undefined unless a note was found. The region goes
   * along here, while goto passes the existing record instead.
   */
  private enter(supplyType: number, sourceData?: DeliveryNoteLine[]): void {
    this.nav.push(wizard, { supplyType, sourceData, local: this.local, region: this.region, isAdd: true });
  }
}

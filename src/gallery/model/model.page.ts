/*
 * Shows messages in parts, together with the replies that still wait on the phone. The tab and the
 * chosen business are plain fields that the message loader reads at each request, so changing one
 * takes effect with the next load. Replies come from the local package and are matched to messages
 * by id. The same package object goes to the form, and both lists are read again after the form
 * yields its answer or an offline refresh is announced.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import dayjs from 'dayjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { FilterSheet } from '@app/widgets/filter/filter-sheet.component';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { pagedLoader } from '@app/widgets/loading/paged-loader';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { ReportCell } from '@app/widgets/report/report-cell.directive';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { LocalReplyPackages, type Reply } from './local-replies';

/** What the phone keeps belongs to a package, here to the only one. */
const PACKAGE = { id: 'model', name: '样板页' };

/** Few, so that the sample site's messages come in parts. */
const PART = 5;

/** A list to copy from: tabs, a filter, rows that come in parts or fail to, and the same rows as a table. */
@Component({
  selector: 'model-page',
  imports: [
    FilterSheet,
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    PageHeader,
    PullRefresh,
    ReportCell,
    ReportTable,
    StateTabs,
  ],
  templateUrl: './model.page.html',
})
export default class ModelPage implements OnInit {
  /**
   * The values go into the request as strings, except the empty one, which the loader turns into
   * null.
   */
  readonly tabs: StateTab<string>[] = [
    { name: '全部', value: '' },
    { name: '待处理', value: 'false' },
    { name: '已处理', value: 'true' },
  ];
  readonly businesses = [
    { name: '安全检查', type: BatchType.SafetyInspection },
    { name: '日常巡检', type: BatchType.DailyInspection },
    { name: '工序验收', type: BatchType.ProcedureAcceptance },
    { name: '实测实量', type: BatchType.Measurement },
  ];
  /**
   * A column gives either a text function or, like the state, the name of a cell.
   */
  readonly columns: ReportColumns<PushMessage> = [
    { title: '标题', text: (row) => row.title, width: 130 },
    { title: '状态', cell: 'state' },
    { title: '时间', text: (row) => dayjs(row.creationTime).format('MM-DD HH:mm'), width: 110 },
    { title: '内容', text: (row) => row.content, width: 260, isLeftAligned: true },
  ];

  tab = '';
  /**
   * Undefined until a business is chosen, and sent to the request like that.
   */
  business?: number;
  /** What the open filter shows; it counts only after 确定. */
  draft?: number;
  isFiltering = false;
  isTable = false;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);
  /**
   * Field initialisers run from top to bottom: this line needs api, and the next one needs
   * packages.
   */
  private readonly packages = new LocalReplyPackages(this.api, Velmor.enterpriseId);
  private readonly local = this.packages.getItem(PACKAGE.id);

  /** Those that wait for their upload. */
  readonly replies = loader(() => this.local.replies.findAll(), []);
  /**
   * The function reads the tab and the business when it is called, not when the loader is made, so
   * show and filter only set a field and load again.
   */
  readonly messages = pagedLoader(
    (skip, limit) => this.api.push.getMessages(this.tab || null, null, this.business, skip, limit),
    PART,
  );

  constructor() {
    // Retries only when the messages have failed; otherwise a change of network leaves the list
    // alone.
    listen('network:changed', () => this.messages.isFailed && this.messages.retry());
    listen('offline:refresh', () => this.reload());
  }

  ngOnInit(): void {
    this.messages.load();
    this.replies.load();
  }

  /**
   * Replies keep the id as a string, so the message's id is converted before comparing: 12 finds
   * the reply "12". Without the conversion the strict comparison would not match a number.
   */
  replyTo({ id }: PushMessage): Reply | undefined {
    return this.replies.value.find((reply) => reply.id === String(id));
  }

  show(tab: string): void {
    this.tab = tab;
    this.messages.load();
  }

  /**
   * Starts the draft from the business in force, so a choice that was never confirmed is gone when
   * the filter opens again.
   */
  openFilter(): void {
    this.draft = this.business;
    this.isFiltering = true;
  }

  /**
   * Only here does the draft become the business that requests use.
   */
  filter(): void {
    this.business = this.draft;
    this.messages.load();
  }

  /**
   * Hands the form the message, the shared package and the waiting reply, if there is one. While a
   * transfer holds the package, a message with a waiting reply does not open; one without still
   * does.
   */
  open(message: PushMessage): void {
    const { local } = this;
    const stored = this.replyTo(message);
    // An upload that runs takes what it has sent away from under a form.
    if (stored && this.transfers.holds(local)) return;
    this.nav.push(() => import('./model-form.page'), { message, local, stored }).subscribe(() => this.reload());
  }

  upload(): void {
    void this.transfers.upload(this.packages, PACKAGE, PACKAGE);
  }

  /**
   * Reads both lists, because a row combines a message from the server with a reply from the
   * phone, and an upload changes the message too.
   */
  private reload(): void {
    this.messages.reload();
    this.replies.reload();
  }
}

/*
 * Lists the acceptance batches of a project in a paged table, narrowed by a region and a process.
 * Both filters live in fields that request reads; the two pickers replace one of them through
 * show, which then loads the report again. Every batch becomes a Row that carries its shortened,
 * coloured name, while the rate columns and the tap go back to the batch itself. project has to be
 * set before ngOnInit, because the first region is made from it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, map } from 'rxjs';
import { Api } from '@app/api/api';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { IN_USE } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { darkened } from '@app/theme/contrast';
import { ChartLegend } from '@app/widgets/chart/chart-legend.component';
import { textTail } from '@app/widgets/display/text-tail';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import { ReportCell } from '@app/widgets/report/report-cell.directive';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { TitleChoice } from '@app/widgets/title-choice.component';
import { nameOf, type NamedProject } from './named-project.model';
import { latestPercent, passRateLegend, percent, standingOf } from './pass-rates';
import { ProgressItemCheckPage } from './progress-item-check.page';
import { ProgressItemSelectPage, type ProgressItem } from './progress-item-select.page';

const TYPE = BatchType.ProcedureAcceptance;

/**
 * Name and colour are worked out once, when the answer arrives; the batch is kept for the columns
 * and for go.
 */
interface Row {
  batch: AcceptanceBatch;
  name: string;
  color?: string;
}

/**
 * Builds one rate column; the five differ only in their title and in how the text is drawn from
 * the batch.
 */
const rate = (title: string, text: (batch: AcceptanceBatch) => string) => ({
  title,
  width: 70,
  text: ({ batch }: Row) => text(batch),
});

/**
 * Only a null or undefined regionName gives way to the batch's own name; an empty one is kept.
 */
const placeOf = ({ regionName, name }: AcceptanceBatch) => regionName ?? name;

function rowOf(batch: AcceptanceBatch): Row {
  // Without a standing the colour stays undefined, and the soft text colour of the name class
  // applies.
  const standing = standingOf(batch);
  // The name holds just the tail of the place, which is why the template puts dots before it; the
  // column's fullText returns to placeOf for the whole.
  return { batch, name: textTail(placeOf(batch), 10), color: standing && darkened(standing.color) };
}

/** The batches of a project with the pass rate that each party has found. */
@Component({
  selector: 'batch-pass-rate-list',
  imports: [
    ChartLegend,
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    PageHeader,
    ReportCell,
    ReportPager,
    ReportTable,
    TitleChoice,
  ],
  template: `
    <page-header>
      <button titleContent titleChoice aria-haspopup="listbox" (click)="chooseRegion($event)">{{ region.name }}</button>
      <ion-button aria-label="筛选" (click)="chooseProcess($event)">
        <ion-icon slot="icon-only" name="qv-filter" />
      </ion-button>
    </page-header>
    <chart-legend [entries]="legend" />
    <div class="sub-title">合格率（%）：{{ process.name }}</div>
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="report.value" [frozen]="2" (rowTap)="go($event.batch)">
        <ng-template reportCell="name" let-row>
          <span class="name" [style.color]="row.color">...{{ row.name }}</span>
        </ng-template>
        <load-state [of]="report" />
      </report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
  styles: `
    .name {
      display: block;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
      color: var(--text-soft);
    }
  `,
})
export default class BatchPassRateListPage implements OnInit {
  project!: NamedProject;

  /**
   * The empty id means no restriction, and request turns it into null. This field must stay above
   * process, whose initial value reads it.
   */
  private readonly everyProcess = { id: '', name: '全部工序' };
  region!: ProgressItem;
  process: ProgressItem = this.everyProcess;
  readonly legend = passRateLegend;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  readonly report = pagedReport((skip, limit) => this.request(skip, limit));
  /**
   * The first two columns belong to the frozen 2 in the template, so a column put before them
   * would shift what is frozen. The supervisor has separate columns for the first and the last
   * check, while the other parties show one rate through latestPercent.
   */
  readonly columns: ReportColumns<Row> = [
    { title: '部位', cell: 'name', text: ({ name }) => name, fullText: ({ batch }) => placeOf(batch), width: 120 },
    { title: '检查项', text: ({ batch }) => batch.libraryName, width: 100, isLeftAligned: true },
    rate('施工', (batch) => latestPercent(batch, 'main')),
    rate('监理初验', (batch) => percent(batch.superFirstResultPercent)),
    rate('监理复验', (batch) => percent(batch.superLastResultPercent)),
    rate('甲方', (batch) => latestPercent(batch, 'partyA')),
    rate('第三方', (batch) => latestPercent(batch, 'third')),
  ];

  ngOnInit(): void {
    // The region must be there before the load, since request reads its id.
    this.region = this.wholeProject();
    this.report.load();
  }

  go(item: AcceptanceBatch): void {
    this.nav.push(() => import('@app/acceptance/records/acceptance-record-table.page'), { item });
  }

  /**
   * The whole project is put before its stages so that a narrowed list can be widened again. Its
   * entry has the project's id where the others have a stage's, and either one ends up as the
   * region id of the request.
   */
  chooseRegion(event: Event): void {
    listOf(this.api.regions.query(Velmor.enterpriseId, this.project.id, RegionType.Stage))
      .pipe(
        this.dialogs.loading(),
        map((stages) => ({ items: [this.wholeProject(), ...stages], item: this.region })),
        concatMap((params) => this.dialogs.popover(event, ProgressItemSelectPage, params)),
      )
      .subscribe({ next: (region) => this.show({ region }), error: notLoaded() });
  }

  chooseProcess(event: Event): void {
    // The processes lie two levels down, in the libraries of each group's children. A missing
    // level counts as empty, so a group without children adds nothing to the choice.
    listOf(this.api.libraries.categories(Velmor.enterpriseId, TYPE, null, 'libraries', IN_USE))
      .pipe(
        this.dialogs.loading(),
        map((groups) => groups.flatMap(({ children }) => children ?? []).flatMap(({ libraries }) => libraries ?? [])),
        map((processes) => ({ items: [this.everyProcess, ...processes], item: this.process })),
        concatMap((params) => this.dialogs.popover(event, ProgressItemCheckPage, params)),
      )
      .subscribe({ next: (process) => this.show({ process }), error: notLoaded() });
  }

  /**
   * The choice has a single key named like the field it replaces, so the other filter stays: a new
   * process is looked up in the region chosen before. The fields must be set before the load,
   * which reads them.
   */
  private show(choice: { region: ProgressItem } | { process: ProgressItem }): void {
    Object.assign(this, choice);
    this.report.load();
  }

  /**
   * Makes a new object at each call; the picker compares ids, so the present choice is still
   * found.
   */
  private wholeProject(): ProgressItem {
    return { id: this.project.id, name: nameOf(this.project) };
  }

  private request(skip: number, limit: number) {
    // Both filters are read at each request, so further pages follow the present choice. The
    // arguments go by position, and the run of nulls must keep its length for skip and limit to
    // land in their places.
    const { region, process } = this;
    // prettier-ignore
    return this.api.batchs
      .acceptanceBatchsQuery(Velmor.enterpriseId, TYPE, region.id, process.id || null, null, null, null, null, null, skip, limit)
      .pipe(map(({ items, total }) => ({ items: items.map(rowOf), total })));
  }
}

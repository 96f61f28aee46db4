/*
 * Fetches one batch with its nested checks and has `compareParties` turn them into one row per
 * target. `rows` stores the batch and the comparison on the way: the lines above the table read
 * both, the table gets `generalItems`, and each column group looks up its party's finding in the
 * row. Those lines stay hidden until the first load has succeeded.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { loader } from '@app/widgets/loading/loader';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { partyTitle } from '../lists/list-columns';
import { compareParties, type BatchComparison, type ComparedParty, type ComparedTarget } from './batch-comparison';
import { findingColumns } from './finding-columns';
import { openResults } from './open-results';
import { TargetTable } from './target-table.component';

/**
 * For a target that the party didn't check, the lookup gives `undefined`, which `findingColumns`
 * accepts.
 */
const foundBy = (party: ComparedParty, title: string) =>
  findingColumns(title, (row: ComparedTarget) => row.findings[party]);

/** One batch, with what each party found of its targets side by side. */
@Component({
  selector: 'report-batch-detail',
  imports: [TargetTable],
  template: `
    <target-table title="验收批详情" [of]="rows" [columns]="columns">
      @if (batch && comparison) {
        <div>{{ batch.regionName }} {{ batch.libraryName || items.libraryName }}</div>
        <div>施工单位：{{ comparison.mainLastUserName || '未检查' }}</div>
        <div>监理单位：{{ comparison.superLastUserName || '未检查' }}</div>
        <div>{{ partyName }}：{{ comparison.partyALastUserName || '未检查' }}</div>
      }
    </target-table>
  `,
})
export default class ReportBatchDetailPage implements OnInit {
  /** The row of the report; `id` is the batch's. */
  items!: { id?: string; libraryId?: string; libraryName?: string };

  batch?: AcceptanceBatch;
  comparison?: BatchComparison;

  /**
   * Has to stand above `columns`, whose titles are built from it at once.
   */
  readonly partyName = partyTitle('partyA');
  /**
   * The request takes `items.id` as given although its type lets it be missing, so whoever opens
   * the page has to pass one.
   */
  readonly rows = loader(
    () =>
      this.api.batchs.batchsGet(Velmor.enterpriseId, this.items.id!, 'matter;library;target;value').pipe(
        map((batch) => {
          this.batch = batch;
          // A batch without checks gives an empty table, and the names above it then read 未检查.
          this.comparison = compareParties(batch.matters ?? [], this.items.libraryId);
          return this.comparison.generalItems;
        }),
      ),
    [],
  );
  readonly columns: ReportColumns<ComparedTarget> = [
    { title: '指标', text: (row) => row.targetName, width: 100, tap: (row) => this.goto(row) },
    foundBy('main', '施工单位'),
    foundBy('super', '监理单位'),
    foundBy('project', `${this.partyName}(项目)`),
    foundBy('company', `${this.partyName}(公司)`),
    foundBy('group', `${this.partyName}(集团)`),
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.rows.load();
  }

  goto(row: ComparedTarget): void {
    // Rows come only from a load that has set `batch`, so it is there when one is tapped. The `id`
    // passed on is the batch's, as `openResults` expects, and the keys after the spread win over
    // those of the row.
    const { id, regionId, regionName, libraryName, batchType } = this.batch!;
    openResults(this.nav, { ...row, id, regionId, regionName, libraryName }, regionName, batchType);
  }
}

import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import type { ProblemOffRow } from '@app/api/v2/reports/problem-report.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { percentText } from '@app/measure/checks/party-fields';
import { CodeNamePipe } from '@app/widgets/display/code-name.pipe';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { FilterOverlay } from '@app/widgets/report-filter/filter-overlay.component';
import { deepestIds } from '@app/widgets/report-filter/selection-path';
import {
  TargetRegionSelectComponent,
  type PanelResult,
} from '@app/widgets/report-filter/target-region-select.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import { ReportCell } from '@app/widgets/report/report-cell.directive';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { countColumns } from './count-columns';

/** How far the problems of each unit and contract are closed. */
@Component({
  selector: 'problem-off-report',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    FilterOverlay,
    LoadState,
    PageHeader,
    ReportCell,
    ReportPager,
    ReportTable,
    TargetRegionSelectComponent,
  ],
  template: `
    <page-header [title]="reportTitle || '问题关闭报表'">
      <ion-button aria-label="筛选" (click)="display = true"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="report.value">
        <load-state [of]="report" />
        <ng-template reportCell="unit" let-row>
          {{ row.accountabilityUnitName }}
          @if (row.contractCode) {
            <div>({{ row.contractCode }})</div>
          }
        </ng-template>
      </report-table>
      <filter-overlay [open]="display" (dismiss)="panel.selectCancel()">
        <sort-popover #panel variant="ProblemOffReportFilterComponent" (selectComplelted)="filter($event)" />
      </filter-overlay>
    </ion-content>
    <report-pager [of]="report" />
  `,
})
export default class ProblemOffReportPage implements OnInit {
  reportTitle?: string;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly codeName = new CodeNamePipe();

  private readonly allTypes?: number = Velmor.config.get('problemoff:batchtype');
  batchType = this.allTypes;
  regionId?: string;
  ligraryId?: string;
  display = false;

  readonly report = pagedReport((skip, limit) =>
    // prettier-ignore
    this.api.reports.batchProblemOff(Velmor.enterpriseId, this.batchType, this.regionId, this.ligraryId, null, null, null, skip, limit),
  );
  readonly columns: ReportColumns<ProblemOffRow> = [
    { title: '责任单位', cell: 'unit', width: 124 },
    ...countColumns<ProblemOffRow>(
      (row) => [row.totalnum, row.rectifynum, row.overTimenum, row.verifynum, row.closenum],
      (row, countType) => this.goDetail(row, countType),
    ),
    { title: '关闭率', text: (row) => percentText(row.closerate), width: 72 },
    { title: '问题来源', text: (row) => this.codeName.transform(row.batchType, 1), width: 96 },
  ];

  ngOnInit(): void {
    this.report.load();
  }

  filter(result?: PanelResult): void {
    this.display = false;
    if (!result) return;
    const wasNarrowed = this.regionId || this.ligraryId || this.batchType !== this.allTypes;
    this.regionId = deepestIds(result.region);
    this.ligraryId = deepestIds(result.targets);
    this.batchType = result.types ?? this.allTypes;
    if (wasNarrowed || this.regionId || this.ligraryId || result.types) this.report.load();
  }

  goDetail(item: ProblemOffRow, type: number): void {
    const params = { item, batchType: this.batchType, type, region: this.regionId, target: this.ligraryId };
    this.nav.push(() => import('../point-records/problem-off-report-detail.page'), params);
  }
}

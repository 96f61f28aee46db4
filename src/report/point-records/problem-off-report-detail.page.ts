import { Component } from '@angular/core';
import { Velmor } from '@app/core/velmor';
import { COUNTED_PARTS, CountedProblems } from './counted-problems';

/** A responsible unit in the report of closed problems. */
interface UnitRow {
  accountabilityUnitId?: string;
  contractCode?: string;
  batchType: number;
}

/** The problems behind a count of the report of closed problems. */
@Component({ selector: 'problem-off-report-detail', imports: [COUNTED_PARTS], templateUrl: './counted-problems.html' })
export default class ProblemOffReportDetailPage extends CountedProblems<UnitRow> {
  protected request(skip: number, limit: number) {
    const { accountabilityUnitId, contractCode, batchType } = this.item;
    // prettier-ignore
    return this.api.reports.batchProblemOffDetail(
      Velmor.enterpriseId, batchType, accountabilityUnitId, this.region, this.target, this.type, contractCode, skip, limit,
    );
  }
}

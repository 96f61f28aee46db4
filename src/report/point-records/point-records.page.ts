import { Component } from '@angular/core';
import { Velmor } from '@app/core/velmor';
import { COUNTED_PARTS, CountedProblems } from './counted-problems';

/** A responsible unit in the problem statistics. */
interface UnitRow {
  id?: string;
  contractCode?: string;
  batchType: number;
}

/** The problems behind a count of the problem statistics. */
@Component({ selector: 'point-records', imports: [COUNTED_PARTS], templateUrl: './counted-problems.html' })
export default class PointRecordsPage extends CountedProblems<UnitRow> {
  projectId?: string;
  fromDate?: string;
  toDate?: string;

  /** Empty texts are left out. */
  protected request(skip: number, limit: number) {
    const { id, contractCode, batchType } = this.item;
    const texts = [this.projectId, contractCode, id, this.region, this.target, this.fromDate, this.toDate];
    const [project, contract, unit, regions, libraries, from, to] = texts.map((text) => text || undefined);
    // prettier-ignore
    return this.api.reports.problemOffStatisticsDetail(
      Velmor.enterpriseId, batchType, project, contract, unit, regions, libraries, this.type, from, to, skip, limit,
    );
  }
}

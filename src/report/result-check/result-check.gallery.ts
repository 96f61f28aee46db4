/*
 * Provides gallery entries that open the result page on real rows. For each one atProblem fetches
 * the results of a business, picks the first with the given target name and turns it into the
 * page's parameters.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

const page = () => import('./report-result-check.page');

/** The target at which a problem of that business was found. */
const atProblem = (batchType: number, name: string, proDet?: boolean) => () =>
  inject(Api)
    .batchs.batchResults(Velmor.enterpriseId, batchType)
    .pipe(
      map((problems) => problems.find(({ targetName }) => targetName === name)!),
      map((problem) => {
        const { batchId } = problem as { batchId?: string };
        // The page reads `id` as the batch unless proDet is set, so the row's own id gives way to
        // the batch id. matterId is cleared after the spread, so the page's request names no
        // matter.
        const items = { ...problem, id: batchId, batchId, matterId: undefined };
        return { items, tittle: problem.regionName, batchType, proDet };
      }),
    );

export default [
  entry({ name: 'results-measured', page, params: atProblem(BatchType.Measurement, '表面平整度') }),
  entry({ name: 'results-problem', page, params: atProblem(BatchType.DailyInspection, '楼板开裂', true) }),
  entry({ name: 'results-unplaced', page, params: atProblem(BatchType.SafetyInspection, '电缆拖地', true) }),
];

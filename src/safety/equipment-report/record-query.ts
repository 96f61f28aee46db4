/*
 * Builds the function by which pages query acceptances and move on to the table of counts. The
 * services are injected when the field is created, and the returned function can then run later,
 * outside an injection context.
 */
import { inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { sender } from '@app/widgets/sender';
import type { AcceptanceRow } from './counted-records';

interface Question {
  regionId: string;
  unitId?: string;
  fromDate?: string | null;
  toDate?: string | null;
}

/** A field of a page: asks for all acceptances of a region, and opens the table that counts them. */
export function recordQuery() {
  const api = inject(Api);
  const nav = inject(Navigator);
  const asking = sender();
  // `adapt` may change the records before the table gets them, for example to shorten their
  // places. By default they pass through unchanged.
  return ({ regionId, unitId = '', fromDate, toDate }: Question, adapt = (records: AcceptanceRow[]) => records) => {
    const request = () =>
      api.reports.queryEquipmentAcceptance(Velmor.enterpriseId, regionId, unitId, fromDate, toDate, 'details');
    // A missing answer becomes an empty list, so the table still opens and shows zeros.
    asking
      .run(request, { failed: '加载失败' })
      .subscribe((answer) =>
        nav.push(() => import('./security-record-table.page'), { navData: adapt(answer?.items ?? []) }),
      );
  };
}

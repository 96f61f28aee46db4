/*
 * Downloads one row for each pair of region and sub-item that the server reports as accepted, into
 * a table for one region.
 */
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { SafetyAcceptanceRecord } from '@app/api/v2/reports/safety-report.model';
import { DownloadTable } from '@app/core/local/transfer/download-table';

type AcceptedPart = Pick<SafetyAcceptanceRecord, 'regionid' | 'categoryId'>;

/** Which parts of a region the server knows as accepted, for each sub-item. */
export class LocalSafeAccept extends DownloadTable<AcceptedPart> {
  /**
   * `key` changes only the table's name. The request still goes by `regionId`, so another key
   * gives the same query a separate table.
   */
  constructor(api: Api, enterpriseId: string, regionId: string, key = regionId) {
    super(api, enterpriseId, regionId, {
      table: `safeAccept_${key}`,
      request: () => api.reports.safetyAcceptance(enterpriseId, BatchType.SafetyAcceptance, regionId),
    });
  }
}

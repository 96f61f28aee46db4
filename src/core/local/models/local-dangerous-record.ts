/*
 * Keeps a stage's dangerous sub-projects in a table of its own, filled by the same query that is
 * exported for use without the table.
 */
import type { Api } from '@app/api/api';
import { DangerousStatus, type DangerousProject } from '@app/api/v2/safety/dangerous.model';
import type { RequestOptions } from '../../connection/api-client-base';
import { DownloadTable } from '../transfer/download-table';

/** The dangerous sub-projects of a stage that are under way. */
export class LocalDangerousRecord extends DownloadTable<DangerousProject> {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, {
      table: `local-dangerous-record-${regionId}`,
      request: (options) => queryUnderWay(api, enterpriseId, regionId, options),
    });
  }
}

/**
 * Only the region and the status narrow the answer. The arguments go by position, so the nulls
 * must stay in number and order for the status to land in its place.
 */
export function queryUnderWay({ dangerous }: Api, enterpriseId: string, regionId: string, options?: RequestOptions) {
  const status = DangerousStatus.UnderWay;
  return dangerous.queryDangerousNewApp(enterpriseId, regionId, null, null, null, null, status, null, null, options);
}

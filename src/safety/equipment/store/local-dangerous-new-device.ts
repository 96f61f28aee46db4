import type { Api } from '@app/api/api';
import type { RegisteredMachine } from '@app/api/v2/safety/hoisting.model';
import { DownloadTable } from '@app/core/local/transfer/download-table';

/** Where hoisting machines lie in the library of dangerous sub-projects, and the state in which they are offered. */
const HOISTING_CATEGORY = 'STUVK335544320000400002';
const HOISTING_LIBRARY = 'STUVK33554432000040000200002';
const REGISTERED = 3;

/** The hoisting machines that are registered for a region. */
export class LocalDangerousNewDevice extends DownloadTable<RegisteredMachine> {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, {
      table: `biz524288-dangerousNew-device${regionId}`,
      request: () =>
        api.dangerous.queryEngineeringDangerousNew(
          enterpriseId,
          regionId,
          [HOISTING_CATEGORY],
          [HOISTING_LIBRARY],
          REGISTERED,
        ),
    });
  }
}

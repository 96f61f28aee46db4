import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { LocalTable } from '@app/core/local/local-table';
import type { DivisionMember } from '@app/core/local/models/regions/local-partner-users';
import { LocalBizProblems } from './local-biz-problems';

export class LocalBiz256Problems extends LocalBizProblems {
  /** The problem items that users have typed on this site. */
  readonly localCustomerQuestions = new LocalTable<LibraryTarget>(`${this.model}-questions-${this.enterpriseId}`);
  /** The people to whom the construction units have given regions. */
  readonly dvMembers = new LocalTable<DivisionMember>(`${this.model}-divide-members-${this.regionId}`);

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, BatchType.DailyInspection);
    this.constructionUser.divideMembers = this.dvMembers;
  }
}

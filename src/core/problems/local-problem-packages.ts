/*
 * Ties the enterprise's problem packages to the offline store that is built for one stage id.
 */
import type { Api } from '@app/api/api';
import { LocalPackages } from '../local/packages/local-packages';
import { LocalProblemOffline } from './local-problem-offline';

/** The stages whose problems are on the phone. */
export class LocalProblemPackages extends LocalPackages<LocalProblemOffline> {
  constructor(api: Api, enterpriseId: string) {
    // `LocalProblemOffline` hands its own base class this same name; change both together.
    super(api, enterpriseId, 'problemoff');
  }

  getItem(stageId: string): LocalProblemOffline {
    return new LocalProblemOffline(this.api, this.enterpriseId, stageId);
  }
}

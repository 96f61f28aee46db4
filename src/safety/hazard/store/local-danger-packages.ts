import type { Api } from '@app/api/api';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import { LocalDanger } from './local-danger';

/** The regions whose hazard sources are on the phone. */
export class LocalDangerPackages extends LocalPackages<LocalDanger> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'danger');
  }

  getItem(regionId: string): LocalDanger {
    return new LocalDanger(this.api, this.enterpriseId, regionId);
  }
}

/*
 * Lists the engineerings with hoisting machines that can be kept as packages, and makes the
 * `LocalHoisting` for each region.
 */
import type { Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import type { PackageProject } from '@app/core/local/packages/package.model';
import { settings } from '@app/settings';
import { LocalHoisting } from './local-hoisting';

/** The engineerings that hold the user's machines. The city keeps those of its sites. */
export class LocalHoistingPackages extends LocalPackages<LocalHoisting> {
  /**
   * An id that has the site letter anywhere in it is replaced by the city's before the base class
   * gets it; any other id goes through unchanged.
   */
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId.includes(settings.citySiteLetter) ? settings.city : enterpriseId, 'hoistings');
  }

  getItem(regionId: string): LocalHoisting {
    return new LocalHoisting(this.api, this.enterpriseId, regionId);
  }

  protected override queryServer(): Observable<PackageProject[]> {
    return this.api.dangerous.queryHoistingMachineryRegion(this.enterpriseId);
  }
}

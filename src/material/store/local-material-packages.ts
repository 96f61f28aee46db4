/*
 * Ties the general handling of offline packages to materials: it names their table for the base
 * class and builds the LocalMaterial of a region on request.
 */
import type { Api } from '@app/api/api';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import { LocalMaterial } from './local-material';

export class LocalMaterialPackages extends LocalPackages<LocalMaterial> {
  constructor(api: Api, enterpriseId: string) {
    // The table of the packages is spelt so.
    super(api, enterpriseId, 'mateiral');
  }

  getItem(regionId: string): LocalMaterial {
    return new LocalMaterial(this.api, this.enterpriseId, regionId);
  }
}

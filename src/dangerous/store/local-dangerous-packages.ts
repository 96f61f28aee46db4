/*
 * Manages the downloaded packages of all regions and opens the store of a single one. Clearing a
 * package also clears the libraries once no package is left.
 */
import { concatMap, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import { DANGEROUS_MODEL, LocalDangerous } from './local-dangerous';

export class LocalDangerousPackages extends LocalPackages<LocalDangerous> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, DANGEROUS_MODEL);
  }

  getItem(regionId: string): LocalDangerous {
    return new LocalDangerous(this.api, this.enterpriseId, regionId);
  }

  /**
   * The remaining packages are counted only after the base class has cleared this one. Its answer
   * is passed on unchanged.
   */
  override clearItem(regionId: string, isOver?: boolean): Observable<boolean> {
    return super.clearItem(regionId, isOver).pipe(
      concatMap((isGone) =>
        this.findAll().pipe(
          concatMap((left) => (left.length ? of([]) : this.getItem(regionId).libraries.removeAll())),
          map(() => isGone),
        ),
      ),
    );
  }
}

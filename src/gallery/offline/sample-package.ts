import { concatMap, from, lastValueFrom, type Observable } from 'rxjs';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';

/** Downloads the first package that the server offers, and yields its region once the records are in it. */
export function samplePackage<Module extends LocalBizModule>(
  packages: LocalPackages<Module>,
  record: (local: Module) => Promise<unknown>,
): Observable<OpenedRegion> {
  return from(lastValueFrom(packages.query())).pipe(
    concatMap(async (list) => {
      const [parent] = list;
      const [region] = parent.children;
      await new Promise<unknown>((done, fail) => packages.download(list, region, done, fail));
      await record(packages.getItem(region.id));
      return { parent, ...region };
    }),
  );
}

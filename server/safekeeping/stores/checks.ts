/*
 * Makes a store from any package list whose modules offer the tables of `LocalMeasure`. Recording
 * builds a batch, a matter within it and one measured point, then saves them to three tables of
 * the module; the authors come from the matters that the sample site holds. A separate helper
 * moves a saved matter into the table of stashed ones.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '../../../src/api/api';
import type { MatterRecord } from '../../../src/api/v2/checks/batch.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import type { LocalMeasure } from '../../../src/core/local/modules/local-measure';
import type { LocalPackages } from '../../../src/core/local/packages/local-packages';
import { Velmor } from '../../../src/core/velmor';
import { batches, matters } from '../../site/quality/batches';
import type { Saved, Store } from '../store.model';

type List = new (api: Api, site: string, ...more: any[]) => LocalPackages<any>;

/** A store on `LocalMeasure`, by its package list and that list's further arguments. */
export function checks(Packages: List, ...more: unknown[]): Store<LocalMeasure> {
  return {
    packages: (api, site) => new Packages(api, site, ...more),

    async record(module, number) {
      const region = { id: `${module.regionId}00001`, name: '1#楼' };
      const [library, targets, role] = [
        { id: `L${number}`, categoryId: `C${number}` },
        [{ id: 'T' }],
        EnterpriseType.Construction,
      ];
      const batch = module.newBatch(region, library, targets, role, null, number);
      const matter = module.newMatter(batch.id, region, library, targets, role, null, number);
      matter.checkedDate ??= new Date().toISOString();
      const target = module.newTargetValue(module.newLibraryValue(matter, region, library.id), region, 'T');
      const mark = { id: Velmor.uuid(), uniqueId: 'plan', group: 'plan', geometry: '1,2' };
      const { groupId, values } = module.newTargetValuePoint(target, mark.id, Velmor.uuid());
      // `values` is the array of the returned point itself, so the push changes that point and has
      // to come before the matter is saved.
      values.push('3');
      // Check panels group some photos by the batch instead.
      const group = number % 2 ? groupId : `${module.model}-att-${batch.id}-2-T${number}`;
      await firstValueFrom(module.localGeo.addOrUpdate(mark));
      await firstValueFrom(module.batchs.addOrUpdate(batch));
      await firstValueFrom(module.matters.addOrUpdate(matter));
      // Number 1 gives the point's own `groupId`, number 2 a group that ends in `-2-T2` and
      // contains the batch's id.
      return { id: matter.id, table: module.matters, group };
    },

    // Goes through all matters instead of stopping at the first, so a doubled one shows twice; a
    // matter whose batch the site lacks doesn't count.
    authors: (site, id) =>
      site
        .get(matters)
        .all((matter) => matter.id === id && site.get(batches).find(matter.batchId))
        .map(({ creatorUserId }) => creatorUserId),
  };
}

/** Puts a check aside as a problem whose target isn't chosen yet: its photos lie with its answers. */
export function putAside(module: LocalMeasure, { id, group }: Saved): Promise<unknown> {
  return module.withTraces(async () => {
    const matter = await firstValueFrom(module.matters.delete(id));
    // Emptying `libraries` drops the chosen target, so the photo group has to be kept in `_value`.
    const aside = { ...matter, libraries: [], _value: { groupId: group } };
    return firstValueFrom(module.stashMatters.addOrUpdate(aside as unknown as MatterRecord));
  });
}

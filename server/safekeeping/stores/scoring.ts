/*
 * Saves a monthly scoring check with one point and takes the lookup of authors from `checks`.
 * `record` builds batch, matter, library, target and point in that order, since each is made from
 * the one before, and saves only batch and matter, which carry the rest.
 */
import { firstValueFrom } from 'rxjs';
import { Velmor } from '../../../src/core/velmor';
import type { LocalSecMonth } from '../../../src/safety/scoring/local-sec-month';
import { LocalSecMonthPackages } from '../../../src/safety/scoring/local-sec-month-packages';
import type { Store } from '../store.model';
import { checks } from './checks';

/** All checks of a task share its one batch. */
export const scoring: Store<LocalSecMonth> = {
  packages: (api, site) => new LocalSecMonthPackages(api, site),
  authors: checks(LocalSecMonthPackages).authors,

  async record(local, number) {
    const region = { id: local.regionId, name: '一期' };
    const batch = local._newBatch(region, 2);
    const matter = local._newMatter(batch.id, region, 2);
    // The number picks the library, so number 3 scores 'L3' and different numbers do not share
    // one.
    const target = local.newTargetValue(local.newLibraryValue(matter, region, `L${number}`), region, 'T');
    const group = `biz${local.batchType}_${Velmor.uuid()}`;
    target.values.push(local._newTargetValuePoint(region, target, Velmor.uuid(), group));
    await firstValueFrom(local.batchs.addOrUpdate(batch));
    await firstValueFrom(local.matters.addOrUpdate(matter));
    return { id: matter.id, table: local.matters, group };
  },
};

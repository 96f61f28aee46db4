/*
 * Extends the store made by `checks` with a meeting, where several people measure the same target
 * on the same floor. `record` builds the chain from batch to point, writes the person's name into
 * the point and saves batch and matter. `found` walks the site's matters of that floor down to
 * their points and pairs each name with its photo group.
 */
import { firstValueFrom } from 'rxjs';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import type { LocalMeasure } from '../../../src/core/local/modules/local-measure';
import { Velmor } from '../../../src/core/velmor';
import { targetValuesOf } from '../../site/quality/batch-checks';
import { matters } from '../../site/quality/batches';
import type { Store } from '../store.model';
import { checks } from './checks';

const targets = [{ id: 'T' }];
/**
 * The place is the last part of the id: region 'R' and place 2 give 'R000012'.
 */
const floorOf = (regionId: string, place: number) => ({ id: `${regionId}00001${place}`, name: '1层' });

/** Checks that a colleague records under the same ids: at one place they measure the same target, and each fills in the form of a pile. */
export function measurements(...list: Parameters<typeof checks>): Store<LocalMeasure> {
  return {
    ...checks(...list),
    meeting: {
      async record(module, place, name) {
        const region = floorOf(module.regionId, place);
        const choice = [region, { id: 'L' }, targets, EnterpriseType.Construction] as const;
        // A matter already saved for this batch is used again, so a further point joins the
        // earlier ones instead of starting a new matter.
        const batch = module.newBatch(...choice);
        const matter =
          (await firstValueFrom(module.matters.find(({ batchId }) => batchId === batch.id))) ??
          module.newMatter(batch.id, ...choice);
        const library = module.newLibraryValue(matter, region, 'L');
        const target = module.newTargetValue(library, region, 'T');
        const point = module.newTargetValuePoint(target, Velmor.uuid(), Velmor.uuid(), '-40', '60', 'floor');
        // `found` takes the first value of a point as the name, so nothing may be pushed before
        // it.
        point.values.push(name);
        await firstValueFrom(module.batchs.addOrUpdate(batch));
        await firstValueFrom(module.matters.addOrUpdate(matter));
        return point.groupId;
      },

      found: (site, regionId, place) =>
        site
          .get(matters)
          .all((matter) => matter.regionId === floorOf(regionId, place).id)
          .flatMap(targetValuesOf)
          .flatMap(({ values }) => values.map(({ values: [name], groupId }) => ({ name, group: groupId }))),
    },
  };
}

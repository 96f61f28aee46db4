/*
 * Accepts parts through `PartPoints` and finds them again on the site. `accept` does the saving
 * for both uses: `record` keeps the place and varies the item, while a meeting varies the place
 * and keeps item '0', so that people at one place work on the same item. They are told apart by
 * the liable person's name, which `found` returns with the photo group of each point.
 */
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { Velmor } from '../../../src/core/velmor';
import type { LocalSecurityAcceptance } from '../../../src/safety/part-acceptance/local-security-acceptance';
import { LocalSecurityAcceptancePackages } from '../../../src/safety/part-acceptance/local-security-acceptance-packages';
import { PartPoints } from '../../../src/safety/part-acceptance/part-points';
import { FIT_ITEM } from '../../../src/safety/part-acceptance/point-entry.model';
import { targetValuesOf } from '../../site/quality/batch-checks';
import { matters } from '../../site/quality/batches';
import type { Store } from '../store.model';
import { checks } from './checks';

/**
 * Region 'R' and place 1 give 'R00091'. `accept` and `found` must both build the id here, or
 * nothing is found.
 */
const floorOf = (regionId: string, place: number) => ({ id: `${regionId}0009${place}`, name: '1层' });

/** Accepts the part at a point of its own. */
function accept(module: LocalSecurityAcceptance, place: number, item: string, liabilityName = '') {
  const subItem = { id: `C${item}`, name: `分项${item}` };
  const points = new PartPoints(module, floorOf(module.regionId, place), subItem, EnterpriseType.Construction);
  const spot = { id: Velmor.uuid(), latlng: [-40, 60] as [number, number], drawingId: 'floor' };
  return points.reSet(spot, { problems: [FIT_ITEM], timeLimit: '3', liabilityName });
}

export const partAcceptance: Store = {
  ...checks(LocalSecurityAcceptancePackages),

  async record(module: LocalSecurityAcceptance, number) {
    // `reSet` yields a list and the first entry stands for the saved point; an empty list would
    // throw here.
    const [{ matterId, groupId }] = await accept(module, 1, String(number));
    return { id: matterId, table: module.matters, group: groupId };
  },

  meeting: {
    record: async (module: LocalSecurityAcceptance, place, name) => (await accept(module, place, '0', name))[0].groupId,
    found: (site, regionId, place) =>
      site
        .get(matters)
        .all((matter) => matter.regionId === floorOf(regionId, place).id)
        .flatMap(targetValuesOf)
        .flatMap(({ values }) =>
          values.map(({ liabilityName = '', groupId }) => ({ name: liabilityName, group: groupId })),
        ),
  },
};

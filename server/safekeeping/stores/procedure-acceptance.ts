/*
 * Accepts parts of a floor through the check panel and adds a meeting of two kinds. At even places
 * each person accepts a named part as a batch; at odd places they measure piles, which is left to
 * the store from `measurements`. `record` and `found` choose by the same parity, and each kind
 * builds its own floor ids, so both have to change together.
 */
import type { LocalBiz16384 } from '../../../src/acceptance/store/local-biz16384';
import { LocalBiz16384Packages } from '../../../src/acceptance/store/local-biz16384-packages';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { PANEL_RULES } from '../../../src/measure/checks/batch/panel-rules';
import { PlaceBatches } from '../../../src/measure/checks/batch/place-batches';
import type { BatchSelection } from '../../../src/measure/select/batch-selection.model';
import type { Site } from '../../site';
import { mattersOf } from '../../site/quality/batch-checks';
import { batches } from '../../site/quality/batches';
import type { Store } from '../store.model';
import { checks } from './checks';
import { measurements } from './measurements';

/**
 * Region 'R' and place 2 give 'R00001002'.
 */
const floorOf = (regionId: string, place: number) => ({ id: `${regionId}0000100${place}`, name: '1层' });

/** Accepts a part of a floor, as a new batch of the check panel. */
async function accept(local: LocalBiz16384, place: number, part: string) {
  const library = { id: 'L', name: '钢筋安装' };
  const event = { region: floorOf(local.regionId, place), library, targets: [{ id: 'T' }] };
  const panel = new PlaceBatches(
    local,
    { event } as unknown as BatchSelection,
    { roleType: EnterpriseType.Construction },
    PANEL_RULES.new,
  );
  const entry = await panel.open();
  // The part's name becomes the batch's name, and `acceptedOn` returns it from there.
  entry.core.name = part;
  // The new point is added to the entry's first target and then given its value, which must happen
  // before the panel saves the entry.
  local.newTargetValuePoint(entry.targetValues[0], '', '', '', '', '').values = ['3'];
  await panel.save(entry, {}, { result: true, ybp: 1 });
  return entry;
}

const piles = measurements(LocalBiz16384Packages);

export const procedureAcceptance: Store = {
  ...checks(LocalBiz16384Packages),

  // The number serves as the place as well, so number 3 accepts '3段' on a floor of its own.
  async record(module: LocalBiz16384, number) {
    const { matter, groupId } = await accept(module, number, `${number}段`);
    return { id: matter.id, table: module.matters, group: groupId };
  },

  /** At every other place they work on the piles of one region. */
  meeting: {
    record: async (module: LocalBiz16384, place, name) =>
      place % 2 ? piles.meeting!.record(module, place, name) : (await accept(module, place, name)).groupId,
    found: (site, regionId, place) =>
      place % 2 ? piles.meeting!.found(site, regionId, place) : acceptedOn(site, floorOf(regionId, place).id),
  },
};

/**
 * The group is rebuilt from the ids: batch 'B' and matter 'M' give 'biz16384-att-B-2-M'. It has to
 * equal the `groupId` that `accept` returns.
 */
const acceptedOn = (site: Site, floor: string) =>
  site
    .get(batches)
    .all(({ regionId }) => regionId === floor)
    .flatMap(({ id, name }) =>
      mattersOf(site, id).map((matter) => ({ name, group: `biz16384-att-${id}-2-${matter.id}` })),
    );

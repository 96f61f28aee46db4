/*
 * Two stores that each save a piece of offline work locally and then find it again on the site.
 * `record` puts a fresh project or machine on the site, saves a row for it under the same id, and
 * returns that id with the table and photo group. By that id `authors` later lists who created
 * what arrived, and `end` closes the project or deletes the machine. In `rivals`, `change` makes
 * one of two competing edits and `found` reads both back, in the order of `part`.
 */
import { firstValueFrom } from 'rxjs';
import { DangerousStatus } from '../../../src/api/v2/safety/dangerous.model';
import { DemolitionState } from '../../../src/api/v2/safety/hoisting.model';
import { Velmor } from '../../../src/core/velmor';
import type { LocalHoisting } from '../../../src/dangerous/hoisting/local-hoisting';
import { LocalHoistingPackages } from '../../../src/dangerous/hoisting/local-hoisting-packages';
import type { LocalDangerous } from '../../../src/dangerous/store/local-dangerous';
import { LocalDangerousPackages } from '../../../src/dangerous/store/local-dangerous-packages';
import { dismantlingGroup } from '../../../src/dangerous/store/photo-groups';
import { WeeklyUpdate } from '../../../src/dangerous/update/weekly-update';
import { newWorkRecord } from '../../../src/dangerous/update/work-record';
import { dangerousOperations, dangerousProjects } from '../../site/dangerous/dangerous-projects';
import { dismantlings, hoistingMachines } from '../../site/dangerous/hoisting-machines';
import type { Store } from '../store.model';

/**
 * Both rival edits go to this one project, so it has to exist in the local table for `change` and
 * on the site for `found`.
 */
const PIT = 'dangerous-1-first';

export const dangerousUpdates: Store<LocalDangerous> = {
  packages: (api, site) => new LocalDangerousPackages(api, site),
  async record({ localDangerousRecord, localDangerousRecordUp: table }, _, site) {
    const [known] = await firstValueFrom(localDangerousRecord.findAll());
    // A copy of a project already held locally brings all its fields along; the new id keeps the
    // original untouched on the site.
    const project = { ...known, id: Velmor.uuid() };
    site.get(dangerousProjects).put([project]);
    const update = new WeeklyUpdate(project, []);
    const { id } = update.value;
    update.setWorkRecord(newWorkRecord(id, 'daily'));
    await firstValueFrom(table.addOrUpdate(update.toSave()));
    return { id, table, group: update.record!.groupId2 };
  },
  // Matched by project, not by operation: an update that arrives twice gives two entries, and one
  // that never arrives gives an empty list.
  authors: (site, id) =>
    site
      .get(dangerousOperations)
      .all(({ dangerousId }) => dangerousId === id)
      .map(({ creatorUserId }) => creatorUserId),
  end: (site, id) => Object.assign(site.get(dangerousProjects).find(id)!, { status: DangerousStatus.NotUnderWay }),
  rivals: {
    /** The plan, and the first of the week's numbers, which each update names anew. */
    async change(local, part, value) {
      const project = await firstValueFrom(local.localDangerousRecord.find(({ id }) => id === PIT));
      const update = new WeeklyUpdate(project!, await firstValueFrom(local.libraries.findAll()));
      // The first detail with a truthy value counts as the known number; without one it is an
      // empty string.
      const known = project!.details?.find((entry) => entry.value)?.value ?? '';
      // Part 0 hands the first row its known number back and changes the plan; part 1 changes the
      // number alone. With 12 known and '5' given, part 0 sends 12 and plan '5', part 1 sends '5'
      // and sets no plan.
      update.changeTarget(part ? value : String(known), update.rows[0]);
      if (!part) update.setPlan(value);
      await firstValueFrom(local.saveUpdate(update.toSave(), project!));
    },
    found(site) {
      const { nextPlan, details } = site.get(dangerousProjects).find(PIT)!;
      // `String` keeps both places filled: a missing plan becomes 'undefined' and the number stays
      // second.
      return [nextPlan, details?.find(({ value }) => value)?.value].map(String);
    },
  },
};

export const dismantling: Store<LocalHoisting> = {
  packages: (api, site) => new LocalHoistingPackages(api, site),
  async record({ localHoistingRecordUp: table, regionId }, _, site) {
    const id = Velmor.uuid();
    const machine = { id, name: '塔吊', engineeringName: '一期', batchType: 0 };
    site.get(hoistingMachines).put([{ ...machine, regionId, machineNumber: '', libCategoryName: '' }]);
    await firstValueFrom(table.addOrUpdate({ ...machine, demolitionState: DemolitionState.Dismantled }));
    return { id, table, group: dismantlingGroup(id) };
  },
  // Reads the dismantlings, not the machines, so the machine that `record` puts on the site is not
  // itself counted as an arrival.
  authors: (site, id) =>
    site
      .get(dismantlings)
      .all((one) => one.id === id)
      .map(({ creatorUserId }) => creatorUserId),
  end: (site, id) => site.get(hoistingMachines).delete([id]),
  rivals: {
    /** Two machines. */
    async change(local, part, day) {
      // `part` is a position in the local list, while `found` asks for crane 1 and then crane 2;
      // the list must keep that order for the days to match.
      const machine = (await firstValueFrom(local.localHoistingRecord.findAll()))[part];
      const confirmed = { demolitionState: DemolitionState.Dismantled, demolitionTime: day };
      await firstValueFrom(local.confirm(machine, confirmed));
    },
    found: (site) =>
      [1, 2].map((number) => site.get(dismantlings).find(`crane-${number}-placed`)?.demolitionTime ?? ''),
  },
};

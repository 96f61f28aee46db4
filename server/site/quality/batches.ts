/*
 * Gathers the checks a site begins with into three tables. firstChecks joins those made here with
 * those of other modules, each as a batch with its matters; the tables of batches and matters are
 * two views of that list, which is how a matter's batchId finds its batch. For a region and
 * library, check makes a contractor's and a supervisor's matter, with values from pointsOf and
 * verdicts from verdictOn. The values follow from region id and role, without chance.
 */
import { siteOf } from '../../../src/api/region-ids';
import { BatchType, PointKind, PointResult, type BatchRecord } from '../../../src/api/v2/checks/batch.model';
import type { LibraryTarget } from '../../../src/api/v2/checks/library.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { Table } from '../../table';
import { libraries, type Library } from '../base/libraries';
import { teamsOf, unitsOf } from '../base/organisation';
import { regions, type Region } from '../base/regions';
import { pileCheck } from './pile-checks';
import { otherProjects } from '../reports/other-projects';
import { specialInspections } from '../reports/special-inspections';
import { firstPatrols } from '../safety/hazards';
import { firstInspections } from '../safety/inspections';
import { itemChecks } from '../safety/item-checks';
import { firstAcceptances } from '../safety/safety-acceptances';
import { acceptedFloors } from './accepted-floors';
import { answeredBy, firstBatch, firstCheck, verdictOn, type Matter, type Rectification } from './check-records';
import { firstProblems } from './problems';

/**
 * A source that brings steps must be listed here as well as in firstChecks, or its rectifications
 * are missing from the table.
 */
export const rectifications = (site: Site) =>
  new Table<Rectification>(
    [...site.get(firstProblems), ...site.get(firstPatrols), ...site.get(otherProjects), site.get(pileCheck)].flatMap(
      ({ steps }) => steps,
    ),
  );

export const batches = (site: Site) => new Table<BatchRecord>(site.get(firstChecks).map(({ batch }) => batch));
export const matters = (site: Site) => new Table<Matter>(site.get(firstChecks).flatMap((check) => check.matters));

interface Check {
  batch: BatchRecord;
  matters: Matter[];
}

/** The lower floors of the first project's first building have been accepted and measured. */
function firstChecks(site: Site): Check[] {
  const [building] = site.get(regions).all(({ regionType }) => regionType === RegionType.Building);
  const floors = building.children.slice(0, 3) as Region[];
  // Just a filter: step, and with it the date, follows the order of the libraries table and not of
  // this list. The third library on the third floor is checked at 2 * 9 + 2 * 3 - 30 = -6 days.
  const accepted = ['钢筋安装', '模板安装', '混凝土浇筑'];
  const ofType = (type: number) => site.get(libraries).all((library) => library.type === type);
  // Some sources give more than batch and matters, such as steps or groups, which the two tables
  // leave aside. firstProblems has one matter to a batch, so it is wrapped; pileCheck is a single
  // check and isn't spread.
  return [
    ...site.get(firstProblems).map(({ batch, matter }) => ({ batch, matters: [matter] })),
    ...floors.flatMap((floor, level) =>
      ofType(BatchType.ProcedureAcceptance)
        .filter(({ name }) => accepted.includes(name))
        .map((library, step) => check(floor, library, level * 9 + step * 3 - 30)),
    ),
    ...floors.flatMap((floor, level) =>
      (floor.children as Region[]).map((room) => check(room, ofType(BatchType.Measurement)[0], level * 7 - 20)),
    ),
    ...site.get(acceptedFloors),
    ...site.get(otherProjects),
    ...site.get(firstAcceptances),
    ...site.get(specialInspections).flatMap(({ checks }) => checks),
    ...site.get(firstPatrols),
    ...site.get(firstInspections),
    ...site.get(itemChecks),
    site.get(pileCheck),
  ];
}

/** Checked by the contractor, and a day later by the supervisor. */
function check(region: Region, library: Library, days: number): Check {
  const [unit] = unitsOf(siteOf(region.id));
  const [team] = teamsOf(unit.id);
  const responsibility = answeredBy(unit, team);
  // Base of both ids: the batch adds 1, a matter its role and 1, so the matters of the two roles
  // stay apart.
  const name = `biz${library.type}-${region.id}-${library.id}`;
  const batch = { ...responsibility, ...firstBatch(md5(`${name}-1`), region, library) };
  const matter = (roleType: number, id: number, author: string, checkedDate: string): Matter => {
    const matterId = md5(`${name}-${roleType}-1`);
    const place = { batchId: batch.id, matterId, regionId: region.id, libraryId: library.id };
    const targets = library.targets.map((target) => {
      const ids = { ...place, targetId: target.id };
      // The last five characters of the region id must be digits, or the seed is NaN and so are
      // the measured values. Adding the role gives the two checkers different seeds.
      const values = pointsOf(target, Number(region.id.slice(-5)) + roleType).map((point, index) => ({
        ...ids,
        ...point,
        id: `${String(index + 1).padStart(2, '0')}-${md5(matterId + target.id + index)}`,
      }));
      return { ...ids, ...responsibility, ...verdictOn(values), values };
    });
    return {
      ...firstCheck(batch, matterId, roleType, { id, name: author }, checkedDate),
      libraries: [{ ...place, ...responsibility, targets }],
    };
  };
  return {
    batch,
    matters: [
      matter(EnterpriseType.Construction, 1011, '刘大伟', daysFromNow(days, '15:20')),
      matter(EnterpriseType.Supervision, 1014, '何文静', daysFromNow(days + 1, '10:05')),
    ],
  };
}

/** Five measured values, now and then one beyond the tolerance; or one that passes by eye. */
function pointsOf({ warpValue }: LibraryTarget, seed: number) {
  const limit = Number(warpValue?.split(',').at(-1));
  // The remainder keeps each value between 0 and limit. Without a warpValue limit is NaN and has
  // no effect.
  const values = warpValue ? [3, 1, 4, 2, 5].map((step) => (step * seed) % (limit + 1)) : [1];
  // Puts just the last value beyond. Limit 8 and seed 6 give 0, 6, 6, 3 and 9, so four of five
  // pass, which verdictOn still accepts.
  if (warpValue && seed % 3 === 0) values[4] = limit + 1;
  return values.map((value, index) => ({
    geomeryPointId: `point-${index + 1}`,
    dataType: PointKind.Values,
    values: [String(value)],
    result: warpValue && value > limit ? PointResult.Fail : PointResult.Pass,
    groupId: '',
    groupIndex: index + 1,
    recordType: 1,
    lat: -(70 + index * 24),
    lng: 40 + index * 40,
    drawingId: 'floor',
  }));
}

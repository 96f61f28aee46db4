/*
 * Works out how far buildings, processes and measurements have come, from the batches, matters and
 * accepted faces on record. acceptancesIn joins each acceptance batch with its library and the
 * parties' last checks, and the reports on floors, processes and categories build on it. The two
 * measurement reports go through measured instead, which keeps the latest rate for a place and
 * library. Places are matched by the start of their region id, so asking for a region includes
 * what lies below it. Nothing is stored here.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { RegionType, type Region } from '../../../src/api/v2/organisation/region.model';
import type {
  CategoryProgress,
  MainProgressRecord,
  MeasureProgress,
} from '../../../src/api/v2/progress/progress.model';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { libraries } from '../../site/base/libraries';
import { regions } from '../../site/base/regions';
import { acceptedFaces, ALL_FACES } from '../../site/progress/image-progress';
import { isPassed, mattersOf, passRate } from '../../site/quality/batch-checks';
import { batches, matters } from '../../site/quality/batches';

/** A floor stands once this has been accepted on it. */
const POURING = '混凝土浇筑';
/**
 * Compared with the names of libraries, not their ids, so a library that is renamed drops out of
 * the major progress.
 */
const KEY_PROCESSES = ['模板安装', '钢筋安装', POURING, '卫生间防水'];
const HomeStatus = { Failed: 4, Passed: 8 } as const;

/**
 * Types form a bit mask. Without one, -1 has all its bits set and lets through any region that has
 * a type; an unknown region counts as 0 and never passes.
 */
const isOfType = (site: Site, regionId: string, types?: string) =>
  !!((site.get(regions).find(regionId)?.regionType ?? 0) & Number(types || -1));

/** The batches of procedure acceptance in a region, each with how far it has come. */
const acceptancesIn = (site: Site, regionId: string) =>
  site
    .get(batches)
    .all((batch) => batch.batchType === BatchType.ProcedureAcceptance && batch.regionId.startsWith(regionId))
    .flatMap((batch) => {
      const library = site.get(libraries).find(batch.libraryId);
      const checks = mattersOf(site, batch.id);
      // findLast takes the most recent check, which relies on mattersOf giving them in the order
      // in which they were made.
      const own = checks.findLast(({ roleType }) => roleType === EnterpriseType.Construction);
      const supervised = checks.findLast(({ roleType }) => roleType === EnterpriseType.Supervision);
      // The supervisor's last check alone decides: without one the batch is not accepted, and a
      // failed check after a passed one takes the acceptance back.
      const isAccepted = !!supervised && isPassed(supervised);
      // A batch whose library is unknown gives an empty list, which flatMap drops, so the callers
      // can count on a library.
      return library ? [{ regionId: batch.regionId, library, own, supervised, isAccepted }] : [];
    });

/** As a whole, or face by face. */
const pouredFloors = (site: Site, regionId: string): string[] => {
  const isPouring = (libraryId: string) => site.get(libraries).find(libraryId)?.name === POURING;
  // A floor may come from both sources and so appear twice, which does no harm as the caller just
  // asks whether it is included.
  return [
    ...acceptancesIn(site, regionId).filter(({ isAccepted, library }) => isAccepted && isPouring(library.id)),
    ...site.get(acceptedFaces).filter(({ opinion, libraryId }) => opinion === ALL_FACES && isPouring(libraryId)),
  ].map((one) => one.regionId);
};

/** The buildings in a region, or the building that it is. */
function mainProgress(site: Site, regionId: string): MainProgressRecord[] {
  // Gathered once for the whole region and then shared by the floors of all its buildings.
  const poured = pouredFloors(site, regionId);
  const floorOf = ({ id, name, flags }: Region) => ({
    regionId: id,
    regionName: name,
    flags,
    isCompleted: Number(poured.includes(id)),
  });
  return site
    .get(regions)
    .all(({ id, regionType }) => regionType === RegionType.Building && id.startsWith(regionId))
    .map(({ id, name, children }) => {
      const childs = children.map(floorOf);
      // every holds for an empty list, so a building without floors reads as completed.
      return { regionId: id, regionName: name, isCompleted: Number(childs.every((one) => one.isCompleted)), childs };
    });
}

/** All floors count up to the highest that has been poured. */
export const builtFloors = (site: Site, buildingId: string) =>
  mainProgress(site, buildingId)[0].childs!.findLastIndex(({ isCompleted }) => isCompleted) + 1;

/** What the last check found, for each place and library. */
function measured(site: Site, regionId: string, batchType: number): MeasureProgress[] {
  // Oldest first, with undated matters in front, because the last row for a key is the one that
  // stays. The rate is given as a percentage with one decimal: 0.9876 becomes 987.6, is rounded to
  // 988 and ends as 98.8.
  const rows = site
    .get(matters)
    .all((matter) => matter.batchType === batchType && matter.regionId.startsWith(regionId))
    .sort((one, other) => (one.checkedDate ?? '').localeCompare(other.checkedDate ?? ''))
    .flatMap((matter) =>
      (matter.libraries ?? []).map(({ libraryId, targets }) => ({
        RegionId: matter.regionId,
        LibraryId: libraryId,
        LibraryName: site.get(libraries).find(libraryId)?.name,
        passPercent: Math.round(1000 * passRate(targets)) / 10,
        checkState: 1,
      })),
    );
  // A Map keeps the last value set for a key, here the newest check of a region and library.
  return [...new Map(rows.map((row) => [row.RegionId + row.LibraryId, row])).values()];
}

export default answers({
  'reports.mainProgress': ({ batchId = '' }, { site }) => mainProgress(site, batchId),

  'reports.mainProgressEx': ({ objectId = '' }, { site }) => mainProgress(site, objectId),

  /** The highest floor on which each has been accepted. */
  'reports.majorProgress': ({ objectId = '' }, { site }) => {
    // Sorted by rising id, so that the Map below ends up with the last id for each library; this
    // takes it that higher floors have greater ids. Longer ids are cut to 30 characters, which
    // lets an acceptance deeper down count for the place above it.
    const reached = acceptancesIn(site, objectId)
      .filter(({ isAccepted, library }) => isAccepted && KEY_PROCESSES.includes(library.name))
      .map(({ regionId, library }) => ({ id: regionId.slice(0, 30), groupId: library.id, groupName: library.name }))
      .sort((one, other) => one.id.localeCompare(other.id));
    return [...new Map(reached.map((process) => [process.groupId, process])).values()];
  },

  /** A category is completed in a place when all its batches there are accepted. */
  'reports.batchProgress': ({ RegionId = '', RegionType: types, CategoryIds = '' }, { site }) => {
    const rows = new Map<string, CategoryProgress>();
    for (const { regionId: id, library, own, supervised, isAccepted } of acceptancesIn(site, RegionId)) {
      const groupId = library.categoryId;
      // An empty list of categories splits into one empty string and therefore matches no category
      // that has an id.
      if (!CategoryIds.split(',').includes(groupId) || !isOfType(site, id, types)) continue;
      // A row starts as completed and can only lose that. With three batches of which two are
      // accepted it ends at 0, in whatever order they come, while one check by a party is enough
      // to set that party's flag.
      const row = rows.get(id + groupId) ?? { id, groupId, isCompleted: 1, mainIsDo: 0, superIsDo: 0 };
      if (!isAccepted) row.isCompleted = 0;
      if (own) row.mainIsDo = 1;
      if (supervised) row.superIsDo = 1;
      rows.set(id + groupId, row);
    }
    return [...rows.values()];
  },

  'reports.measureProgressDetail': ({ RegionId = '', RegionType: types, BatchType: type, LibraryIds = '' }, { site }) =>
    measured(site, RegionId, Number(type)).filter(
      (row) => LibraryIds.split(',').includes(row.LibraryId) && isOfType(site, row.RegionId, types),
    ),

  'reports.yfMosaicRegionReportBuilding': ({ buildingId }, { site }) =>
    measured(site, buildingId, BatchType.SpecialCheck).map(({ RegionId, passPercent }) => ({
      regionId: RegionId,
      status: passPercent === 100 ? HomeStatus.Passed : HomeStatus.Failed,
    })),
});

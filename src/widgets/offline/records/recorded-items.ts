import dayjs from 'dayjs';
import type { BatchRecord, MatterRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { EquipmentBatch } from '@app/api/v2/safety/hoisting.model';

/** A row of the list of what was recorded on the phone: a batch or a measured target. */
export interface RecordedItem {
  regionId?: string;
  libraryId?: string;
  /** Of the batch, or of the target where each has a row. */
  id?: string;
  /** The ids of its batches and checks. */
  records: string[];
  /** What was checked. */
  target: string;
  /** The library with its categories, or who answers for the batch. */
  lib: string;
  /** How many places were measured. */
  num: number;
  /** The type of the region in which the item's own region lies. */
  regionType?: number;
}

export interface RecordedGroup {
  /** The region, unless the group is a day. */
  id?: string;
  name: string;
  targets: RecordedItem[];
}

/** The regions from the top of the tree down to the given one. */
export function findRegionPath(regionId: string, regions: Region[]): Region[] {
  const next = regions.find(({ id }) => regionId.startsWith(id));
  return next ? [next, ...findRegionPath(regionId, next.children ?? [])] : [];
}

export const pathName = (path: Region[]): string => path.map(({ name }) => name).join('-');

export function groupBatches(batches: BatchRecord[], matters: MatterRecord[], regions: Region[]): RecordedGroup[] {
  const groups = new RegionGroups(regions);
  for (const { id, regionId, libraryId, libraryName = '', batchNo, name, ...batch } of batches) {
    const checks = matters.filter(({ batchId }) => batchId === id);
    const answering = [batch.accountabilityUnitName, batch.teamName].filter(Boolean).join('-');
    groups.of(regionId).targets.push({
      records: [id, ...checks.map((check) => check.id)],
      regionId,
      libraryId,
      id,
      target: batchNo ? `${libraryName} 第${batchNo}批` : libraryName,
      lib: [name, answering].filter(Boolean).join(' '),
      num: 0,
      regionType: findRegionPath(regionId, regions).at(-2)?.regionType,
    });
  }
  return groups.all;
}

/** One row for each check, under its day. A machine is named by its filing number, or by its place. */
export function groupByDay(batches: EquipmentBatch[], matters: MatterRecord[], regions: Region[]): RecordedGroup[] {
  const groups = new Map<string, RecordedGroup>();
  for (const { id: checkId, batchId, checkedDate } of matters) {
    const name = dayjs(checkedDate).format('YYYY-MM-DD');
    const group = groups.get(name) ?? { name, targets: [] };
    groups.set(name, group);
    const batch = batches.find(({ id }) => id === batchId);
    if (!batch) continue;
    const { id, regionId, libraryId, libraryName = '', projectLastUser, accountabilityUnitName } = batch;
    const machine = projectLastUser || pathName(findRegionPath(regionId, regions));
    const lib = [machine, accountabilityUnitName].filter(Boolean).join(' ');
    group.targets.push({ id, records: [id, checkId], libraryId, target: libraryName, lib, num: 0 });
  }
  return [...groups.values()];
}

/** One row for each target that a check has values of. */
export function groupTargets(
  matters: MatterRecord[],
  regions: Region[],
  libraries: LibraryRecord[],
  categories: LibraryCategory[],
): RecordedGroup[] {
  const groups = new RegionGroups(regions);
  const tops = categories.length === 1 ? categories[0].children : categories;
  const measured = matters.flatMap((matter) =>
    matter.libraries.flatMap(({ targets }) => targets.map((target) => ({ matter, ...target }))),
  );
  for (const { matter, regionId, libraryId, targetId, values } of measured) {
    const library = libraries.find(({ id }) => id === libraryId);
    groups.of(regionId).targets.push({
      regionId,
      libraryId,
      id: targetId,
      records: [matter.id, matter.batchId],
      target: library?.targets.find(({ id }) => id === targetId)?.name ?? '',
      lib: [...categoryNames(library?.categoryId ?? '', tops), library?.name ?? ''].join(' / '),
      num: placesOf(values),
    });
  }
  return groups.all;
}

class RegionGroups {
  readonly all: RecordedGroup[] = [];

  constructor(private readonly regions: Region[]) {}

  of(id: string): RecordedGroup {
    let group = this.all.find((one) => one.id === id);
    if (!group) {
      group = { id, name: pathName(findRegionPath(id, this.regions)), targets: [] };
      this.all.push(group);
    }
    return group;
  }
}

function categoryNames(categoryId: string, tops: LibraryCategory[]): string[] {
  const first = tops.find(({ id }) => categoryId.startsWith(id));
  const second = first?.children?.find(({ id }) => categoryId.startsWith(id));
  return [first, second].flatMap((category) => category?.name ?? []);
}

/** Several values at one place count once. */
const placesOf = (points: TargetValuePoint[]): number => new Set(points.map(({ lat, lng }) => `${lat},${lng}`)).size;

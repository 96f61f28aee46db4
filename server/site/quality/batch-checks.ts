import { siteOf } from '../../../src/api/region-ids';
import {
  PointResult,
  type BatchRecord,
  type MatterRecord,
  type TargetValueRecord,
} from '../../../src/api/v2/checks/batch.model';
import type { LibraryTarget } from '../../../src/api/v2/checks/library.model';
import { countedPoints } from '../../../src/core/local/modules/measured-matter';
import { targetResult } from '../../../src/measure/formula/target-result';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { libraries } from '../base/libraries';
import { batches, matters } from './batches';

/* What the handlers read of the batches and their checks. */

export const mattersOf = (site: Site, batchId: unknown) =>
  site
    .get(matters)
    .having('batchId', batchId)
    .sort((one, other) => (one.checkedDate ?? '').localeCompare(other.checkedDate ?? ''));

export const targetValuesOf = ({ libraries = [] }: MatterRecord) => libraries.flatMap(({ targets }) => targets);

/** A target's id begins with its library's, which a safety measurement doesn't name. */
export const targetOf = (site: Site, { targetId }: TargetValueRecord): Partial<LibraryTarget> =>
  site
    .get(libraries)
    .find(targetId.slice(0, -5))
    ?.targets.find(({ id }) => id === targetId) ?? {};

export function passRate(targets: TargetValueRecord[]): number {
  const points = targets.flatMap(({ values }) => countedPoints(values));
  return points.length ? points.filter(({ result }) => result === PointResult.Pass).length / points.length : 1;
}

/** As the phone sums up a check: by its measured targets. */
export function lowestRate(site: Site, matter: MatterRecord): number {
  const measured = targetValuesOf(matter).filter((value) => targetOf(site, value).formula !== 1);
  return Math.min(1, ...measured.map((value) => passRate([value])));
}

export const isPassed = (matter: MatterRecord) =>
  targetValuesOf(matter).every(({ result }) => result !== PointResult.Burst);

/** A measurement is sent without the results of its targets. */
export function isTargetPassed(site: Site, value: TargetValueRecord): boolean {
  const points = countedPoints(value.values);
  const { result } = value.result || !points.length ? value : targetResult(points, targetOf(site, value).qualifiedRate);
  return result !== PointResult.Burst;
}

export function findBatch(site: Site, id: string): BatchRecord {
  const batch = site.get(batches).find(id);
  if (!batch) throw new Refusal(404, '验收批不存在');
  return batch;
}

interface BatchFilter {
  enterpriseId: string;
  type?: string;
  regionId?: string;
  libraryId?: string;
  bid?: string;
}

/** Whether it is one of the ids, which are joined by ",", or lies below one. No ids stand for all. */
const isBelow = (id: string, ids: string) => ids.split(',').some((one) => id.startsWith(one));

export const batchesOf = (site: Site, { enterpriseId, type, regionId = '', libraryId = '', bid }: BatchFilter) =>
  site
    .get(batches)
    .all(
      (batch) =>
        (!type || batch.batchType & Number(type)) &&
        isBelow(batch.regionId, regionId || siteOf(enterpriseId)) &&
        isBelow(batch.libraryId ?? '', libraryId) &&
        (!bid || batch.bid === bid),
    );

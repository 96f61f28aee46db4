import {
  BatchType,
  PointResult,
  type LibraryExtendField,
  type LibraryExtendForm,
} from '../../../src/api/v2/checks/batch.model';
import type { Pile } from '../../../src/api/v2/checks/pile.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { libraries } from '../base/libraries';
import { regions } from '../base/regions';
import { pileForm } from '../checks/forms';
import { batchesOf, mattersOf, targetValuesOf } from './batch-checks';

const COLUMNS = 8;
const ROWS = 6;

/** When the supervision saw the piles. */
export const pileCheckTime = () => daysFromNow(-1, '16:30');

/** The piles of a region as they lie on its drawing, with what is accepted of each: the upper rows first. */
export function pilesOf(site: Site, regionId: string): Pile[] {
  if (site.get(regions).find(regionId)?.regionType !== RegionType.Pile) return [];
  return site
    .get(libraries)
    .all(({ name }) => /桩|钢筋笼/.test(name))
    .flatMap((library) =>
      Array.from({ length: COLUMNS * ROWS }, (_, index) => {
        const items = library.targets!.length;
        const accepted = Math.max(0, Math.min(items, 4 * items - Math.floor((index * items) / COLUMNS)));
        return {
          geomeryPointId: `${regionId}pile${index + 1}`,
          regionId,
          libraryId: library.id,
          name: `ZH${String(index + 1).padStart(2, '0')}`,
          targetTotal: accepted,
          targetNumber1: items,
          targetIds: library.targets.slice(0, accepted).map(({ id }) => id),
          drawingId: 'piles',
          lat: -47.9 - 31 * Math.floor(index / COLUMNS),
          lng: 30 + 28 * (index % COLUMNS),
          geoData: null,
        };
      }),
    );
}

/** Where no piles stand, the batches of the procedure acceptance take their place, with the items that passed last. */
export const batchMarkers = (site: Site, regionId: string): Pile[] =>
  batchesOf(site, { enterpriseId: regionId, regionId, type: String(BatchType.ProcedureAcceptance) }).map(
    (batch, index) => {
      const targets = mattersOf(site, batch.id).slice(-1).flatMap(targetValuesOf);
      const targetIds = targets.filter(({ result }) => result === PointResult.Pass).map(({ targetId }) => targetId);
      return {
        geomeryPointId: batch.id,
        regionId,
        libraryId: batch.libraryId,
        name: batch.name,
        targetTotal: targetIds.length,
        targetNumber1: targets.length,
        targetIds,
        drawingId: 'floor',
        lat: -80 - 32 * (Math.floor(index / 5) % 4),
        lng: 48 + 40 * (index % 5),
      };
    },
  );

const boredPile = ['灌注桩', 'ZJ-02', 0.8, 24, 'C35', 13.5];

/** The data of a pile on which work has begun. */
export function pileForms(site: Site, regionId: string, geomeryPointId?: string): LibraryExtendForm[] {
  const pile = pilesOf(site, regionId).find((one) => one.geomeryPointId === geomeryPointId && one.targetTotal);
  if (!pile) return [];
  const values = [pile.name, ...boredPile];
  const fields = (JSON.parse(pileForm) as LibraryExtendField[]).map((field, at) => ({ ...field, value: values[at] }));
  return [{ regionId, geomeryPointId, name: pile.name, aliasName: '灌注桩', online: '1', fields }];
}

/** The groups that hold a photo: each step of the first pile of the first works. */
export function pilePhotoGroups(site: Site): string[] {
  const [{ id }] = site.get(regions).all(({ regionType }) => regionType === RegionType.Pile);
  return pilesOf(site, id)
    .filter(({ name }) => name === 'ZH01')
    .flatMap(({ targetIds, geomeryPointId }) =>
      targetIds!.map((targetId) => `inspection-att-${id}-${targetId}-${geomeryPointId}`),
    );
}

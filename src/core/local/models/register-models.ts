/*
 * Hands the table classes to `LocalAsync` as pairs of name and class, through which they can be
 * found by name. A table class that is missing from the list is not registered here.
 */
import { LocalBatchResult } from '../../problems/local-batch-result';
import { LocalAsync } from '../local-async';
import { LocalCheckedTarget } from './checks/local-checked-target';
import { LocalCoreBatch } from './checks/local-core-batch';
import { LocalCoreBatchGx } from './checks/local-core-batch-gx';
import { LocalLibraryExtend } from './checks/local-library-extend';
import { LocalTarget } from './checks/local-target';
import { LocalValues } from './checks/local-values';
import { LocalDrawingType } from './drawings/local-drawing-type';
import { LocalGeo } from './drawings/local-geo';
import { LocalHouseDrawing } from './drawings/local-house-drawing';
import { LocalDangerousRecord } from './local-dangerous-record';
import { LocalConstruction } from './regions/local-construction';
import { LocalPartner } from './regions/local-partner';
import { LocalRegion } from './regions/local-region';
import { LocalRegionAndHouse } from './regions/local-region-and-house';
import { LocalRegionPartner } from './regions/local-region-partner';
import { LocalSection } from './regions/local-section';

/** Names the tables that the version sync keeps up to date; the names outlive a new version of the app. */
export function registerModels(): void {
  // The keys are the registered names. They are written here rather than read from each class's
  // `name`, which a bundler may shorten. Renaming a class in the shorthand form renames its key
  // too, so the old name must then be spelled out, as it is for `localDangerousRecord`.
  const types = {
    LocalCheckedTarget,
    LocalConstruction,
    LocalCoreBatch,
    LocalCoreBatchGx,
    LocalDrawingType,
    LocalGeo,
    LocalHouseDrawing,
    LocalLibraryExtend,
    LocalPartner,
    LocalRegionAndHouse,
    LocalRegionPartner,
    LocalSection,
    LocalTarget,
    LocalValues,
    LocalRegion,
    LocalBatchResult,
    localDangerousRecord: LocalDangerousRecord,
  };
  // `LocalGeo`, for example, becomes a pair of the name 'LocalGeo' and the class itself.
  LocalAsync.register(Object.entries(types).map(([name, type]) => ({ name, type })));
}

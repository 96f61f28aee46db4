import { LocalBatchResult } from '../../problems/local-batch-result';
import { LocalAsync } from '../local-async';
import { LocalCheckedTarget } from './local-checked-target';
import { LocalConstruction } from './local-construction';
import { LocalCoreBatch } from './local-core-batch';
import { LocalCoreBatchGx } from './local-core-batch-gx';
import { LocalDangerousRecord } from './local-dangerous-record';
import { LocalDrawingType } from './local-drawing-type';
import { LocalGeo } from './local-geo';
import { LocalHouseDrawing } from './local-house-drawing';
import { LocalLibraryExtend } from './local-library-extend';
import { LocalPartner } from './local-partner';
import { LocalRegion } from './local-region';
import { LocalRegionAndHouse } from './local-region-and-house';
import { LocalRegionPartner } from './local-region-partner';
import { LocalSection } from './local-section';
import { LocalTarget } from './local-target';
import { LocalValues } from './local-values';

/** Names the tables that the version sync keeps up to date; the names outlive a new version of the app. */
export function registerModels(): void {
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
  LocalAsync.register(Object.entries(types).map(([name, type]) => ({ name, type })));
}

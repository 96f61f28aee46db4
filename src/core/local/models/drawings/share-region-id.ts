import { projectOf, stageOf } from '@app/api/region-ids';
import { Velmor } from '../../../velmor';

/** The region whose floors share their drawings: the project where the configuration says so, else the stage. */
export function shareRegionId(regionId: string): string {
  return Velmor.config.get('drawing:floor:share') ? projectOf(regionId) : stageOf(regionId);
}

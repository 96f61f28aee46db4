import { PointResult } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { SpecialExaminationPoint } from '@app/api/v2/safety/special-check.model';
import { placeOf } from '@app/map/raster/drawing-plane';
import type { TreeSelection } from '@app/widgets/tree/select-ctrl';
import { byPoint, type DrawnPoint } from '../drawing/drawn-point.model';

export interface SpecialPoint extends DrawnPoint {
  val: SpecialExaminationPoint[];
}

/** The points of a region. One is green when all its values passed. */
export function specialPoints(values: readonly SpecialExaminationPoint[], regionId: string): SpecialPoint[] {
  return byPoint(values.filter((value) => value.regionId === regionId)).map(([id, all]) => {
    const [first] = all;
    return {
      id,
      val: all.filter((value) => all.find((one) => one.id === value.id) === value),
      latlng: placeOf(first),
      isCamera: true,
      classes: { [all.every(({ result }) => result === PointResult.Pass) ? 'green' : 'red']: true },
      name: first.targetName || first.targetId,
    };
  });
}

/** On the upper three levels only the regions stay in which one of the ids lies. */
export function pruned(regions: Region[] = [], ids: readonly string[], levels = 3): Region[] {
  if (!levels) return regions;
  return regions
    .filter((region) => ids.some((id) => id.startsWith(region.id)))
    .map((region) => ({ ...region, children: pruned(region.children, ids, levels - 1) }));
}

/** The way down through the first region of each level. */
export function firstPath([first]: Region[], levels = 3): TreeSelection<Region> {
  return first && levels ? [[first], ...firstPath(first.children ?? [], levels - 1)] : [];
}

export const targetQuestion = (count: number) => `请选择指标${count > 4 ? `(共${count}项，可滑动列表选择)` : ''}`;

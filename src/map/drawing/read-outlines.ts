import { readJson } from '@app/core/values/read-json';
import type { OutlineFeature } from '../markers/map-markers.directive';

/** For a region without an outline of its own. */
export const WHOLE_SHEET = {
  type: 'Feature',
  properties: {},
  geometry: {
    type: 'Polygon',
    options: { show: true, fill: 0, weight: 1, dashArray: '5,5' },
    // prettier-ignore
    coordinates: [[[0, 0], [0, -256], [256, -256], [256, 0], [0, 0]]],
  },
} as unknown as OutlineFeature;

/** The outlines in a drawing's `polygon`; none when it can't be read. */
export function readOutlines(text?: string | null): OutlineFeature[] {
  return [readJson(text)].flat().filter(Boolean);
}

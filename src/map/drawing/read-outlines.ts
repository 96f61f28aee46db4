import type { OutlineFeature } from '../markers/map-markers.directive';

/** The outlines in a drawing's `polygon`; none when it can't be read. */
export function readOutlines(text?: string | null): OutlineFeature[] {
  try {
    return [JSON.parse(text ?? '[]')].flat().filter(Boolean);
  } catch {
    return [];
  }
}

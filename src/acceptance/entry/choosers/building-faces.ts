import type { Feature, Polygon } from 'geojson';
import { outlineFaces } from '@app/map/site/outline-faces';

const WHOLE_FLOOR = '整层';
const ON_STREET = '(临街)';

/** A part of a floor that is accepted: a face by its number, or the whole floor by the bits of all faces. */
export interface AcceptedPart {
  id: number;
  name: string;
}

/** An edge of a building's outline, counted from 1. */
export interface Face extends AcceptedPart {
  active: boolean;
  /** It looks onto a street. */
  lj: boolean;
}

/** The faces of an outline. Those that `checked` names are chosen; without it all are. */
export function facesOf(outline: Feature<Polygon>, checked?: string[]): Face[] {
  return outlineFaces(outline).map(({ seq: id, isOnStreet: lj }) => {
    const isNamed = (text: string) => text.includes(WHOLE_FLOOR) || text.replace(ON_STREET, '') === String(id);
    return { id, lj, name: id + (lj ? ON_STREET : ''), active: checked?.some(isNamed) ?? true };
  });
}

export function chosenParts(faces: Face[]): AcceptedPart[] {
  const chosen = faces.filter(({ active }) => active);
  if (!chosen.length || chosen.length < faces.length) return chosen;
  return [{ id: faceBits(faces), name: WHOLE_FLOOR + (faces.some(({ lj }) => lj) ? ON_STREET : '') }];
}

/** What a batch keeps as its `opinion`. Added up, since bit operators end at face 31. */
export function faceBits(parts: AcceptedPart[]): number {
  if (parts.length === 1 && parts[0].name.includes(WHOLE_FLOOR)) return parts[0].id;
  return parts.reduce((bits, { id }) => bits + 2 ** id, 0);
}

/** The parts that the name of a batch begins with. One that is still named after its building has them all. */
export function namedParts(batchName: string, regionName: string): string[] {
  const pieces = batchName.replace(regionName, '').split('-');
  return pieces.length === 1 && pieces[0].includes('栋') ? [WHOLE_FLOOR] : pieces[0].split(',');
}

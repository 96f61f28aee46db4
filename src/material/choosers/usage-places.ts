import type { Region } from '@app/api/v2/organisation/region.model';

const LEVELS = 3;

/** A place in which a material may be used. */
export interface Place {
  id: string;
  name: string;
  /** Its name after those of the places in which it lies. */
  _name: string;
  selected?: boolean;
  children: Place[];
}

export function placeTree(regions: Region[]): Place[] {
  const places = (level: Region[], path: string, depth: number): Place[] =>
    level.map(({ id, name, children }) => ({
      id,
      name,
      _name: path + name,
      children: depth < LEVELS ? places(children ?? [], path + name, depth + 1) : [],
    }));
  return places(
    [...regions].sort((one, other) => Number(one.regionType) - Number(other.regionType)),
    '',
    1,
  );
}

/** A place is named only when nothing in it is chosen. */
export function chosenPlaces(places: Place[]): string[] {
  return places
    .filter(({ selected }) => selected)
    .flatMap(({ _name, children }) => (children.some(({ selected }) => selected) ? chosenPlaces(children) : _name));
}

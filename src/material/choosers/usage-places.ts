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

/** The chosen places are marked, and those in which they lie. */
export function placeTree(regions: Region[], chosen: string[] = []): Place[] {
  const places = (level: Region[], path: string, depth: number): Place[] =>
    level.map(({ id, name, children: below }) => {
      const _name = path + name;
      const children = depth < LEVELS ? places(below ?? [], _name, depth + 1) : [];
      return { id, name, _name, children, selected: chosen.includes(_name) || children.some((one) => one.selected) };
    });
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

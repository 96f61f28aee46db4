import { RegionType, STAGE_WORKS } from './v2/organisation/region.model';

/* A region's id is its parent's with five more characters, so the beginning of an id names all that it lies in. */

/** Also of an enterprise. */
export const siteOf = (id: string) => id.slice(0, 5);
export const enterpriseOf = (regionId: string) => regionId.slice(0, 10);
export const projectOf = (regionId: string) => regionId.slice(0, 15);
export const stageOf = (regionId: string) => regionId.slice(0, 20);
export const buildingOf = (regionId: string) => regionId.slice(0, 25);
export const parentOf = (regionId: string) => regionId.slice(0, -5);

/** Whether both are one region, or one lies in the other. */
export const onOnePath = (regionId: string, other: string) => regionId.startsWith(other) || other.startsWith(regionId);

/** The types to ask for below a node of the region tree; an enterprise has none itself. */
export function typesBelow(regionType?: number): number {
  if (!regionType) return RegionType.Project;
  if (regionType & STAGE_WORKS) return RegionType.Floor;
  return regionType === RegionType.Stage ? STAGE_WORKS : regionType * 2;
}

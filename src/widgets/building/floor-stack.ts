import type { KeyProcess, MainProgressRecord } from '@app/api/v2/progress/progress.model';

/** The `property` of the floor from which a building may be sold. */
export const PRESALE = '1';

export interface KeyProcessMark extends KeyProcess {
  name: string;
  /** Counted from the bottom, from 0; -1 when the floor is not in the stack. */
  floor: number;
}

/** A building as its drawing needs it. */
export interface FloorStack extends MainProgressRecord {
  name: string;
  /** All its floors, the top one first. */
  children: MainProgressRecord[];
  /** How many floors count as built: all up to the highest that is completed. */
  currentLayer: number;
  /** The built floors, the top one first. */
  floors: MainProgressRecord[];
  /** One for each floor that key processes have reached, their names joined by ";". */
  gx: KeyProcessMark[];
}

/** "12层" is, "屋面", "B1" and "1-2层" are not. */
export function isNumbered({ regionName }: MainProgressRecord): boolean {
  return !regionName.includes('-') && !Number.isNaN(parseInt(regionName.replace('层', ''), 10));
}

export function floorStack(
  building: MainProgressRecord,
  keyProcesses: KeyProcess[] = [],
  keeps: (floor: MainProgressRecord) => boolean = () => true,
): FloorStack {
  const floors = withPresaleFloor((building.childs ?? []).filter((floor) => floor.flags !== 1 && keeps(floor)));
  const currentLayer = floors.findLastIndex(({ isCompleted }) => isCompleted == 1) + 1;

  const gx: KeyProcessMark[] = [];
  for (const { id, groupId, groupName } of keyProcesses) {
    const mark = gx.find((other) => other.id === id);
    if (mark) mark.groupName += `;${groupName}`;
    else gx.push({ id, name: id, groupId, groupName, floor: floors.findIndex(({ regionId }) => regionId === id) });
  }
  return {
    ...building,
    name: building.regionName,
    children: [...floors].reverse(),
    currentLayer,
    floors: floors.slice(0, currentLayer).reverse(),
    gx,
  };
}

/** Where the server names none, it lies at two thirds of the height. */
function withPresaleFloor(floors: MainProgressRecord[]): MainProgressRecord[] {
  const number = Math.ceil((66 * floors.length) / 100);
  if (number < 2 || floors.some(({ property }) => property == PRESALE)) return floors;
  return floors.map((floor, index) => (index === number - 1 ? { ...floor, property: PRESALE } : floor));
}

import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { CategoryProgress, HouseInspectionProgress, MeasureProgress } from '@app/api/v2/progress/progress.model';
import { firstFive, lastFive, measuredIn, scoreState } from '@app/widgets/chart/acceptance-progress';
import { countsFor, IdLength, mosaicGrid, type MosaicFloor } from '@app/widgets/chart/mosaic-grid';
import type { Candidate, RoomChart } from './chart-tab.model';

export const INDOORS = RegionType.Building | RegionType.Floor | RegionType.Room;
/** The option of a library that shows in the charts. */
const CHARTED = 2;
const HomeStatus = { Passed: 8, NotInspected: 16 } as const;

type Label = (block: Candidate) => string;

export const shortAlias: Label = ({ aliasName, name }) => firstFive(aliasName || name);
export const shortName: Label = ({ name }) => lastFive(name);

/** A floor that has no rooms at all counts one, which no record matches. */
const standIn = ({ children }: MosaicFloor) => (children?.length ? undefined : {});

/** The subcategories with a library that is charted and applies to nothing but buildings, floors and rooms. */
export function chartedProcedures(categories: LibraryCategory[]): Candidate[] {
  const isCharted = ({ options = 0, scope }: LibraryRecord) =>
    options & CHARTED && scope && (scope | INDOORS) === INDOORS;
  return categories.flatMap(({ children }) => children ?? []).filter(({ libraries }) => libraries?.some(isCharted));
}

export const completedState = ({ isCompleted }: CategoryProgress) => (isCompleted ? 1 : 0);

export function procedureChart(
  floors: MosaicFloor[],
  chosen: Candidate[],
  records: CategoryProgress[],
  label: Label,
  stateOf: (record: CategoryProgress) => number,
): RoomChart {
  return {
    grid: mosaicGrid(floors, chosen, {
      standIn,
      label,
      judge: (room, block) => {
        const record = records.find(({ groupId, id }) => groupId === block.id && countsFor(id, room));
        return { state: record ? stateOf(record) : 0, hasRecord: !!record };
      },
    }),
    ownState: (regionId, block) => {
      const record = records.find(({ groupId, id }) => groupId === block.id && id === regionId);
      return record && stateOf(record);
    },
  };
}

export interface MeasureRule {
  label: Label;
  stateOf: (record: MeasureProgress) => number;
  standIn?: typeof standIn;
  standsForRooms?: (floorRecord: MeasureProgress) => boolean;
}

/** A pass rate of 0 counts as not measured. */
export const byPassRate: MeasureRule = {
  label: shortAlias,
  standIn,
  stateOf: (record) => (record.passPercent > 0 ? scoreState(record) : 0),
};

/** The record says whether the place is checked; the pass rate matters only to a legend that tells scores apart. */
export const byCheckState = (tellsScores: boolean): MeasureRule => ({
  label: shortName,
  standsForRooms: ({ checkState }) => checkState !== 0,
  stateOf: (record) => (!record.checkState ? 0 : tellsScores ? scoreState(record) : 1),
});

export function measureChart(
  floors: MosaicFloor[],
  chosen: Candidate[],
  records: MeasureProgress[],
  { label, stateOf, standIn, standsForRooms }: MeasureRule,
): RoomChart {
  return {
    grid: mosaicGrid(floors, chosen, {
      standIn,
      label,
      judge: (room, block) => {
        const record = measuredIn(records, room, block.id, standsForRooms);
        return { state: record ? stateOf(record) : 0, hasRecord: !!record, libraryName: record?.LibraryName };
      },
    }),
    ownState: (regionId, block) => {
      const record = records.find(({ LibraryId, RegionId }) => LibraryId === block.id && RegionId === regionId);
      return record && stateOf(record);
    },
  };
}

/** The inspection of finished homes: one block, the public areas among them. */
export function homesChart(floors: MosaicFloor[], building: Candidate, records: HouseInspectionProgress[]): RoomChart {
  return {
    grid: mosaicGrid(floors, [building], {
      starsPublicAreas: true,
      standIn,
      label: ({ name }) => firstFive(name),
      judge: (room) => {
        const record = records.find(({ regionId }) => countsFor(regionId, room, [IdLength.Floor]));
        if (!record || record.status === HomeStatus.NotInspected) return { state: 0 };
        return { state: record.status === HomeStatus.Passed ? 1 : 2 };
      },
    }),
  };
}

/** The building in grey. */
export function blankChart(floors: MosaicFloor[], building: Candidate): RoomChart {
  return { grid: mosaicGrid(floors, [building], { standIn, label: () => '', judge: () => ({ state: 0 }) }) };
}

/*
 * Turns batches or measurements into a grid with a state for each room and process.
 * `processMosaic` sorts the batches by process once and lets the given `ProcessRule` decide which
 * of them count for a cell. `around` draws on the same sorted batches, but takes those of the very
 * place and not those inherited from above. `measureMosaic` fills the same kind of grid from
 * measurement records.
 */
import { PointResult, type CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import type { MeasureProgress } from '@app/api/v2/progress/progress.model';
import { firstFive, lastFive, measuredIn, scoreState, sidesState } from '@app/widgets/chart/acceptance-progress';
import {
  countsFor,
  IdLength,
  mosaicGrid,
  type MosaicCell,
  type MosaicFloor,
  type MosaicGrid,
  type MosaicRoom,
  type MosaicVerdict,
} from '@app/widgets/chart/mosaic-grid';
import { neighbourhood } from '@app/widgets/chart/neighbourhood';
import type { RoomCell } from '@app/widgets/dialog/room-chooser.page';
import type { Process } from './process-choice';

export type BatchResult = Pick<CoreBatchRecord, 'regionId' | 'libraryId' | 'mainResult' | 'superResult'>;

/** How an edition reads the batches. */
export interface ProcessRule {
  /**
   * Gives a floor without rooms a cell of its own; without it such a floor stays blank.
   */
  standIn?: (floor: MosaicFloor) => MosaicRoom;
  /** The lengths of the ids whose batches count for all that lies below them. */
  lengths: number[];
  /** Which of a place's batches are judged. */
  judged: (results: BatchResult[]) => BatchResult[];
  /** Of a name without an alias. */
  shorten: (name: string) => string;
  keepsNameless: boolean;
}

const floorItself = ({ id }: MosaicFloor) => ({ id, orderNo: 0 });

export const everyBatch: ProcessRule = {
  standIn: floorItself,
  lengths: [IdLength.Building, IdLength.Floor, IdLength.Room],
  judged: (results) => results,
  shorten: lastFive,
  keepsNameless: false,
};

export const firstBatch: ProcessRule = {
  lengths: [IdLength.Building, IdLength.Floor],
  // The first in the order in which the batches came; an empty list stays empty.
  judged: (results) => results.slice(0, 1),
  shorten: firstFive,
  keepsNameless: true,
};

export interface ProcessMosaic {
  grid: MosaicGrid<Process>;
  /** A cell among its neighbours, each in the colour of its very own batches. */
  around(cell: MosaicCell<Process>): RoomCell[][];
}

export function processMosaic(
  floors: MosaicFloor[],
  processes: Process[],
  allResults: BatchResult[],
  { standIn, lengths, judged, shorten, keepsNameless }: ProcessRule,
): ProcessMosaic {
  // Filtered once for each process rather than for each cell. The `!` below holds as long as a
  // cell's process comes from this very list.
  const byProcess = new Map(processes.map(({ id }) => [id, allResults.filter(({ libraryId }) => libraryId === id)]));
  const resultsOf = ({ id }: Process, counts: (regionId: string) => boolean) =>
    judged(byProcess.get(id)!.filter(({ regionId }) => counts(regionId)));

  const grid = mosaicGrid(floors, processes, {
    standIn,
    label: ({ aliasName, name }) => (aliasName ? firstFive(aliasName) : shorten(name)),
    judge: (room, process) => verdictOf(resultsOf(process, (regionId) => countsFor(regionId, room, lengths))),
  });
  const ownState = (process: Process, id: string) => {
    const own = resultsOf(process, (regionId) => regionId === id);
    // Undefined for a place without batches, unlike state 0, where a batch exists but neither side
    // has given a result.
    return own.length ? verdictOf(own).state : undefined;
  };
  return {
    grid,
    around: (cell) => neighbourhood(grid, cell, ({ id }) => ownState(cell.block, id), { keepsNameless }),
  };
}

function verdictOf(results: BatchResult[]): MosaicVerdict {
  // An empty string doesn't count as a result, so main `'1'` with super `''` gives state 1. The
  // loose `==` accepts `superResult` as text or as a number.
  return {
    state: sidesState(
      results.some(({ mainResult }) => mainResult),
      results.some(({ superResult }) => superResult),
    ),
    isFailed: results.some(({ superResult }) => superResult == PointResult.Burst),
  };
}

export function measureMosaic(
  floors: MosaicFloor[],
  libraries: Process[],
  records: MeasureProgress[],
): MosaicGrid<Process> {
  return mosaicGrid(floors, libraries, {
    // A floor with rooms is measured room by room, one without them as a whole.
    standIn: (floor) => (floor.children?.length ? undefined : floorItself(floor)),
    label: ({ name }) => lastFive(name),
    judge: (room, { id }) => {
      // A floor's rate of 0 doesn't stand for its rooms. Without a record, or without its
      // `checkState`, the state is 0.
      const record = measuredIn(records, room, id, ({ passPercent }) => passPercent !== 0);
      return { state: record?.checkState ? scoreState(record) : 0 };
    },
  });
}

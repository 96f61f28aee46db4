/*
 * Turns a building's floor count and outline into a chart of faces, and acceptance records into
 * the state of each cell. `mockFloors` makes up the rows, and `faceMosaic` matches records to them
 * by region, process and face bit. The face ids carry that bit at their end, so the two functions
 * must agree on the id format.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { FaceProgress } from '@app/api/v2/progress/progress.model';
import { hasFace, type OutlineFace } from '@app/map/site/outline-faces';
import { firstFive, sidesLegend, sidesState } from '@app/widgets/chart/acceptance-progress';
import { countsFor, IdLength, mosaicGrid, type MosaicFloor, type MosaicRoom } from '@app/widgets/chart/mosaic-grid';
import { neighbourhood } from '@app/widgets/chart/neighbourhood';
import type { ProcessMosaic } from '../mosaic/floor-mosaics';
import type { Process } from '../mosaic/process-choice';
import { floorCount } from './footprint';

/** The bits of a record's `roleType`. */
const OWNER = 1;
const BUILDER = 2;

/**
 * The index is the state: 0 for nobody, 1 for the builder, 2 for the owner, 3 for both. The labels
 * must keep that order.
 */
export const faceLegend = sidesLegend.map((entry, state) => ({
  ...entry,
  label: ['未验', '施工', '甲方', '甲方/施工'][state],
}));

/** A building's floors, the lowest first, each with the faces in the place of rooms. */
export function mockFloors(building: Pick<Region, 'id' | 'tags'>, faces: OutlineFace[]): MosaicFloor[] {
  // Without faces the length is 0, so a building with floors but no outline has no rows.
  return Array.from({ length: faces.length && floorCount(building) }, (_, index) => {
    // Floor 1 ends in '00001', and its second face, with bit 4, in '00001-4'.
    const id = building.id + String(index + 1).padStart(5, '0');
    const children = faces.map(({ seq, bit }) => ({ id: `${id}-${bit}`, name: `面:${seq}` }));
    return { id, name: `${index + 1}层`, children };
  });
}

/** Who has accepted the processes on which face of which floor. */
export function faceMosaic(floors: MosaicFloor[], processes: Process[], records: FaceProgress[]): ProcessMosaic {
  // Each process gets a list, if only an empty one, which the `!` after `get` relies on.
  const byProcess = new Map(processes.map(({ id }) => [id, records.filter(({ libraryId }) => libraryId === id)]));
  const covers = ({ opinion }: FaceProgress, { id }: MosaicRoom) => hasFace(opinion, Number(id!.split('-').at(-1)));
  // All floors have the same faces.
  const coversFloor = (record: FaceProgress) => floors[0].children!.every((face) => covers(record, face));

  const grid = mosaicGrid(floors, processes, {
    label: ({ aliasName, name }) => firstFive(aliasName || name),
    judge: (face, { id }) => {
      const own = byProcess
        .get(id)!
        .filter((record) => countsFor(record.regionId, face, Object.values(IdLength)) && covers(record, face));
      // Only an owner's record can fail a face. The loose `==` also accepts a result that arrives
      // as text.
      const isFailed = own.some(({ roleType, superResult }) => roleType & OWNER && superResult == PointResult.Burst);
      return { state: stateOf(own), isFailed };
    },
  });
  return {
    grid,
    // A record of a whole floor shows at the floor, and not at its faces.
    around: (cell) =>
      neighbourhood(grid, cell, (place, isFloor) => {
        // An id contains the ids of the places above it, so a record of the building reaches its
        // floors and faces as well.
        const reaching = byProcess.get(cell.block.id)!.filter(({ regionId }) => place.id.includes(regionId));
        return stateOf(
          reaching.filter((one) => (isFloor ? coversFloor(one) : covers(one, place) && !coversFloor(one))),
        );
      }),
  };
}

/**
 * The two sides may come from different records: one by the builder and one by the owner give 3.
 */
function stateOf(records: FaceProgress[]): number {
  const hasAccepted = (side: number) => records.some(({ roleType }) => roleType & side);
  return sidesState(hasAccepted(BUILDER), hasAccepted(OWNER));
}

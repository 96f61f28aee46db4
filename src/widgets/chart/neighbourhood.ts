import type { RoomCell } from '../dialog/room-chooser.page';
import type { MosaicGrid, MosaicRoom } from './mosaic-grid';

/**
 * The `rooms` of `RoomChooserComponent` around a tapped cell: the floor above, its own and the one below, each as the
 * floor and three rooms. What is missing leaves a gap, and so does a room without a name, unless those are kept.
 */
export function neighbourhood(
  { rows }: Pick<MosaicGrid<unknown>, 'rows'>,
  { y, room }: { y: number; room: MosaicRoom },
  stateOf: (place: MosaicRoom & { id: string }, isFloor: boolean) => number | undefined,
  { keepsNameless = false } = {},
): RoomCell[][] {
  const position = rows[y].rooms.indexOf(room);
  const entry = (place: MosaicRoom | undefined, isFloor = false): RoomCell => {
    if (!place || !(isFloor || place.name || keepsNameless)) return {};
    const { id, name } = place;
    return { id, name, z: id ? stateOf({ ...place, id }, isFloor) : undefined };
  };
  return [rows[y + 1], rows[y], rows[y - 1]].map((row: (typeof rows)[number] | undefined) => [
    entry(row?.floor, true),
    ...[-1, 0, 1].map((step) => entry(row?.rooms[position + step])),
  ]);
}

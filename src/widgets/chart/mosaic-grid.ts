/** A room, or a face of a building. */
export interface MosaicRoom {
  id?: string;
  name?: string;
  /** 1 marks a public area. */
  flags?: number;
  /** Its position on a floor that has fewer rooms than the widest, from 0. */
  orderNo?: number;
}

export interface MosaicFloor extends MosaicRoom {
  children?: MosaicRoom[];
}

export interface MosaicVerdict {
  /** A value of the legend. */
  state: number;
  /** Gets a red dot. */
  isFailed?: boolean;
}

/** What pages do differently. A block is a process, a category or a library. */
export interface MosaicPolicy<Block, Verdict extends MosaicVerdict = MosaicVerdict> {
  /** Public floors and rooms are left out, unless this keeps them and gives the rooms a star. */
  starsPublicAreas?: boolean;
  /** What stands for a floor that is left without rooms, such as `{ id: floor.id, orderNo: 0 }`. */
  standIn?: (floor: MosaicFloor) => MosaicRoom | undefined;
  label: (block: Block) => string;
  /** Whatever else the verdict holds, such as the record behind it, comes back with a tap. */
  judge: (room: MosaicRoom, block: Block) => Verdict;
}

export type MosaicCell<Block, Verdict extends MosaicVerdict = MosaicVerdict> = Verdict & {
  x: number;
  y: number;
  room: MosaicRoom;
  block: Block;
  isStarred: boolean;
};

export interface MosaicGrid<Block, Verdict extends MosaicVerdict = MosaicVerdict> {
  /** The lowest first. */
  rows: { floor: MosaicFloor; rooms: MosaicRoom[] }[];
  /** The text below each column: a block's label at its middle, else "". */
  columns: string[];
  /** Only where there is a room. */
  cells: MosaicCell<Block, Verdict>[];
}

/** Lays a building out once for each block: a row a floor, a cell a room, and an empty column before each block. */
export function mosaicGrid<Block, Verdict extends MosaicVerdict>(
  floors: readonly MosaicFloor[],
  blocks: readonly Block[],
  { starsPublicAreas, standIn, label, judge }: MosaicPolicy<Block, Verdict>,
): MosaicGrid<Block, Verdict> {
  const isShown = (place: MosaicRoom) => starsPublicAreas || !isPublic(place);
  const rows = floors.filter(isShown).map((floor) => {
    const rooms = floor.children?.filter(isShown) ?? [];
    const substitute = rooms.length ? undefined : standIn?.(floor);
    return { floor, rooms: substitute ? [substitute] : rooms };
  });
  const width = Math.max(0, ...rows.map(({ rooms }) => rooms.length));
  const stride = width + 1;

  const columns = blocks.flatMap((block) =>
    Array.from({ length: stride }, (_, column) => (column === Math.floor(stride / 2) ? label(block) : '')),
  );
  const cells = rows.flatMap(({ rooms }, y) =>
    blocks.flatMap((block, index) =>
      placed(rooms, width).flatMap((room, position) => {
        const x = index * stride + 1 + position;
        return room ? [{ ...judge(room, block), x, y, room, block, isStarred: isPublic(room) }] : [];
      }),
    ),
  );
  return { rows, columns, cells };
}

/** The lengths of region ids. */
export const IdLength = { Building: 25, Floor: 30, Room: 35 } as const;

/**
 * Whether the record of a region counts for a room: it is the room's own, or its id has one of the lengths and
 * begins the room's id.
 */
export function countsFor(
  regionId: string | null | undefined,
  { id }: MosaicRoom,
  lengths: readonly number[] = [IdLength.Building, IdLength.Floor],
): boolean {
  if (!id || !regionId) return false;
  return regionId === id || (lengths.includes(regionId.length) && id.startsWith(regionId));
}

function isPublic({ flags }: MosaicRoom): boolean {
  return flags === 1;
}

function placed(rooms: MosaicRoom[], width: number): (MosaicRoom | undefined)[] {
  if (rooms.length === width) return rooms;
  return Array.from({ length: width }, (_, position) => rooms.find(({ orderNo }) => orderNo === position));
}

/*
 * Checks the layout of `mosaicGrid()`, the matching of region ids in `countsFor()` and the excerpt
 * that `neighbourhood()` takes from a grid. Floors are written as short strings and grids are
 * turned back into strings, a dot standing for a place without a room, so each case reads as a
 * picture.
 */
import { countsFor, mosaicGrid, type MosaicFloor, type MosaicPolicy } from './mosaic-grid';
import { neighbourhood } from './neighbourhood';

/** Each letter is a room: a capital is public, and a digit after it is its `orderNo`. */
function floor(name: string, rooms: string, flags = 0): MosaicFloor {
  // "a2b1c0" gives a, b and c with `orderNo` 2, 1 and 0. Without a digit it stays undefined, and
  // such a room is not placed on a short floor.
  const children = [...rooms.matchAll(/(\D)(\d?)/g)].map(([, id, order]) => ({
    id,
    name: id,
    flags: id < 'a' ? 1 : 0,
    orderNo: order ? +order : undefined,
  }));
  return { id: name, name, flags, children };
}

function gridOf(floors: MosaicFloor[], policy: Partial<MosaicPolicy<string>> = {}, blocks = ['P']) {
  return mosaicGrid(floors, blocks, { label: (block) => block, judge: () => ({ state: 0 }), ...policy });
}

/** The lowest row first. */
function drawn({ rows, columns, cells }: ReturnType<typeof gridOf>): string[] {
  const at = (x: number, y: number) => cells.find((cell) => cell.x === x && cell.y === y);
  // A starred cell shows as "*" in place of its room's id.
  return rows.map((_, y) => columns.map((_, x) => (at(x, y)?.isStarred ? '*' : (at(x, y)?.room.id ?? '.'))).join(''));
}

const standIn = ({ id }: MosaicFloor) => ({ id, orderNo: 0 });

// In the second case the width is 4, so positions run from 0 to 3: e stands at 2, while f with 4
// and g without a number are not drawn. The leading dot of each row is the empty column before the
// block.
it.each<[string, MosaicFloor[], Partial<MosaicPolicy<string>>, string[]]>([
  ['a full floor keeps its order', [floor('1', 'a2b1c0')], {}, ['.abc']],
  ['a short floor goes by orderNo', [floor('1', 'abcd'), floor('2', 'e2f4g')], {}, ['.abcd', '...e.']],
  ['public areas are left out', [floor('1', 'aBc'), floor('2', 'defg', 1)], {}, ['.ac']],
  ['or starred', [floor('1', 'aBc'), floor('2', 'def', 1)], { starsPublicAreas: true }, ['.a*c', '.def']],
  ['an empty floor keeps its row', [floor('1', ''), floor('2', 'ab')], {}, ['...', '.ab']],
  ['or gets a stand-in', [floor('1', ''), floor('2', 'A'), floor('3', 'ab')], { standIn }, ['.1.', '.2.', '.ab']],
  ['no floors', [], {}, []],
])('%s', (_, floors, policy, rows) => {
  // Compared again after the layout, to prove that the input isn't changed.
  const before = structuredClone(floors);
  expect(drawn(gridOf(floors, policy))).toEqual(rows);
  expect(floors).toEqual(before);
});

it('parts the blocks by an empty column and labels each at its middle', () => {
  const grid = gridOf([floor('1', 'abc')], { judge: (_, block) => ({ state: +(block === 'Q') }) }, ['P', 'Q']);
  expect(drawn(grid)).toEqual(['.abc.abc']);
  // Three rooms and the empty column make a stride of 4, so the labels are at 2 and 4 + 2 = 6.
  expect(grid.columns).toEqual(['', '', 'P', '', '', '', 'Q', '']);
  expect(grid.cells.map(({ state }) => state)).toEqual([0, 0, 0, 1, 1, 1]);
});

const building = 'B'.repeat(25);
/**
 * 35 characters: the building's 25, then 5 for the floor and 5 for the room.
 */
const room = `${building}0000100002`;

// Undefined lengths mean the default 25 and 30. The slice of 20 characters begins the room's id
// but has no listed length, so it doesn't count. Equal ids count even with an empty list, but two
// undefined ones don't.
it.each<[string | undefined, string | undefined, number[] | undefined, boolean]>([
  [building, room, undefined, true],
  [`${building}00001`, room, undefined, true],
  [`${building}00002`, room, undefined, false],
  [building.slice(0, 20), room, undefined, false],
  [building, room, [30], false],
  [room, room, [], true],
  [room, `${room}00001`, undefined, false],
  [room, `${room}00001`, [25, 30, 35], true],
  [`${building}00001`, `${building}00001-4`, undefined, true],
  [undefined, undefined, undefined, false],
])('a record of %s counts for %s, by the lengths %j: %s', (regionId, id, lengths, counts) => {
  expect(countsFor(regionId, { id }, lengths)).toBe(counts);
});

it.each([
  ['a', ['2.de', '1.ab', '....']],
  ['e', ['3...', '2de.', '1abc']],
  ['3', ['....', '3...', '2.de']],
])('the neighbours of %s', (id, lines) => {
  const grid = gridOf([floor('1', 'aXbc'), floor('P', 'pqr', 1), floor('2', 'd0e2'), floor('3', '')], { standIn });
  const cell = grid.cells.find(({ room }) => room.id === id)!;
  const shown = neighbourhood(grid, cell, (_, isFloor) => (isFloor ? 2 : 1));
  // Each line is a floor's id and three places around the tapped position, the upper floor first.
  // Gaps are closed: d and e have `orderNo` 0 and 2 but appear side by side.
  expect(shown.map((line) => line.map(({ id }) => id ?? '.').join(''))).toEqual(lines);
  expect(shown[1][0].z).toBe(2);
});

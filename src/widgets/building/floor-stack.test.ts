/*
 * Checks how `floorStack()` filters floors, counts the built ones, merges key processes and places
 * the presale floor. Small builders make the records, lowest floor first as `floorStack()` takes
 * them, and results are compared by name.
 */
import { expect, test } from 'vitest';
import type { MainProgressRecord } from '@app/api/v2/progress/progress.model';
import { floorStack, isNumbered } from './floor-stack';

/**
 * Id and name are the same, so a key process finds its floor by a readable id such as "4层".
 */
const floor = (name: string, more: Partial<MainProgressRecord> = {}) => ({ regionId: name, regionName: name, ...more });
const building = (childs: MainProgressRecord[]) => ({ regionId: 'b', regionName: '1#楼', childs });
const storeys = (count: number) => Array.from({ length: count }, (_, index) => floor(`${index + 1}层`));
const names = (floors: MainProgressRecord[]) => floors.map(({ regionName }) => regionName);

test('all kept floors up to the highest completed one are built, and key processes share a mark by floor', () => {
  const done = { isCompleted: 1 };
  // `isNumbered` drops B1, 6-7层 and 屋面, and `flags: 1` drops 3层, which leaves 1, 2, 4 and 5.
  const floors = [floor('B1', done), floor('1层', done), floor('2层'), floor('3层', { flags: 1 }), floor('4层', done)];
  const stack = floorStack(
    building([...floors, floor('5层'), floor('6-7层', done), floor('屋面', done)]),
    [
      { id: '4层', groupId: 'a', groupName: '砌筑' },
      { id: '屋面', groupId: 'b', groupName: '防水' },
      { id: '4层', groupId: 'c', groupName: '抹灰' },
    ],
    isNumbered,
  );
  expect(names(stack.children)).toEqual(['5层', '4层', '2层', '1层']);
  // 2层 counts as built though it isn't completed, since 4层 above it is.
  expect(names(stack.floors)).toEqual(['4层', '2层', '1层']);
  // Index 2 is 4层 among the kept floors; 屋面 was filtered out, hence -1.
  expect(stack.gx.map(({ floor, groupName }) => [floor, groupName])).toEqual([
    [2, '砌筑;抹灰'],
    [-1, '防水'],
  ]);
});

// The floor is number ceil(0.66 × count): 3 floors give 2, 10 give 7 and 50 give 33. One floor
// gives 1, below the minimum of 2, so none is marked. In the last case a floor already has the
// property, and no second one is added.
test.each([
  [storeys(0), []],
  [storeys(1), []],
  [storeys(3), ['2层']],
  [storeys(10), ['7层']],
  [storeys(50), ['33层']],
  [[floor('首层', { property: '1' }), ...storeys(9)], ['首层']],
])('the presale floor, case %#', (floors, expected) => {
  const { children } = floorStack(building(floors));
  expect(names(children.filter(({ property }) => property === '1'))).toEqual(expected);
});

/*
 * Checks the cuts of region ids on beginnings of one floor id, and the steps between region types.
 */
import { buildingOf, enterpriseOf, onOnePath, parentOf, projectOf, stageOf, typesBelow } from './region-ids';

const [enterprise, project, stage, building, floor] = [10, 15, 20, 25, 30].map((length) =>
  'STUVK08002000010000200003000040'.slice(0, length),
);

// 964 is 512 + 256 + 128 + 64 + 4, so 4 and 64 both lead to 8, while 8 doubles to 16.
it.each([
  [enterpriseOf(floor), enterprise],
  [projectOf(floor), project],
  [stageOf(floor), stage],
  [buildingOf(floor), building],
  [stageOf(project), project],
  [parentOf(floor), building],
  [parentOf(project), enterprise],
  [onOnePath(stage, floor), true],
  [onOnePath(floor, stage), true],
  [onOnePath(`${project}00009`, floor), false],
  [typesBelow(), 1],
  [typesBelow(1), 2],
  [typesBelow(2), 964],
  [typesBelow(4), 8],
  [typesBelow(64), 8],
  [typesBelow(8), 16],
])('region rule %#: %s', (actual, expected) => expect(actual).toBe(expected));

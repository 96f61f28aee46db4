/*
 * Checks how findRegion descends by id prefix through three lists, one of them empty. 'AX' enters
 * 'A' and finds no child there, while 'B1' is reached by going on to the last list.
 */
import type { MainProgressRecord } from '@app/api/v2/progress/progress.model';
import { findRegion } from './find-region';

const region = (regionId: string, ...childs: MainProgressRecord[]): MainProgressRecord => ({
  regionId,
  regionName: regionId,
  childs,
});

it.each([
  ['A', 'A'],
  ['AB', 'AB'],
  ['ABC', 'ABC'],
  // The fourth level is a floor, which no map shows.
  ['ABCD', undefined],
  ['AX', undefined],
  ['B1', 'B1'],
  ['C', undefined],
])('finds %s as %s', (id, found) => {
  const lists = [[region('A', region('AB', region('ABC', region('ABCD'))))], [], [region('B', region('B1'))]];
  expect(findRegion(lists, id)?.regionId).toBe(found);
});

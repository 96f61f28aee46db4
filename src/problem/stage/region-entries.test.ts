/*
 * Tests the region helpers on one small tree in which each id begins with the id of its parent,
 * the property that pathTo relies on. The tree passes through topRegions first, so 's' stands
 * beside 'sa' and 'sb', not above them.
 */
import { expect, it } from 'vitest';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { pathTo, regionEntries, topRegions, withProblems } from './region-entries';

/**
 * A one-letter id makes a stage, a longer one a region below it.
 */
const region = (id: string, ...children: Region[]): Region => ({
  id,
  name: id,
  regionType: id.length === 1 ? 2 : 4,
  children,
});
const tree = topRegions([
  region('s', region('sa', region('sa1', region('sa11', region('sa111')), region('sa12'))), region('sb')),
]);

it('reaches every region that has problems, at any depth, with their common state', () => {
  const problems = [
    ['s', 4],
    ['sa111', 4],
    ['sa111', 4],
    ['sa12', 4],
    ['sa12', 1],
  ].map(([regionId, compareValue]) => ({ regionId, compareValue }) as ProblemResult);
  // 'sa12' has the states 4 and 1, so its common status is 0. 'sb' has no problems and gets no
  // entry.
  const entries = regionEntries(tree, problems);
  expect(
    entries.map((entry) => withProblems(entry).map(({ region, num, status }) => `${region.id} ${num} ${status}`)),
  ).toEqual([['s 1 4'], ['sa111 2 4', 'sa12 2 0']]);
});

it('tells where an answer waits for its upload', () => {
  const problems = [
    { regionId: 's' },
    { regionId: 'sa111', pendingAction: 1 },
    { regionId: 'sa111' },
  ] as ProblemResult[];
  const entries = regionEntries(tree, problems).flatMap(withProblems);
  expect(entries.map(({ isAnswered }) => isAnswered)).toEqual([false, true]);
});

it('finds the path past a stage that stands beside its buildings', () => {
  expect(pathTo(tree, 'sa111').map(({ id }) => id)).toEqual(['sa', 'sa1', 'sa11', 'sa111']);
  // 'sa2' begins with 'sa', but nothing below leads to it, so the path is empty.
  expect(pathTo(tree, 'sa2')).toEqual([]);
});

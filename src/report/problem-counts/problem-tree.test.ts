/*
 * Checks the tree by unfolding it and comparing name, total and closing rate line by line.
 */
import type { ProblemStatisticsRow } from '@app/api/v2/reports/problem-report.model';
import { setExpanded, unfolded } from '../folding/fold-rows';
import { problemTree } from './problem-tree';

const row = (project: string, unit: string, totalnum: number, closeNum: number) =>
  ({
    enterpriseId: 'c',
    enterpriseName: '一二三四五六七八九十甲乙丙',
    projectId: project,
    projectName: project,
    accountabilityUnitName: unit,
    totalnum,
    closeNum,
  }) as ProblemStatisticsRow;

it('gathers interleaved projects, keeps each row of a unit, and takes the rates from the sums', () => {
  // P has 1 + 3 = 4 problems, 1 of them closed, hence 0.25; averaging the rates 1 and 0 of its two
  // lines would give 0.5. Q has no problems and so no rate, not a rate of 0.
  const tree = problemTree([row('P', 'u', 1, 1), row('Q', 'v', 0, 0), row('P', 'u', 3, 0)]);
  setExpanded(tree, true);
  expect(unfolded(tree).map(([{ name, counts, closeRate }]) => [name, counts[0], closeRate])).toEqual([
    ['一二三四五六七八九十甲乙...', 4, 0.25],
    ['P', 4, 0.25],
    ['u', 1, 1],
    ['u', 3, 0],
    ['Q', 0, undefined],
    ['v', 0, undefined],
  ]);
});

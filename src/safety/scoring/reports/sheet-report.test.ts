/*
 * Feeds `sheetReport` four rows of three kinds and checks the subtotals of its two tables and the
 * list of names.
 */
import type { ScoringItem } from '@app/api/v2/safety/safety-scoring.model';
import { sheetReport } from './sheet-report';

/**
 * The cast lets a row carry just the fields that the report reads.
 */
const row = (
  flags: number,
  lib_Weights: number,
  deductScore: number | null,
  score: number | null,
  ...names: string[]
) =>
  ({
    flags,
    lib_Weights,
    deductScore,
    score,
    members: names.map((creatorUserName) => ({ creatorUserName })),
  }) as ScoringItem;

it('a sheet sums only what is scored, takes 0 for a score, and names everybody once', () => {
  const { tables, members } = sheetReport([
    row(1, 10, 3, null, '甲'),
    row(2, 0.1, 0.1, 0, '乙', '甲'),
    row(2, 0.2, null, 0.2),
    row(4, 50, 1, 49, '丙'),
  ]);
  // The unscored row of weight 10 counts towards the first sum alone. In the second table the
  // score 0 counts and the missing deduction adds 0. The weights must add up to exactly 0.3, where
  // plain floating point gives 0.30000000000000004.
  expect(tables.map(({ subtotals }) => subtotals)).toEqual([
    [10, null, null],
    [0.3, 0.1, 0.2],
  ]);
  // 丙 is named although a row of kind 4 belongs to neither table.
  expect(members).toBe('甲,乙,丙');
});

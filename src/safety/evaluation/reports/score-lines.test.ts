import type { EvaluationScore } from '@app/api/v2/safety/safety-evaluation.model';
import { scoreLines, scoreSums } from './score-lines';

const row = ([subCategoryId, libraryId, targetId]: string, shouldScore = 0, realScore = 0) =>
  ({ subCategoryId, subCategoryName: subCategoryId, libraryId, targetId, shouldScore, realScore }) as EvaluationScore;

it('a check item stands whole under the subcategory in which it occurs first', () => {
  const lines = scoreLines(
    ['Aa1', 'Bb2', 'Ba3', 'Ac4', 'Ca5'].map((ids) => row(ids)),
    [],
  );
  expect(
    lines.map(({ row, subCategory, librarySpan }) => [row.targetId, subCategory?.span, librarySpan].join()),
  ).toEqual(['1,4,3', '3,,', '5,,', '4,,1', '2,1,1']);
});

it.each([
  [0, 3, '0'],
  [80, 70, '87.50'],
  [5, 0, '0.00'],
])('%d points due and %d given are the rate %s', (due, given, rate) => {
  expect(scoreSums([row('Aa1', due, given)]).total).toBe(rate);
});

import type { EvaluationProblem, EvaluationScore } from '@app/api/v2/safety/safety-evaluation.model';
import { math } from '@app/core/values/decimal-math';
import { groupedBy } from '@app/core/values/grouped-by';
import { twoDecimals } from '../../rated-tasks/two-decimals';

/** A target's line. The first one of a subcategory or check item names it, over so many lines. */
export interface ScoreLine {
  row: EvaluationScore;
  problems: EvaluationProblem[];
  subCategory?: { name: string; span: number };
  librarySpan?: number;
}

/** The scores by subcategory and check item. An item stands whole under the subcategory in which it occurs first. */
export function scoreLines(rows: EvaluationScore[], problems: EvaluationProblem[]): ScoreLine[] {
  const libraries = groupedBy(rows, ({ libraryId }) => libraryId);
  return groupedBy(rows, ({ subCategoryId }) => subCategoryId).flatMap(([{ subCategoryId, subCategoryName }]) => {
    const lines = libraries
      .filter(([first]) => first.subCategoryId === subCategoryId)
      .flatMap((targets) =>
        targets.map((row, index): ScoreLine => ({
          row,
          problems: problems.filter(({ targetId }) => targetId === row.targetId),
          librarySpan: index ? undefined : targets.length,
        })),
      );
    if (lines.length) lines[0].subCategory = { name: subCategoryName, span: lines.length };
    return lines;
  });
}

/** The points due, the points given, and the latter as percent of the former. */
export function scoreSums(rows: EvaluationScore[]) {
  const sum = (field: 'shouldScore' | 'realScore') => rows.reduce((total, row) => math.add(total, row[field]), 0);
  const [shouldScore, realScore] = [sum('shouldScore'), sum('realScore')];
  return {
    shouldScore,
    realScore,
    total: shouldScore ? twoDecimals(math.div(math.mul(realScore, 100), shouldScore)) : '0',
  };
}

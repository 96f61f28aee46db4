/*
 * Answers with a pass whatever the values are, so progress and photo targets can't fail through
 * their values.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';

/** Recorded without judgement. */
export const NoResultFormula: FormulaProvider = {
  formula: TargetFormula.Progress | TargetFormula.Photo,
  together: 2,

  judge: () => PointResult.Pass,
};

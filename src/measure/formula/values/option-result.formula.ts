import { PointResult } from '@app/api/v2/checks/batch.model';
import type { FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';

/** The values are results, chosen by the inspector: the worst one counts. */
export const OptionResultFormula: FormulaProvider = {
  formula: TargetFormula.PassFail | TargetFormula.PointPassFail,
  together: Infinity,

  judge({ values }) {
    const worstFirst = [PointResult.Burst, PointResult.Fail];
    return worstFirst.find((result) => values.includes(String(result))) ?? PointResult.Pass;
  },
};

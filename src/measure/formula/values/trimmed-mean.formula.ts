import { PointResult } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { distance, sum, writeTags } from '../deviation';
import { filled, groupNumbers, type FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { exec } from '../tolerance';

/**
 * The design value of a group is the mean of its values without the highest and the lowest; each point is judged by its
 * distance from it. A burst makes every point of the group burst. Fewer than three values are not judged.
 */
export const TrimmedMeanFormula: FormulaProvider = {
  formula: TargetFormula.TrimmedMean,
  together: 1,

  judge({ point, target, group, defaultResult }) {
    const numbers = groupNumbers(group);
    if (numbers.length < 3) return PointResult.Pass;

    const mean = trimmedMean(numbers);
    let hasBurst = false;
    for (const member of group) {
      const [number] = groupNumbers([member]);
      if (number === undefined) {
        member.groupId = '';
        continue;
      }
      member.limitValue = mean;
      member.compareValue = distance(number, mean);
      member.result = exec(member.compareValue, target, defaultResult);
      writeTags(member, [{ key: member.values[0], value: String(member.compareValue) }]);
      hasBurst ||= member.result === PointResult.Burst;
    }
    if (hasBurst) {
      for (const member of group) member.result = PointResult.Burst;
    }
    return point.result;
  },

  checkLeave: (point) => ({ confirm: !filled(point.values).length }),
};

function trimmedMean(numbers: number[]): number {
  const kept = [...numbers].sort((a, b) => a - b).slice(1, -1);
  return Velmor.math.div(sum(kept), kept.length);
}

// @vitest-environment jsdom
import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import { measuredMatter } from '@app/core/local/modules/measured-matter';
import { testSelection } from '@app/measure/entry/test-selection';
import { MeasureBatchsChecksValuesV2Component } from '../supply/measure-batchs-checks-values-v2.component';
import { judgeSupplyBatch } from '../supply/supply-result';
import { removeMark } from './failure-marks';
import { applyRequiredRate } from './required-rates';

/** One target with a placed point for each digit, which is its result. */
function recorded(formula: number, results: string, qualifiedRate?: number) {
  const { local, data } = testSelection([{ formula, qualifiedRate }]);
  const [value] = data.targetValues;
  // The digits become points in order, so "14" gives a passing point at index 0 and a failing one
  // at index 1.
  for (const result of results)
    Object.assign(local.newTargetValuePoint(value, 'mark', 'photos', '-1', '1'), { values: ['5'], result: +result });
  return { value, target: data.event.targets[0] };
}

// In the first row 7 of 10 points pass, which is below 80 percent, and formula 2 turns each 2 into
// a 4. With 8 of 10 the rate is met and they stay. Formula 1 goes the other way and softens the 4
// to a 2 once the rate is met. A rate of 0 changes nothing.
it.each([
  [2, 80, '1111111224', '1111111444'],
  [2, 80, '1111111124', '1111111124'],
  [1, 80, '1111111124', '1111111122'],
  [2, 0, '22', '22'],
])('formula %i at a required rate of %i turns %s into %s', (formula, rate, before, after) => {
  const { target, value } = recorded(formula, before, rate);
  applyRequiredRate(target, value);
  expect(value.values.map(({ result }) => result).join('')).toBe(after);
});

it('a mark lets a passing target fail until it is deleted', () => {
  const { target, value } = recorded(1, '14');
  value.result = 1;
  // The points outweigh the result of 1 that was set just before.
  expect(judgeSupplyBatch([target], [value])).toMatchObject({ result: false, ztp: 0, ybp: -1 });
  removeMark(value, [value.values[1]], 'target');
  expect(judgeSupplyBatch([target], [value])).toMatchObject({ result: true, ztp: 1 });
});

// Deleting every point leaves a copy of the first one with its place cleared but its result of 4
// kept, so the verdict does not turn into a pass.
it('a target whose last mark is deleted goes on failing, without a place', () => {
  const { target, value } = recorded(1, '4');
  removeMark(value, value.values, 'target');
  expect(value.values).toMatchObject([{ lat: '', groupId: 'target' }]);
  expect(judgeSupplyBatch([target], [value]).result).toBe(false);
});

// The extra "well" point must not count: 3 passes among 4 measured points give 0.75, while a fifth
// point would make it 0.6 or 0.8. With no measured points the rate is 1 and the target passes.
it.each([
  // the results of the measured points, the rate, the result
  ['1114', 0.75, 4],
  ['1112', 0.75, 4],
  ['', 1, 1],
])('"测量完成" beside the points %s leaves the rate at %d', (results, rate, result) => {
  const { target, value } = recorded(2, results);
  const { local } = testSelection([]);
  local.newTargetValuePoint(value, 'well', '').values = ['well'];
  expect(judgeSupplyBatch([target], [value])).toMatchObject({ ybp: rate, result: result === 1 });
  expect(value).toMatchObject({ rate, result });
  expect(Object.assign(new MeasureBatchsChecksValuesV2Component(), { value }).rate()).toBe(100 * rate);
  const matter = { libraries: [{ targets: [value] }] } as MatterRecord;
  expect(measuredMatter(matter).libraries[0].targets[0]).toMatchObject({ rate, values: value.values });
});

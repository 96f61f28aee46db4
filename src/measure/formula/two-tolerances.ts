import type { ToleranceRecord } from '@app/api/v2/checks/library.model';

/**
 * Splits a double tolerance, such as the operators "2|16" with the tolerances "5|-3,3": the first judges the spread of
 * the values, the second, when there is one, their deviation from the design value.
 */
export function twoTolerances(record: ToleranceRecord): [ToleranceRecord, ToleranceRecord | undefined] {
  const [operate, secondOperate] = String(record.warpOperate ?? '').split('|');
  const [value, secondValue] = String(record.warpValue ?? '').split('|');
  const { maxRate } = record;
  return [
    { warpOperate: operate, warpValue: value, maxRate },
    secondOperate && secondValue ? { warpOperate: secondOperate, warpValue: secondValue, maxRate } : undefined,
  ];
}

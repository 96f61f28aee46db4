import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import { partyLine, SAMPLES } from './party-line';

// The third record has no partyATimes: Number(undefined) is NaN, and NaN <= 1 is false, so it
// reads 复抽. The first one's null becomes 0 and reads 抽查.
it.each([
  [{ partyAResult: '1', partyATimes: null, partyResultPercent: 0.8567 }, '抽查合格', '85.67%'],
  [{ partyAResult: 4, partyATimes: 2, partyResultPercent: 0.58 }, '复抽不合格', '58%'],
  [{ partyAResult: '1', partyResultPercent: 0.10005 }, '复抽合格', '10.01%'],
  [{ partyAResult: '1', partyATimes: 1, partyResultPercent: -1 }, '抽查合格', '--'],
  [{ partyResultPercent: 0 }, '--', '--'],
])('%j reads %s %s', (record, result, percent) => {
  const column = { label: '', party: 'partyA', words: SAMPLES } as const;
  expect(partyLine(record as unknown as CoreBatchRecord, column)).toMatchObject({ result, percent });
});

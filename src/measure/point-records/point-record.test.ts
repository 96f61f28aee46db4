// @vitest-environment jsdom
import { testSelection } from '../entry/test-selection';
import { confirmRecord, findRecord, formOf, newRecord } from './point-record';

// An untouched form counts as a problem that must be put right, hence 4 for no choice.
it.each([
  [{}, 4],
  [{ danger1: '2' }, 2],
  [{ danger: '1' }, 1],
])('a record confirmed with %j has the result %d, and lies once with its target', (choice, result) => {
  const { data } = testSelection([{}, {}]);
  const record = newRecord(data, { id: 'A', latlng: [-1, 2] }, 1);
  expect(findRecord(data, 'A')).toBeUndefined();
  confirmRecord(data, record, { ...formOf(record), ...choice });
  // Confirming again under t1 must take the record out of t0's values, while `formOf` reads the
  // earlier result back unchanged.
  confirmRecord(data, record, { ...formOf(findRecord(data, 'A')!), targetId: 't1' });
  expect(data.targetValues.map(({ values }) => values.map((point) => point.result))).toEqual([[], [result]]);
});

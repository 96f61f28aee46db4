import type { TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { judgeBatch } from './checked-result';

/** A digit is a point with that result; "_" one that has no value yet, "-" one with only a sign. */
const valueOf = (points: string) =>
  ({
    result: Number(points[0]),
    values: [...points].map((point) => ({ values: [point.replace('_', '')], result: Number(point) || 1 })),
  }) as TargetValueRecord;

it.each([
  // the control item, two measured general items, their required rate, what comes of it
  ['1', '11112', '', 0, { zk: true, yb: true, ybp: 0.8, ztp: 0.8, result: true }],
  ['1', '11112', '', 81, { yb: false, result: false }],
  ['1', '1112_', '1112-', 0, { yb: false, ybp: 0.75, ztp: 0.75 }],
  ['1', '1111111114', '11', 0, { yb: false, ybp: 0.9, ztp: 0.95 }],
  ['4', '', '__', 0, { zk: false, yb: true, ybp: 1, ztp: 1, result: false }],
  ['', '', '', 0, { result: true }],
])('%j, %j, %j at %d%%', (control, first, second, qualifiedRate, expected) => {
  const measured = { formula: 2, target: '2', qualifiedRate };
  const targets = [{ formula: 1, target: '1' }, measured, measured] as LibraryTarget[];
  expect(judgeBatch(targets, [control, first, second].map(valueOf), 'target')).toMatchObject(expected);
});

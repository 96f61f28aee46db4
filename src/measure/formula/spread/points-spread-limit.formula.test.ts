/*
 * Judges groups of two points and checks the second, whose result rests on the spread of the group
 * and on its own deviation from the design value. In the second row, 101 and 104 lie only 3 apart,
 * but 104 is 4 from the design value 100, outside -3 to 3, so it fails by 4.
 */
import { measuredPoints } from '../measured-points';

const target = { formula: 128, warpOperate: '2|16', warpValue: '5|-3,3', maxRate: '' };

it.each([
  // the group's second value, design value, result, quantity it was judged by, deviation shown
  ['spread and deviation pass', '103', 100, 1, 2, '0'],
  ['the deviation fails', '104', 100, 2, 4, '0'],
  ['the spread fails', '107', 105, 2, 6, '0'],
  ['no design value', '104', null, 1, 3, '0'],
  ['a design value of 0', '104', 0, 2, 104, '0'],
])('%s', (_, value, limitValue, result, compareValue, shown) => {
  const [, point] = measuredPoints(target, [
    { values: ['101'], limitValue },
    { values: [value], limitValue },
  ]);
  expect(point).toMatchObject({ result, compareValue });
  expect(JSON.parse(point.groupId!)).toEqual([{ key: value, value: shown }]);
});

it('widens both tolerances by the burst factor', () => {
  const results = (value: string, limitValue: number) =>
    measuredPoints({ ...target, maxRate: 2 }, [
      { values: ['100'], limitValue },
      { values: [value], limitValue },
    ])[1].result;
  // With a factor of 2 a deviation bursts beyond 6 and a spread beyond 10: 105 is 5 from 100 and
  // fails, 7 from 98 and bursts, and 111 bursts by its spread of 11 although it meets its design
  // value.
  expect([results('105', 100), results('105', 98), results('111', 111)]).toEqual([2, 4, 4]);
});

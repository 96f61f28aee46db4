/*
 * Checks how dates become pixel positions on a scale of 46 pixels a month, with a fixed today so
 * that unfinished work has a known end.
 */
import dayjs from 'dayjs';
import { expect, it } from 'vitest';
import type { PlanTask } from '@app/api/v2/progress/plan.model';
import { MonthScale } from './month-scale';

const TODAY = dayjs('2025-04-15');
const planned = { id: '', name: '', scheduledStartTime: '2024-11-16', scheduledEndTime: '2025-01-31T18:00:00' };

// The plan starts 15/30 into November, at 23, and ends after three full months, at 138, so it is
// 115 wide. Work still open on 15 April ends at 5.5 months, or 253, which is 207 from December's
// start at 46. A single day would be about 1.5 pixels and is widened to 12.
it.each<[Partial<PlanTask>, number, number[] | undefined, number[]]>([
  [{}, 3, undefined, [23, 115]],
  [{ actualStartTime: '2024-12-01', actualEndTime: '2024-12-31' }, 3, [46, 46], [46, 46]],
  [{ actualStartTime: '2024-12-01' }, 6, [46, 207], [46, 207]],
  [{ actualStartTime: '2024-12-01', actualEndTime: '2024-12-01' }, 3, [46, 12], [46, 12]],
])('puts a task with %j on %i months', (actual, months, worked, expected) => {
  const task = { ...planned, ...actual };
  const scale = new MonthScale([task], TODAY);
  expect(scale.dateLength).toHaveLength(months);
  expect(scale.dateLength[2]).toEqual({ year: 2025, month: 0 });
  expect(scale.planned(task)).toEqual({ left: 23, width: 115 });
  expect([scale.actual(task), scale.expected(task)].map((bar) => bar && [bar.left, bar.width])).toEqual([
    worked,
    expected,
  ]);
});

// Unreadable text is dropped like a missing date, so today alone sets the scale; month 3 is April.
it('gives a task without readable dates no bar, and the scale this month', () => {
  const task = { id: '', name: '', scheduledStartTime: '待定' };
  const scale = new MonthScale([task], TODAY);
  expect([scale.dateLength, scale.expected(task)]).toEqual([[{ year: 2025, month: 3 }], undefined]);
});

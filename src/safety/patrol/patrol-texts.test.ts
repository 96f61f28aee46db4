/*
 * Feeds `firstOfEachAction` status 2 twice, on days 5 and 3: the entry listed first survives, and
 * sorting by creation time puts day 1 on top.
 */
import type { RectifyLogEntry } from '@app/api/v2/checks/problem.model';
import { firstOfEachAction } from './patrol-texts';

it('shows each action of a log once, as it is listed first, and the oldest on top', () => {
  const step = (status: number, day: number) => ({ status, creationTime: `2026-03-0${day}` }) as RectifyLogEntry;
  expect(firstOfEachAction([step(2, 5), step(1, 4), step(2, 3), step(1024, 1)])).toEqual([
    step(1024, 1),
    step(1, 4),
    step(2, 5),
  ]);
});

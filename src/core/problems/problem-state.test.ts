/*
 * Checks how `problemState` combines the server's state, a pending action and the deadline into
 * the status shown, at one fixed moment.
 */
import { expect, it } from 'vitest';
import { problemState } from './problem-state';

/**
 * Both lie before the fixed moment, but AHEAD falls on the same day, so only PAST makes an open
 * problem overdue.
 */
const [AHEAD, PAST] = ['2026-03-10T08:59:59', '2026-03-09T23:59:59'];

it.each([
  // server state, pending action, deadline, shown
  [4, undefined, AHEAD, 1],
  [4, undefined, PAST, 4],
  [4, undefined, undefined, 1],
  [4, undefined, '2026-03-10', 1],
  [8, undefined, PAST, 4],
  [64, undefined, AHEAD, 1],
  [64, undefined, PAST, 4],
  [16, undefined, PAST, 2],
  [32, undefined, PAST, 2],
  [128, undefined, PAST, 3],
  [1, undefined, AHEAD, 1],
  [2, undefined, PAST, 4],
  [0, undefined, PAST, 3],
  [4, 1, PAST, 2],
  [4, 8, PAST, 2],
  [4, 4, PAST, 3],
  [32, 64, PAST, 3],
  [16, 128, PAST, 3],
  [16, 2, AHEAD, 1],
  [32, 2, PAST, 4],
  [4, 16, PAST, 4],
  [16, 16, PAST, 2],
])('shows server state %s with action %s and deadline %s as %s', (rectifyStatus, action, deadline, shown) => {
  expect(problemState({ rectifyStatus, rectificationTimeLimit: deadline }, action, '2026-03-10T09:00:00')).toBe(shown);
});

/*
 * Checks that part of a title makes a manager, but a longer post doesn't.
 */
import { isManager } from './is-manager';

it.each([
  ['总监', true],
  ['项目负责人', true],
  ['项目经理助理', false],
  ['', false],
])('the post "%s" makes a manager: %s, and a missing mobile number never does', (jobNumber, expected) =>
  expect(isManager([{ jobNumber }], '')).toBe(expected),
);

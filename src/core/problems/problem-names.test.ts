/*
 * Checks that a real target gives its own name, while free text, whose target id equals the name,
 * is named by its words and description without key or repetition.
 */
import { expect, it } from 'vitest';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { itemName } from './problem-names';

it.each([
  ['STUVK1', '露筋', '东侧', '露筋'],
  ['3f2a-77c1', '3f2a-77c1', '20-楼梯间-东侧', '楼梯间-东侧'],
  ['盖板破损', '盖板破损', '', '盖板破损'],
  ['盖板破损', '盖板破损', '东侧', '盖板破损 东侧'],
  ['盖板破损', '盖板破损', '盖板破损', '盖板破损'],
])('names the problem of the target %s, called %s and described as "%s"', (targetId, targetName, description, name) => {
  expect(itemName({ targetId, targetName, description } as ProblemResult)).toBe(name);
});

import { TargetKind } from '../../../src/api/v2/library.model';
import type { TargetPlan } from '../libraries';

/** Passed or failed by eye. */
export const judged = (name: string, more: Partial<TargetPlan> = {}): TargetPlan => ({ name, formula: 1, ...more });

/** Measured values, at most so many millimetres. */
export const atMost = (limit: number, name: string, more: Partial<TargetPlan> = {}): TargetPlan => ({
  name,
  formula: 2,
  warpOperate: 2,
  warpValue: String(limit),
  maxRate: '1.5',
  ...more,
});

/** Measured values, from so many to so many millimetres off. */
export const within = (from: number, to: number, name: string, more: Partial<TargetPlan> = {}): TargetPlan => ({
  name,
  formula: 2,
  warpOperate: 16,
  warpValue: `${from},${to}`,
  maxRate: '1.5',
  ...more,
});

export const control = { target: TargetKind.Control };

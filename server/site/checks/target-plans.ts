import {
  TargetKind,
  type LibraryRecord,
  type LibraryTarget,
  type TargetSecondary,
} from '../../../src/api/v2/checks/library.model';

/** What a business checks: categories with subcategories or libraries; the libraries hold the targets. */
export interface Checks {
  name: string;
  extend?: string;
  weights?: number;
  children?: Checks[];
  libraries?: (Partial<Omit<LibraryRecord, 'targets'>> & { name: string; targets: TargetPlan[] })[];
}

export type TargetPlan = Partial<LibraryTarget> & { name: string };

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

/** The kinds of a target, each with the target's tolerance and one value unless it says otherwise. */
export const secondaries = (...kinds: TargetSecondary[]) => ({ secondaries: kinds, childCount: kinds.length });

/** A step in making one type of pile, shown by so many photos. */
export const step = (pileType: string, name: string, photos: number): TargetPlan => ({
  name,
  formula: 512,
  extend: pileType,
  flags: photos,
});

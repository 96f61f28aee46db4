/*
 * Flattens the check plans of the businesses into two tables, one of category trees and one of
 * libraries with their targets. Both walk the same plans from the same root ids and number them by
 * position, which is what makes a library's `categoryId` match a category in the other table.
 * Reordering the plans therefore changes ids in both.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import {
  IN_USE,
  LibraryType,
  TargetKind,
  type LibraryCategory,
  type LibraryRecord,
  type LibraryTarget,
} from '../../../src/api/v2/checks/library.model';
import { Table } from '../../table';
import { acceptanceChecks } from '../checks/acceptance';
import { gradingChecks, hoistingMatters, weeklyChecks } from '../checks/dangerous';
import { dustChecks, specialChecks } from '../checks/dust-and-special';
import { equipmentChecks } from '../checks/equipment';
import { hazardChecks } from '../checks/hazards';
import { qualityProblems, safetyProblems } from '../checks/inspection';
import { measurementChecks } from '../checks/measurement';
import { evaluationChecks, scoreSheets } from '../checks/scoring';
import { siteSafetyChecks } from '../checks/site-safety';
import type { Checks, TargetPlan } from '../checks/target-plans';
import { documentLibrary } from './document-library';

/** Each business under the type of its libraries. */
const checksByType: Record<number, Checks[]> = {
  ...siteSafetyChecks,
  [BatchType.Measurement]: measurementChecks,
  [BatchType.SixPercentCheck]: dustChecks,
  [BatchType.SpecialCheck]: specialChecks,
  [BatchType.DailyInspection]: qualityProblems,
  [BatchType.SafetyInspection]: safetyProblems,
  [BatchType.ProcedureAcceptance]: acceptanceChecks,
  [BatchType.HazardSource]: hazardChecks,
  [BatchType.SafetyAcceptance]: equipmentChecks,
  [BatchType.SafetyScoring]: scoreSheets,
  [BatchType.SafetyEvaluation]: evaluationChecks,
  [LibraryType.Document]: documentLibrary,
  [LibraryType.MatterForm]: hoistingMatters,
  [LibraryType.DangerousProject]: gradingChecks,
  [LibraryType.DangerousGrading]: weeklyChecks,
};

export type Library = LibraryRecord & { type: number };
export type Category = LibraryCategory & { type: number };

/** The top categories of every business, with the others inside. */
export const categories = () =>
  new Table<Category>(
    businesses().flatMap(([type, checks, root]) =>
      checks.map((one, index) => ({ ...category(one, childId(root, index)), type })),
    ),
  );

/** Every library with its targets. */
export const libraries = () =>
  new Table<Library>(businesses().flatMap(([type, checks, root]) => librariesOf(checks, root, type)));

/**
 * Object keys come back as text, so the type is turned into a number for the rows, while `rootOf`
 * pads the text: 256 gives the root 0000000256.
 */
const businesses = () =>
  Object.entries(checksByType).map(([type, checks]) => [Number(type), checks, rootOf(type)] as const);

/** The app knows the category of the hazard sources by its id. */
const rootOf = (type: string) => (Number(type) === BatchType.HazardSource ? `MIRNA${type}` : type.padStart(10, '0'));

/** The ids of what lies below a category or library are its own and five characters more. */
const childId = (parentId: string, index: number) => parentId + String(index + 1).padStart(5, '0');

/**
 * Builds the tree from the top down, passing its own id on as the children's `parentId`. A top
 * category keeps the empty default, and only the top rows receive a `type` from the caller.
 */
function category({ name, extend = '', weights, children = [] }: Checks, id: string, parentId = ''): LibraryCategory {
  const below = children.map((child, index) => category(child, childId(id, index), id));
  return { id, parentId, name, state: IN_USE, extend, weights, children: below };
}

/**
 * Collects the libraries at every depth into one flat list. `parentId` must be the root or
 * category id that `category` used for the same plans, or the two tables no longer fit together.
 */
function librariesOf(checks: Checks[], parentId: string, type: number): Library[] {
  // Subcategories and libraries share one run of numbers below a category. Libraries start after
  // the subcategories, so with two of these the first library ends in 00003 and no id occurs
  // twice. A plan may override the standard values, but not the id, category, type or profession,
  // which are set after it.
  return checks.flatMap(({ children = [], libraries = [] }, position) => {
    const categoryId = childId(parentId, position);
    const own = libraries.map((plan, index) => {
      const id = childId(categoryId, children.length + index);
      const targets = plan.targets.map((target, order) => completeTarget(target, id, order));
      const standard = { state: IN_USE, code: `FX${id.slice(5)}`, groupId: `library-${id}`, flags: 0, options: 0 };
      return { ...standard, ...plan, id, categoryId, type, targets, professionId: 'civil' };
    });
    // A category's own libraries come before those of its subcategories.
    return [...own, ...librariesOf(children, categoryId, type)];
  });
}

/**
 * Values in the plan win over the defaults listed before it, while the id and `libraryId` are set
 * last and cannot be overridden.
 */
const completeTarget = (target: TargetPlan, libraryId: string, index: number): LibraryTarget => ({
  target: TargetKind.General,
  formula: 1,
  qualifiedRate: 80,
  singleGroup: 1,
  childMerge: 0,
  childCount: 0,
  flags: 0,
  options: 0,
  tags: '',
  ...target,
  secondaries: (target.secondaries ?? []).map((secondary) => {
    // A secondary target inherits these four from the plan as written, not from the defaults
    // above, and its own values win over them.
    const { warpOperate, warpValue, maxRate, formula } = target;
    return { warpOperate, warpValue, maxRate, formula, singleGroup: '1', ...secondary };
  }),
  id: childId(libraryId, index),
  libraryId,
});

/*
 * Pivots the checks of a batch into one row per target, with each party's finding under its key. A
 * first pass over all checks creates the rows, and a second lays the findings into them. Both
 * passes choose the library through `targetsOf`, so a target met in the second already has its
 * row.
 */
import type { AcceptanceMatter, AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';
import type { Finding } from './finding-columns';

/** The parties that are compared, by their role types. */
const roleTypes = { main: 2, super: 1, project: 16, company: 32, group: 128 };

export type ComparedParty = keyof typeof roleTypes;

export interface ComparedTarget {
  libraryId: string;
  targetId: string;
  targetName: string;
  tagFormula?: number;
  /**
   * A party that didn't check the target has no key here.
   */
  findings: Partial<Record<ComparedParty, Finding>>;
}

export interface BatchComparison {
  mainLastUserName: string;
  superLastUserName: string;
  partyALastUserName: string;
  generalItems: ComparedTarget[];
}

/** Each party's first check, target by target. Of a check that covers several libraries, the one that is named counts. */
export function compareParties(matters: AcceptanceMatter[], libraryId?: string): BatchComparison {
  // Falls back to the first library where none holds a target of `libraryId`, and to an empty list
  // where the check is missing.
  const targetsOf = (matter?: AcceptanceMatter): AcceptanceTarget[] => {
    const libraries = matter?.librarys ?? [];
    const named = libraries.find(({ targets }) => targets?.some((target) => target.libraryId === libraryId));
    return (named ?? libraries[0])?.targets ?? [];
  };
  const foundBy = (party: ComparedParty) => targetsOf(matters.find(({ roleType }) => roleType === roleTypes[party]));
  const names = (...parties: ComparedParty[]) =>
    parties
      .flatMap((party) => [...new Set(foundBy(party).map(({ creatorUserName }) => creatorUserName))])
      .filter(Boolean)
      .join(',');

  const rows = new Map<string, ComparedTarget>();
  // Checks of roles outside `roleTypes` add rows too, though their findings are not shown.
  for (const { libraryId, targetId, tag_TargetName: targetName, tag_Formula: tagFormula } of matters.flatMap(targetsOf))
    if (!rows.has(targetId)) rows.set(targetId, { libraryId, targetId, targetName, tagFormula, findings: {} });
  // `??=` keeps the first finding where a party's list holds a target twice.
  for (const party of Object.keys(roleTypes) as ComparedParty[])
    for (const { targetId, resultDescribe: description, result, rate } of foundBy(party))
      rows.get(targetId)!.findings[party] ??= { description, result, rate };

  return {
    mainLastUserName: names('main'),
    superLastUserName: names('super'),
    partyALastUserName: names('project', 'company', 'group'),
    generalItems: [...rows.values()],
  };
}

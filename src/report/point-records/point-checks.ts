/*
 * Gathers single recorded values into visits, where a visit is what one person in one role
 * recorded on one day. Each value is matched with its target's name and judged, then added to its
 * visit, and the visits come back in order of time. No results give an empty list.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { ReportTargetValue } from '@app/api/v2/reports/safety-report.model';
import { layerName } from '../result-check/result-filters';
import { UNTOUCHED, valueOf } from '../result-check/result-markers';

/** What a check found for one target at a point. */
export interface PointTarget {
  /** Of the value. */
  id: string;
  name: string;
  value: string;
  formula: number;
  isPassed: boolean;
  /** It passes since its problem was closed. */
  isClosed?: boolean;
}

/** One person's visit to a point. */
export interface PointCheck {
  roleType: number;
  party: string;
  /** Who came, and when. */
  man: string;
  createtime: string;
  isPassed: boolean;
  targets: PointTarget[];
}

/** The oldest first. */
export function pointChecks(results: ReportTargetValue[], targets: Pick<LibraryTarget, 'id' | 'name'>[]): PointCheck[] {
  const checks = new Map<string, PointCheck>();
  for (const result of results) {
    const { id, roleType, creatorUserName: man, creationTime: createtime = '', targetId, formula } = result;
    // Only the day of the time counts. Role 2, 李明远 and '2026-03-18T10:05:00' give
    // '2,李明远,2026-03-18', so a value from 15:00 that day joins the same visit. The visit keeps the
    // time of the value that came first in `results`.
    const key = [roleType, man, createtime.slice(0, 10)].join();
    const party = layerName(roleType);
    const check = checks.get(key) ?? { roleType, party, man, createtime, isPassed: true, targets: [] };
    // Takes the library's name first, then the alias that the result carries, and the bare id as a
    // last resort.
    const name = targets.find((target) => target.id === targetId)?.name ?? result.tag_AliasName ?? targetId;
    const isPassed = result.result === PointResult.Pass;
    const isClosed = isPassed && result.status !== UNTOUCHED;
    check.targets.push({ id, name, formula, isPassed, isClosed, value: valueOf(result, formula) });
    // Starts as true and stays false after the first target that fails.
    check.isPassed &&= isPassed;
    checks.set(key, check);
  }
  // ISO times of one format sort as plain text. A visit without a time has '' and comes first.
  return [...checks.values()].sort((one, other) => one.createtime.localeCompare(other.createtime));
}

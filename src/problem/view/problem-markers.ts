import { BatchType } from '@app/api/v2/checks/batch.model';
import { PartyRoleType, ProblemStatus, RectifyStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { partyLabel } from '@app/core/problems/problem-labels';
import { TAB_ORDER } from '@app/core/problems/problem-looks';
import { itemName } from '@app/core/problems/problem-names';
import { awaitsVerifier } from '@app/core/problems/problem-state';
import { groupedBy } from '@app/core/values/grouped-by';
import type { IMapMarker } from '@app/map/markers/map-marker.model';
import { placeOf } from '@app/map/raster/drawing-plane';
import { isUnder } from '../stage/state-tab';

export type ProblemMarker = IMapMarker<{
  status?: number;
  /** How many problems in its state lie at it. */
  count: number;
  data: ProblemResult;
}>;

const isMeasured = ({ batchType }: ProblemResult) => batchType === BatchType.Measurement;

/** The problems of a measuring point share a marker; any other has its own. */
export const markerId = (problem: ProblemResult) => (isMeasured(problem) && problem.geomeryPointId) || problem.id;

/**
 * Problems with the same key are one row of the list, and are answered together. They share a target at a measuring
 * point, who has raised them, who answers for them, and what can be done about them now.
 */
export function rowKey(problem: ProblemResult): string {
  const { id, targetId, roleType, accountabilityUnitId, rectifyStatus, pendingAction } = problem;
  if (markerId(problem) === id) return id;
  const state = awaitsVerifier(problem) && rectifyStatus;
  return JSON.stringify([markerId(problem), targetId, roleType, accountabilityUnitId || '', state, pendingAction]);
}

/** The problems that share the row of one under a tab. */
export function answeredWith(problem: ProblemResult, problems: ProblemResult[], status: number): ProblemResult[] {
  return problems.filter(isUnder(status)).filter((other) => rowKey(other) === rowKey(problem));
}

export function isSamePlace(one: ProblemResult, other: ProblemResult): boolean {
  if (isMeasured(one)) return markerId(one) === markerId(other);
  const place = placeOf(one);
  return !!place && String(place) === String(placeOf(other));
}

/** By business, then by place with the unplaced last, then by state in the order of the tabs. */
export function inMarkerOrder(problems: ProblemResult[]): ProblemResult[] {
  const keyed = problems.map((problem) => {
    const { batchType, compareValue = ProblemStatus.Overdue } = problem;
    const place = placeOf(problem);
    return { problem, key: [batchType, place ? 0 : 1, ...(place ?? [0, 0]), TAB_ORDER.indexOf(compareValue)] };
  });
  return keyed
    .sort((one, other) => one.key.map((value, index) => value - other.key[index]).find(Boolean) ?? 0)
    .map(({ problem }) => problem);
}

/** One for each place of the problems under a tab. */
export function markersOf(problems: ProblemResult[], status: number): ProblemMarker[] {
  const placed = problems.filter(isUnder(status)).filter((problem) => placeOf(problem));
  return groupedBy(placed, markerId)
    .map(([data, ...others]): ProblemMarker => {
      const count = 1 + others.filter(({ compareValue }) => compareValue === data.compareValue).length;
      const tag = { status: data.compareValue, count, data };
      return { id: markerId(data), latlng: placeOf(data)!, dataType: data.dataType, tag };
    })
    .reverse();
}

/** The list under a tab. The row of a measuring point's target has the values of all its problems as `dv`. */
export function rowsOf(problems: ProblemResult[], status: number): ProblemResult[] {
  return groupedBy(problems.filter(isUnder(status)), rowKey).map((together) => {
    const values = together.flatMap(({ rectifyRecords }) => rectifyRecords?.[0]?.values || []);
    return isMeasured(together[0]) ? Object.assign(together[0], { dv: values.join('/') }) : together[0];
  });
}

/** What a tap on a marker may mean: the problems in its state, one for each row. */
export function problemsAt({ id, tag }: ProblemMarker, problems: ProblemResult[]): ProblemResult[] {
  const there = problems.filter((problem) => markerId(problem) === id && problem.compareValue === tag.status);
  return groupedBy(there, rowKey).map(([first]) => first);
}

/** Their names. What has the same name is told apart by what keeps its rows apart. */
export function choicesOf(problems: ProblemResult[]): { text: string; value: ProblemResult }[] {
  const traitsOf = ({ roleType, accountabilityUnitName, rectifyStatus, pendingAction }: ProblemResult) => [
    partyLabel(Math.min(roleType, PartyRoleType.Developer)),
    accountabilityUnitName,
    rectifyStatus === RectifyStatus.Unable && '无法整改',
    pendingAction && '待上传',
  ];
  return problems.map((value) => {
    const text = itemName(value);
    const namesakes = problems.filter((other) => itemName(other) === text).map(traitsOf);
    const own = traitsOf(value).filter((trait, index) => trait && namesakes.some((other) => other[index] !== trait));
    return { text: own.length ? `${text}（${own.join('，')}）` : text, value };
  });
}

/*
 * Prepares a check record for storage. `answeredMatter` works on a copy and writes who answers for
 * it into the libraries, targets and points; `savedMatter` starts from that result and prunes it
 * from the inside out: points first, then targets left without points, then libraries left without
 * targets.
 */
import {
  PointKind,
  type MatterRecord,
  type Responsibility,
  type TargetValuePoint,
} from '@app/api/v2/checks/batch.model';
import { isValue } from '@app/core/local/modules/measured-matter';
import { copyRecord } from '@app/core/local/storage/copy-record';
import type { Answering } from './batch-entry.model';
import { hasValue } from './checked-result';

/** With every field, so that a team that was taken away goes from the record too. */
export function responsibilityOf(answering: Responsibility): Responsibility {
  const { accountabilityUnitId, accountabilityUnitName, teamId, teamName } = answering;
  return { accountabilityUnitId, accountabilityUnitName, teamId, teamName };
}

/**
 * A point without a result is dropped even if it holds a value.
 */
const isRecorded = (point?: TargetValuePoint) =>
  !!point?.result && (hasValue(point) || point.dataType === PointKind.Record);

/** A copy of the check with those who answer for it. */
export function answeredMatter(matter: MatterRecord, answering: Answering): MatterRecord {
  // Points get what is left of `answering` without the team, targets get only the unit, and
  // libraries get both unit and team.
  const { teamId, teamName, ...ofPoint } = answering;
  const { accountabilityUnitId, accountabilityUnitName } = answering;
  const copy = copyRecord(matter);
  for (const library of copy.libraries) {
    Object.assign(library, responsibilityOf(answering));
    for (const target of library.targets) {
      Object.assign(target, { accountabilityUnitId, accountabilityUnitName });
      // A gap in `values` is absorbed by the empty object, as `Object.assign` throws on an
      // undefined target.
      for (const point of target.values) Object.assign(point ?? {}, ofPoint);
    }
  }
  return copy;
}

/** The same as it is stored: only what was recorded. */
export function savedMatter(matter: MatterRecord, answering: Answering): MatterRecord {
  const saved = answeredMatter(matter, answering);
  for (const library of saved.libraries) {
    for (const target of library.targets) {
      delete target.described;
      target.values = target.values
        .filter(isRecorded)
        .map((point) => ({ ...point, values: point.values?.filter(isValue) ?? [] }));
    }
    // Has to follow the filtering of points, since it counts those that remain.
    library.targets = library.targets.filter(({ values }) => values.length);
  }
  saved.libraries = saved.libraries.filter(({ targets }) => targets.length);
  return saved;
}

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

const isRecorded = (point?: TargetValuePoint) =>
  !!point?.result && (hasValue(point) || point.dataType === PointKind.Record);

/** A copy of the check as it is stored: only what was recorded, with those who answer for it. */
export function savedMatter(matter: MatterRecord, answering: Answering): MatterRecord {
  const { teamId, teamName, ...ofPoint } = answering;
  const { accountabilityUnitId, accountabilityUnitName } = answering;
  const saved = copyRecord(matter);
  for (const library of saved.libraries) {
    Object.assign(library, responsibilityOf(answering));
    for (const target of library.targets) {
      Object.assign(target, { accountabilityUnitId, accountabilityUnitName });
      target.values = target.values
        .filter(isRecorded)
        .map((point) => ({ ...point, ...ofPoint, values: point.values?.filter(isValue) ?? [] }));
    }
    library.targets = library.targets.filter(({ values }) => values.length);
  }
  saved.libraries = saved.libraries.filter(({ targets }) => targets.length);
  return saved;
}

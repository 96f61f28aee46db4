import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { CheckedPointRow, InspectionMatter } from '@app/core/inspections/inspection.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Velmor } from '@app/core/velmor';
import { bareRegion } from '@app/widgets/form/choose-region';
import { bareLibrary, type ProblemItem } from '../../library/problem-tree';
import type { ProblemInfo } from '../problem-records';
import { bareItem, checkingUnit, including, pointsOf, removePoints, type Position } from '../steps/matter-points';

/** The `passStatus` of a library that has a problem, and the bits of one that was passed or passed over. */
const HAS_PROBLEM = 4;
const WITHOUT_PROBLEM = 1 | 2;

/** A new point would count as passed. */
const OPEN_PROBLEM = { result: PointResult.Burst, status: 0 };

/** All that the form says of a problem. */
export interface CheckedDraft {
  region?: Region;
  library: LibraryRecord;
  target?: ProblemItem;
  position?: Position;
  info: ProblemInfo;
  level: number;
  /** Of its photos, which are of no other problem. */
  group: string;
}

export type CheckedProblem = CheckedDraft & Required<Pick<CheckedDraft, 'region' | 'target'>>;

type Records = Pick<LocalMeasure, 'newLibraryValue' | 'newTargetValue' | 'newTargetValuePoint'>;

/** A copy of the check with the problem in it, in the place of the one that was edited, or that was saved before. */
export function withProblem(
  local: Records,
  before: InspectionMatter,
  { region, library, target, position = {}, info, level, group }: CheckedProblem,
  edited?: CheckedPointRow,
): InspectionMatter {
  const matter: InspectionMatter = { ...Velmor.copy(before, true), ...checkingUnit(), level };
  const old = edited ? pointOfRow(matter, edited) : pointsOf(matter).find(({ groupId }) => groupId === group);
  const libraryValue = local.newLibraryValue(matter, region, library.id, library.categoryId);
  const value = local.newTargetValue(libraryValue, region, target.id);
  const { accountabilityUnitId, accountabilityUnitName } = info;
  libraryValue.passStatus = HAS_PROBLEM;
  Object.assign(value, { accountabilityUnitId, accountabilityUnitName });

  const { geomeryPointId = old?.geomeryPointId ?? Velmor.uuid(), lat, lng, drawingId } = position;
  const fresh = local.newTargetValuePoint(value, geomeryPointId, group, lat, lng, drawingId, old?.id, false);
  const point = { ...old, ...fresh, ...info, ...OPEN_PROBLEM, problemLevel: level, targetName: target.name };
  const place = old ? value.values.indexOf(old) : -1;
  if (place >= 0) value.values[place] = point;
  else value.values.push(point);
  if (old) removePoints(matter, [old]);

  const passed = matter.libraries.find(
    ({ libraryId, passStatus = 0 }) => libraryId === library.id && passStatus & WITHOUT_PROBLEM,
  );
  return {
    ...matter,
    libraries: matter.libraries.filter((one) => one !== passed),
    region: including(matter.region, bareRegion(region)),
    _library: including(matter._library, bareLibrary(library)),
    _target: including(matter._target, bareItem(target)),
  };
}

/** A copy of the check without the row's problem. */
export function withoutProblem(before: InspectionMatter, row: CheckedPointRow): InspectionMatter {
  const matter = Velmor.copy(before, true);
  const point = pointOfRow(matter, row);
  if (point) removePoints(matter, [point]);
  return matter;
}

function pointOfRow(matter: InspectionMatter, row: CheckedPointRow): TargetValuePoint | undefined {
  return pointsOf(matter).find(
    ({ libraryId, regionId, targetId, geomeryPointId }) =>
      libraryId === row.library.id &&
      regionId === row.region.id &&
      targetId === row.target.id &&
      geomeryPointId === row.geomeryPointId,
  );
}

import { PointKind, PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { isPassMarker } from '@app/core/local/modules/measured-matter';
import { Velmor } from '@app/core/velmor';
import { isNumber } from '../formula/deviation';
import { TargetFormula } from '../formula/measure-codes';
import { wholeNumber } from '../formula/read-number';
import { isMerged } from '../formula/secondaries';
import type { BatchSelection, SelectedMarker } from '../select/batch-selection.model';

/** The formulas whose stored points take the last design value while they have none. */
export const TAKES_LAST_DESIGN: number[] = [
  TargetFormula.PointsSpreadLimit,
  TargetFormula.SecondariesSpread,
  TargetFormula.PairAverage,
  TargetFormula.TrimmedMean,
];

export function isPassFail(formula: number): boolean {
  return formula === TargetFormula.PassFail || formula === TargetFormula.PointPassFail;
}

/** Null when the text is no number. */
export function designValue(text: string): number | null {
  const number = text.trim() ? wholeNumber(text.trim()) : NaN;
  return isNumber(number) ? number : null;
}

/**
 * The design values that a marker brings, one for each target. A preset point has none for other targets than its own,
 * unless it names a value for each of them.
 */
export function presetsOf({ tag }: SelectedMarker, targets: LibraryTarget[]): (string | undefined)[] {
  const values = tag.extend?.split(',') ?? [];
  const own = targets.find(({ id }) => id === tag.targetId);
  if (!own || (!isMerged(own) && targets.every((_, index) => values[index])))
    return targets.map((_, index) => values[index] ?? '');
  return targets.map((target) => (target === own ? (values[0] ?? '') : undefined));
}

/** An empty, passing point of a target at a marker. It is stored nowhere yet. */
export function newPoint(
  { batch, matter, event }: BatchSelection,
  marker: SelectedMarker | null | undefined,
  target: LibraryTarget,
  position: number,
): TargetValuePoint {
  return {
    id: `${position}-${Velmor.uuid()}`,
    batchId: batch.id,
    matterId: matter.id,
    regionId: event.region.id,
    libraryId: target.libraryId ?? event.library.id,
    targetId: target.id,
    geomeryPointId: marker?.id ?? '',
    lat: marker?.latlng[0].toString(),
    lng: marker?.latlng[1].toString(),
    drawingId: marker?.drawingId,
    dataType: PointKind.Values,
    recordType: 1,
    values: [],
    result: PointResult.Pass,
    description: '',
    groupId: '',
    groupIndex: 1,
    compareValue: 0,
  };
}

/**
 * The group of a target's next point. Where consecutive markers form a group, it stays until it is full; elsewhere each
 * marker is a group of its own.
 */
export function nextGroup(points: TargetValuePoint[], formula: number, targets: LibraryTarget[]): number {
  const measured = points.filter((point) => !isPassMarker(point));
  const last = measured
    .filter(({ values }) => !values || values.length === 1 || values.every(Boolean))
    .reduce((highest, { groupIndex }) => Math.max(highest, groupIndex ?? 0), 0);
  if (formula !== TargetFormula.MarkersSpread) return last + 1;

  const size = Math.max(...targets.map(({ singleGroup }) => singleGroup ?? 0));
  const isFull = measured.filter(({ groupIndex }) => groupIndex === last).length >= size;
  return (isFull ? last + 1 : last) || 1;
}

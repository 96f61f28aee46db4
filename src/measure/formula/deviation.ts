import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { ToleranceRecord } from '@app/api/v2/checks/library.model';
import { Velmor } from '@app/core/velmor';
import { exec } from './tolerance';

/** A measured value and its deviation, as the displays show it beside the value. */
export interface DeviationTag {
  key: number | string;
  value: number | string;
}

/** How far a value lies above a reference, exact in decimals: 10.3 from 10 is 0.3. */
export function deviation(value: number, reference: number): number {
  return Velmor.math.sub(reference, value);
}

export function distance(value: number, reference: number): number {
  return Math.abs(deviation(value, reference));
}

/** Highest minus lowest; the numbers must not be none. */
export function spread(numbers: number[]): number {
  return deviation(Math.max(...numbers), Math.min(...numbers));
}

/**
 * The deviation of one value inside its group: its distance from the group's lowest or highest value, whichever fewer
 * values of the group fail from; "$" when there is no value.
 */
export function getDistinct(
  value: number | null | undefined,
  record: ToleranceRecord,
  values: (number | null | undefined)[],
): number | '$' {
  const numbers = values.filter(isNumber);
  if (!isNumber(value) || !numbers.length) return '$';

  const lowest = Math.min(...numbers);
  const highest = Math.max(...numbers);
  const fromLowest = numbers.map((number) => deviation(number, lowest));
  const fromHighest = numbers.map((number) => deviation(highest, number));
  const order = failures(fromLowest, record) - failures(fromHighest, record) || sum(fromLowest) - sum(fromHighest);
  return order < 0 ? deviation(value, lowest) : deviation(highest, value);
}

/** The deviation to show beside a value: from the group or from the design value, whichever is nearer. */
export function shownDeviation(value: number, design: unknown, tolerance: ToleranceRecord, group: number[]): string {
  const inGroup = getDistinct(value, tolerance, group);
  if (inGroup === '$') return '';
  const fromDesign = isNumber(design) ? distance(value, design) : NaN;
  return String(fromDesign < inGroup || (isNumber(fromDesign) && !tolerance.warpValue) ? fromDesign : inGroup);
}

/** Keeps the tags with the point, one for each value. */
export function writeTags(point: TargetValuePoint, tags: DeviationTag[]): void {
  point.groupId = JSON.stringify(distinctTags(tags));
}

export function distinctTags(tags: DeviationTag[]): DeviationTag[] {
  return tags.filter((tag, index) => tags.findIndex((other) => other.key === tag.key) === index);
}

export function isNumber(value: unknown): value is number {
  return typeof value === 'number' && !Number.isNaN(value);
}

export function sum(numbers: number[]): number {
  return numbers.reduce((total, number) => Velmor.math.add(total, number), 0);
}

function failures(distances: number[], record: ToleranceRecord): number {
  return distances.filter((distance) => exec(distance, record, 0) === PointResult.Fail).length;
}

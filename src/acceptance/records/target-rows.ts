import type { AcceptanceMatter, AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { countedPoints } from '@app/core/local/modules/measured-matter';
import { isDrawn, nameCells, type NameCell } from '@app/measure/checks/name-cells';
import { TargetFormula, warpOperateSign } from '@app/measure/formula/measure-codes';

/** What the library says of a target. What is missing is the empty text. */
export interface TargetDescriptor {
  id: string;
  /** `TargetKind` */
  target: string;
  name: string;
  formula: number;
  warpOperate: string;
  warpValue: string;
  unit: string;
  remark: string;
  checkOkDescription: string;
  checkNotOkDescription: string;
  measurementsNumber: string;
}

export interface TargetRow {
  id: string;
  target: TargetDescriptor;
  /** The name cells that are drawn. */
  names: NameCell[];
}

export interface TargetRows {
  rows: TargetRow[];
  /** The number of name columns. */
  levels: number;
}

/** What one check found, by the targets' ids. */
export type TargetMap = Partial<Record<string, AcceptanceTarget>>;

/** The checks of each kind of enterprise, in their order. */
export type MatterMap = Partial<Record<number, TargetMap[]>>;

/** A matter has one library. */
export const targetsOf = (matter: AcceptanceMatter): AcceptanceTarget[] =>
  (matter.librarys?.[0]?.targets ?? []).map((target) => ({ ...target, values: countedPoints(target.values ?? []) }));

/** A target that passes or fails as a whole is sent without a rate, or with 0. */
export const rateOf = ({ formula }: TargetDescriptor, { result, rate }: Pick<AcceptanceTarget, 'result' | 'rate'>) =>
  formula === TargetFormula.PassFail && result ? Number(Number(result) === PointResult.Pass) : rate;

export function describeTarget(record: AcceptanceTarget): TargetDescriptor {
  const fields: Record<string, unknown> = { ...record };
  const read = (name: string) =>
    String(fields[`tag${name}`] || fields[`tag_${name}`] || fields[`tag_${name.toLowerCase()}`] || '');
  return {
    id: record.targetId,
    target: read('Target'),
    name: read('TargetName'),
    formula: Number(read('Formula')),
    warpOperate: read('WarpOperate'),
    // A tolerance may be 0.
    warpValue: read('WarpValue') || String(fields['tagWarpValue'] ?? fields['tag_WarpValue'] ?? ''),
    unit: read('Unit'),
    remark: read('Remark'),
    checkOkDescription: read('CheckOkDescription'),
    checkNotOkDescription: read('CheckNotOkDescription'),
    measurementsNumber: read('MeasurementsNumber'),
  };
}

export function targetRows(targets: TargetDescriptor[], leastLevels?: number): TargetRows {
  const { levels, rows } = nameCells(
    targets.map(({ name }) => name),
    leastLevels,
  );
  return { levels, rows: targets.map((target, at) => ({ id: target.id, target, names: rows[at].filter(isDrawn) })) };
}

/** "≤8", or a range alone. */
export const toleranceOf = ({ warpOperate, warpValue }: TargetDescriptor) => warpOperateSign(warpOperate) + warpValue;

/** "≤8mm". Empty unless values are compared with it. */
export const toleranceWithUnit = (target: TargetDescriptor) =>
  target.formula === TargetFormula.ValueCompare ? toleranceOf(target) + (target.unit || 'mm') : '';

/** The first level of the remark: the clause of the standard. */
export const clauseOf = ({ remark }: TargetDescriptor) => remark.split('>')[0];

import { PointResult } from '@app/api/v2/checks/batch.model';
import { WELL } from '@app/core/local/modules/measured-matter';
import { readJson } from '@app/core/values/read-json';
import type { DeviationTag } from '../formula/deviation';
import { isInFormula, isLimitValue, TargetFormula } from '../formula/measure-codes';

type Tags = DeviationTag[] | DeviationTag[][];

/** A result of one drawing point as the server reports it. */
export interface PointValuesRow {
  formula: number;
  result: number;
  /** Joined by ",". */
  values?: string;
  /** The deviations as JSON text; for other formulas, the group of the photos. */
  groupId?: string;
  limitValue?: number | string | null;
  /** The names of merged secondaries, joined by "|". */
  description?: string;
}

export interface PointValueCell {
  value: string;
  result: number;
  tags?: Tags;
}

/** The values of a point, ready to be shown. */
export interface PointValuesInfo {
  formula: number;
  /** One line of values for each title. */
  merge: boolean;
  title: string[];
  limitValue: number | string;
  values: PointValueCell[];
}

export function pointValuesInfo(rows: PointValuesRow[]): PointValuesInfo {
  const [first] = rows;
  const formula = first?.formula ?? 0;
  const limitValue = rows.find((row) => row.limitValue != null && row.limitValue !== '')?.limitValue ?? 0;
  if (rows.length !== 1) {
    return {
      formula,
      merge: false,
      title: [],
      limitValue,
      values: rows.map((row) => cell(row, shownValue(row, row.values ?? ''))),
    };
  }
  const title = (first.description ?? '').split('|');
  const values = (first.values ?? '').split(',').map((value) => cell(first, shownValue(first, value)));
  return { formula, merge: title.length > 1, title, limitValue, values };
}

/** The measured values under one title; the design value before them is left out. */
export function getValues({ values, title, formula }: PointValuesInfo, titleIndex: number): PointValueCell[] {
  const size = values.length / title.length;
  const start = titleIndex * size;
  return values.slice(start + (isLimitValue(formula) ? 1 : 0), start + size);
}

/** The deviation of a value, kept for its title when there are several. */
export function findDistinct(tags: Tags | undefined, value: string, titleIndex?: number): string | number | undefined {
  if (value === '') return undefined;
  const candidates = titleIndex === undefined ? tags : tags?.[titleIndex];
  if (!Array.isArray(candidates)) return undefined;
  return (candidates as DeviationTag[]).find(({ key }) => String(key) === value)?.value;
}

function cell(row: PointValuesRow, value: string): PointValueCell {
  return { value, result: row.result, tags: readTags(row.groupId) };
}

function shownValue({ formula, result }: PointValuesRow, value: string): string {
  const isVerdict = value === WELL || isInFormula(formula, TargetFormula.PassFail | TargetFormula.PointPassFail);
  if (!isVerdict) return value;
  return value === '1' || result === PointResult.Pass ? '合格' : '不合格';
}

function readTags(groupId: string | undefined): Tags | undefined {
  const tags = readJson(groupId);
  return Array.isArray(tags) ? tags : undefined;
}

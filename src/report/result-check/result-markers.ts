import { PointKind, PointResult } from '@app/api/v2/checks/batch.model';
import type { ReportTargetValue } from '@app/api/v2/reports/safety-report.model';
import { isPassMarker } from '@app/core/local/modules/measured-matter';
import { roleShape } from '@app/core/local/modules/point-icon';
import { math } from '@app/core/values/decimal-math';
import { placeOf } from '@app/map/raster/drawing-plane';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { byPoint, type DrawnPoint } from '../drawing/drawn-point.model';

/** The `status` of a result that was never closed as a problem. */
export const UNTOUCHED = 1;
const JUDGED_BY_EYE: number[] = [TargetFormula.PassFail, TargetFormula.PointPassFail];

const layers: Record<number, string | undefined> = {
  [PointResult.Pass]: 'green',
  [PointResult.Fail]: 'yellow',
  [PointResult.Burst]: 'red',
};

/** One point with all its results. What they don't share is the first one's. */
export interface ResultMarker extends DrawnPoint {
  results: ReportTargetValue[];
  tag: {
    geomeryPointId: string;
    /** Of all its results, joined by ",". */
    resultId: string;
    formula: number;
    /** The results by their ids as texts, which is the order in which they were measured. */
    value: ReportTargetValue[];
    /** The gravest. */
    result: number;
    /** The values or the verdict of each result, joined by "/". */
    val: string;
    time: string;
    creatorUserName: string;
    /** It is or was a problem. */
    hasLog: boolean;
  };
}

export function setMarkers(results: readonly ReportTargetValue[]): ResultMarker[] {
  return byPoint(results).map(([id, results]) => {
    const [first] = results;
    const result = Math.max(...results.map(({ result }) => result));
    const isCamera = first.dataType === PointKind.Record;
    const isPassed = result === PointResult.Pass;
    const hasLog = !isPassed || first.status !== UNTOUCHED;
    const colour = isPassed && hasLog ? 'white' : layers[result];
    const shape = isCamera ? undefined : first.icon || roleShape(first.roleType);
    const text = distinct(results.map(({ tag_AliasName }) => tag_AliasName)).join('');
    const number = String(first.groupIndex ?? '');
    return {
      id,
      results,
      isCamera,
      latlng: placeOf(first),
      layer: layers[result],
      classes: Object.fromEntries(distinct([colour, shape]).map((name) => [name, true])),
      label: isCamera ? undefined : text || (first.icon ? undefined : number),
      name: first.targetName || text || `测点${number}`,
      tag: {
        geomeryPointId: id,
        resultId: results.map(({ id }) => id).join(','),
        formula: first.formula,
        value: results.toSorted((one, other) => (String(one.id) < String(other.id) ? -1 : 1)),
        result,
        val: results.map((one) => valueOf(one, first.formula)).join('/'),
        time: first.creationTime,
        creatorUserName: distinct(results.map(({ creatorUserName }) => creatorUserName)).join('/'),
        hasLog,
      },
    };
  });
}

/** In percent, of the measured results that have a point; nothing where there are none. */
export function passRate(results: readonly ReportTargetValue[]): number | undefined {
  const measured = results.filter(({ geomeryPointId, dataType }) => geomeryPointId && dataType === PointKind.Values);
  const passed = measured.filter(({ result }) => result === PointResult.Pass);
  return measured.length ? math.mul(math.div(passed.length, measured.length), 100) : undefined;
}

/** The values of a result, or its verdict where it has none that tell more. */
export function valueOf({ values, result }: Pick<ReportTargetValue, 'values' | 'result'>, formula: number): string {
  if (values && !isPassMarker({ values }) && !JUDGED_BY_EYE.includes(Number(formula))) return values;
  return result === PointResult.Pass ? '合格' : '不合格';
}

const distinct = (texts: (string | undefined)[]) => [...new Set(texts)].filter((text): text is string => !!text);

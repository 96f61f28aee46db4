import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { MeasureFormulaService, CURRENT_VERSION, type FormulaVersion } from './measure-formula.service';

/** For tests: the points of one group, each with its values, judged one after the other as the pages do it. */
export function measuredPoints(
  rule: Partial<LibraryTarget>,
  points: Partial<TargetValuePoint>[],
  { defaultResult = 1, version = CURRENT_VERSION }: { defaultResult?: number; version?: FormulaVersion } = {},
): TargetValuePoint[] {
  const target: LibraryTarget = { id: 'target', name: '平整度', formula: 0, ...rule };
  const values = points.map(
    (point) => ({ dataType: 1, groupIndex: 1, result: 0, values: [], ...point }) as TargetValuePoint,
  );
  const holder = { targetId: target.id, values };
  const service = new MeasureFormulaService(version);
  for (const point of [...values]) service.setResult(point, target, holder, false, [holder], defaultResult);
  return values;
}

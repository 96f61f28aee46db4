import type { ReportTargetValue } from '@app/api/v2/reports/safety-report.model';
import { countedPoints } from '@app/core/local/modules/measured-matter';
import { groupedBy } from '@app/core/values/grouped-by';
import { CodeNamePipe } from '@app/widgets/display/code-name.pipe';
import type { DisplaySelection } from '@app/widgets/filter-pages/filter.page';
import type { ShownTarget } from '@app/widgets/filter-pages/problem-targets.page';

type Results = readonly ReportTargetValue[];

const partyLayers = [
  { name: '施工单位', roleType: 2 },
  { name: '分包单位', roleType: 5 },
  { name: '监理单位', roleType: 1 },
  { name: '项目', roleType: 16 },
  { name: '公司', roleType: 32 },
  { name: '城市', roleType: 256 },
  { name: '区域', roleType: 64 },
  { name: '集团', roleType: 128 },
  { name: '第三方', roleType: 4 },
];

/** Tells the contractors and the developer's levels apart. */
export const layerName = (roleType: number): string =>
  partyLayers.find((layer) => layer.roleType === roleType)?.name ?? new CodeNamePipe().transform(roleType, 4);

export const layersIn = (results: Results) =>
  partyLayers.filter((layer) => results.some(({ roleType }) => roleType === layer.roleType));

/** Party by party, so a point takes the shape of the first party that has measured it. */
export function ofLayers(results: Results, codes: readonly number[]): Results {
  return [...new Set(codes.flatMap((code) => results.filter(({ roleType }) => roleType === code)))];
}

/** Each party's results that count, target by target: beside measured ones "测量完成" says nothing. */
export function counted(results: Results): ReportTargetValue[] {
  const ofTargets = groupedBy(results, ({ roleType, targetId }) => `${roleType} ${targetId}`);
  const found = new Set(ofTargets.flatMap((own) => countedPoints(own)));
  return results.filter((one) => found.has(one));
}

/** What a report's row is about: its own target, or all that were checked where it names none. */
export function offeredTargets(row: { targetId?: string; targetName?: string }, results: Results): ShownTarget[] {
  if (row.targetId) return [{ id: row.targetId, name: row.targetName ?? row.targetId }];
  const names = new Map(results.map((one) => [one.targetId, one.targetName || one.tag_AliasName || one.targetId]));
  return [...names].map(([id, name]) => ({ id, name }));
}

export const everythingOf = (targets: ShownTarget[]): DisplaySelection => [
  { type: 'role', val: [] },
  { type: 'state', val: [1, 2, 4, 8].map((status) => ({ status })) },
  { type: 'measure', val: targets },
];

/** The chosen states of the chosen targets. The parties are the layers' affair. */
export function displayed(results: Results, display: DisplaySelection): Results {
  return display.reduce((kept, { type, val }) => {
    if (type === 'state') return val.flatMap(({ status }) => kept.filter(({ result }) => result === status));
    if (type === 'measure') return val.flatMap(({ id }) => kept.filter(({ targetId }) => targetId === String(id)));
    return kept;
  }, results);
}

import { ScoringItemKind, type ScoringItem } from '@app/api/v2/safety/safety-scoring.model';
import { math } from '@app/core/values/decimal-math';

const TABLES = [
  { name: '保证项目', kind: ScoringItemKind.Guarantee, marksFaults: true },
  { name: '一般项目', kind: ScoringItemKind.General, marksFaults: false },
];

/** A scored sheet as its two tables, each with its subtotals (应得, 扣减, 实得), and the names of all who scored. */
export function sheetReport(items: ScoringItem[]) {
  const tables = TABLES.map((table) => {
    const rows = items.filter(({ flags }) => flags === table.kind);
    const scored = rows.filter(({ score }) => score != null);
    const subtotals = [
      sum(rows.flatMap(({ lib_Weights }) => lib_Weights ?? [])),
      sum(scored.map(({ deductScore }) => deductScore ?? 0)),
      sum(scored.map(({ score }) => score!)),
    ];
    return { ...table, rows, subtotals };
  });
  const names = items.flatMap(({ members }) => members ?? []).map(({ creatorUserName }) => creatorUserName);
  return { tables, members: [...new Set(names)].join() };
}

/** Of nothing there is no sum. */
const sum = (values: number[]) => (values.length ? values.reduce((one, other) => math.add(one, other)) : null);

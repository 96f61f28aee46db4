/*
 * Turns a comparison of regions into the columns, totals and rows of a report table. The tree of
 * headings and the score tree of each region are flattened by the same walk, and a score finds its
 * heading by position alone. Both trees must therefore list their nodes in the same order and nest
 * them alike.
 */
import type {
  ComparedRegion,
  RegionComparison,
  ScoreHeading,
  ScoreRow,
  Scores,
} from '@app/api/v2/reports/comparison.model';
import type { ReportColumn, ReportColumns } from '@app/widgets/report/report-columns';

/** A heading with the scores of each region. */
export interface ContrastRow {
  name: string;
  /** From 0. */
  depth: number;
  /**
   * One place per region, in the order of the region columns; undefined where a region has no
   * score at this position.
   */
  scores: (Scores | undefined)[];
}

export interface ContrastTable {
  columns: ReportColumns<ContrastRow>;
  totals?: ContrastRow;
  rows: ContrastRow[];
}

/**
 * Depths 0 to 2 are walked and anything deeper is dropped, in headings and scores alike, which
 * keeps their positions in step.
 */
const LEVELS = 3;

/**
 * Puts a node directly before its descendants: a with child b, followed by d, gives a 0, b 1, d 0.
 */
function depthFirst<Node>(
  nodes: Node[] | undefined,
  below: (node: Node, depth: number) => Node[] | undefined,
  depth = 0,
): { node: Node; depth: number }[] {
  if (depth === LEVELS) return [];
  return (nodes ?? []).flatMap((node) => [{ node, depth }, ...depthFirst(below(node, depth), below, depth + 1)]);
}

/**
 * At the top level the second list wins whenever it is there, even if it is empty. `rowsBelow`
 * must choose by the same rule, or scores would land beside other headings.
 */
const headingsBelow = (heading: ScoreHeading, depth: number) => (!depth && heading.children2) || heading.children;
const rowsBelow = (row: ScoreRow, depth: number) => (!depth && row.child2) || row.child;

/**
 * Rounds to two decimals and drops trailing zeros: 90.126 gives "90.13" and 4.5 stays "4.5".
 * Undefined becomes NaN and, like 0, ends as "-".
 */
const figure = (score?: number) => (Number(score) ? String(Number(Number(score).toFixed(2))) : '-');

/** With the developer's name each region has four figures, without it one. */
export function contrastTable(answer: RegionComparison | null, partyName?: string): ContrastTable {
  const regions = answer?.list ?? [];
  // Without regions there is no totals row either, so the page can bind this result before an
  // answer has come.
  if (!regions.length) return { columns: [], rows: [] };

  const scoresOfRegions = regions.map(({ child }) => depthFirst(child, rowsBelow));
  const rows = depthFirst(answer?.headings, headingsBelow).map(({ node, depth }, position) => ({
    name: node.name,
    depth,
    scores: scoresOfRegions.map((scores) => scores[position]?.node),
  }));
  // The totals row takes its party figures from the region itself, while its `value` is replaced
  // by `total`, so the same column functions serve it.
  return {
    columns: [
      { title: '检查项', cell: 'heading', text: (row) => row.name, width: 131, isLeftAligned: true },
      ...regions.map((region, position) => columnsOf(region, position, partyName)),
    ],
    totals: { name: '合计', depth: 0, scores: regions.map((region) => ({ ...region, value: region.total })) },
    rows,
  };
}

function columnsOf({ name }: ComparedRegion, position: number, partyName?: string): ReportColumns<ContrastRow>[number] {
  const column = (title: string, key: keyof Scores, width = 230 / 4): ReportColumn<ContrastRow> => ({
    title,
    width,
    text: (row) => figure(row.scores[position]?.[key]),
  });
  // A single figure hangs directly under the region's name. The four figures of the other shape
  // share a width of 230, 57.5 each.
  if (!partyName) return column(name, 'value', 64);
  return {
    title: name,
    columns: [column('总数', 'value'), column('施工方', 'main'), column('监理', 'super'), column(partyName, 'party')],
  };
}

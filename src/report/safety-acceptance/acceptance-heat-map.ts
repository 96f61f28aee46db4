/*
 * Turns buildings and acceptance records into a grid of coloured floors, in two steps. heatMap
 * lays out columns, rows, cells and legend as plain data, and heatMapOption wraps that data in a
 * chart option. Both read the same table of states, so a legend entry and the cells it explains
 * share one colour.
 */
import { AcceptanceStatus, type SafetyAcceptanceRecord } from '@app/api/v2/reports/safety-report.model';
import type { LegendEntry } from '@app/widgets/chart/chart-legend.component';
import type { ChartOption } from '@app/widgets/chart/echarts';

const UNCHECKED = 0;
/** Four buildings, each after its empty column. */
const ROOMY = 8;

/**
 * Each text ends in an open bracket, which heatMap closes after the count, as in "未验(5)". The
 * order here is the order of the legend.
 */
const states = [
  { value: AcceptanceStatus.Overdue, text: '已逾期(', color: '#FF5554' },
  { value: AcceptanceStatus.Open, text: '待整改(', color: '#FF9903' },
  { value: AcceptanceStatus.Submitted, text: '待验证(', color: '#2C91FC' },
  { value: AcceptanceStatus.Accepted, text: '已验合格(', color: '#1EBE6F' },
  { value: UNCHECKED, text: '未验(', color: '#EAF2FA' },
];

interface Building {
  name: string;
  children?: { id: string; name: string }[];
}

/**
 * The order matters to heatMapOption: the colour is chosen by dimension 2, the status, and the
 * tooltip reads the floor's name at index 3.
 */
type Cell = [x: number, y: number, status: number, floor: string];

/** A column for each building, after an empty one, and a row for each floor. */
export interface HeatMap {
  columns: string[];
  rows: string[];
  cells: Cell[];
  legend: LegendEntry[];
}

export function heatMap(buildings: Building[], records: Omit<SafetyAcceptanceRecord, 'categoryId'>[]): HeatMap {
  // If several records name the same floor, the first one decides its colour.
  const recordOf = (id: string) => records.find(({ regionid }) => regionid === id);
  const floors = buildings.map(({ children }) => children ?? []);
  // Unchecked floors are counted from the buildings, the other states from the records. So a
  // second record for a floor, or one for a region outside the grid, raises a count without adding
  // a cell.
  const countOf = (status: number) =>
    status === UNCHECKED
      ? floors.flat().filter(({ id }) => !recordOf(id)).length
      : records.filter(({ rectifyStatus }) => rectifyStatus === status).length;
  // Building number 1 stands in column 2 * 1 + 1 = 3, after its empty column 2. Rows go by a
  // floor's position, not its name, and there is at least one row even without buildings.
  return {
    columns: buildings.flatMap(({ name }) => ['', name]),
    rows: Array.from({ length: Math.max(1, ...floors.map(({ length }) => length)) }, (_, row) => `${row + 1}层`),
    cells: buildings.flatMap((building, index) =>
      (building.name ? floors[index] : []).map(({ id, name }, y): Cell => [
        2 * index + 1,
        y,
        recordOf(id)?.rectifyStatus ?? UNCHECKED,
        name,
      ]),
    ),
    legend: states.map(({ value, text, color }) => ({ label: `${text}${countOf(value)})`, color })),
  };
}

/** What the chart begins with: half of the columns, but not more than there is room for the buildings' names. */
const firstColumns = (count: number) =>
  count > 2 * ROOMY ? { startValue: 0, endValue: ROOMY - 1 } : { start: 0, end: 50 };

export function heatMapOption({ columns, rows, cells }: HeatMap): ChartOption {
  const axisLabel = { fontSize: 14, color: '#465564' };
  // The axis asks this for each column whether to print its label. A name that occurs once has the
  // same first and last index, so it is its own middle and is printed.
  const isMiddle = (column: number, label: string) =>
    column === Math.floor((columns.indexOf(label) + columns.lastIndexOf(label)) / 2);
  return {
    animation: false,
    tooltip: { position: 'top', formatter: ({ data }) => (data as Cell)[3] },
    grid: { left: 48, right: 16, top: 10, bottom: 36 },
    xAxis: {
      type: 'category',
      data: columns,
      splitArea: { show: false },
      axisTick: { show: false },
      axisLabel: { ...axisLabel, interval: isMiddle },
    },
    yAxis: { type: 'category', data: rows, splitArea: { show: false }, axisLabel },
    dataZoom: { type: 'inside', xAxisIndex: 0, ...firstColumns(columns.length) },
    // Its own legend doesn't wrap, and five labels are wider than a phone.
    visualMap: {
      type: 'piecewise',
      show: false,
      dimension: 2,
      pieces: states.map(({ value, color }) => ({ value, color })),
    },
    series: {
      type: 'heatmap',
      data: cells,
      label: { show: false },
      itemStyle: { borderColor: '#fff', borderWidth: 1 },
      emphasis: { itemStyle: { shadowBlur: 10, shadowColor: '#000' } },
    },
  };
}

/*
 * Turns a laid-out mosaic into an ECharts option: a heatmap for the cells, with red dots and stars
 * as two scatter series above it. All three take the same triples of column, row and state, so a
 * tap on a mark leads to the same cell as a tap on the block beneath.
 */
import type { ChartOption } from './echarts';
import type { MosaicGrid } from './mosaic-grid';

export interface MosaicColor {
  value: number;
  color: string;
}

/** An item of every series: column, row, state. */
export type MosaicItem = [x: number, y: number, state: number];

const STAR = 'path://M12 2l3 7 7 .6-5.4 4.8L18.2 22 12 18l-6.2 4 1.6-7.6L2 9.6 9 9z';
/**
 * Shared by both axes; the x axis adds an `interval` that shows only columns with a text.
 */
const axisLabel = { fontSize: 14, color: '#465564' };

/**
 * The heatmap must stay the first series: `visualMap` colours series 0 by dimension 2, the state,
 * and leaves the marks their own colours.
 */
export function mosaicOption(
  { rows, columns, cells }: MosaicGrid<unknown>,
  colors: readonly MosaicColor[],
): ChartOption {
  // Column and row are indexes into the axis data, so repeated empty labels do no harm.
  // `MosaicChart` reads the first two to find the tapped cell.
  const items = (shown: typeof cells) => shown.map(({ x, y, state }): MosaicItem => [x, y, state]);
  return {
    animation: false,
    grid: { left: 40, right: 10, top: 10, bottom: 30 },
    xAxis: {
      type: 'category',
      data: columns,
      axisTick: { show: false },
      axisLabel: { ...axisLabel, interval: (_: number, label: string) => !!label },
    },
    yAxis: { type: 'category', data: rows.map(({ floor }) => floor.name ?? ''), axisTick: { show: false }, axisLabel },
    dataZoom: { type: 'inside', xAxisIndex: 0 },
    visualMap: {
      type: 'piecewise',
      show: false,
      seriesIndex: 0,
      dimension: 2,
      pieces: colors.map(({ value, color }) => ({ value, color })),
    },
    series: [
      {
        type: 'heatmap',
        data: items(cells),
        progressive: 0,
        itemStyle: { borderColor: '#fff', borderWidth: 1 },
        emphasis: { itemStyle: { shadowColor: '#fff', shadowBlur: 1 } },
      },
      {
        type: 'scatter',
        name: '不合格',
        data: items(cells.filter(({ isFailed }) => isFailed)),
        symbolSize: 7,
        z: 3,
        itemStyle: { color: 'rgb(255,0,0)', borderColor: '#fff', borderWidth: 1, opacity: 1 },
      },
      {
        type: 'scatter',
        data: items(cells.filter(({ isStarred }) => isStarred)),
        symbol: STAR,
        symbolSize: 10,
        z: 3,
        itemStyle: { color: '#fff', borderColor: '#14202c', borderWidth: 1, opacity: 1 },
      },
    ],
  };
}

import type { DefaultLabelFormatterCallbackParams } from 'echarts';
import { HeatmapChart, PieChart, ScatterChart } from 'echarts/charts';
import type { HeatmapSeriesOption, PieSeriesOption, ScatterSeriesOption } from 'echarts/charts';
import {
  DataZoomInsideComponent,
  GridSimpleComponent,
  TooltipComponent,
  VisualMapPiecewiseComponent,
  type DataZoomComponentOption,
  type GridComponentOption,
  type TooltipComponentOption,
  type VisualMapComponentOption,
} from 'echarts/components';
import { init, use, type ComposeOption } from 'echarts/core';
import { CanvasRenderer } from 'echarts/renderers';

// Only the parts that the app draws with. Import nothing but types from here: `<chart-view>` loads the rest.
use([
  CanvasRenderer,
  DataZoomInsideComponent,
  GridSimpleComponent,
  HeatmapChart,
  PieChart,
  ScatterChart,
  TooltipComponent,
  VisualMapPiecewiseComponent,
]);

export type ChartOption = ComposeOption<
  | DataZoomComponentOption
  | GridComponentOption
  | HeatmapSeriesOption
  | PieSeriesOption
  | ScatterSeriesOption
  | VisualMapComponentOption
> & {
  /** What the formatter returns is shown as plain text. */
  tooltip?: Omit<TooltipComponentOption, 'formatter'> & {
    formatter: (item: DefaultLabelFormatterCallbackParams) => string;
  };
};

export { init };

import type { PlanSummary } from '@app/api/v2/progress/plan.model';
import type { ChartOption } from '@app/widgets/chart/echarts';

export const ringLegend = [
  { label: '正常', color: '#2C91FC' },
  { label: '异常', color: '#FE9013' },
];

/** In projects. */
const GAP = 0.2;
/** An arc with a larger share of the ring has its label inside. */
const ROOMY = 0.15;

/** Three slices for each enterprise: its normal projects, the others, and a gap. */
export function slicesOf(list: PlanSummary[], total: number) {
  return list.flatMap(({ enterpriseId, enterpriseName: name, projects, normalNumber, notNormalNumber }) => {
    const share = (count: number) => count && (projects * count) / (normalNumber + notNormalNumber);
    const slice = (value: number, color: string, position?: 'inside' | 'outside') => ({
      name,
      enterpriseId,
      value,
      itemStyle: { color },
      // As a function, since braces in a name would be taken for a pattern.
      label: { show: !!position, position, formatter: () => `${name}${projects}-${normalNumber}-${notNormalNumber}` },
      labelLine: { show: position === 'outside' },
    });
    return [
      slice(share(normalNumber), ringLegend[0].color, projects / total > ROOMY ? 'inside' : 'outside'),
      slice(share(notNormalNumber), ringLegend[1].color),
      slice(GAP, '#fff'),
    ];
  });
}

export type Slice = ReturnType<typeof slicesOf>[number];

export function ringOption(data: Slice[]): ChartOption {
  return {
    animation: false,
    series: {
      type: 'pie',
      radius: [40, 80],
      avoidLabelOverlap: true,
      label: { color: '#333', fontSize: 14, textBorderColor: '#fff', textBorderWidth: 3 },
      labelLine: { length: 20, length2: 20 },
      emphasis: { scale: false, itemStyle: { shadowBlur: 10, shadowOffsetX: 0, shadowColor: 'rgba(0, 0, 0, 0.5)' } },
      data,
    },
  };
}

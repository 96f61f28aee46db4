import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';

export interface BusinessType {
  id: number;
  name: string;
}

/** How one filter panel differs from the others. */
export interface PanelVariant {
  /** Gives the panel a tab of businesses. */
  types?: { label: string; list: BusinessType[] };
  /** Set where the libraries follow the chosen types: the businesses to ask for while none is chosen. */
  typeId?: number;
  /** A tree in which nothing was tapped answers an empty list, where the others answer nothing. */
  answersEmptyPaths?: boolean;
  /** A last tab for a range of pass rates takes the place of the libraries. */
  asksForRates?: boolean;
}

const measurementTypes: BusinessType[] = [
  { id: BatchType.Measurement, name: '质量实测' },
  { id: BatchType.SafetyMeasurement, name: '日常安全实测' },
  { id: BatchType.MonthlyMeasurement, name: '月度评估质量实测' },
  { id: BatchType.MonthlySafety, name: '月度评估安全实测' },
  { id: BatchType.QuarterlyMeasurement, name: '季度评估质量实测' },
  { id: BatchType.QuarterlySafety, name: '季度评估安全实测' },
];

export const sumOfIds = (types: BusinessType[] = []) => types.reduce((sum, { id }) => sum + Number(id), 0);

function problemSources(withoutAny: number): PanelVariant {
  const all = Velmor.config.get('business:type') ?? [];
  const list = all.filter(({ id }) => id & Velmor.config.get('problemoff:batchtype')!);
  return { types: { label: '问题来源', list }, typeId: sumOfIds(list) || withoutAny };
}

export const panelVariants = {
  SortPopoverComponent: (): PanelVariant => ({}),
  AcceptanceRecordFilterComponent: (): PanelVariant => ({ answersEmptyPaths: true }),
  MeasureReportFilterPage: (): PanelVariant => ({ types: { label: '实测类型', list: measurementTypes } }),
  ProblemStatisticsFilterPage: () => problemSources(BatchType.Measurement),
  ProblemOffReportFilterComponent: () => problemSources(0),
  WeakTargetFilterComponent: (): PanelVariant => ({
    types: { label: '问题来源', list: Velmor.config.get('business:type') ?? [] },
    asksForRates: true,
  }),
};

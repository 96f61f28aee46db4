import { ClosingState, InspectionResult, type InspectedCategory } from '@app/api/v2/reports/safety-report.model';
import { groupedBy } from '@app/core/values/grouped-by';

const RESULTS: Record<number, string> = {
  [InspectionResult.NotApplicable]: '无此项',
  [InspectionResult.NoProblem]: '无问题',
  [InspectionResult.Problem]: '有问题',
};
const CLOSINGS: Record<number, string> = { [ClosingState.Open]: '未闭合', [ClosingState.Closed]: '已闭合' };

export const resultLabel = (passStatus: number): string => RESULTS[passStatus] ?? '';

/** Only problems are closed. */
export const closureLabel = (passStatus: number, state = 0): string =>
  (passStatus === InspectionResult.Problem && CLOSINGS[state]) || '';

export const halfDayLabel = (timeType?: number): string => (timeType === 1 ? '上午' : '下午');

/** The items of an inspection by their categories, both in the order in which they come. */
export function categoryRows(items: InspectedCategory[]) {
  return groupedBy(items, ({ lib_CategoryId }) => lib_CategoryId).map((content) => ({
    lib_CategoryName: content[0].lib_CategoryName,
    content,
  }));
}

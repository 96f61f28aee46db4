import { ClosingState, InspectionResult } from '@app/api/v2/reports/safety-report.model';
import { NOT_INVOLVED } from '@app/api/v2/safety/special-check.model';
import { readJson } from '@app/core/values/read-json';

export const resultLabels: Record<number, string | undefined> = {
  [InspectionResult.NotApplicable]: '无此项',
  [InspectionResult.NoProblem]: '无问题',
  [InspectionResult.Problem]: '有问题',
  [NOT_INVOLVED]: '不涉及',
};

const closingLabels: Record<number, string | undefined> = {
  [ClosingState.Open]: '未闭合',
  [ClosingState.Closed]: '已闭合',
};

/** Only a problem is open or closed. */
export function closingLabel(result: number, state = 0): string {
  return (result === InspectionResult.Problem && closingLabels[state]) || '';
}

/** "2023年5月6日" becomes "2023-5-6". */
export const dashedDate = (text?: string) => text?.replace('年', '-').replace('月', '-').replace('日', '');

/** What was answered, where it comes as a text, or as a list of texts or options that may be JSON. */
export function valuesText(values?: unknown[] | string | null): string {
  const answers: any = (typeof values === 'string' && values.startsWith('[') && readJson(values)) || values;
  return [answers]
    .flat()
    .flatMap((answer) => answer?.name ?? answer ?? [])
    .join();
}

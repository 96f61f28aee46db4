/*
 * Words results and closing states; whatever isn't `Pass` reads as failed, whatever isn't `Open`
 * as closed.
 */
import { ClosingState, SixPercentResult } from '@app/api/v2/reports/safety-report.model';

export const conclusionLabel = (passStatus: number) => (passStatus === SixPercentResult.Pass ? '合格' : '不合格');

export const closingLabel = (options: number) => (options === ClosingState.Open ? '未闭合' : '已闭合');

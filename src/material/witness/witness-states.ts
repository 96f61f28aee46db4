import { WitnessStatus } from '@app/api/v2/materials/witness.model';

const { Untested, Pass, Fail, Other } = WitnessStatus;

/** As list and filter name the state of a test. */
export const stateNames: Record<number, string> = {
  [Untested]: '未测',
  [Pass]: '合格',
  [Fail]: '不合格',
  [Other]: '其他',
};

/** As the page of one test names it. */
export const outcomeNames: Record<number, string> = { ...stateNames, [Other]: '完成检测' };

/** A report says whether the sample conforms. */
export const reportResultNames: Record<number, string> = { ...stateNames, [Pass]: '符合', [Fail]: '不符合' };

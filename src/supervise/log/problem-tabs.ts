/*
 * Defines two sets of status tabs and a function that adds to a set the number of problems behind
 * each tab. A tab's `value` is a mask of statuses, so one tab can cover several.
 */
import { DocumentProblemStatus } from '@app/api/v2/safety/enforcement.model';
import type { StateTab } from '@app/widgets/tabs/state-tabs.component';
import { StateDot } from '../station/document-names';
import { DocumentProblemStatePipe } from './document-problem-state.pipe';

const { ToRectify, ToVerify, Returned, Closed } = DocumentProblemStatus;

/** For whoever rectifies, a returned problem is one to rectify. */
export const CLOSURE_TABS: StateTab[] = [
  { name: '全部', value: 0 },
  { name: '待整改', value: ToRectify | Returned, dot: StateDot.orange },
  { name: '待验证', value: ToVerify, dot: StateDot.blue },
  { name: '已关闭', value: Closed, dot: StateDot.white },
];

/**
 * Here returned problems have a tab of their own instead of being merged into 待整改.
 */
export const LIST_TABS: StateTab[] = [
  { name: '全部', value: 0 },
  { name: '待整改', value: ToRectify, dot: StateDot.orange },
  { name: '待验证', value: ToVerify, dot: StateDot.blue },
  { name: '退回', value: Returned, dot: StateDot.red },
  { name: '已关闭', value: Closed, dot: StateDot.green },
];

export function counted(tabs: StateTab[], problems: { status: number }[]): StateTab[] {
  const pipe = new DocumentProblemStatePipe();
  // The tabs are copied because the sets above are shared constants; a count written into them
  // would show up on other pages.
  return tabs.map((tab) => ({ ...tab, count: pipe.transform(problems, tab.value).length }));
}

import dayjs from 'dayjs';
import { DangerousStatus, type DangerousProject } from '@app/api/v2/safety/dangerous.model';
import type { TreeSelection } from '@app/widgets/tree/select-ctrl';
import type { TreeChip } from '@app/widgets/tree/tree-chips.component';

/** `code` is the state's bit in a filter. */
export const projectStates = [
  { code: 1, name: '实施中', look: 'pass' },
  { code: 2, name: '未实施', look: 'waiting' },
  { code: 4, name: '已结束', look: 'closed' },
];
export const ANY_STATE = 7;

export interface ProjectFilter {
  /** A sum of the states' codes. */
  qualityState: number;
  category?: TreeChip[];
  selectedNode?: TreeSelection;
}

export function stateOf({ status }: Pick<DangerousProject, 'status'>) {
  const [underWay, notUnderWay, ended] = projectStates;
  if (Number(status) === DangerousStatus.UnderWay) return underWay;
  return Number(status) === DangerousStatus.NotUnderWay ? notUnderWay : ended;
}

/** The id of a category begins with those of the categories above it. */
export function passes(project: DangerousProject, { qualityState, category = [] }: ProjectFilter): boolean {
  const isOfCategory = !category.length || category.some(({ id }) => project.libCategoryId?.startsWith(String(id)));
  return isOfCategory && !!(stateOf(project).code & qualityState);
}

const UNITS = [
  [86_400_000, '天前'],
  [3_600_000, '小时前'],
  [60_000, '分钟前'],
] as const;

/** How long ago; nothing for a time that is missing or yet to come. */
export function ageText(time: string | undefined, now = Date.now()): string {
  const age = now - dayjs(time ?? null).valueOf();
  const unit = UNITS.find(([length]) => age >= length);
  if (unit) return Math.floor(age / unit[0]) + unit[1];
  const seconds = Math.round(age / 1000);
  return seconds >= 0 ? `${seconds}秒前` : '';
}

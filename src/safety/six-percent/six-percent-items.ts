import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { preferredDrawing, type FoundDrawing } from '@app/map/drawing/find-drawing';
import type { ItemProblem } from '../check-items/item-problem.model';
import type { LocalSixPercent } from './local-six-percent';

/** How the groups of the photos begin. */
export const PHOTO_GROUPS = 'six-percent-';

export const PassStatus = { Pass: '1', Fail: '2' } as const;

/** A library as the user answers it; its first target takes the answer. */
export interface SixPercentCheckItem extends ItemProblem, Pick<LibraryRecord, 'id' | 'name' | 'categoryId'> {
  targetId: string;
  /** Of its photos. */
  group: string;
  /** `PassStatus` */
  passStatus?: string;
}

/** With what the check holds of them. A library without a target has nothing that could be answered. */
export function readItems(
  local: LocalSixPercent,
  libraries: LibraryRecord[],
  matter: MatterRecord,
): SixPercentCheckItem[] {
  return libraries
    .filter(({ targets }) => targets?.length)
    .map(({ id, name, categoryId, targets: [{ id: targetId }] }) => {
      const item = { id, name, categoryId, targetId };
      const recorded = local.findItem(matter, id, targetId);
      if (!recorded) return { ...item, group: `${PHOTO_GROUPS}${targetId}${matter.id}` };
      const problem = local.problemOf(recorded);
      return {
        ...item,
        ...problem,
        group: recorded.point.groupId,
        passStatus: problem ? PassStatus.Fail : PassStatus.Pass,
      };
    });
}

/** What an item still needs, in the user's words. Its place is marked where the region or its parent has a drawing. */
export function lacksOf(
  item: SixPercentCheckItem,
  withPhotos: Set<string>,
  drawings: readonly FoundDrawing[],
): string[] {
  const { company, timeLimit, region, value } = item;
  const isPlaced = region && (value || !preferredDrawing(drawings, region.id));
  const ofProblem = { 责任单位: company, 整改时限: timeLimit, 问题原位: isPlaced };
  const needs = {
    检查结论: item.passStatus,
    照片: withPhotos.has(item.group),
    ...(item.passStatus === PassStatus.Fail && ofProblem),
  };
  return Object.entries(needs).flatMap(([name, has]) => (has ? [] : name));
}

export function writeItems(local: LocalSixPercent, items: SixPercentCheckItem[], matter: MatterRecord): void {
  for (const item of items) {
    const checked = { library: item, targetId: item.targetId, group: item.group };
    local.forgetLibrary(matter, item.id);
    if (item.passStatus === PassStatus.Pass) local.recordPassed(matter, checked);
    else local.recordProblem(matter, checked, { ...item, description: negated(item.name) });
  }
}

/** "出入车辆100%冲洗" becomes "出入车辆未100%冲洗". */
const negated = (name: string) => (name.includes('100%') ? name.replace('100%', '未100%') : `未${name}`);

import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import { SpecialCheckTargetFlags as Kind } from '@app/api/v2/safety/special-check.model';
import { readList } from '@app/core/values/read-json';
import type { ItemProblem } from '../../check-items/item-problem.model';
import type { RecordedItem } from '../../check-items/local-safety-check';
import { SaveMode, type LocalSpecialCheck } from '../local-special-check';

/** The conclusions of an item that passes or has a problem. */
export const Conclusion = { NotApplicable: '1', NoProblem: '2', Problem: '4' } as const;

/** What a target's `singleGroup` says of its remark, and its `options` of its photos. */
export const Demand = { Required: 1, None: 4 } as const;

export interface ItemOption {
  id: string | number;
  name: string;
}

/** A target as the user answers it. */
export interface SpecialCheckItem extends Pick<LibraryTarget, 'id' | 'name' | 'singleGroup' | 'options'> {
  /** `SpecialCheckTargetFlags` */
  flags: number;
  /** What can be chosen, and of a multiple choice what is. */
  tags: ItemOption[];
  selected: ItemOption[];
  /** The two answers of a yes/no item. */
  pre: string;
  after: string;
  /** Of its photos. */
  group: string;
  /** A `Conclusion`; yes/no and text items begin with the number 2. */
  passStatus?: string | number;
  value?: string | number | null;
  remark?: string;
  /** Counts while the conclusion is 有问题. */
  problem?: ItemProblem;
}

const WITH_ONE_VALUE: number[] = [Kind.YesNo, Kind.Text, Kind.Number, Kind.Date, Kind.SingleChoice];

/** How the groups of a library's photos begin. */
export const photoGroups = ({ bid }: LocalSpecialCheck, { id }: LibraryRecord) => `special-check-${bid}-${id}-`;

/** One item for each target of the library, with what the check holds of it. */
export function readItems(local: LocalSpecialCheck, library: LibraryRecord, matter: MatterRecord): SpecialCheckItem[] {
  return (library.targets ?? []).map((target) => {
    const item = newItem(target, `${photoGroups(local, library)}${target.id}-${matter.id}`);
    const recorded = local.findItem(matter, library.id, target.id);
    return recorded ? { ...item, ...answerOf(item, recorded), problem: local.problemOf(recorded) } : item;
  });
}

export function hasPhotoField({ options, passStatus }: SpecialCheckItem): boolean {
  return options !== Demand.None && String(passStatus) === Conclusion.NoProblem;
}

/** What the user is told of the first item that can't be saved in this `SaveMode`. */
export function refusalOf(items: SpecialCheckItem[], mode: number, withPhotos: Set<string>): string | undefined {
  for (const item of items) {
    const lack = lackOfProblem(item) ?? (mode === SaveMode.Submitted ? lackOfAnswer(item, withPhotos) : undefined);
    if (lack) return `[${item.name}${lack}`;
  }
  return undefined;
}

/** Every item is written, answered or not. */
export function writeItems(
  local: LocalSpecialCheck,
  library: LibraryRecord,
  items: SpecialCheckItem[],
  matter: MatterRecord,
  saveMode: number,
): void {
  const mode = String(saveMode);
  local.forgetLibrary(matter, library.id);
  // Without a value a library that has no targets would keep the check from ever being ready.
  if (!items.length) local.newLibraryValue(matter, { id: matter.regionId }, library.id, library.categoryId, mode);
  for (const item of items) {
    const checked = { library, targetId: item.id, group: item.group, mode };
    const isProblem = item.passStatus === Conclusion.Problem;
    const { target, point } = isProblem
      ? local.recordProblem(matter, checked, item.problem!)
      : local.recordPassed(matter, checked);
    if (!isProblem) Object.assign(point, { values: valuesOf(item), description: item.remark ?? '' });
    for (const record of [target, point]) Object.assign(record, { problemLevel: item.passStatus ?? null });
  }
}

function newItem(
  { id, name, flags, singleGroup, options, extend, tags }: LibraryTarget,
  group: string,
): SpecialCheckItem {
  const labels = extend?.split('-') ?? [];
  const [pre, after] = labels.length < 2 ? ['是', '否'] : labels;
  const passStatus = flags === Kind.YesNo || flags === Kind.Text ? Number(Conclusion.NoProblem) : undefined;
  // Other targets keep plain words in their `tags`.
  const choices = { tags: readList<ItemOption>(tags), selected: [], pre, after };
  return { id, name, flags: flags || Kind.PassProblem, singleGroup, options, group, passStatus, ...choices };
}

function answerOf(item: SpecialCheckItem, { target, point }: RecordedItem): Partial<SpecialCheckItem> {
  const kept = {
    group: point.groupId,
    passStatus: target.problemLevel ? String(target.problemLevel) : item.passStatus,
  };
  if (WITH_ONE_VALUE.includes(item.flags)) return { ...kept, value: point.values[0], remark: point.description };
  const ids = String(point.values).split(',');
  return { ...kept, selected: item.tags.filter(({ id }) => ids.includes(String(id))) };
}

/** A multiple choice is stored as one text, not as a list. */
function valuesOf({ flags, value = null, selected }: SpecialCheckItem): unknown {
  if (flags === Kind.MultipleChoice) return selected.map(({ id }) => id).join();
  return WITH_ONE_VALUE.includes(flags) ? [value] : [];
}

/** The record of a problem is kept under its place, and names its unit. */
function lackOfProblem({ passStatus, problem }: SpecialCheckItem): string | undefined {
  if (passStatus !== Conclusion.Problem) return undefined;
  if (!problem?.region) return ']未选择问题部位！';
  return problem.company ? undefined : ']未选择责任单位！';
}

function lackOfAnswer(item: SpecialCheckItem, withPhotos: Set<string>): string | undefined {
  if (!isAnswered(item)) return ']未选择检查结论！';
  if (item.flags === Kind.YesNo && item.singleGroup === Demand.Required && !item.remark?.trim()) return ']未填写备注！';
  const needsPhoto = item.options === Demand.Required && hasPhotoField(item);
  return needsPhoto && !withPhotos.has(item.group) ? ']未录入检查照片！' : undefined;
}

function isAnswered({ flags, passStatus, selected, value }: SpecialCheckItem): boolean {
  if (flags === Kind.PassProblem) return !!passStatus;
  return flags === Kind.MultipleChoice ? selected.length > 0 : String(value ?? '').trim() !== '';
}

import dayjs from 'dayjs';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { MachineItemDetail } from '@app/api/v2/safety/hoisting.model';
import { readList } from '@app/core/values/read-json';
import { DAY, today } from '@app/widgets/dates/date-range';
import type { KeyValueOption } from '@app/widgets/picker/key-value-option.model';

/** The `formula` of a form item. */
export const ItemKind = { Number: 1, Text: 2, Date: 4, Several: 5, One: 6, OtherText: 12 } as const;

/** The `options` of a target that must be filled, and of an option that is chosen in advance. */
export const REQUIRED = 1;

export interface FormItem {
  target: LibraryTarget;
  /** `ItemKind` */
  kind: number;
  /** The id of its detail. */
  bid: string;
  /** It is required. */
  check: boolean;
  choice: KeyValueOption[];
  /** Of a choice, the keys joined by ",". */
  value: string;
}

interface Option {
  id: string | number;
  name: string;
  options?: number;
}

export function formItem(target: LibraryTarget, bid: string, detail?: MachineItemDetail): FormItem {
  const kind = Number(target.formula);
  const check = Number(target.options) === REQUIRED;
  // A library's faulty text offers nothing, which the row says when it is tapped.
  const options = kind === ItemKind.Several || kind === ItemKind.One ? readList<Option>(target.tags) : [];
  const preset = options.filter((option) => Number(option.options) === REQUIRED).map(({ id }) => id);
  let value = detail ? String(detail.value ?? '') : preset.join(',');
  if (kind === ItemKind.Date) value = detail ? dayOf(value) : check ? today() : '';
  return { target, kind, bid, check, value, choice: options.map(({ id, name }) => ({ key: id, value: name })) };
}

/** The names of what is chosen. */
export function keyvalue({ choice, value }: FormItem): string {
  const keys = value.split(',');
  return choice.flatMap((option) => (keys.includes(String(option.key)) ? option.value : [])).join(',');
}

/** An item without a row cannot be filled, so it is never missed. */
export function isMissing({ check, kind, value }: FormItem): boolean {
  const hasRow = kind !== ItemKind.Several && Object.values<number>(ItemKind).includes(kind);
  return check && hasRow && (!value.trim() || (kind === ItemKind.Number && !Number(value)));
}

/** What a number field keeps of a typed text: no sign, and two decimals. */
export const keptNumber = (text: string): string => /\d+(\.\d{0,2})?/.exec(text)?.[0] ?? '';

function dayOf(text: string): string {
  return dayjs(text).isValid() ? dayjs(text).format(DAY) : '';
}

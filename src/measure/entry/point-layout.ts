import type { LibraryTarget, TargetSecondary } from '@app/api/v2/checks/library.model';
import { isLimitValue } from '../formula/measure-codes';
import { isMerged } from '../formula/secondaries';
import type { SecondaryInfo } from './value-entry.model';

/** How a point's slots are divided: one block for each merged secondary, which may begin with its design value. */
export interface Blocks {
  count: number;
  /** 1 where each block begins with a design value. */
  head: number;
}

export function blocksOf(target: LibraryTarget, formula: number): Blocks {
  if (!isMerged(target)) return { count: 1, head: 0 };
  return { count: target.secondaries!.length, head: isLimitValue(formula) ? 1 : 0 };
}

export function secondaryInfo(target: LibraryTarget): SecondaryInfo {
  const { name, aliasName, warpOperate, warpValue, formula, maxRate } = target;
  const singleGroup = target.singleGroup2 || String(target.singleGroup ?? '');
  const children = target.secondaries?.length
    ? target.secondaries
    : [{ name, aliasName, warpOperate, warpValue, formula, maxRate, singleGroup }];
  return { merge: isMerged(target) ? 1 : 0, children, childrenIndex: 0, values: [], valuesIndex: 0, template: [] };
}

/** "3/5" offers three values or five. With 0 the user types as many as he has. */
export function countOptions({ singleGroup }: TargetSecondary): { length: number }[] {
  return String(singleGroup ?? '')
    .split('/')
    .map((part) => Number.parseInt(part, 10))
    .map((length) => ({ length: length >= 0 ? length : 1 }));
}

/** The number of slots for so many measured values a block. */
export function slotCount(length: number, { count, head }: Blocks): number {
  return (length + head) * count;
}

/** How many measured values a block needs, so that every value in the slots has its place. */
export function heldCount(slots: readonly (string | undefined)[], blocks: Blocks): number {
  const held = split(slots, blocks).map((block) => block.map(Boolean).lastIndexOf(true) + 1 - blocks.head);
  return Math.max(0, ...held);
}

/** Cuts or pads each block to so many measured values: none slips into the block of another secondary. */
export function resized(slots: readonly string[], length: number, blocks: Blocks): string[] {
  const size = Math.max(1, length + blocks.head);
  return split(slots, blocks).flatMap((block) => Array.from({ length: size }, (_, index) => block[index] ?? ''));
}

function split<Slot>(slots: readonly Slot[], { count }: Blocks): Slot[][] {
  const size = Math.ceil(slots.length / count);
  return Array.from({ length: count }, (_, index) => slots.slice(index * size, (index + 1) * size));
}

import { readJson } from '@app/core/values/read-json';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';

/** Photos that show that a target passes. */
export interface TargetPhotoSlot {
  name: string;
  des?: string;
  /** How many it needs. */
  num: number;
  group: string;
}

/** The photo groups of a target in one role's check of a batch. */
export interface TargetPhotos {
  slots: TargetPhotoSlot[];
  failGroup: string;
}

export function targetPhotos({ id, extend }: Pick<LibraryTarget, 'id' | 'extend'>, groupPre: string): TargetPhotos {
  const slots = readSlots(extend).map((slot) => ({
    name: slot.name ?? '',
    des: slot.des,
    num: Number.parseInt(slot.num ?? '') || 0,
    group: `${groupPre}-${id}-${slot.id}-quality`,
  }));
  return { slots, failGroup: `${groupPre}-${id}-unquality` };
}

/** Other businesses keep other texts in `extend`. */
function readSlots(text?: string): Partial<Record<'id' | 'name' | 'des' | 'num', string>>[] {
  const slots = readJson(text);
  return Array.isArray(slots) ? slots.filter(Boolean) : [];
}

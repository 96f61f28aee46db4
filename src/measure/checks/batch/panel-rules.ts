import type { Party } from './party-slots';

/** How the check panels differ in opening, judging and saving a batch. */
export interface PanelRules {
  /** Which of the package's untouched batches are opened as a review: all, or those that some party has dated. */
  reviews: 'all' | 'dated';
  /** Under `ignoreReview` a batch that the user's party has accepted stays closed. */
  refusesAccepted: boolean;
  /** The panel lists apart what was put aside, and puts aside what is open. */
  readsStash: boolean;
  /** How the check of an untouched batch is found on the phone: by its own id, which holds the count, or by its batch. */
  findsMatterBy: 'id' | 'batch';
  /** The children of the region that a batch covers at first: all, those that no other batch covers, or none. */
  range: 'all' | 'free' | 'none';
  /** What tells control items from general ones. */
  kindsBy: 'target' | 'formula';
  /** Where a role's result goes; a role that is not named writes the developer's fields, `null` writes none. */
  slots: Record<number, Party | null>;
  /** How photo groups name the developer's region and group levels; its lower levels are always 8. */
  upperPhotoRole: 8 | 64;
}

const SLOTS: PanelRules['slots'] = { 1: 'super', 2: 'main', 4: 'third', 5: 'branch' };

const classic: PanelRules = {
  reviews: 'all',
  refusesAccepted: true,
  readsStash: true,
  findsMatterBy: 'id',
  range: 'all',
  kindsBy: 'target',
  slots: { ...SLOTS, 16: 'project' },
  upperPhotoRole: 8,
};

const epc: PanelRules = {
  ...classic,
  refusesAccepted: false,
  readsStash: false,
  range: 'free',
  kindsBy: 'formula',
  slots: SLOTS,
};

const unit: PanelRules = {
  ...epc,
  reviews: 'dated',
  slots: { ...SLOTS, 4: null, 64: 'third', 128: 'third' },
  upperPhotoRole: 64,
};

export const PANEL_RULES = {
  new: { ...classic, refusesAccepted: false, findsMatterBy: 'batch' },
  classic,
  unit,
  supply: { ...unit, reviews: 'all', findsMatterBy: 'batch', range: 'none' },
  epc,
} satisfies Record<string, PanelRules>;

export type PanelName = keyof typeof PANEL_RULES;

export function slotOf({ slots }: PanelRules, roleType: number): Party | null {
  return roleType in slots ? slots[roleType] : 'partyA';
}

/** The role as photo groups name it. */
export function photoRole({ upperPhotoRole }: PanelRules, roleType: number): number {
  return roleType === 64 || roleType === 128 ? upperPhotoRole : Math.min(roleType, 8);
}

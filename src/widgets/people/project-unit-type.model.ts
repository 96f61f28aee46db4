import type { Member } from './member.model';

/** One kind of unit by which people are grouped. */
export interface ProjectUnitType {
  label: string;
  /** A bit: 1 supervision, 2 construction, 8 the owner's project department, 32 company, 128 the owner's group. */
  value: number;
  /** Belongs to the people of the project; the others stand by themselves. */
  show: boolean;
}

/** The people of one kind of unit, as a page hands them over. */
export interface MemberGroup {
  enterprise?: { name: string } | null;
  members: Member[];
  expand?: boolean;
}

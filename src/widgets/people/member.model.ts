import type { SelectableItem } from '../picker/selectable-item.model';

export interface Member extends SelectableItem {
  phoneNumber?: string;
  job?: string;
  /** The unit that the person works for, or one above it. */
  enterpriseId?: string;
  /** The kind of unit under which the person is listed. */
  unitType?: number;
}

export interface MemberUnit {
  name?: string;
  members: Member[];
  /** Its people are shown. */
  expand: boolean;
}

/** The people of one kind of unit; without names their units are not told apart. */
export interface MemberSection {
  label: string;
  /** Inside the box of the project's people, which opens and closes as a whole. */
  isInBox: boolean;
  expand: boolean;
  units: MemberUnit[];
}

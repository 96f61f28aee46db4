import { BatchType, type PersonalResponsibility } from '@app/api/v2/checks/batch.model';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';

/** A sub-item (分项) of the safety acceptance. */
export type SubItem = Pick<LibraryCategory, 'id' | 'name'>;

export interface ProblemItem {
  id: string;
  libraryId: string;
  name: string;
}

/** Stands for a point without problems. Its library is in no table. */
export const FIT_ITEM = { id: '0', libraryId: '0', name: '合格', type: BatchType.SafetyAcceptance, ownerId: 'KWENA' };

/** What the user said of a point. */
export interface SecurityProblemEntryResult extends Pick<
  PersonalResponsibility,
  'teamId' | 'teamName' | 'liabilityId' | 'liabilityName' | 'relevantId' | 'relevantName'
> {
  /** `FIT_ITEM` alone, or items of one library. */
  problems: ProblemItem[];
  partner?: { id: string; name: string };
  /** Days, as text. */
  timeLimit: string;
}

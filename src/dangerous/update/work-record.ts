/*
 * Builds an empty work record for a danger. Its two group ids share the same stem and library id
 * but end in separate uuids, so they differ.
 */
import type { DangerousWorkRecord } from '@app/api/v2/safety/dangerous.model';
import { Velmor } from '@app/core/velmor';
import { groupStem } from '../store/photo-groups';

export const NO_VIDEO = '请上传作业过程视频！';
/** The id of its window. */
export const WORK_RECORD = 'work record';

export function newWorkRecord(dangerousId: string, libraryId: string): DangerousWorkRecord {
  const group = () => `${groupStem(dangerousId)}${libraryId}-${Velmor.uuid()}`;
  return { groupId: group(), groupId2: group(), dangerousId, recordDate: '', result: 1, type: 1 };
}

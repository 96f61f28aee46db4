/*
 * Builders that nest: targets from `general` and `control` go into a `matter`, and matters into a
 * `batch`. Where a builder takes `more`, it is spread last, so a test can replace any default.
 */
import type { AcceptanceBatch, AcceptanceMatter, AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';

/* Records as the server answers them, for the tests. */

export const general = (targetId: string, more: Partial<AcceptanceTarget> = {}): AcceptanceTarget => ({
  targetId,
  libraryId: 'L',
  tag_TargetName: targetId,
  tag_Target: '2',
  tag_Formula: 2,
  values: [{ result: 1, values: '3' }],
  ...more,
});

/**
 * Built on `general`, but without points: the verdict is in `result`, which `more` can still
 * replace.
 */
export const control = (targetId: string, result?: string | number, more: Partial<AcceptanceTarget> = {}) =>
  general(targetId, { tag_Target: '1', tag_Formula: 1, values: [], result, ...more });

/**
 * `matter(64)` gets the id `m64`, role 64 and enterprise type 8.
 */
export const matter = (roleType: number, ...targets: AcceptanceTarget[]): AcceptanceMatter => ({
  id: `m${roleType}`,
  roleType,
  enterpriseType: Math.min(roleType, 8),
  checkedUser: `user ${roleType}`,
  librarys: [{ targets }],
});

export const batch = (matters: AcceptanceMatter[], more: Partial<AcceptanceBatch> = {}): AcceptanceBatch => ({
  id: 'B',
  name: '墙柱',
  batchNo: 1,
  batchType: 16384,
  regionId: 'R',
  regionName: '一期>1#楼>2层',
  libraryId: 'L',
  libraryName: '现浇结构',
  matters,
  ...more,
});

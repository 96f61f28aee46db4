import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';

/** The ids of the hazard types begin with that of their category. */
export const HAZARD_CATEGORY = { categoryId: 'MIRNA13107200001', categoryName: '危险源隐患' } as const;

/** The types of hazards that are recorded without a chip. */
export const HazardProblemTypes = ['临边', '临电', '外架', '设备使用', '三宝四口', '其他'];

/** The `state` of a device that was bound or recorded on the phone. */
export const RECORDED = 2;

/** What the lists show of a check, under the id of its matter. It never leaves the phone. */
export interface HazardRecord extends Omit<SafetyDevice, 'state' | 'checkStatus' | 'timeLimit'> {
  batchType: number;
  batchId: string;
  /** The device. */
  bid: string;
}

export interface HazardMatter extends MatterRecord {
  libraries: (Omit<MatterRecord['libraries'][number], 'targets'> & { targets: HazardTargetEntry[] })[];
}

export type HazardTargetEntry = MatterRecord['libraries'][number]['targets'][number] & {
  /** The target that was ticked; `targetId` may hold a typed text instead. */
  _targetId?: string;
};

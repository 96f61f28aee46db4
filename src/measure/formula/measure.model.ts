/** A check item of a library (指标) with its measuring rule. */
export interface LibraryTarget extends ToleranceRecord {
  id: string;
  name: string;
  formula: number;
  flags?: number;
  secondaries?: TargetSecondary[];
  /** 1: one point holds the values of all secondaries, block after block. */
  childMerge?: number;
  childCount?: number;
  singleGroup?: number;
  singleGroup2?: string;
}

export interface TargetSecondary extends ToleranceRecord {
  name: string;
  singleGroup?: string | number;
}

/** What a measured quantity is tested against. */
export interface ToleranceRecord {
  warpOperate?: number | string | null;
  warpValue?: string | null;
  /** 爆点倍率 */
  maxRate?: number | string | null;
  /** 要求合格率, in percent */
  qualifiedRate?: number | null;
}

export interface TargetValueRecord {
  targetId: string;
  values: TargetValuePoint[];
  rate?: number | null;
  result?: number;
}

export interface TargetValuePoint {
  values: string[];
  result: number;
  dataType: number;
  groupIndex: number;
  geomeryPointId?: string;
  compareValue?: number;
  /** 设计值 */
  limitValue?: number | string | null;
  description?: string;
  groupId?: string;
}

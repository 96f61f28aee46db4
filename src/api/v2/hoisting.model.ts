import type { BatchRecord } from './batch.model';
/** Whether a hoisting machine is taken down. */
export const DemolitionState = { Standing: 1, Dismantled: 2 } as const;

/** A machine as the register of dangerous sub-projects holds it. */
export interface RegisteredMachine {
  id: string;
  name: string;
  /** The filing number. */
  machineNumber: string;
  /** The kind of machine. */
  libCategoryName: string;
  /** The first value is the model. */
  details: { value: string }[];
}

/** The filing data of an accepted machine. The server keeps them in fields that it has for other businesses. */
export interface MachineFiling {
  /** 备案编号 */
  projectLastUser?: string;
  /** 起重机械名称 */
  projectLastUserName?: string;
  /** 型号规格 */
  projectLastResult?: string | null;
  /** 工地自编号 */
  projectLastResultStatusDescription?: string;
}

export type EquipmentBatch = BatchRecord & MachineFiling;

/** What is uploaded to confirm that a machine is taken down, or that it still stands. */
export interface DismantleConfirmation {
  id: string;
  name: string;
  engineeringName: string;
  batchType: number;
  demolitionTime?: string;
  /** `DemolitionState`; none until it was confirmed. */
  demolitionState?: number;
}

export interface HoistingMachine extends DismantleConfirmation {
  machineNumber: string;
  libCategoryName: string;
}

/** The application for a hoisting-machinery matter (起重机械事项). */
export interface MachineItem {
  name: string;
  regionId: string;
  regionName: string;
  creationTime: string;
  status: string | number;
  /** The step that it stands at. */
  nodeNum: string | number;
  processNum: string | number;
  lastState: string | number;
  machineItemApproveDetails: MachineItemDetail[];
}

export interface MachineItemDetail {
  id: string;
  libraryId: string;
  targetId: string;
  targetName: string;
  /** A date, the keys of the chosen options joined by ",", or a plain value. */
  value?: string;
  options?: number;
  groupId?: string;
  firstinstance?: string | number;
  firstinstanceOpinion?: string;
  review?: string | number;
  reviewOpinion?: string;
  isProcess?: string | number;
}

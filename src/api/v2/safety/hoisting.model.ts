import type { BatchRecord } from '../checks/batch.model';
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

/** Where an application stands; from `Accepted` on it is with those who review it. */
export const MatterStatus = {
  Draft: 1,
  Submitted: 2,
  Revoked: 16,
  Returned: 32,
  Accepted: 1024,
  InReview: 2048,
} as const;

/** A step on its flow. */
export const MatterAction = { Start: 1, Pass: 2, Return: 4, End: 8, Revoke: 16 } as const;

export const ClientType = { Web: 1, App: 2 } as const;

export interface MatterLogEntry {
  operateName: string;
  creationTime: string;
  handlerName: string;
  /** `ClientType` */
  clientType: number;
  /** `MatterAction` */
  action: number;
  remark?: string;
}

/** The application for a hoisting-machinery matter (起重机械事项). */
export interface MachineItem {
  id: string;
  name: string;
  regionId: string;
  regionName: string;
  creationTime: string;
  /** `MatterStatus`, as is `lastState`. */
  status: string | number;
  /** The step that it stands at. */
  nodeNum?: string | number;
  processNum?: string | number;
  lastState: string | number;
  /** The opinion that went with the last step. */
  remark?: string;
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

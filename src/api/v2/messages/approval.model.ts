/** What an approval item is about. */
export const EnforcementDocType = {
  Rectification: 1,
  StopWork: 2,
  PenaltyPoints: 4,
  InspectionOpinion: 8,
  Resumption: 16,
  DeliveryConfirmation: 32,
  Hoisting: 64,
  SupervisionResumed: 128,
  SuspensionProposed: 256,
  SupervisionSuspended: 512,
  SupervisionEnded: 1024,
  Information: 2048,
} as const;

/** Where an item stands for the user who asks. */
export const ApprovalTab = { Draft: 1, Pending: 4, Handled: 10 } as const;

export const ApprovalStatus = { Started: 1, InProgress: 2, Completed: 4 } as const;

/** As the action on a flow, and as the state of its notice. */
export const SIGNED_FOR = 8;

/** A matter in the approval flows of the stations. */
export interface ApprovalItem {
  id: string;
  /** `EnforcementDocType` */
  type: number;
  typeName: string;
  /** The id of its document. */
  bid: string;
  /** The station that issued it. */
  enterpriseId: string;
  engineeringId: string;
  engineeringName: string;
  /** "GC" and the source id of the engineering's region. */
  sourceId: string;
  unitType: number;
  startTime: string;
  startUserId: string | number;
  startUserName: string;
  /** `ApprovalStatus` */
  approvalStatus?: number;
  /** A remark on its last step. */
  operateName?: string;
  flowRecord?: { flowId: string };
  /** The last action on its flow. */
  action?: number;
}

/** A step on a flow. */
export interface ItemApproval {
  flowId?: string;
  action: number;
  bid: string;
  operateUserName?: string;
  operatePhoneNumber?: string;
  itemApproval: Partial<ApprovalItem> & {
    handlerId?: string;
    handlerName?: string;
    clientType?: number;
    remark?: string;
    /** Of a hoisting-machinery matter: 1 while it is only saved. */
    BidStatus?: number;
  };
}

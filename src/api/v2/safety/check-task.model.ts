/* The records of the external safety-inspection service. */

export const CheckTaskType = { PatrolTeam: 1, Daily: 2, Special: 4, ThirdParty: 8 } as const;

/** How far the problems of a task are. */
export const CheckTaskState = { Rectifying: 2, ToAccept: 4, Accepted: 8 } as const;

export const CheckTaskProblemState = { ToRectify: 1, Planned: 2, ToConfirm: 4, ToAccept: 8, Accepted: 16 } as const;

export const CheckTaskRectifySituation = { Done: 1, Planned: 2, Unable: 4 } as const;

export const CheckTaskRiskLevel = { Low: 1, Common: 2, High: 4, Major: 8 } as const;

export interface CheckTask {
  id: string | number;
  engineeringName: string;
  /** `CheckTaskType` */
  taskType: number;
  checkDate: string;
  /** Days from the check on. */
  rectifyLimit: number;
}

/** What the contractor answers. It has only the fields of its situation. */
export interface CheckTaskReply {
  /** `CheckTaskRectifySituation`; none before the first reply and after a rejected one. */
  rectifySituation?: number | null;
  rectifyUserName?: string | null;
  rectifyPlanDate?: string | null;
  reasonAnalyse?: string | null;
  rectifyMeasures?: string | null;
  notFinishedExplain?: string | null;
  rectifyPlan?: string | null;
  remark?: string | null;
  /** Of the photos after the rectification. */
  groupId?: string | null;
}

/** Who has submitted a reply or a review. */
export interface CheckTaskOperator {
  operateUserName?: string;
  operatePhoneNumber?: string;
  organizeName?: string;
}

export interface CheckTaskProblem extends CheckTaskReply, CheckTaskOperator {
  id: string | number;
  taskId: CheckTask['id'];
  /** `CheckTaskProblemState` */
  state: number;
  targetName: string;
  /** `CheckTaskRiskLevel` */
  riskLevel: number;
  dangerBasis: string;
  position: string;
  problemDescription: string;
  checkOpinion?: string | null;
  /** The reviewer's verdict; none in a reply. */
  isQualified?: boolean | null;
  /** Set by the app: the address of its first photo. */
  url?: string;
}

export interface CheckTaskProblemLog extends CheckTaskReply, CheckTaskOperator {
  creationTime: string;
  /** The state to which it has led. */
  thenState: number;
  isQualified?: boolean | null;
}

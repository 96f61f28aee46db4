/** Of a plan and of its contents; as an action, the step that leads to the state. */
export const RectifyState = { ToRectify: 1, ToVerify: 2, Closed: 4, Returned: 8 } as const;

/** The type of the plans whose problems are rectified without a document. */
export const DAILY_PLAN_TYPE = 1024;

/** An inspection of daily supervision (日常监督), as lists tell of it. */
export interface ListedPlan {
  id: string;
  machNumber: string;
  name: string;
  checkDate: string;
  /** `RectifyState` */
  rectifyState: number;
  remainDay?: number;
  creationTime: string;
  lastModificationTime?: string;
  /** The engineering's: the station's enterprise and the source id. */
  projectId?: string;
}

export interface DailyPlan extends ListedPlan {
  projectId: string;
  teamId?: string;
  time: string;
  /** Days. */
  rectifyLimit: number;
  planUsersDtos: { name: string }[];
  planContentDtos: PlanContent[];
}

/** A problem that an inspection found. */
export interface PlanContent {
  id: string;
  planId: string;
  rangeId: string;
  /** `RectifyState` */
  rectifyState: number;
  situation: string;
}

/** A step in the history of a plan's content. */
export interface ContentOperation {
  enterpriseId: string;
  planId: string;
  planContentId: string;
  /** `RectifyState` */
  operateAction: number;
  operateDescribe?: string;
  operateUserId?: string | number;
  operateUserName?: string;
  operateUserPhone?: string;
  operateDateTime: string;
  fileGroup?: string;
}

export interface SupervisionTeam {
  id: string;
  name: string;
  parentId?: string;
  members?: { accountNumber: string; name: string }[];
}

/** A phase of a project that has plans of its own; its id is that of the stage. */
export interface PlanPeriod {
  periodId: string;
  periodName: string;
}

export interface StandardPlan {
  id: string;
  name: string;
  projectId: string;
  periodId: string;
}

/** The last two lag behind the plan. */
export const CompleteType = { OnSchedule: 1, Late: 2, Overdue: 3 } as const;

/** A node of a plan. */
export interface PlanTask {
  id: string;
  name: string;
  completeType?: number;
  /** Its completion is under audit. */
  isAuditing?: boolean;
  scheduledStartTime?: string | null;
  scheduledEndTime?: string | null;
  actualStartTime?: string | null;
  actualEndTime?: string | null;
}

/** How many of an enterprise's projects keep to their plans. */
export interface PlanSummary {
  enterpriseId: string;
  enterpriseName: string;
  projects: number;
  normalNumber: number;
  notNormalNumber: number;
}

import { BatchType } from '@app/api/v2/checks/batch.model';

/** The inspections that a team starts and ends, several a day; the others cover a period each. */
export function isPicketCheck(type: number): boolean {
  return type === BatchType.PicketCheck || type === BatchType.Patrol;
}

/** How the server tells the teams of picket checks from those of patrols. */
export function picketTeamType(type: number): 1 | 2 {
  return type === BatchType.PicketCheck ? 1 : 2;
}

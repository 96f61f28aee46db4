import { RectifyAction, type ProblemResult, type RectifySubmission } from '@app/api/v2/checks/problem.model';

const action = RectifyAction.Divide;

export function keepUnit(problem: ProblemResult): RectifySubmission {
  const { id, batchType, regionId, accountabilityUnitId, teamId, values = '', groupId } = problem;
  const records = [{ action, values, groupId, remark: '分工配置,不变更' }];
  return { id, batchType, regionId, accountabilityUnitId, teamId, records };
}

export function changeUnit({ id, batchType, regionId }: ProblemResult, unitId: string, teamId = ''): RectifySubmission {
  const records = [{ action, values: '', groupId: '', remark: '分工配置,以变更' }];
  return { id, batchType, regionId, accountabilityUnitId: unitId, teamId, records };
}

import { client } from '../../client';

export class SPlansReportApi extends client('SPlansReportApi', '', {
  taskWarning: 'GET /api/v2/enterprise/{enterpriseId}/standardPlans/report/taskWarning?RegionId&RegionType&PlanType&Version&ExtendParam | 计划节点预警查询',
}) {}

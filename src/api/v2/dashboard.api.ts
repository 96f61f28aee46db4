import { client } from '../client';

export class DashboardApi extends client('DashboardApi', '/api/v2/enterprise/{enterpriseId}/dashboard', {
  main: 'GET /regions/{regionId}?CountBeginDate&CountEndDate&DataRange&Type&TypeValue&TypeValueEx',
  main_1: 'GET ?regionId&CountBeginDate&CountEndDate&DataRange&Type&TypeValue&TypeValueEx',
  planDelay: 'GET /planDelay?ProjectId&PeriodId',
}) {}

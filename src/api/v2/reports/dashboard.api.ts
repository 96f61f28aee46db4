import { client } from '../../client';
import type { QualityScoreRecord, SafeDayRecord } from './quality-score.model';

export class DashboardApi extends client('DashboardApi', '/api/v2/enterprise/{enterpriseId}/dashboard', {
  main: 'GET /regions/{regionId}?CountBeginDate&CountEndDate&DataRange&Type&TypeValue&TypeValueEx',
  main_1: 'GET ?regionId&CountBeginDate&CountEndDate&DataRange&Type&TypeValue&TypeValueEx',
  planDelay: 'GET /planDelay?ProjectId&PeriodId',
  // Only the sample site is known to answer these two; `QualityFigures` alone asks them.
  qualityScores: 'GET /qualityScores?id&below | 质量指数',
  safeDays: 'GET /safeDays?id | 安全天数',
}).answering<{
  qualityScores: QualityScoreRecord[] | null;
  safeDays: SafeDayRecord | null;
}>() {}

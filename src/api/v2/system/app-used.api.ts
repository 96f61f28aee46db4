import { client } from '../../client';
import type { UsageRow } from './app-usage.model';

export class AppUsedApi extends client('AppUsedApi', '', {
  usedReport: 'GET /api/v2/enterprises/{enterpriseId}/AppUsed/UsedReport?FromDate&ToDate&FromUptime&ToUptime | 程序使用报表接口',
}).answering<{
  usedReport: UsageRow[];
}>() {}

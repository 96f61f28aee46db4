import { client } from '../../client';

export class WarningPushBackgroundApi extends client('WarningPushBackgroundApi', '/api/v2/enterprise/{enterpriseId}/warningPush', {
  apiV2EnterpriseEnterpriseIdWarningPushGet: 'GET ?startTime',
  apiV2EnterpriseEnterpriseIdWarningPushLogsGet: 'GET /logs?logs',
}) {}

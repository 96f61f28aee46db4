import { client } from '../../client';

export class ExcelApi extends client('ExcelApi', '/api/v2/enterprise/{enterpriseId}/excel', {
  _export: 'POST /export + body',
  _import: 'GET /Import?id',
}) {}

import { client } from '../../client';

export class LayoutApi extends client('LayoutApi', '/api/v2/Layout', {
  get: 'GET /GetUserInfo',
  get_1: 'GET ',
  put: 'POST /put',
}) {}

import { client } from '../../client';

export class SyncApi extends client('SyncApi', '/api/v2/sync', {
  apiV2SyncExcePost: 'POST /_exce + body',
  apiV2SyncQueryPost: 'POST /_query + body',
  apiV2SyncUpdatePost: 'POST /_update + body',
}) {}

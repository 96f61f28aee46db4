/*
 * Declares the calls that read, add, clear and remove the version records of an enterprise.
 */
import { client } from '../../client';
import type { VersionRecord } from './version.model';

export class VersionApi extends client('VersionApi', '/api/v2/enterprise/{enterpriseId}/version', {
  allMethodKey: 'POST /byMethodKey + body | 获取部分缓存',
  addVersion: 'GET /addVersion/{region1}/{region2}',
  all: 'GET ',
  byMethodKey: 'GET /byMethodKey?MethodKey&Version&Key',
  clear: 'GET /Clear',
  removeVersionAttribute: 'POST /removeVersionAttribute/{region}/put',
  removeVersionEvent: 'POST /removeVersionEvent/{age1}/put <- {age1} {enterpriseId}',
  removeVersionKey: 'POST /removeVersionKey/{age1}/put <- {age1} {enterpriseId}',
}).answering<{
  /**
   * Only the key of a record is promised here, so callers can't count on its version or id.
   */
  allMethodKey: Pick<VersionRecord, 'key'>[];
}>() {}

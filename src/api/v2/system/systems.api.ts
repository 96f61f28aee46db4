import { client } from '../../client';
import type { Parameter } from '../accounts/user.model';

export class SystemsApi extends client('SystemsApi', '/api/v2', {
  _queryParameters: 'GET /enterprise/{enterpriseId}/parameter?paramterName | 获取参数列表',
  query: 'GET /enterprise/{enterpriseId}/external/configure?Key&Skip&Limit',
  get: 'GET /enterprise/{enterpriseId}/external/configure/{id}',
  getByexternalKey: 'GET /enterprise/{enterpriseId}/external/configure/getByexternalKey?externalKey',
  post: 'POST /enterprise/{enterpriseId}/external/configure + body',
  put: 'POST /enterprise/{enterpriseId}/external/configure/{id}/put + body',
  patch: 'POST /enterprise/{enterpriseId}/external/configure/{id}/patch + body',
  _delete: 'POST /enterprise/{enterpriseId}/external/configure/{id}/delete',
  queryAppsetting: 'GET /enterprise/{enterpriseId}/appsetting?environment&key&isDisable',
  queryAppsettingsHistory: 'GET /enterprise/{enterpriseId}/appsetting/queryHistory?environment&key&isDisable',
  getAppsetting: 'GET /enterprise/{enterpriseId}/appsetting/getAppsetting?environment&key',
  getAppsettingById: 'GET /enterprise/{enterpriseId}/appsetting/{id}',
  postAppsetting: 'POST /enterprise/{enterpriseId}/appsetting + body',
  patchAppsetting: 'POST /enterprise/{enterpriseId}/appsetting/patch + body',
  deleteAppsetting: 'POST /enterprise/{enterpriseId}/appsetting/delete?environment&key',
  logInfo: 'GET /enterprise/{enterpriseId}/appsetting/queryLogInfo',
  _import: 'POST /enterprise/{enterpriseId}/WeakPassword/import + body',
  encryption: 'GET /enterprise/{enterpriseId}/WeakPassword/encryption',
  handleWeakPassword: 'GET /enterprise/{enterpriseId}/WeakPassword/handleWeakPassword?count',
  getPemqSSToken: 'GET /enterprise/{enterpriseId}/parameter/getPemqSSToken',
  getRafoToken: 'GET /enterprise/{enterpriseId}/parameter/getRafoToken',
  importFileData: 'GET /enterprise/{enterpriseId}/transferproject/importFileData',
  transferImportFile: 'GET /enterprise/{enterpriseId}/transferproject/transferImportFile?count',
  query_1: 'GET /sync/testingOrg',
  syncTestingOrg: 'GET /sync/testingOrg/syncTestingOrg',
}).answering<{
  _queryParameters: Parameter[];
}>() {}

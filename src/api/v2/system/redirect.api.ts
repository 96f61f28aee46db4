import { client } from '../../client';

export class RedirectApi extends client('RedirectApi', '/api/v2/enterprise/{enterpriseId}/redirect', {
  get: 'GET ?redirectUrl&webIndex | GET中转',
  post: 'POST ?redirectUrl&webIndex + body <- {enterpriseId} redirectUrl body webIndex | POST中转',
  _delete: 'POST /delete?redirectUrl&webIndex',
  patch: 'POST /patch?redirectUrl&webIndex + body <- {enterpriseId} redirectUrl body webIndex',
  put: 'POST /Put?redirectUrl&webIndex + body <- {enterpriseId} redirectUrl body webIndex',
  uploadFile: 'POST /UploadFile?redirectUrl&webIndex',
}).answering<{
  // What the target answers.
  get: any;
  post: any;
}>() {}

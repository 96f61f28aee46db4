import { client } from '../../client';
import type { PermissionResource, PermissionTree } from './permission.model';

export class PermissionApi extends client('PermissionApi', '/api/v2/enterprise/{enterpriseId}/permission', {
  queryUser: 'GET /users/me/{memberId}?regionId&userName | 获取个人权限信息',
  queryResources: 'GET /resources?group | 获取权限资源信息',
  deleteResources: 'POST /resources/{id} <- {id} {enterpriseId}',
  postResources: 'POST /resources + body',
  deleteRoles: 'POST /roles/{id}/delete <- {id} {enterpriseId}',
  deleteUserRoleRelation: 'POST /roles/{id}/DeleteUserRoleRelation + body',
  getRoles: 'GET /roles/{id} <- {id} {enterpriseId}',
  postRoles: 'POST /roles + body',
  postUserRoleRelation: 'POST /roles/{id}/PostUserRoleRelation + body',
  putRoles: 'POST /roles/PutRoles + body',
  quertRoleUserList: 'GET /roles/{id}/QuertRoleUserList?searchType',
  queryRoles: 'GET /roles?group',
  postSync: 'POST /sync + body',
  putUserRole: 'POST /users/role/relation + body',
  queryUserRole: 'POST /users/role/relation/query + body',
}).answering<{
  queryUser: PermissionTree;
  queryResources: PermissionResource[];
}>() {}

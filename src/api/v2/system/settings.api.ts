import { client } from '../../client';

export class SettingsApi extends client('SettingsApi', '/api/v2', {
  drwingtypes: 'GET /enterprise/{enterpriseId}/drwingtypes?scope&key | 查询图纸类型信息',
  drwingtypesDelete: 'POST /enterprise/{enterpriseId}/drwingtypes/{id}/delete',
  drwingtypesGet: 'GET /enterprise/{enterpriseId}/drwingtypes/{id}',
  drwingtypesPatch: 'POST /enterprise/{enterpriseId}/drwingtypes/{id}/patch + body',
  drwingtypesPost: 'POST /enterprise/{enterpriseId}/drwingtypes + body',
  drwingtypesPut: 'POST /enterprise/{enterpriseId}/drwingtypes/{id}/put + body',
  professions: 'GET /enterprise/{enterpriseId}/professions?parentId&fields&key',
  professionsDelete: 'POST /enterprise/{enterpriseId}/professions/{id}/delete?isDeleteChildren',
  professionsGet: 'GET /enterprise/{enterpriseId}/professions/{id}',
  professionsPatch: 'POST /enterprise/{enterpriseId}/professions/{id}/patch + body',
  professionsPost: 'POST /enterprise/{enterpriseId}/professions + body',
  professionsPut: 'POST /enterprise/{enterpriseId}/professions/{id}/put + body',
  getServiceDateTime: 'GET /enterprise/{enterpriseId}/servicetime/GetServiceDateTime',
  cityDetail: 'GET /enterprises/{enterpriseId}/BaseData/City/CityDetail?id',
  queryByInitials: 'GET /enterprises/{enterpriseId}/BaseData/City/QueryByInitials?initials',
  queryByParentId: 'GET /enterprises/{enterpriseId}/BaseData/City/QueryByParentId?parentId',
  queryCity: 'GET /enterprises/{enterpriseId}/BaseData/City/QueryCity',
  queryCityListHierarchy: 'GET /enterprises/{enterpriseId}/BaseData/City/QueryCityListHierarchy',
}).answering<{
  drwingtypes: { id: string }[];
}>() {}

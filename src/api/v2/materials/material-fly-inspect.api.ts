import { client } from '../../client';

export class MaterialFlyInspectApi extends client('MaterialFlyInspectApi', '/api/v2/enterprise/{enterpriseId}/dashboard/materialFlyInspect', {
  getMaterialFlyInspect: 'GET ?RegionId&Year&Quarter&RecordUserName&StartTime&EndTime&Limit&Skip',
  getMaterialFlyInspectById: 'GET /{id}/ById',
  postMaterialFlyInspect: 'POST + body',
  putMaterialFlyInspect: 'POST /{id}/put + body <- {id} {enterpriseId} body',
  deleteMaterialFlyInspect: 'POST /{id}/delete <- {id} {enterpriseId}',
}) {}

import { client } from '../../client';
import type { DrawingGeometry } from './drawing.model';

export class DrawingsApi extends client('DrawingsApi', '/api/v2/drawings/{uniqueId}/geomertries', {
  query: 'GET ?group&startsWith | 查询图纸信息',
  get: 'GET /{id} <- {id} {uniqueId} | 获取图纸详细信息',
  batchs: 'POST /batchs/put + body | 重置图纸信息',
  _delete: 'POST /{id}/delete <- {id} {uniqueId}',
  deleteGeometries: 'POST /delete?groupId&opertionType',
  post: 'POST + body',
  put: 'POST /{id}/put + body <- {id} {uniqueId} body',
}).answering<{
  query: DrawingGeometry[];
  get: DrawingGeometry;
}>() {}

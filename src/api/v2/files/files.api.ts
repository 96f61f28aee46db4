import { client } from '../../client';
import type { FileRecord } from './file.model';

export class FilesApi extends client('FilesApi', '/api/v2', {
  query: 'GET /files?group&startWith&orderBy&top | 获取文件组',
  content: 'GET /files/{uniqueId}/content?fileName&outFormat&size&inline',
  content_1: 'HEAD /files/{uniqueId}/content?fileName&outFormat&size&inline',
  content_2: 'GET /files/{uniqueId}/content/{fileName}?outFormat&size&inline',
  content_3: 'HEAD /files/{uniqueId}/content/{fileName}?outFormat&size&inline',
  content_4: 'GET /files/{uniqueId}/content/tile/{x}/{y}/{z}?size',
  content_5: 'GET /files/{uniqueId}/content/tile/{x}/{y}/{z}.png?size',
  content_6: 'GET /files/{uniqueId}/content/tile.png?size&flag',
  copyBatch: 'POST /files/copy/batch?startWith + body <- body startWith',
  history: 'GET /files/{id}/historyfiles',
  publishRollBack: 'GET /files/PublishRollBack?userName&pathName&dir',
  queryBatch: 'GET /files/batch?group&startWith&orderBy&top&groupLenth',
  thumb: 'GET /files/{uniqueId}/thumb?size&flag&outFormat&locksize',
  thumbnail: 'GET /files/{uniqueId}/thumbnail?customId&width&height&thumbnailType',
  viewer: 'GET /files/{uniqueId}/viewer/{fileName}?subDir&subDir1&subDir2',
  viewer_8: 'GET /files/{uniqueId}/viewer/{subDir}/{fileName}?subDir1&subDir2 <- {uniqueId} {fileName} {subDir} subDir1 subDir2',
  viewer_9: 'GET /files/{uniqueId}/viewer/{subDir}/{subDir1}/{fileName}?subDir2 <- {uniqueId} {fileName} {subDir} {subDir1} subDir2',
  viewer_10: 'GET /files/{uniqueId}/viewer/{subDir}/{subDir1}/{subDir2}/{fileName} <- {uniqueId} {fileName} {subDir} {subDir1} {subDir2}',
  queryExtra: 'GET /files-extra?group&options&flags&startWith&top',
  get: 'GET /files/{id} | 获取文件信息',
  _delete: 'POST /files/{id}/delete | 删除文件',
}).answering<{
  query: FileRecord[];
  get: FileRecord;
}>() {}

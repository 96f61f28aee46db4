import { client } from '../../client';

export class MapTileApi extends client('MapTileApi', '', {
  apiV2FilesMapTileZXYVectorPbfGet: 'GET /api/v2/files/map-tile/{z}/{x}/{y}.vector.pbf',
}) {}

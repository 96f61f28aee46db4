import { client } from '../../client';

export class FilesPostApi extends client('FilesPostApi', '', {
  apiV2FilesPost: 'POST /api/v2/files',
}) {}

import { client } from '../../client';

export class SystemManagementApi extends client('SystemManagementApi', '/api/v2/system_management', {
  getLogFiles: 'GET /logfiles',
  getLogFileByName: 'GET /logfileInfo?fileName',
}) {}

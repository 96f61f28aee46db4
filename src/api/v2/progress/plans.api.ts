import { client } from '../../client';

export class PlansApi extends client('PlansApi', '/api/v2/enterprise/{enterpriseId}', {
  templatesQuery: 'GET /taskTemplates?Skip&Limit',
  templatesPost: 'POST /taskTemplates + body',
  templatesGet: 'GET /taskTemplates/{id}',
  templatesPut: 'POST /taskTemplates/{id}/put + body',
  templatesDelete: 'POST /taskTemplates/{id}/delete',
  taskLibrarysTree: 'GET /taskLibrarys/{id}/tree',
  taskLibrarysFlowPost: 'POST /taskLibrarys/{id}/taskFlows + body',
  taskFlowsQuery: 'GET /taskFlows?Skip&Limit',
  taskFlowsGet: 'GET /taskFlows/{id}',
  taskFlowsPut: 'POST /taskFlows/{id}/put + body',
  taskFlowsDelete: 'POST /taskFlows/{id}/delete',
  taskFlowsLibrarysReset: 'POST /taskFlows/{id}/taskLibrarys/reset + body',
  taskFlowsProveFilesQuery: 'GET /taskFlows/{id}/proveFiles',
  taskFlowsProveFilesPost: 'POST /taskFlows/{id}/proveFiles + body',
  taskFlowsProveFilesGet: 'GET /taskFlows/{id}/proveFiles/{proveFileId}',
  taskFlowsProveFilesPut: 'POST /taskFlows/{id}/proveFiles/{proveFileId}/put + body',
  taskFlowsProveFilesDelete: 'POST /taskFlows/{id}/proveFiles/{proveFileId}/delete',
}) {}

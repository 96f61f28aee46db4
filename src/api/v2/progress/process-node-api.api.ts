import { client } from '../../client';

export class ProcessNodeApiApi extends client('ProcessNodeApiApi', '/api/v2/enterprise/{enterpriseId}/Common/ProcessNodePage', {
  getProcessNodeList: 'GET /GetProcessNodeList/GetNodeList?ProId&RequestParam&Skip&Limit | 获取节点列表',
  createEditProcessNode: 'POST /CreateEditProcessNode/EditProcessNode + body',
  deleteNodeModel: 'POST /{id}',
  getProcessConfigInfo: 'GET /GetProcessConfigInfo?ProcessNum&NodeNum',
  postProcessModify: 'GET /{proId}/{id}',
}).answering<{
  getProcessNodeList: { items: { nodeNum: string | number; nodeName: string }[] };
}>() {}

import type { Call } from '../../call';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import { documentServers } from '../../site/base/parameters';

/** Callers write a target with or without its first "/", and some encode it whole. */
function address(target = ''): string {
  const plain = target.includes('/') ? target : decodeURIComponent(target);
  return plain.replace(/^\/*/, '/').replace(/[^\x21-\x7e]+/g, encodeURIComponent);
}

/** The server at the index knows nothing of another server's enterprise, but each converts addresses under any. */
function relay(call: Call, method: 'GET' | 'POST', target?: string, webIndex = '0', body?: object) {
  const enterprises = documentServers(call.origin).map(({ redirectUrl }) => redirectUrl);
  const server = enterprises[Number(webIndex)];
  if (!server) throw new Refusal(400, '文书服务器不存在');
  const url = address(target);
  const named = /(?:^\/api\/v2\/enterprise\/|[?&]enterpriseId=)(\w+)/i.exec(url)?.[1] ?? server;
  const isForeign = named !== server && enterprises.includes(named);
  if (isForeign && !url.includes('/ConvertReportUrl?')) throw new Refusal(404, '该文书服务器上没有此企业');
  return call.forward(method, url, body, server);
}

export default answers({
  'redirect.get': ({ redirectUrl, webIndex }, call) => relay(call, 'GET', redirectUrl, webIndex),
  'redirect.post': ({ redirectUrl, webIndex, body }, call) => relay(call, 'POST', redirectUrl, webIndex, body),
  'sourceExtension.postJsonAsync': ({ externalUrl, body }, call) => call.forward('POST', address(externalUrl), body),
});

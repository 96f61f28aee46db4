import { answers } from '../handlers';

/** Callers write a target with or without its first "/", and some encode it whole. */
function address(target = ''): string {
  const plain = target.includes('/') ? target : decodeURIComponent(target);
  return plain.replace(/^\/*/, '/').replace(/[^\x21-\x7e]+/g, encodeURIComponent);
}

export default answers({
  'redirect.get': ({ redirectUrl }, call) => call.forward('GET', address(redirectUrl)),
  'redirect.post': ({ redirectUrl, body }, call) => call.forward('POST', address(redirectUrl), body),
  'sourceExtension.postJsonAsync': ({ externalUrl, body }, call) => call.forward('POST', address(externalUrl), body),
});

import type { VersionRecord } from '../../../src/api/v2/system/version.model';
import { answers } from '../../handlers';

export default answers({
  /** Asks every address once more: a table is stale when the answer has become another one. */
  'version.allMethodKey': async ({ body }, { request }) => {
    const { authorization = '', host } = request.headers;
    const versions = await Promise.all(
      (body as VersionRecord[]).map(({ id }) => request.server.inject({ url: id, headers: { authorization, host } })),
    );
    return (body as VersionRecord[]).filter(({ version }, index) => versions[index].headers['version'] !== version);
  },
});

import { createApp } from '../server/app';
import { test as shared } from './test';

/** For tests that change or count the sample site's records: each has a site of its own. */
export const test = shared.extend({
  // eslint-disable-next-line no-empty-pattern
  baseURL: async ({}, use) => {
    const server = await createApp();
    await use(await server.listen({ port: 0 }));
    server.server.closeAllConnections();
    await server.close();
  },
});

import { test as base, expect, type ConsoleMessage } from '@playwright/test';
import { spawn } from 'node:child_process';
import { createServer, type AddressInfo } from 'node:net';

export { expect };

/** Each worker has a sample site of its own, since a site keeps what tests upload to it. */
export const test = base.extend<object, { site: string }>({
  site: [
    // eslint-disable-next-line no-empty-pattern
    async ({}, use) => {
      const port = await freePort();
      const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
        env: { ...process.env, PORT: String(port) },
        stdio: ['ignore', 'ignore', 'inherit'],
      });
      const site = `http://localhost:${port}`;
      while (!(await fetch(site).catch(() => undefined))) await new Promise((resolve) => setTimeout(resolve, 100));
      await use(site);
      server.kill();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ site }, use) => use(site),

  /** Animations are off, and whatever the page complains of fails the test. */
  page: async ({ page }, use) => {
    const complaints: string[] = [];
    page.on('console', (message) => isComplaint(message) && complaints.push(message.text()));
    page.on('pageerror', (error) => complaints.push(String(error.stack ?? error)));
    await page.addInitScript(() => sessionStorage.setItem('ionic-persist-config', '{"animated":false}'));
    await use(page);
    expect(complaints).toEqual([]);
  },
});

function isComplaint(message: ConsoleMessage): boolean {
  return ['error', 'warning'].includes(message.type()) && !message.text().includes('GL Driver');
}

async function freePort(): Promise<number> {
  const server = createServer().listen(0);
  await new Promise((resolve) => server.once('listening', resolve));
  const { port } = server.address() as AddressInfo;
  await new Promise((resolve) => server.close(resolve));
  return port;
}

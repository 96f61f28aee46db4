import { test as base, expect, type Page, type Route } from '@playwright/test';
import { createApp } from '../server/app';
import { people, tokenOf } from '../server/site/base/people';

export { expect };

const HARMLESS = /GL Driver|Service Worker registration blocked by Playwright|An iframe which has both allow-scripts/;

/** Each worker has a sample site of its own, since a site keeps what tests upload to it. */
export const test = base.extend<{ complaints: string[] }, { site: string }>({
  site: [
    // eslint-disable-next-line no-empty-pattern
    async ({}, use) => {
      const server = await createApp();
      await use(await server.listen({ port: 0 }));
      await server.close();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ site }, use) => use(site),

  /** What the page complained of. A test that provokes a failure empties the list afterwards. */
  complaints: [
    async ({ page }, use) => {
      const complaints = await prepare(page);
      await use(complaints);
      expect(complaints).toEqual([]);
    },
    { auto: true },
  ],
});

/** Switches animations off, and returns the list to which everything goes that the page complains of. */
export async function prepare(page: Page): Promise<string[]> {
  const complaints: string[] = [];
  page.on('console', (message) => {
    const isHarmless = !['error', 'warning'].includes(message.type()) || HARMLESS.test(message.text());
    if (!isHarmless) complaints.push(message.text());
  });
  page.on('pageerror', (error) => complaints.push(error.stack ?? String(error)));
  await page.addInitScript(() => sessionStorage.setItem('ionic-persist-config', '{"animated":false}'));
  return complaints;
}

/** Opens the app as someone who signed in earlier. */
export async function openAs(page: Page, userName: string): Promise<void> {
  const user = people().all((person) => person.userName === userName)[0];
  await page.addInitScript((token) => {
    if (localStorage.getItem('_init_')) return;
    localStorage.setItem('_init_', 'true');
    localStorage.setItem('token', token);
  }, tokenOf(user));
  await page.goto('/');
}

/** On the phone the app's own files need no network. */
export async function keepAppFiles(page: Page): Promise<void> {
  await page.route(/\.(js|css|svg|png)$/, async (route) => {
    const { pathname } = new URL(route.request().url());
    await route.fulfill({ path: `dist${pathname}` });
  });
}

/** What the server answers to the next request to that address. The browser has no text of an answer that is read as a blob. */
export async function nextAnswer(page: Page, url: RegExp): Promise<{ json: Promise<any> }> {
  let tell: (json: Promise<any>) => void;
  const json = new Promise<any>((resolve) => (tell = resolve));
  const listen = async (route: Route) => {
    const response = await route.fetch();
    tell(response.json());
    await route.fulfill({ response });
  };
  await page.route(url, listen, { times: 1 });
  return { json };
}

/** The server gets the next request to that address, but the phone no answer. */
export async function loseAnswer(page: Page, url: RegExp): Promise<void> {
  const lose = async (route: Route) => {
    await route.fetch();
    await route.abort();
  };
  await page.route(url, lose, { times: 1 });
}

/** Lets the server send one more value of the configuration. */
export async function withSetting(page: Page, parameterName: string, value: unknown): Promise<void> {
  await page.route(/users\/parameters/, async (route) => {
    const others: { parameterName: string }[] = await (await route.fetch()).json();
    const own = { parameterName, parameterValue: JSON.stringify(value) };
    await route.fulfill({ json: [...others.filter((one) => one.parameterName !== parameterName), own] });
  });
}

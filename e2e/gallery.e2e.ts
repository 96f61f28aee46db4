import { availableParallelism } from 'node:os';
import type { Page } from '@playwright/test';
import { createApp } from '../server/app';
import { expect, prepare, test } from './test';

/** Beginnings of the entries to open, such as "map/" or "auth/login"; all when there are none. */
const wanted = process.env.GALLERY_ENTRIES?.split(' ').filter(Boolean) ?? [];
const shares = wanted.length ? 2 : availableParallelism();

test.use({ screenshot: 'off', serviceWorkers: 'block', geolocation: { longitude: 114.1117, latitude: 22.631 } });

for (let share = 0; share < shares; share++)
  test(`the gallery's pages open, ${share + 1} of ${shares}`, async ({ context }) => {
    test.setTimeout(20 * 60_000);
    // A site of its own tells what it has no answer for, whatever other tests have asked.
    const unanswered: string[] = [];
    const server = await createApp((line) => unanswered.push(line));
    const site = await server.listen({ port: 0 });

    // One tab for all: a new one would start a process and compile the app's scripts for every entry.
    const page = await context.newPage();
    const logged = await prepare(page);
    const failures: Record<string, string[]> = {};
    try {
      for (const name of (await entriesOf(page, site)).filter((_, index) => index % shares === share)) {
        const complaints = [...(await open(page, site, name)), ...logged.splice(0), ...unanswered.splice(0)];
        if (complaints.length) failures[name] = complaints;
      }
    } finally {
      server.server.closeAllConnections();
      await server.close();
    }
    expect(failures).toEqual({});
  });

async function entriesOf(page: Page, site: string): Promise<string[]> {
  await page.goto(`${site}/?gallery`);
  const links = page.locator('a[href^="?gallery="]');
  await links.first().waitFor();
  const names = await links.evaluateAll((all) => all.map((link) => link.getAttribute('href')!.split('=')[1]));

  const unknown = wanted.filter((start) => !names.some((name) => name.startsWith(start)));
  expect(unknown, 'The gallery that was built last has no such entry.').toEqual([]);
  return names.filter((name) => !wanted.length || wanted.some((start) => name.startsWith(start)));
}

/** Opens one entry on a phone that has kept nothing but the app's scripts, and returns what is wrong with it. */
async function open(page: Page, site: string, name: string): Promise<string[]> {
  await forgetEverything(page, site);
  const complaints: string[] = [];
  try {
    await page.goto(`${site}/?gallery=${name}`);
    const shown = page.locator('gallery-page.ion-page-hidden ~ .ion-page').last();
    await shown.waitFor({ state: 'attached' });
    await page.waitForLoadState('networkidle');
    // A map comes some time after its page.
    await expect.poll(() => shown.evaluate(isEmpty), 'It shows nothing.').toBe(false);
  } catch (error) {
    complaints.push(String(error));
  }
  await page.screenshot({ path: `test-results/gallery/${name}.png` });
  return complaints;
}

async function forgetEverything(page: Page, site: string): Promise<void> {
  // A file of the same site keeps the tab in its process, and has no script that could write again.
  await page.goto(`${site}/settings.json`);
  await page.evaluate(() => sessionStorage.clear());
  const tools = await page.context().newCDPSession(page);
  await tools.send('Storage.clearDataForOrigin', { origin: site, storageTypes: 'all' });
  await tools.detach();
}

/** A title alone is not enough. */
function isEmpty(page: HTMLElement | SVGElement): boolean {
  const shown = 'img, canvas, video, iframe, input, textarea, ion-icon';
  const contents = [...page.querySelectorAll<HTMLElement>('ion-content')];
  return (contents.length ? contents : [page as HTMLElement]).every(
    (content) => !content.innerText.trim() && !content.querySelector(shown),
  );
}

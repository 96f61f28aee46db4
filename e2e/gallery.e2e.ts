import { existsSync, readdirSync } from 'node:fs';
import type { Browser } from '@playwright/test';
import { expect, prepare, test } from './test';

const folders = readdirSync('src').filter((folder) => existsSync(`src/${folder}/${folder}.gallery.ts`));

test.use({ screenshot: 'off' });

for (const folder of folders)
  test(`the pages of ${folder} open`, async ({ browser, page }) => {
    test.setTimeout(10 * 60_000);
    await page.goto('/?gallery');
    const links = page.locator(`a[href^="?gallery=${folder}/"]`);
    await links.first().waitFor();

    const failures: Record<string, string[]> = {};
    for (const address of await links.evaluateAll((all) => all.map((link) => link.getAttribute('href')!))) {
      const complaints = await open(browser, address);
      if (complaints.length) failures[address] = complaints;
    }
    expect(failures).toEqual({});
  });

/** Opens one entry on a fresh phone, and returns what is wrong with it. */
async function open(browser: Browser, address: string): Promise<string[]> {
  const geolocation = { longitude: 114.1117, latitude: 22.631 };
  const context = await browser.newContext({ geolocation, permissions: ['geolocation'] });
  const page = await context.newPage();
  const complaints = await prepare(page);
  try {
    await page.goto(address);
    const shown = page.locator('gallery-page.ion-page-hidden ~ .ion-page');
    await shown.waitFor({ state: 'attached', timeout: 15_000 });
    await page.waitForLoadState('networkidle');
    // A map comes some time after its page.
    await expect.poll(() => shown.evaluate(isEmpty), 'It shows nothing.').toBe(false);
  } catch (error) {
    complaints.push(String(error));
  }
  await page.screenshot({ path: `test-results/gallery/${address.split('=')[1]}.png` });
  await context.close();
  return complaints;
}

/** A title alone is not enough. */
function isEmpty(page: HTMLElement | SVGElement): boolean {
  const shown = 'img, canvas, video, iframe, input, textarea, ion-icon';
  const contents = [...page.querySelectorAll<HTMLElement>('ion-content')];
  return (contents.length ? contents : [page as HTMLElement]).every(
    (content) => !content.innerText.trim() && !content.querySelector(shown),
  );
}

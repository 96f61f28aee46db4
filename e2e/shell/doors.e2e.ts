/*
 * Opens the tiles and reports of two sites one after another and expects content behind each.
 * Every test gets a server of its own through the `baseURL` fixture, which gathers the lines that
 * the server reports and fails the test at the end if there are any. The helpers first bring the
 * page to the right site, then `openEach` goes through the doors that match a selector.
 */
import type { Page } from '@playwright/test';
import { createApp } from '../../server/app';
import { expect, openAs, test as shared } from '../test';

/** A site that was just started, and has an answer to everything that it is asked. */
const test = shared.extend({
  // eslint-disable-next-line no-empty-pattern
  baseURL: async ({}, use) => {
    const unanswered: string[] = [];
    const server = await createApp((line) => unanswered.push(line));
    await use(await server.listen({ port: 0 }));
    server.server.closeAllConnections();
    await server.close();
    expect(unanswered).toEqual([]);
  },
});

async function openSecondSite(page: Page): Promise<void> {
  await openAs(page, 'jianshe');
  await page.getByLabel('切换工程').tap();
  await page.getByRole('button', { name: '青溪区建设工程' }).tap();
  // `allInnerTexts` in `openEach` does not wait, so the site's tiles have to be there beforehand.
  await page.getByRole('button', { name: '巡检关闭' }).waitFor();
}

/** Behind each door something is shown, and the arrow leads back. */
async function openEach(page: Page, selector: string): Promise<void> {
  const shown = (what: string) => page.locator(what).filter({ visible: true });
  // A tile with a picture is a link, which opens in another window.
  const doors = page.locator(selector).filter({ hasNot: page.locator('img') });
  await expect(doors.first()).toBeVisible();
  // The texts are read once, before the first door opens; the door itself is found again by name
  // in each round.
  for (const text of await doors.allInnerTexts()) {
    // Further lines, such as a number below the name, are left out: "A\n3" gives "A".
    const [name] = text.split('\n');
    const door = doors.filter({ has: page.getByText(name, { exact: true }) });
    await door.tap();
    await expect(door).toBeHidden();
    // The spinner has to go first, since an empty state may appear only after loading.
    await expect(shown('ion-spinner'), name).toHaveCount(0);
    expect(await shown('empty-state').allInnerTexts(), name).toEqual([]);
    await page.getByRole('button', { name: '返回' }).last().tap();
    await expect(door).toBeVisible();
  }
}

test.slow();

test('no tile of the first site is empty', async ({ page }) => {
  await openAs(page, 'shigong');
  await page.getByRole('button', { name: '检查任务' }).waitFor();
  await openEach(page, 'workbench-page .tiles button');
});

test('no tile of the second site is empty', async ({ page }) => {
  await openSecondSite(page);
  await openEach(page, 'workbench-page .tiles button');
});

test('no report of the second site is empty', async ({ page }) => {
  await openSecondSite(page);
  await page.getByRole('tab', { name: '报表' }).tap();
  await openEach(page, 'report-center .row');
});

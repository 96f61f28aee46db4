/*
 * Drives a stack of pages, windows and questions in a browser, opening them by their visible text
 * and closing them by button, by back event or by themselves. The measure is mostly the number of
 * navigation-page elements: the first page counts too, so 1 means that nothing lies on top of it.
 * Each test loads the address anew and builds its own stack.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../test';

const ADDRESS = '/?gallery=gallery/navigation';
const pages = (page: Page) => page.locator('navigation-page');
const titles = (page: Page) => page.locator('navigation-page:not(.ion-page-hidden) ion-title');
/**
 * Raises on the document the event that a native shell sends for the hardware key, so no phone is
 * needed.
 */
const pressBack = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('backbutton')));

/**
 * Covered pages stay in the DOM with the same texts, so last() picks the one that was added latest
 * and lies on top.
 */
const tap = (page: Page, way: string) => page.getByText(way, { exact: true }).last().click();
const tapTwice = (page: Page, way: string) => page.getByText(way, { exact: true }).last().dblclick();

test('a doubled tap opens one page, window or question; the back button closes one at a time', async ({ page }) => {
  // While a page glides in, it takes no taps: without that, the second half of one may reach the new page's own button.
  await page.addInitScript(() => sessionStorage.removeItem('ionic-persist-config'));
  await page.goto(ADDRESS);
  await tapTwice(page, '下一页');
  await expect(pages(page)).toHaveCount(2);
  await tapTwice(page, '新窗口');
  await expect(titles(page).last()).toHaveText('窗口');
  await tapTwice(page, '下一页');
  // First page, next page, window, and the next page inside the window make 4.
  await expect(pages(page)).toHaveCount(4);
  await tapTwice(page, '提问');
  await expect(page.getByText('继续吗？')).toHaveCount(1);

  await pressBack(page);
  await expect(page.getByText('继续吗？')).toHaveCount(0);
  // The 4 pages go to 3, 2 and 1. The count before each press shows that the former press has
  // closed exactly one thing; in the first round it is still 4, because that press took the
  // question alone.
  for (const left of [3, 2, 1]) {
    await expect(pages(page)).toHaveCount(left + 1);
    await pressBack(page);
    await expect(pages(page)).toHaveCount(left);
  }
});

test('a page that closes before it has arrived still answers', async ({ page }) => {
  await page.goto(ADDRESS);
  for (const way of ['自己关闭的页', '自己关闭的窗口', '自己关闭的页']) {
    await tap(page, way);
    await expect(page.getByText('回答：完成')).toBeVisible();
    await expect(pages(page)).toHaveCount(1);
  }
});

test('a page that cannot be built leaves nothing behind: the next one is drawn and closes', async ({
  page,
  complaints,
}) => {
  await page.goto(ADDRESS);
  for (const way of ['出错的页', '出错的窗口']) {
    await tap(page, way);
    await expect(page.getByText('页面打开失败，请重试').last()).toBeVisible();
    await expect(pages(page)).toHaveCount(1);
    // splice(0) returns the collected complaints and empties the list in place, so the second
    // round is compared with its own complaint alone.
    expect(complaints.splice(0)).toEqual([expect.stringContaining('不能打开')]);
    await tap(page, '下一页');
    await tap(page, '提问');
    await page.getByText('确定', { exact: true }).click();
    await expect(page.getByText('回答：是')).toBeVisible();
    await page.getByRole('button', { name: '返回' }).last().click();
    await expect(pages(page)).toHaveCount(1);
  }
});

test('the desktop comes whatever is open', async ({ page }) => {
  await page.goto(ADDRESS);
  await tap(page, '新窗口');
  await tap(page, '提问');
  await page.getByText('确定', { exact: true }).click();
  await tap(page, '回到桌面');
  await expect(page.getByRole('tab', { name: '设置' })).toHaveAttribute('aria-selected', 'true');
  await expect(pages(page)).toHaveCount(0);
});

test('when the session runs out, the login lies above the busy indicator that waits for it', async ({
  page,
  complaints,
}) => {
  await page.goto(ADDRESS);
  await tap(page, '新窗口');
  let refuse!: () => void;
  // A promise runs its executor at once, so refuse is set before the route or the test can use it.
  const seen = new Promise<void>((resolve) => (refuse = resolve));
  // The answer is held back until the busy indicator has been seen; an immediate 401 could arrive
  // before it is drawn.
  await page.route(/\/message/i, (route) => seen.then(() => route.fulfill({ status: 401, body: '{}' })));
  await tap(page, '请求');
  await expect(page.locator('ion-loading')).toBeVisible();
  refuse();
  await page.getByLabel('用户名').fill('jianli');
  await page.getByLabel('密码', { exact: true }).fill('Gongdi2026');
  // The route would go on answering 401 after the login, so it has to be gone before the login is
  // sent.
  await page.unrouteAll();
  await page.getByText('登录', { exact: true }).click();
  await expect(page.getByRole('tab', { name: '工作' })).toBeVisible();
  await expect(page.locator('ion-loading, ion-modal')).toHaveCount(0);
  complaints.length = 0; // the browser reports the refusal itself
});

test('who signs out leaves nothing open', async ({ page }) => {
  await page.goto(ADDRESS);
  await tap(page, '新窗口');
  await tap(page, '退出登录');
  await expect(page.getByLabel('用户名')).toBeVisible();
  await expect(pages(page)).toHaveCount(0);
});

/*
 * Plays the closing of problems through with two users on one site: the first answers a problem
 * from downloaded data alone and uploads it, the second, in a browser context of its own, returns
 * it and accepts another. What the second user meets depends on the first upload, so the order of
 * the two halves is fixed. The helpers build on each other too: opening a room needs a downloaded
 * building, and answering needs an open room. Two short tests load gallery pages instead and check
 * which problem becomes the current one.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import { tapUntil } from '../steps/screen';
import { expect, openAs, prepare } from '../test';

/**
 * The name matches as a substring, so 待整改 finds a tab that reads 待整改 5; of several matches the
 * last in the document counts.
 */
const tab = (page: Page, name: string) => page.getByRole('tab', { name }).last();
const row = (page: Page, text: string) => page.locator('problem-cks article', { hasText: text });
const agree = (page: Page, text: string) => page.getByRole('alertdialog').getByText(text, { exact: true }).click();

async function download(page: Page, userName: string): Promise<void> {
  await openAs(page, userName);
  await page.getByText('问题关闭').click();
  await page.getByText('临江花园').click();
  await page.getByText('下载', { exact: true }).first().click();
  await page.getByText('已下载', { exact: true }).waitFor();
  await page.getByText('一期', { exact: true }).click();
  await page.locator('problemproject-component [titleChoice]').click();
  await page.locator('ion-popover').getByText('一期-2#楼').click();
}

async function openRoom(page: Page, state: string): Promise<void> {
  await tab(page, state).click();
  await page.getByRole('button', { name: /^101/ }).click();
}

async function answer(page: Page, problem: string, action: string): Promise<void> {
  await row(page, problem).getByText('详情').click();
  const modal = page.locator('ion-modal');
  await modal.getByRole('button', { name: action, exact: true }).click();
  await modal.getByText('撤销操作').waitFor();
  await modal.getByRole('button', { name: '返回' }).click();
}

/**
 * Expects 一期-2#楼 to be still chosen after the upload without choosing it again, so download must
 * have picked that building before.
 */
async function uploadAndReturn(page: Page): Promise<void> {
  await page.locator('problem-view').getByRole('button', { name: '上传' }).click();
  await agree(page, '上传');
  await page.getByText('上传完成').waitFor();
  await page.getByText('问题关闭').click();
  await page.getByText('一期', { exact: true }).first().click();
  await expect(page.locator('problemproject-component [titleChoice]')).toContainText('一期-2#楼');
}

test('a problem is put right without a server, accepted with its neighbours, and leaves the lists', async ({
  page,
  browser,
  baseURL,
}) => {
  await download(page, 'shigong');
  // From here until the unroute, a request under /api/ throws with its address, so room, photo and
  // answer have to come from the download.
  await page.route('**/api/**', (route) => {
    throw new Error(`asked for ${route.request().url()}`);
  });
  await openRoom(page, '待整改');
  await expect(row(page, '灰缝不饱满').locator('.tile .img-loaded')).toBeVisible();
  await row(page, '灰缝不饱满').getByText('整改照片').click();
  await page.locator('ion-action-sheet').getByText('拍照').click();
  await page.getByText('示例照片').click();
  await expect(row(page, '灰缝不饱满').locator('.foot .count')).toHaveText('1');
  await answer(page, '灰缝不饱满', '整改完成');
  await expect(tab(page, '待验证')).toContainText('4');
  await page.unroute('**/api/**');
  await uploadAndReturn(page);
  await expect(tab(page, '待验证')).toContainText('4');

  const verifier = await (await browser.newContext({ baseURL })).newPage();
  const complaints = await prepare(verifier);
  await download(verifier, 'jianli');
  await openRoom(verifier, '待验证');
  await answer(verifier, '灰缝不饱满', '退回整改');
  await answer(verifier, '露筋', '确认整改完成');
  await agree(verifier, '一并确认');
  await expect(tab(verifier, '已关闭')).toContainText('2');
  await uploadAndReturn(verifier);
  // The 1 fits four waiting problems less one returned and two closed. Whole texts are compared
  // here, so 15 would not pass for 5, and the closed ones have left the list once uploaded.
  for (const [state, count] of Object.entries({ 待整改: 5, 待验证: 1, 已关闭: 0 }))
    await expect(tab(verifier, state)).toHaveText(`${state} ${count}`);
  expect(complaints).toEqual([]);
  await verifier.context().close();
});

test('a message opens its problem in whichever building it lies', async ({ page }) => {
  await page.goto('/?gallery=problem/stage-from-message');
  await expect(page.locator('problem-cks .current')).toContainText('预留洞口未覆盖');
  await expect(page.locator('problem-pin .current')).toBeVisible();
});

test('a measuring point with several targets asks which one is meant', async ({ page }) => {
  await page.goto('/?gallery=problem/stage-view-measured');
  await tapUntil(page.locator('problem-pin'), page.getByText('请选择指标(共5项，可滑动列表选择)'));
  await page.locator('ion-action-sheet').getByText('楼板厚度偏差').click();
  await expect(page.locator('problem-cks .current')).toContainText('楼板厚度偏差');
});

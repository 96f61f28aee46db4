/*
 * Follows one offline package through download, work without network, a cancelled sign-out, a
 * failed and a repeated upload, and deletion. The steps build on each other: the records made
 * offline are the ones that later parts count in the lists, send and look up through the server's
 * API, so their order can not be changed freely.
 */
import type { Page } from '@playwright/test';
import { people, tokenOf } from '../../server/site/base/people';
import { recordProblem, stashedProblems, stashProblem, waitingProblems } from '../steps/record-problem';
import { test } from '../own-site';
import { expect, keepAppFiles } from '../test';

/**
 * Drags from 250 px right of the text's left edge back to that edge, 10 px below its top. The five
 * steps send moves in between, as a finger would. The text must be visible, since boundingBox
 * gives null otherwise.
 */
async function swipe(page: Page, text: string): Promise<void> {
  const { x, y } = (await page.getByText(text, { exact: true }).boundingBox())!;
  await page.mouse.move(x + 250, y + 10);
  await page.mouse.down();
  await page.mouse.move(x, y + 10, { steps: 5 });
  await page.mouse.up();
}

test('a package comes down, works without network, survives a restart, goes up once and is deleted', async ({
  page,
  context,
  request,
  complaints,
}) => {
  const waiting = waitingProblems(page);
  const stashed = stashedProblems(page);
  // An image that has not loaded has a naturalWidth of 0, so a larger value proves that the photo
  // itself can be read.
  const width = () => stashed.locator('img').evaluate((photo: HTMLImageElement) => photo.naturalWidth);

  await keepAppFiles(page);
  await page.goto('/?gallery=problem/region-package-list');

  await page.getByText('临江花园').click();
  // Holds each API request for 30 ms, so that the download lasts long enough for a percentage to
  // be seen.
  await page.route('**/api/v2/**', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 30));
    await route.continue();
  });
  await page.getByText('下载', { exact: true }).first().click();
  // Takes 1 to 99 percent: "7%" and "42%" match, "0%" and "100%" do not, so this is a download
  // under way.
  await expect(page.getByText(/^\s*[1-9]\d?%/)).toBeVisible();
  await expect(page.getByText('已下载', { exact: true })).toBeVisible();
  await page.unroute('**/api/v2/**');

  await context.setOffline(true);
  await page.getByText('一期', { exact: true }).click();
  await expect(page.getByText('当前无待上传记录')).toBeVisible();
  await recordProblem(page);
  await stashProblem(page);
  await expect(waiting).toBeVisible();
  await expect(stashed).toBeVisible();
  complaints.length = 0; // the browser reports what it cannot reach

  await context.setOffline(false);
  await page.goto('/?gallery=desktop/settings');
  await page.getByText('退出登录', { exact: true }).click();
  await page.locator('ion-action-sheet').getByText('退出登录', { exact: true }).click();
  await expect(page.getByRole('heading', { name: '有未上传的数据' })).toBeVisible();
  await page.getByRole('button', { name: '取消' }).click();

  // The new address loads the app afresh, so both records have to come from storage and not from
  // memory.
  await page.goto('/?gallery=problem/region-package-list');
  await page.getByText('一期', { exact: true }).click();
  await expect(waiting).toHaveCount(1);
  await expect(stashed).toHaveCount(1);

  const upload = async () => {
    await page.getByRole('button', { name: '上传' }).last().click();
    await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();
  };
  // Refuses the files before they reach the server; the record has to stay in the waiting list for
  // another attempt.
  await page.route(/\/api\/v2\/files/, (route) => route.fulfill({ status: 413, body: '{"msg":"文件过大"}' }));
  await upload();
  await expect(page.getByText('上传失败')).toBeVisible();
  await expect(waiting).toHaveCount(1);
  complaints.length = 0;

  await page.unroute(/\/api\/v2\/files/);
  await upload();
  await expect(page.getByText('上传完成')).toBeVisible();
  await expect(waiting).toHaveCount(0);
  await expect.poll(width).toBeGreaterThan(0);
  const [user] = people().all(({ userName }) => userName === 'shigong');
  const arrived = async (path: string) =>
    (await request.get(path, { headers: { authorization: `Bearer ${tokenOf(user)}` } })).json();
  // One file and one batch of this name: the failed attempt before must not leave a second copy.
  expect(await arrived('/api/v2/files?group=biz256_v2_&startWith=true')).toHaveLength(1);
  const batches: { name: string }[] = await arrived('/api/v2/enterprise/STUVK/batch/acceptanceBatchsQuery?type=256');
  expect(batches.filter(({ name }) => name === '1#楼2层')).toHaveLength(1);

  await page.getByLabel('返回').last().click();
  await expect(page.getByText('已下载', { exact: true })).toBeVisible();
  await swipe(page, '一期');
  await page.getByText('删除', { exact: true }).click();
  await page.getByRole('alertdialog').getByText('删除', { exact: true }).click();
  await expect(page.getByText('已下载', { exact: true })).toHaveCount(0);
});

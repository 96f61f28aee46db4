/*
 * Drives the morning talk records on a phone-sized screen, from the form through the waiting
 * records to the report. The long test saves and changes a record offline, then holds back the
 * upload of its clip to see what the list allows meanwhile. The short one goes straight to gallery
 * pages and deletes a waiting record there.
 */
import type { Page } from '@playwright/test';
import { shown, tap } from '../steps/record-problem';
import { downloadFirst, shot } from '../steps/screen';
import { expect, keepAppFiles, openAs, test } from '../test';

test.use({ viewport: { width: 360, height: 640 } });

/**
 * Needs the form open and still without a clip, since it ends by waiting for exactly one
 * thumbnail.
 */
async function recordClip(page: Page): Promise<void> {
  await tap(page, '拍照', '视频(请竖屏拍摄)');
  await page.locator('recorder-page ion-button:not(.button-disabled)', { hasText: '开始' }).click();
  // 完成 is pressed only once the clock shows 1 to 4 seconds, so the clip is never ended at "0 秒". A
  // late "10 秒" wouldn't match, as a space has to follow the first digit.
  await expect(page.locator('recorder-page time')).toHaveText(/^[1-4] 秒/);
  await tap(page, '完成');
  await expect(page.locator('morning-conference-list photo-thumb')).toHaveCount(1);
}

test('a talk is recorded with its place and clip, changed offline, uploaded and read in the report', async ({
  page,
  context,
  complaints,
}) => {
  await keepAppFiles(page);
  await openAs(page, 'shigong');
  await tap(page, '班前教育', '临江花园');
  await downloadFirst(page);
  await tap(page, '一期');
  const form = page.locator('morning-conference-list');

  await page.getByLabel('新增记录').click();
  await recordClip(page);
  await form.getByLabel('返回').click();
  await tap(page, '放弃');
  await expect(form).toHaveCount(0);

  await page.getByLabel('新增记录').click();
  // The form fills in the place itself, so the test waits for it before cutting the network.
  await expect(page.getByLabel('教育地点')).toHaveValue(/附近$/);
  await context.setOffline(true);
  const typed = { 教育主题: '雨季防滑', 主讲人: '陈志强', 班组: '木工班', 一般劳务人员数: '12', 特种人员人数: '0' };
  for (const [label, text] of Object.entries(typed)) await form.getByLabel(label).fill(text);
  await tap(page, '保存');
  await expect(page.getByText('未上传小视频')).toBeVisible();
  await recordClip(page);
  await shot(page, 'form');
  await tap(page, '保存');
  await expect(form).toHaveCount(0);
  await shot(page, 'waiting');
  await tap(page, '主讲人：陈志强');
  await form.getByLabel('教育主题').fill('雨季防滑防触电');
  await tap(page, '保存');
  await expect(form).toHaveCount(0);

  await context.setOffline(false);
  await page.locator('morning-add-new').getByLabel('返回').click();
  let clips = 0;
  // Adds 1 for a POST to "/files?" and 0 for other requests. Listening starts before 上传 is
  // pressed, so the total of 1 below shows that a record saved twice sends its clip once.
  page.on('request', (request) => (clips += Number(request.method() === 'POST' && /\/files\?/.test(request.url()))));
  let goOn = () => {};
  // The promise runs its function at once, so goOn is already the resolver when the route is set
  // up. File requests then wait until goOn() is called, which keeps the transfer message on screen
  // long enough to check.
  const held = new Promise<void>((resolve) => (goOn = resolve));
  await page.route(/\/files\?/, async (route) => (await held, route.continue()));
  await page.getByRole('button', { name: '上传' }).click();
  await tap(page, '一期', '主讲人：陈志强');
  await expect(page.getByText('正在传输，请稍候')).toBeVisible();
  await expect(form).toHaveCount(0);
  goOn();
  await expect(page.getByText('上传完成')).toBeVisible();
  await expect(page.getByText('当前无待上传记录')).toBeVisible();
  expect(clips).toBe(1);
  expect(complaints.splice(0).filter((text) => !/ERR_INTERNET_DISCONNECTED|Failed to fetch/.test(text))).toEqual([]);

  await page.reload();
  await tap(page, '报表', '班前教育记录表');
  await expect(shown(page, '雨季防滑防触电')).toBeVisible();
  await shot(page, 'report');
  await page.locator('tr', { hasText: '雨季防滑防触电' }).getByText('临江花园一期').click();
  await expect(page.locator('meeting-detail photo-thumb')).toHaveCount(1);
  await shot(page, 'detail');
  await tap(page, '查看位置');
  await expect(page.locator('nearest-location')).toBeVisible();
});

test('a talk that is deleted takes its photo along', async ({ page }) => {
  await page.goto('/?gallery=safety/education-waiting');
  await shown(page, '主讲人：孙立平').click();
  await tap(page, '删 除', '是');
  await expect(page.getByText('当前无待上传记录')).toBeVisible();
  await expect(page.locator('morning-conference-list')).toHaveCount(0);
  await page.goto('/?gallery=safety/education-projects');
  // This wait comes first because a count of 0 would also hold on a page that has not been drawn
  // yet.
  await expect(page.getByText('已下载', { exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: '上传' })).toHaveCount(0);
});

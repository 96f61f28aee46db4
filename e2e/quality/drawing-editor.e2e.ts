/*
 * Drives the drawing editor of the measuring module through gallery pages, each of which opens it
 * in a particular setup. Most tests choose a kind of point, tap the drawing, type values on the
 * app's own keyboard and then read the verdict from the accessible name of the marker's image.
 * Opening the same entry a second time loads the page afresh, which is how the tests show that
 * points, drafts and the finished state are stored and not just held in memory.
 */
import type { Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { hold, middleOf } from '../hold';
import { settled, tapUntil } from '../steps/screen';
import { expect, test } from '../test';

/**
 * The match has to be exact, since 合格 is also part of 不合格.
 */
const faces = (page: Page, verdict: string) => page.getByRole('img', { name: verdict, exact: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const points = (page: Page) => page.locator('.qv-marker');

async function open(page: Page, entry: string): Promise<void> {
  await page.goto(`/?gallery=measure/${entry}`);
  await settled(page);
}

/**
 * Works only where the tap opens the keyboard. Waiting until 90% of it is in view keeps the keys
 * that follow from being tapped while it is still moving in.
 */
async function place(page: Page, x: number, y: number): Promise<void> {
  await page.touchscreen.tap(x, y);
  await expect(page.locator('keyboard')).toBeInViewport({ ratio: 0.9 });
}

/** Types each value and confirms it. */
async function enter(page: Page, ...values: string[]): Promise<void> {
  // A value is split into single keys, with 确定 after each value: '100', '118' becomes 1, 0, 0, 确定,
  // 1, 1, 8, 确定.
  for (const value of values)
    for (const key of [...value, '确定']) await page.locator('keyboard').getByText(key, { exact: true }).tap();
}

test('points take the colour of their values, and are found where they were left after the app has died', async ({
  page,
}) => {
  await open(page, 'editor-values');
  await button(page, '测量点').tap();
  // Four points are placed with different values, so that all three verdicts occur and one passing
  // point can be deleted while another stays as a reference.
  await place(page, 80, 330);
  await enter(page, '3', '8');
  await place(page, 190, 330);
  await enter(page, '3', '9');
  await place(page, 300, 330);
  await enter(page, '2', '2');
  await place(page, 190, 580);
  await enter(page, '13');
  await expect(faces(page, '爆点')).toBeInViewport();
  await enter(page, '1');

  // Removes one of the passing points, which leaves one point for each verdict. The lookups by
  // verdict further down depend on that.
  await hold(page, faces(page, '合格').last(), 600);
  await button(page, '删除').first().waitFor();
  await page.locator('pin-actions').getByText('删除').tap();
  await expect(points(page)).toHaveCount(3);

  await hold(page, faces(page, '不合格'), 600);
  await button(page, '移动').tap();
  await page.locator('.velmor-marker-draggable').waitFor();
  await hold(page, faces(page, '不合格'), 0, 60);
  // Measures how far the failing point lies below the passing one. The distance between the two
  // does not depend on where the drawing itself sits on the screen, so it can be compared across a
  // restart.
  const below = async () => (await middleOf(faces(page, '不合格'))).y - (await middleOf(faces(page, '合格'))).y;
  // The position is read only after the marker has stopped being draggable, when the move is
  // finished.
  await expect(page.locator('.velmor-marker-draggable')).toHaveCount(0);
  const moved = await below();
  expect(moved).toBeGreaterThan(30);

  await open(page, 'editor-values');
  await expect(points(page)).toHaveCount(3);
  // Less than two pixels of difference are allowed for rounding and layout.
  expect(Math.abs((await below()) - moved)).toBeLessThan(2);
  await faces(page, '爆点').tap();
  await expect(page.locator('measure-batchs-input')).toContainText('13');
});

test('twenty points in rooms beside each other are twenty points', async ({ page }) => {
  await open(page, 'editor-values');
  await button(page, '测量点').tap();
  for (let index = 0; index < 20; index++) {
    // Five columns and four rows, 24 pixels apart. Index 7 gives x = 100 + 2 × 24 = 148 and y =
    // 250 + 1 × 24 = 274. A tap that opened a neighbour instead of placing a point would make the
    // final count fall short of 20.
    await place(page, 100 + (index % 5) * 24, 250 + Math.floor(index / 5) * 24);
    await enter(page, '3', '4');
  }
  await expect(points(page)).toHaveCount(20);
  // A touch on its circle still opens a point.
  await points(page).first().tap();
  await expect(page.locator('measure-batchs-input')).toContainText('3');
  await expect(points(page)).toHaveCount(20);
});

test('an incomplete point is discarded only when the user says so', async ({ page }) => {
  await open(page, 'editor-points');
  await button(page, '测量点').tap();
  await place(page, 190, 500);
  const cells = page.locator('value-picker .slots button');
  await expect(cells.first()).toBeVisible();
  // Fills two of the five cells, so the tap elsewhere on the drawing meets an incomplete point and
  // raises the question.
  await enter(page, '100', '118');
  await page.touchscreen.tap(30, 150);
  await button(page, '继续录入').tap();
  await expect(cells).toHaveText(['100', '118', '', '', '']);
  // The alert has to be gone before the next keys, or it would still cover the keyboard.
  await expect(page.locator('ion-alert')).toHaveCount(0);
  // The remaining three values make five, which completes the point: it gets its verdict and the
  // cells close without a further tap.
  await enter(page, '101', '102', '103');
  await expect(faces(page, '不合格')).toBeVisible();
  await expect(cells.first()).toBeHidden();

  await place(page, 100, 330);
  await expect(cells.first()).toBeVisible();
  await enter(page, '7');
  // Holding another point is the second way to leave an incomplete one. It brings a message and
  // keeps the 7 that was typed.
  await hold(page, points(page).filter({ has: faces(page, '不合格') }), 700);
  await expect(page.getByText('当前录入点数据录入不完整')).toBeVisible();
  await expect(cells).toHaveText(['7', '', '', '', '']);
  await button(page, '测量点').tap();
  await page.touchscreen.tap(30, 500);
  await button(page, '丢弃').tap();
  // Discarding takes away the incomplete point alone; the one with five values stays.
  await expect(points(page)).toHaveCount(1);
});

test('a preset point brings its design value, lets the others pass, and can neither move nor go', async ({ page }) => {
  await open(page, 'editor-presets');
  await expect(page.locator('.marker-rate')).toHaveText('85%(0/1)');
  await faces(page, '未测').first().tap();
  await expect(page.locator('value-picker .design')).toContainText('2850');
  // Only one point was tapped, yet the values end up as two verdicts on two points. Entry
  // therefore has to go on to another point by itself.
  await enter(page, '2850', '2890');
  await enter(page, '2851');
  await expect(faces(page, '爆点')).toBeVisible();
  await expect(faces(page, '合格')).toBeVisible();

  await hold(page, faces(page, '爆点'), 600);
  await button(page, '移动').tap();
  await expect(page.getByText('非新录入位置，不能修改')).toBeVisible();
  // On a preset point, deleting clears the values and leaves the point: it turns back to 未测 and
  // the count is still 2.
  await page.locator('pin-actions').getByText('删除').tap();
  await expect(faces(page, '未测')).toBeVisible();
  await expect(points(page)).toHaveCount(2);
});

test('each point is judged by the secondary chosen at it, and "测量完成" outlasts the page', async ({ page }) => {
  await open(page, 'editor-secondaries');
  await button(page, '测量点').tap();
  await place(page, 100, 400);
  await enter(page, '2', '2');
  await place(page, 280, 400);
  // The first point was judged by the secondary that was already set. This one gets another
  // secondary and three values before anything is typed.
  await button(page, '选择测量项').tap();
  await button(page, '2、地砖').tap();
  await button(page, '3值').tap();
  await enter(page, '1', '1', '1');
  await button(page, '测量完成').tap();

  await open(page, 'editor-secondaries');
  // That this button is offered at all shows that the finished state was stored. Tapping it brings
  // 测量完成 back, and both verdicts have to survive that.
  await button(page, '取消测量完成').tap();
  await expect(button(page, '测量完成')).toBeVisible();
  await expect(faces(page, '爆点')).toHaveCount(1);
  await expect(faces(page, '合格')).toHaveCount(1);
});

test('a problem that is recorded at a photo point outlives an app that ends behind its camera, and has its log', async ({
  page,
}) => {
  const sheet = page.locator('ion-action-sheet');
  // Runs twice with the same tap. The first time it starts a new record, the second time it has to
  // lead back to the unfinished one.
  const begin = async () => {
    await open(page, 'editor-values');
    await button(page, '拍照点').tap();
    await page.touchscreen.tap(200, 400);
  };
  await begin();
  for (const choice of ['拍照', '示例照片']) await sheet.getByText(choice, { exact: true }).tap();
  await expect(page.locator('.img-loaded')).toHaveCount(1);
  await page.getByPlaceholder('请输入描述').fill('墙根露筋');
  // Leaves the sheet open at 打开相机 on purpose. The page load at the start of the next `begin` then
  // ends the app at exactly this moment.
  await page.locator('measure-point-record').getByText('拍照').tap();
  await sheet.getByText('拍照', { exact: true }).tap();
  await expect(sheet.getByText('打开相机')).toBeVisible();

  await begin();
  await expect(page.getByPlaceholder('请输入描述')).toHaveValue('墙根露筋');
  await expect(page.locator('.img-loaded')).toHaveCount(1);
  // The record comes back with its text and photo, but without the camera's sheet on top.
  await expect(sheet).toHaveCount(0);
  await page.locator('measure-point-record ion-footer').getByText('确定').tap();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await tapUntil(faces(page, '记录点：爆点'), page.getByText('检查日志'));
  await page.getByText('检查日志').tap();
  // Other text may stand between the creation entry and the remark, hence the open middle of the
  // pattern.
  await expect(page.locator('timeline-entry')).toContainText(/问题创建.*备注：墙根露筋/);
  await expect(page.locator('timeline-entry .img-loaded')).toHaveCount(1);
});

test('a point is found by its name, on a drawing with names and masks', async ({ page }) => {
  await open(page, 'editor-search');
  await expect(page.locator(mapParts.marker).getByText('东侧楼梯')).toBeVisible();
  await expect(page.locator('path[fill="#ff0000"]')).toBeVisible();
  await button(page, '搜索').tap();
  await page.locator('marker-list-popup').getByText('主卧').tap();
  // The design value shows that the entry tapped in the list has opened its own point.
  await expect(page.locator('value-picker .design')).toContainText('2900');
  await expect(page.locator('keyboard')).toHaveCount(1);
});

test('where only failures are marked, any tap places a point and a passing one is offered for discarding', async ({
  page,
}) => {
  await open(page, 'editor-marking');
  await place(page, 100, 400);
  // Giving up the entry before any value removes the point again.
  await button(page, '取消').tap();
  await expect(points(page)).toHaveCount(0);
  await place(page, 200, 400);
  // One value is enough here to give a verdict. As it passes, the app asks whether to drop the
  // point, and accepting leaves the drawing empty.
  await enter(page, '3');
  await expect(page.getByText('合格点不需要录入，是否丢弃？')).toBeVisible();
  await button(page, '丢弃').tap();
  await expect(points(page)).toHaveCount(0);
});

test('a pile is found by its number, and keeps the type that it was given', async ({ page }) => {
  await page.goto('/?gallery=measure/editor-piles');
  const piles = page.locator('measure-choose-list .chip');
  await piles.first().tap();
  await button(page, '管桩').tap();
  await expect(page.locator('page-header')).toContainText('管桩');
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);

  await button(page, '搜索').tap();
  // Taps 1 and then 2 without 确定, so the list has to narrow while typing.
  for (const key of '12') await page.locator('keyboard').getByText(key, { exact: true }).tap();
  // A list with one pattern also demands exactly one chip, which the tap on `piles` needs, since
  // it fails on several matches.
  await expect(piles).toHaveText([/12/]);
  await piles.tap();
  await button(page, '灌注桩').tap();
  await expect(page.locator('page-header')).toContainText(/12.* 灌注桩/);

  await button(page, '12').first().tap();
  await button(page, '清空').tap();
  // With the search cleared the first pile is opened again. It shows 管桩 without the type being
  // chosen a second time, although another pile was given 灌注桩 in between.
  await piles.first().tap();
  await expect(page.locator('page-header')).toContainText('管桩');
});

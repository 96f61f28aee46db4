/*
 * Taps charts at computed points, since a canvas has no elements to look for, and reads the
 * outcome from the elements around it.
 */
import { expect, test } from '../test';

test('a mosaic follows its box and tells which room was tapped', async ({ page }) => {
  await page.goto('/?gallery=widgets/charts');
  const canvas = page.locator('chart-view canvas').first();
  await canvas.waitFor();
  await page.setViewportSize({ width: 360, height: 640 });
  // Polled, because the canvas takes its new width some time after the window.
  await expect.poll(async () => (await canvas.boundingBox())!.width).toBe(360);

  const { y, height } = (await canvas.boundingBox())!;
  await page.touchscreen.tap(62, y + height - 50);
  const ownFloor = page.locator('room-chooser .line').nth(1).locator('button');
  // Four buttons in order: the floor, an empty one and two rooms, so the last is room 02.
  await expect(ownFloor).toHaveText(['1层', '', /01/, /02/]);
  await ownFloor.last().click();
  await expect(page.locator('ion-toast')).toContainText('钢筋绑扎');
});

test('a name in a tooltip does not become markup', async ({ page }) => {
  await page.goto('/?gallery=widgets/charts');
  await page.getByRole('tab', { name: '项目分布' }).click();
  const { y, width, height } = (await page.locator('chart-view canvas').first().boundingBox())!;
  await expect(async () => {
    // Repeated until the toast comes, since a tap before the chart is drawn finds nothing.
    await page.touchscreen.tap(width / 2 + 60, y + height / 2);
    await expect(page.locator('ion-toast')).toContainText('<b>华南公司</b>', { timeout: 1000 });
  }).toPass();
  await expect(page.locator('chart-view')).toContainText('<b>华南公司</b>');
  // The tags are shown as text above, and no element came of them.
  await expect(page.locator('chart-view b')).toHaveCount(0);
});

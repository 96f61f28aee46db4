/*
 * Follows batches that hang on marks in a basement drawing instead of on a floor. The contractor
 * places three marks, accepts a batch at each, moves one mark and uploads. The supervision then
 * finds the same marks and adds its own check at the third, and the developer, who comes last,
 * sees the combined state there. Each party can see only what was uploaded before it opened the
 * package, so the three visits have to stay in this order.
 */
import type { Page } from '@playwright/test';
import {
  answer,
  back,
  blocks,
  choose,
  openPackage,
  otherPhone,
  panel,
  photograph,
  row,
  upload,
} from '../steps/accept-batch';
import { tap } from '../steps/record-problem';
import { exactButton, settled, shot } from '../steps/screen';
import { hold } from '../hold';
import { expect, test } from '../test';

test.use({ viewport: { width: 360, height: 640 } });

/**
 * 地下室 stands here twice because two successive levels of the place carry the same name.
 */
const basement = ['主体结构', '钢筋工程', '钢筋安装', '二标段', '地下室', '地下室', '确认选择'];
const marks = (page: Page) => page.locator('measure-batchs-map .qv-marker');
/**
 * Exact, so that marks with the verdict 不合格 are not counted.
 */
const passed = (page: Page) => marks(page).filter({ has: page.getByRole('img', { name: '合格', exact: true }) });

/**
 * `dx` is counted in pixels from the middle of the drawing; negative values lie to the left.
 */
async function tapBeside(page: Page, dx: number): Promise<void> {
  const { x, y, width, height } = (await page.locator('measure-batchs-map .drawing').boundingBox())!;
  await page.touchscreen.tap(x + width / 2 + dx, y + height / 2);
}

async function accept(page: Page): Promise<void> {
  await photograph(page);
  await tap(page, '全部合格');
  // The closed panel and the settled drawing are awaited because the next step taps the drawing
  // again.
  await expect(panel(page)).toHaveCount(0);
  await settled(page);
}

test('each mark in a basement has its own batches, for every party', async ({ page, browser, complaints }) => {
  await openPackage(page, 'shigong');
  await choose(page, ...basement);
  await settled(page);
  await exactButton(page, '测量点').tap();
  for (const dx of [-90, 0, 90]) {
    await tapBeside(page, dx);
    await row(page, '保护层').getByText('保护层厚度偏差').click();
    await accept(page);
  }
  await expect(passed(page)).toHaveText(['1', '2', '3']);
  await shot(page, 'marks');

  // What is placed and given up goes, and a mark that is moved takes its batch along.
  await tapBeside(page, 45);
  // Leaves the fourth mark without an acceptance, so that only the three with batches remain.
  await back(page);
  await answer(page, '丢弃');
  await expect(marks(page)).toHaveCount(3);
  await settled(page);
  // A mark that has a batch refuses to be deleted, but the same mark can be moved.
  await hold(page, marks(page).nth(1), 600);
  await page.locator('pin-actions').getByText('删除').tap();
  await expect(page.getByText('该位置已有验收批，不能删除')).toBeVisible();
  await hold(page, marks(page).nth(1), 600);
  await exactButton(page, '移动').tap();
  await page.locator('.velmor-marker-draggable').waitFor();
  await hold(page, marks(page).nth(1), 0, 40);
  await expect(page.locator('.velmor-marker-draggable')).toHaveCount(0);
  await marks(page).nth(1).tap();
  // After the move the mark still opens batch 2, so the batch is tied to the mark and not to its
  // old position.
  await expect(blocks(page)).toHaveText([/第2批/]);
  await back(page);
  await upload(page);

  await otherPhone(browser, complaints, async (page) => {
    await openPackage(page, 'jianli');
    await choose(page, ...basement);
    await settled(page);
    await expect(passed(page)).toHaveText(['1', '2', '3']);
    await marks(page).nth(2).tap();
    // The `s` flag lets the pattern run across line breaks between the number and the label.
    await expect(blocks(page)).toHaveText([/第3批.*抽验/s]);
    await blocks(page).click();
    await accept(page);
    await upload(page);
  });

  await otherPhone(browser, complaints, async (page) => {
    await openPackage(page, 'jianshe');
    await choose(page, ...basement);
    await settled(page);
    await marks(page).nth(2).tap();
    await expect(blocks(page)).toHaveText([/第3批.*初验合格/s]);
    await shot(page, 'developer');
  });
});

/*
 * Enters a value and a photo into an acceptance, reloads the page in place of an ended app, and
 * looks for the batch among the stashed ones. The wait before the reload has to outlast the
 * interval at which the batch is put aside. The batch is then opened from the offline list and
 * discarded.
 */
import { test } from '../own-site';
import { blocks, choose, openPackage, panel, photograph, row, type } from '../steps/accept-batch';
import { tap } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { expect } from '../test';

/** Phones end the app when they need its memory, above all while the camera is open. */
test.use({ viewport: { width: 360, height: 640 } });

test('an acceptance that was cut off is found again among the stashed ones, and gone when it is discarded', async ({
  page,
}) => {
  const floor = ['主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '5层', '确认选择'];
  await openPackage(page, 'shigong');
  await choose(page, ...floor);
  await row(page, '保护层').locator('.values button').first().click();
  await type(page, '7');
  await photograph(page);
  // The batch is put aside every two seconds.
  await page.waitForTimeout(3000);
  await page.reload();

  await tap(page, '工序验收');
  await page.locator('package-screen .nav-tabs button').last().click();
  await page.locator('upload-package').getByText('一期').last().click();
  await expect(page.locator('offline-list')).toContainText('已暂存');
  await shot(page, 'stashed');
  await page.locator('offline-list .row').click();
  // One block, not two: the stash has not doubled the batch.
  await expect(blocks(page)).toHaveCount(1);
  await blocks(page).click();
  await expect(row(page, '保护层').locator('.values button').first()).toHaveText('7');
  await expect(panel(page).locator('.img-loaded')).toHaveCount(1);
  await shot(page, 'opened');
  // Discarding has to remove the batch from the place as well, which the last expectation shows.
  await tap(page, '取消', '丢弃');
  await expect(page.getByText('该部位暂无验收批')).toBeVisible();
});

/*
 * Opens the tables of the report centre and follows their rows to points on a drawing, to single
 * results or to the workbench. openCentre signs a user in and goes to the reports tab, and
 * expectPoints counts the markers on the result page. The tests use the filters both ways, to
 * narrow a table and to restore it. Closing steps go through buttons with the same label on pages
 * that lie over each other, so the order of the taps decides which page is left.
 */
import type { Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { countRows, exactButton, rowsOf, shot, tapButtons } from '../steps/screen';
import { expect, openAs, test } from '../test';

async function openCentre(page: Page, user: string): Promise<void> {
  await openAs(page, user);
  await page.getByRole('tab', { name: '报表' }).tap();
}

async function expectPoints(page: Page, count: number): Promise<void> {
  // Exactly this many markers are required, and the check waits until they have been drawn.
  await expect(page.locator(`report-result-check ${mapParts.marker}`)).toHaveCount(count);
}

test.use({ viewport: { width: 360, height: 760 } });

test('every entry of the centre opens a page over the tabs, and comes back', async ({ page }) => {
  // Triples the time limit, as this one test opens and closes a page for each entry.
  test.slow();
  await openCentre(page, 'admin');
  const entries = page.locator('report-center .row');
  // all() takes the entries that exist at that moment and does not wait. Without this line the
  // loop could run over an empty list and pass.
  await expect(entries.first()).toBeVisible();
  for (const entry of await entries.all()) {
    await entry.tap();
    await expect(entry).toBeHidden();
    // The loading sign must go first, since an error could still appear after it.
    await expect(page.getByRole('status').filter({ visible: true, hasText: '正在加载' })).toHaveCount(0);
    // The text of the entry serves as the message, so a failure says which report did not load.
    await expect(page.getByText('加载失败'), await entry.innerText()).toHaveCount(0);
    await tapButtons(page, '返回');
  }
});

test('the measurements are filtered, paged and followed to their points', async ({ page }) => {
  await openCentre(page, 'jianli');
  await tapButtons(page, '实测实量记录表', '筛选', '重置', '确定');
  const rows = rowsOf(page, 'reprot-page');
  await expect.poll(() => countRows(page, 'reprot-page')).toBe(100);
  await tapButtons(page, '下一页');
  await expect(page.locator('report-pager')).toContainText('第2页');
  // The first page held 100 rows, so a different count shows that the table has really changed and
  // not just the pager.
  await expect.poll(() => countRows(page, 'reprot-page')).not.toBe(100);
  await shot(page, 'second-page');

  await tapButtons(page, '清除筛选');
  await expect(page.locator('report-pager')).toContainText('共1页');
  await rows.filter({ hasText: '504' }).getByText('砌筑工程').tap();
  const targets = rowsOf(page, 'detail-page');
  await expect(targets).toHaveCount(12);
  await targets.filter({ hasText: '监理单位' }).getByText('墙面垂直度').tap();
  await expectPoints(page, 5);
  await shot(page, 'points');
});

test('a panel narrows the safety measurements until it is cleared', async ({ page }) => {
  await openCentre(page, 'jianshe');
  await tapButtons(page, '安全实测报表', '筛选');
  const panel = page.locator('sort-popover');
  for (const name of ['临江城建第一工程公司', '金桂路商业中心'])
    await panel.getByText(name, { exact: true }).last().tap();
  await shot(page, 'panel');
  await tapButtons(page, '确定');
  const rows = rowsOf(page, 'region-safety-report');
  // Six patterns demand exactly six rows, all of the chosen project.
  await expect(rows).toHaveText(Array(6).fill(/金桂路商业中心/));

  await rows.first().getByRole('button').tap();
  await tapButtons(page, '步距偏差');
  await expectPoints(page, 5);
  await tapButtons(page, '返回');
  // Waits until the points have closed, so that the next 返回 leaves the page beneath and not the
  // same one again.
  await expect(page.locator('report-result-check')).toHaveCount(0);
  await tapButtons(page, '返回', '清除筛选');
  await expect(rows.filter({ hasText: '望山雅苑' }).first()).toBeVisible();
  await tapButtons(page, '筛选');
  // Clearing must also reset the choices in the panel, not just bring the other rows back.
  await expect(panel.locator('select-item .selected')).toHaveCount(0);
});

test('the inspections of one party lead to the problem on its drawing', async ({ page }) => {
  await openCentre(page, 'shigong');
  await tapButtons(page, '日常巡检记录表', '筛选', '建设单位', '确定');
  const rows = rowsOf(page, 'routing-inspection-report');
  // This has to come before the next check, which an empty table would pass as well.
  await expect(rows.first()).toContainText('周晓梅');
  await expect(rows.filter({ hasNotText: '周晓梅' })).toHaveCount(0);
  await tapButtons(page, '临江花园一期2#楼1层102');
  await expectPoints(page, 1);
  await shot(page, 'problem');
});

test('the quality report opens the results of a row', async ({ page }) => {
  await openCentre(page, 'shigong');
  await tapButtons(page, '日常巡检质量报表');
  await rowsOf(page, 'quality-report').filter({ hasText: '2#楼1层102' }).getByText('防水').tap();
  await expectPoints(page, 1);
});

test('the summary counts the batches of a floor, shows them on the drawing, and leads to the workbench', async ({
  page,
}) => {
  await openCentre(page, 'jianshe');
  await tapButtons(page, '工序验收汇总表', '全部');
  // Both filters must match the same row, because a floor has rows for several processes and a
  // process occurs on several floors.
  const row = rowsOf(page, 'check-summary-report').filter({ hasText: '3#楼1层' }).filter({ hasText: '现浇结构' });
  // Of five batches the supervision has passed three, refused one and not seen the stairs.
  await expect(row).toHaveText(/现浇结构\s*5\s*60%/);
  await row.getByRole('button').tap();
  await expect(page.locator('acceptance-map .region')).toHaveText('临江花园一期3#楼1层');
  await tapButtons(page, /东段墙柱/);
  await expect(page.locator(`acceptance-map ${mapParts.drawing}`)).toBeVisible();
  await shot(page, 'batch');
  // The first tap leaves the batch on its drawing, the second the page of the floor.
  await tapButtons(page, '返回', '返回');
  await expect(page.locator('acceptance-map')).toHaveCount(0);
  await tapButtons(page, '回到工作台', '是');
  await expect(exactButton(page, '工序验收')).toBeVisible();
});

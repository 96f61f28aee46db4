/*
 * Walks through the material pages in a phone-sized window, once for the tests done before a
 * witness and once for deliveries that were already reviewed. The first test narrows a paged list
 * by filters, then follows a row down to its PDF report and shares it. The second reads a rejected
 * delivery with its photos and then looks a delivery up in a report through nested choosers. Both
 * count on fixed site data, as row counts and file names are compared exactly, and each step
 * starts from the page that the one before it left open.
 */
import type { Page } from '@playwright/test';
import { back, button, shot, tab } from '../steps/screen';
import { expect, openAs, test } from '../test';

/**
 * Needs an open PDF page. The wait for the first canvas keeps the shot from being taken before a
 * page of the report is drawn. The result is the file name that the browser is offered, not the
 * content.
 */
async function shared(page: Page): Promise<string> {
  await expect(page.frameLocator('pdf-print iframe').locator('canvas').first()).toBeVisible();
  await shot(page, 'witness-pdf');
  // Listening starts before the clicks and is awaited after them. Awaiting it here would block, as
  // the clicks below cause the download.
  const download = page.waitForEvent('download');
  await button(page, '分享与打印').click();
  await button(page, /^分享$/).click();
  return (await download).suggestedFilename();
}

test.use({ viewport: { width: 360, height: 760 } });

test('witness tests are paged and filtered, and their reports are opened and shared', async ({ page }) => {
  await openAs(page, 'jianli');
  await button(page, '材料检测').click();
  await button(page, '临江花园').click();
  await button(page, '一期').click();
  const rows = page.locator('witness-inspection tbody tr');
  await expect(rows).toHaveCount(20);
  await button(page, '下一页').click();
  // 20 rows on the first page and 6 on the second make 26 tests.
  await expect(rows).toHaveCount(6);

  await button(page, '筛选').click();
  await button(page, '不合格').click();
  await button(page, '确定').click();
  await expect(rows).toHaveCount(4);
  await button(page, '最近7天').click();
  await expect(page.getByText('当前无记录')).toBeVisible();
  await shot(page, 'witness-empty');
  await button(page, '筛选').click();
  await button(page, '未测').click();
  await button(page, '重置').click();
  await button(page, '确定').click();
  // Resetting drops 未测 but leaves 2 rows, not the full first page, which comes back with 清除 below.
  await expect(rows).toHaveCount(2);
  await button(page, '清除').click();
  await expect(rows).toHaveCount(20);

  await rows.getByRole('button', { name: '预拌混凝土' }).first().click();
  await expect(page.locator('supervise-witness-inspection-detail photo-thumb')).toHaveCount(2);
  await button(page, '查看').click();
  expect(await shared(page)).toBe('BG-CJ0025.pdf');
  // The pages are left in the reverse order of their opening, the PDF first and then the detail.
  await back(page, 'document-detail-pdf');
  await back(page, 'supervise-witness-inspection-detail');

  await tab(page, '混凝土试块').click();
  await button(page, '6层墙柱').click();
  await button(page, '查看报告').click();
  expect(await shared(page)).toBe('BG-HN0011.pdf');
});

test('a reviewed delivery is read with the photos of its handling, and found in the report', async ({ page }) => {
  await openAs(page, 'jianshe');
  await button(page, '材料验收').click();
  await tab(page, '审核记录').click();
  await expect(button(page, '电线')).toContainText('通过');
  await shot(page, 'reviewed');
  await page
    .getByRole('button', { name: /热轧带肋钢筋.*驳回/ })
    .last()
    .click();
  // A locator is looked up anew at each use, so this one still serves after the reload, for the
  // detail that is opened from the report.
  const lines = page.locator('material-acceptance-detail report-table');
  await expect(lines.getByRole('cell', { name: '热轧带肋钢筋' })).toHaveAttribute('rowspan', '3');
  // The last 退场 has no photos and gives a message, the first one has some and opens the viewer.
  await lines.getByRole('button', { name: '退场' }).last().click();
  await expect(page.getByText('未上传处理照片')).toBeVisible();
  await shot(page, 'results');
  await lines.getByRole('button', { name: '退场' }).first().click();
  await expect(page.locator('photo-viewer img').first()).toBeVisible();

  await page.reload();
  await tab(page, '报表').click();
  await button(page, '材料验收记录').click();
  const rows = page.locator('material-acceptance-record-report tbody tr');
  await button(page, '筛选').click();
  await button(page, '材料选择').click();
  await page.getByText('机电材料').click();
  await page.getByText('电线电缆').click();
  await page.getByText('铜芯聚氯乙烯绝缘电线').click();
  await shot(page, 'material-tree');
  // The chooser lies over the filter, which has a 确定 of its own, so the text is sought inside the
  // chooser.
  await page.locator('select-tree-modal').getByText('确定').click();
  await button(page, '项目选择').click();
  await page.locator('select-tree-modal').getByText('望山雅苑').click();
  await page.locator('select-tree-modal').getByText('确定').click();
  await button(page, '验收中').click();
  await shot(page, 'filter');
  await page.locator('filter-frame').getByText('确定').click();
  await expect(page.getByText('暂无数据')).toBeVisible();

  await button(page, '筛选').click();
  // The list must match in number and order, so the filter has kept exactly these three choices
  // although they found nothing.
  await expect(page.locator('filter-frame .chip.selected')).toHaveText([/电线/, /望山雅苑/, /验收中/]);
  await button(page, '已完成').click();
  await page.locator('filter-frame').getByText('确定').click();
  await expect(rows).toHaveCount(1);
  await shot(page, 'report');
  await rows.getByRole('button').click();
  await expect(lines).toContainText('BV-2.5');
  await back(page, 'material-acceptance-detail');
  await button(page, '清除').click();
  // Rows of 临江花园 were shut out by the choice of 望山雅苑, so seeing one shows that the filter is gone.
  await expect(rows.filter({ hasText: '临江花园' }).first()).toBeVisible();
});

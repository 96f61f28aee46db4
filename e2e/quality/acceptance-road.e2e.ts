/*
 * Takes one batch through three parties: the contractor uploads it, supervision refuses it on
 * another phone, and the developer reads both verdicts and adds his own. The two helpers must run
 * in this order and finish before the developer opens his package. Each fails a different target
 * and takes two photos, and the later checks of detail and record count on exactly these.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import {
  back,
  blocks,
  choose,
  fail,
  field,
  openPackage,
  otherPhone,
  panel,
  photograph,
  row,
  type,
  upload,
} from '../steps/accept-batch';
import { shown, tap } from '../steps/record-problem';
import { button, shot, tab } from '../steps/screen';
import { expect } from '../test';

// Three users upload here, and other tests count what each has accepted.
test.use({ viewport: { width: 360, height: 640 } });
const floor = ['主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '6层', '确认选择'];

async function contractorAccepts(page: Page): Promise<void> {
  await openPackage(page, 'shigong');
  await choose(page, ...floor);
  // With the API cut off, the batch has to be saved from what the phone holds. The routes must be
  // lifted again before the upload.
  await page.route(/\/api\//, (route) => route.abort());
  await panel(page).getByPlaceholder('批描述').fill('顶板');
  await fail(page, '钢筋连接方式');
  await photograph(page, row(page, '钢筋连接方式').locator('images-camera'));
  // This target is never measured here, so it is taken out; a ticked one without a value would be
  // refused.
  await row(page, '间距偏差').getByText('受力钢筋间距偏差').click();
  await row(page, '保护层').locator('.values button').first().click();
  // The five points are 3, 99, 1, 2 and 4. Only 99 is out of range, so four of five give the 80%
  // that is read here and in the reports.
  await type(page, '3', '下一值', '9', '9', '下一值', '1', '下一值', '2', '下一值', '4', '确定');
  await photograph(page);
  await tap(page, '保存');
  await expect(blocks(page)).toHaveText([/未上传.*不合格.*80%/s]);
  await page.unrouteAll();
  await upload(page);
}

async function supervisionRefuses(page: Page): Promise<void> {
  await openPackage(page, 'jianli');
  await choose(page, ...floor);
  await blocks(page).click();
  // Without this measured target supervision needs no values of its own.
  await row(page, '保护层').getByRole('checkbox').uncheck();
  await fail(page, '受力钢筋的牌号');
  await photograph(page, row(page, '受力钢筋的牌号').locator('images-camera'));
  await photograph(page);
  await tap(page, '保存');
  await expect(blocks(page)).toContainText('初验不合格');
  await upload(page);
}

/** The first room of the top floor, in a chart of one process. */
async function tapTopRoom(page: Page): Promise<void> {
  await expect(async () => {
    // A canvas has no elements to tap, so the place is reckoned: at a width of 350 a column is
    // (350 - 50) / 5 = 60 wide, and 40 + 60 * 1.5 = 130 is the middle of the second. Each try
    // measures anew, in case the chart has moved.
    const { y, width } = (await page.locator('mosaic-chart canvas').first().boundingBox())!;
    await page.touchscreen.tap(40 + ((width - 50) / 5) * 1.5, y + 30);
    // The short limit lets toPass tap again soon when a tap has opened nothing.
    await expect(page.locator('room-chooser')).toBeVisible({ timeout: 1000 });
  }).toPass();
}

test('the developer reads what contractor and supervision have uploaded, and checks it himself', async ({
  page,
  browser,
  complaints,
}) => {
  await otherPhone(browser, complaints, contractorAccepts);
  await otherPhone(browser, complaints, supervisionRefuses);
  await openPackage(page, 'jianshe');
  await page.reload();

  await tab(page, '报表').tap();
  await button(page, '验收批列表').tap();
  await expect(button(page, '顶板')).toBeVisible();
  await shot(page, 'list');
  await button(page, '顶板').tap();
  const detail = page.locator('acceptance-batch-detail');
  const line = (name: string) => detail.locator('report-table tr', { hasText: name });
  await expect(line('钢筋连接方式')).toContainText('不合格');
  await expect(line('保护层')).toContainText('80%');
  await expect(detail.locator('.figures')).toContainText('实测项 80.00%');
  // One photo of the failed target and one of the batch, as contractorAccepts took them;
  // supervision's own two are counted under its tab.
  await expect(detail.locator('photo-thumb')).toHaveCount(2);
  await shot(page, 'detail-contractor');
  await tab(page, '监理单位').tap();
  await expect(line('受力钢筋的牌号')).toContainText('不合格');
  await expect(line('钢筋连接方式')).not.toContainText('不合格');
  await expect(detail.locator('photo-thumb')).toHaveCount(2);
  await expect(detail.locator('.sub-title:visible')).toHaveText(['主控项', '实测项', /受力钢筋的牌号/, '附件']);
  await shot(page, 'detail-supervision');
  await detail.locator('photo-thumb').last().scrollIntoViewIfNeeded();
  await shot(page, 'detail-photos');
  await back(page);
  await expect(detail).toHaveCount(0);
  await back(page);

  for (const name of ['楼栋进度图', '临江花园', '一期']) await button(page, name).tap();
  await tab(page, /^主体结构/).tap();
  await page.getByRole('checkbox', { name: '钢筋安装' }).tap();
  await button(page, '确定').tap();
  await expect(page.locator('mosaic-chart canvas').first()).toBeVisible();
  await expect(page.locator('process-filter')).toHaveCount(0);
  await shot(page, 'chart');
  await tapTopRoom(page);
  const topFloor = page.locator('room-chooser').getByRole('button', { name: '6层' });
  await expect(topFloor).toHaveCSS('background-color', 'rgb(30, 190, 110)');
  await shot(page, 'window');
  await topFloor.tap();

  const record = page.locator('acceptance-record-table');
  const verdicts = (name: string) => record.locator('acceptance-record-sheet tr', { hasText: name }).locator('.word');
  await expect(record).toContainText(/主控项-监理验收结果：\s*不合格/);
  // The columns are contractor, supervision and developer. The dash stands until the developer has
  // checked, and is 合格 at the end.
  await expect(verdicts('受力钢筋的牌号')).toHaveText(['合格', '不合格', '-']);
  await expect(verdicts('钢筋连接方式')).toHaveText(['不合格', '合格', '-']);
  await expect(record.locator('score-detail-table .refused')).toHaveText(['99']);
  await expect(record.locator('photo-thumb')).toHaveCount(2);
  await shot(page, 'record');
  await record.locator('acceptance-rate-sheet').evaluate((sheet) => sheet.scrollIntoView());
  await shot(page, 'record-rates');

  await button(page, '抽验').tap();
  await expect(panel(page).getByPlaceholder('批描述')).toHaveValue(/顶板/);
  await expect(field(page, '责任单位')).not.toHaveClass(/arrow/);
  await shot(page, 'spot-check');
  await row(page, '保护层').getByRole('checkbox').uncheck();
  await photograph(page);
  await tap(page, '全部合格');
  await expect(blocks(page)).toContainText('未上传');
  await shot(page, 'spot-checked');
  await back(page);
  await expect(shown(page, '验收记录表')).toBeVisible();
  // The check is not uploaded yet, so it must outlive the reload on the phone for the upload to
  // find it.
  await page.reload();
  await tap(page, /工序验收/, '一期');
  await expect(shown(page, '确认选择')).toBeVisible();
  await upload(page);

  await page.reload();
  await tab(page, '报表').tap();
  for (const name of ['工序验收记录表', '顶板']) await button(page, name).tap();
  await expect(verdicts('受力钢筋的牌号')).toHaveText(['合格', '不合格', '合格']);
  // The two photos from before and the one taken at the spot check.
  await expect(record.locator('photo-thumb')).toHaveCount(3);
  await shot(page, 'record-checked');
});

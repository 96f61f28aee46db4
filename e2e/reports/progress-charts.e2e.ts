/*
 * Taps through the progress charts on a touch screen, from choosing the processes to the record
 * behind a floor or a room. The charts are drawn on a canvas and offer no elements to tap, so
 * tapFirstRoom works out a position from the number of columns and then looks for the room
 * chooser. What follows goes through ownFloor, the buttons of the floor that was hit. Some tests
 * reach a chart by way of the reports tab with openChart, others load a gallery page directly.
 */
import type { Page } from '@playwright/test';
import { button, shot, tab } from '../steps/screen';
import { expect, openAs, test, withSetting } from '../test';

const chart = (page: Page) => page.locator('mosaic-chart canvas').first();
/**
 * The second line of the chooser. Its first button stands for the floor itself and the later ones
 * for its rooms, so first() and last() below mean the floor and its last room.
 */
const ownFloor = (page: Page) => page.locator('room-chooser .line').nth(1).locator('button');

/** The first room of the lowest floor in the first block. A chart takes no tap for two seconds after one. */
async function tapFirstRoom(page: Page, columns: number): Promise<void> {
  await expect(async () => {
    // Measured anew in each attempt, because the chart may still move or change its size while the
    // page settles.
    const { y, width, height } = (await chart(page).boundingBox())!;
    // Aims at the middle of the second column, 50 pixels above the lower edge. With a width of 360
    // and 20 columns, a column takes 15.5 and the tap lands at 63.25. The horizontal position
    // counts from the edge of the screen, so the chart must begin there.
    await page.touchscreen.tap(40 + ((width - 50) / columns) * 1.5, y + height - 50);
    // The short limit lets a tap that was ignored fail quickly, so that toPass can try again.
    await expect(ownFloor(page).first()).toBeVisible({ timeout: 1000 });
  }).toPass();
}

async function chooseBuilding(page: Page, from: string, to: string): Promise<void> {
  await button(page, from).tap();
  await page.locator('choice-popover').getByRole('button', { name: to }).tap();
  // A popover that is still closing could take the next tap, so the helper waits until it has
  // gone.
  await expect(page.locator('ion-popover')).toHaveCount(0);
}

async function openChart(page: Page, name: string): Promise<void> {
  await tab(page, '报表').tap();
  await button(page, name).tap();
  await button(page, '临江花园').tap();
  await button(page, '一期').tap();
}

test('the developer chooses up to four processes, which the charts keep', async ({ page }) => {
  await openAs(page, 'jianshe');

  // Without processes the page closes again.
  await openChart(page, '楼栋进度图');
  // Leaving the filter without a choice must close the report beneath it as well.
  await page.locator('process-filter').getByRole('button', { name: '返回' }).tap();
  await expect(page.locator('progress-mosaic-report')).toHaveCount(0);

  await openChart(page, '楼栋进度图');
  await tab(page, /^主体结构/).tap();
  for (const name of ['钢筋安装', '模板安装', '混凝土浇筑', '现浇结构'])
    await page.getByRole('checkbox', { name }).tap();
  await shot(page, 'filter');
  await tab(page, /^建筑装饰装修/).tap();
  await page.getByRole('checkbox', { name: '卫生间防水' }).tap();
  // The fifth process is refused with a message, and the tab of chosen ones must still count four.
  await expect(page.locator('ion-toast')).toContainText('一次仅能显示四种工序');
  await tab(page, /^已选/).tap();
  await expect(page.getByRole('checkbox')).toHaveCount(4);
  await shot(page, 'chosen');
  await button(page, '确定').tap();
  await expect(chart(page)).toBeVisible();

  // The choice outlives the app, and holds in the other edition.
  await page.reload();
  // A different chart is opened on purpose: it must draw at once from the stored choice, without
  // asking for processes.
  await openChart(page, '工序进度图');
  await expect(chart(page)).toBeVisible();
  await expect(page.locator('process-filter')).toHaveCount(0);
});

test('the developer finds a floor in the chart and starts a spot check', async ({ page }) => {
  await openAs(page, 'jianshe');
  await button(page, '工序验收').tap();
  await button(page, '临江花园').tap();
  await page.getByText('下载', { exact: true }).filter({ visible: true }).first().tap();
  // The label changes to 刷新 when the download is done, so the test does not leave the page halfway
  // through.
  await page.getByText('刷新', { exact: true }).first().waitFor();
  await button(page, '返回').tap();

  await openChart(page, '楼栋进度图');
  await tab(page, /^主体结构/).tap();
  for (const name of ['钢筋安装', '模板安装', '混凝土浇筑', '现浇结构'])
    await page.getByRole('checkbox', { name }).tap();
  await button(page, '确定').tap();
  await expect(chart(page)).toBeVisible();
  await tab(page, '主体进度').tap();
  // The pattern has no s flag, so floor, process and building must follow each other in this order
  // without a line break between them.
  await expect(page.locator('figure')).toContainText(/3层 .*混凝土浇筑.*1#楼\(3\/6层\)/);
  await shot(page, 'stack');
  await tab(page, '实测实量').tap();
  await expect(chart(page)).toBeVisible();
  await shot(page, 'measured');

  // A building that is chosen among the measurements is also the one of the processes.
  await chooseBuilding(page, '1#楼', '3#楼');
  await tab(page, '主体进度').tap();
  await expect(page.locator('figcaption')).toHaveText('3#楼(1/4层)');
  await tab(page, '工序进度').tap();
  await expect(chart(page)).toBeVisible();
  await shot(page, 'processes');
  // The number of columns must fit the chart that is open, since the position of the tap is
  // derived from it. That is why the tests pass different numbers.
  await tapFirstRoom(page, 20);
  await expect(ownFloor(page)).toHaveText(['1层', '', '101', '102']);
  await shot(page, 'window');
  await ownFloor(page).first().tap();
  await expect(page.getByText('李明远').first()).toBeVisible();
  await shot(page, 'record');
  await button(page, '抽验').tap();
  await expect(page.locator('acceptance-batch-entry')).toContainText('受力钢筋的牌号、规格和数量');
  await shot(page, 'spot-check');
});

test('the room chart opens the record of an accepted floor, and none of a grey room', async ({ page }) => {
  await openAs(page, 'jianshe');
  await openChart(page, '马赛克进度图');
  await tapFirstRoom(page, 5);
  await ownFloor(page).last().tap();
  await expect(page.locator('ion-toast')).toContainText('未有该部位或该部位未测量');
  // The chart has to be tapped again for the second choice, and the retries in tapFirstRoom bridge
  // the time in which it takes no tap.
  await tapFirstRoom(page, 5);
  await ownFloor(page).first().tap();
  await expect(page.getByText('何文静').first()).toBeVisible();
});

test('a failed measurement query says why, and the retry draws', async ({ page, complaints }) => {
  await page.goto('/?gallery=acceptance/chart-measure');
  await expect(chart(page)).toBeVisible();
  // The chart of the processes has already been drawn, so only the query of the measurements is
  // hit, and only once. The retry below gets real data.
  await page.route(/measureDetail/, (route) => route.fulfill({ status: 400, json: { message: '报表正在生成' } }), {
    times: 1,
  });
  await tab(page, '实测实量').tap();
  await expect(page.locator('ion-toast')).toContainText('报表正在生成');
  await expect(chart(page)).toBeHidden();
  // Drops what the provoked error has left, before the rest of the test runs.
  complaints.length = 0;
  await button(page, '重试').tap();
  await button(page, '筛选').tap();
  await button(page, '砌筑工程').tap();
  await shot(page, 'libraries');
  await button(page, '确定').tap();
  await tapFirstRoom(page, 10);
  // Computed colours are compared, which the browser reports in this rgb notation however the
  // style sheet writes them.
  await expect(ownFloor(page).first()).toHaveCSS('background-color', 'rgb(225, 225, 225)');
  await expect(ownFloor(page).last()).toHaveCSS('background-color', 'rgb(44, 157, 251)');
  await ownFloor(page).last().tap();
  await expect(page.locator('detail-page tbody tr').first()).toContainText('截面尺寸偏差');
});

test('a pile leads to its record', async ({ page }) => {
  await page.goto('/?gallery=map/acceptance-map');
  await button(page, 'ZH01').tap();
  await button(page, '验收记录').tap();
  await expect(page.locator('acceptance-records img').first()).toBeVisible();
  await tab(page, '基本信息').tap();
  await expect(page.locator('.field').last()).toHaveText(/充盈系数\s*1.12/);
  await shot(page, 'pile');
  await button(page, '原位图').tap();
  // A text expectation with a single string needs exactly one match, so this also proves that no
  // second pile is ringed.
  await expect(page.locator('pile-map-one .pile-ring')).toHaveText('ZH01');
});

test('by a setting the floor chart leads to the detail instead of the record table', async ({ page }) => {
  // Set before the page is loaded, so the chart already finds the setting when it starts.
  await withSetting(page, 'progress:new:report', true);
  await page.goto('/?gallery=progress/mosaic-report');
  await tapFirstRoom(page, 15);
  await ownFloor(page).first().tap();
  await expect(page.locator('acceptance-batch-detail')).toContainText('3#楼1层');
});

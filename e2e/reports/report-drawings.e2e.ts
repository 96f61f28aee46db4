/*
 * Drives the reports of the app in a phone-sized browser, going from a count or a table row down
 * to the marker on a drawing, the record behind it and its log. The first two tests go straight to
 * a gallery address, while the others sign in and pick a report by its name. Filters are applied
 * along the way, and the number of markers, rows or cards left shows whether they took effect.
 * Views open on top of one another, so the closing steps run in the reverse order of the opening
 * ones.
 */
import type { Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { button, shot, tapUntil } from '../steps/screen';
import { expect, openAs, test } from '../test';

/**
 * The button is looked for inside the view being left. Playwright refuses a click that matches
 * several elements, and another open view may have a button of the same name.
 */
const back = (page: Page, from: string) => page.locator(from).getByRole('button', { name: '返回' }).click();
/**
 * Hidden markers are left out, so the counts in the tests speak of the drawing on screen and not
 * of one that lies beneath another view.
 */
const markers = (page: Page) => page.locator('.qv-marker').filter({ visible: true });

async function openReport(page: Page, name: string) {
  await openAs(page, 'jianshe');
  await page.getByRole('tab', { name: '报表' }).click();
  await button(page, name).click();
}

// The pixel positions in the tests depend on this size, such as the 200 that the marker has to
// pass and the spot that is clicked on the chart.
test.use({ viewport: { width: 360, height: 760 } });

test('measured points are narrowed to a party and a result, and a failed one leads to its log', async ({ page }) => {
  await page.goto('/?gallery=report/results-measured');
  const summary = page.locator('.summary');
  await expect(markers(page)).toHaveCount(5);
  await expect(summary).toContainText('90%');
  // A marker carries no text to search for, so the failed one is recognised by the accessible name
  // of the image inside it.
  const failed = markers(page).filter({ has: page.getByRole('img', { name: '不合格' }) });
  const panel = page.getByRole('region', { name: '测点' });
  await tapUntil(failed, panel);
  await expect(page.locator(`${mapParts.popup} td`)).toHaveCount(2);
  await expect(panel).toContainText('刘大伟/何文静');
  await shot(page, 'point');
  await button(page, '操作日志').click();
  await expect(page.locator('operate-records')).toContainText('录入测量值：9');
  await back(page, 'operate-records');

  await button(page, '筛选检查方').click();
  await button(page, '施工单位').click();
  await shot(page, 'layers');
  await button(page, '确定').click();
  await expect(summary).toContainText('80%');
  // Applying a filter has to close the popup as well, or it would go on showing a point that may
  // have been filtered out.
  await expect(page.locator(mapParts.popup)).toHaveCount(0);
  await button(page, '显示').click();
  // The exact match matters: names are compared as substrings by default, and 合格 is also part of
  // 不合格.
  await page.getByRole('checkbox', { name: '合格', exact: true }).click();
  await button(page, '确定').click();
  await expect(markers(page)).toHaveCount(1);

  // The same party is tapped a second time while the passed points are still hidden, which leaves
  // nothing to show.
  await button(page, '筛选检查方').click();
  await button(page, '施工单位').click();
  await button(page, '确定').click();
  await expect(markers(page)).toHaveCount(0);
  // With no points left the rate is a dash and not 0%, which would read as though everything had
  // failed.
  await expect(summary).toContainText('合格率 -');
});

test('results that were recorded on the earth stand on the geographic map', async ({ page }) => {
  // The route has to stand before the page is opened, or the first request would slip past it. The
  // server's own results are fetched and passed on with one fixed latitude and longitude written
  // over theirs, so the remaining fields stay as the server sent them.
  await page.route('**/SafetyReportTargetValus*', async (route) => {
    const results: object[] = await (await route.fetch()).json();
    await route.fulfill({ json: results.map((one) => ({ ...one, lat: 22.632, lng: 114.113 })) });
  });
  await page.goto('/?gallery=report/results-problem');
  await page.locator(`${mapParts.map} canvas`).waitFor();
  // From afar the point lies in the middle; it moves to the corner once the project's outline fills the view.
  await expect(async () => expect((await markers(page).boundingBox())!.x).toBeGreaterThan(200)).toPass();
  await expect(markers(page)).toBeInViewport();
  await shot(page, 'earth');
  await tapUntil(markers(page), page.locator('report-view-component'));
});

test('a count of the problem statistics leads to the drawing and the record, also where there is no place', async ({
  page,
}) => {
  await openReport(page, '问题关闭统计表');
  await button(page, '全部展开').click();
  // Takes the first row that mentions the source, opens the count in the given cell and then the
  // first record with that name. It expects the statistics to be expanded and on top, so the views
  // of an earlier call must be closed first.
  const openProblem = async (source: string, count: number, name: string) => {
    const units = page.locator('problem-report tbody tr', { hasText: source });
    await units.first().locator('td').nth(count).getByRole('button').click();
    await page.locator('point-records tr', { hasText: name }).first().getByRole('button').click();
  };
  // These are cell positions counted from zero: 1 is the second cell of a row and 4 the fifth.
  const [ALL, SUBMITTED] = [1, 4];
  await openProblem('日常巡检', SUBMITTED, '楼板开裂');
  await expect(markers(page)).toHaveCount(1);
  await shot(page, 'problem');
  await tapUntil(markers(page), page.locator('report-view-component'));
  await expect(page.locator('report-view-component')).toContainText('裂缝仍可见');
  await shot(page, 'record');
  for (const from of ['report-view-component', 'report-result-check']) await back(page, from);
  await shot(page, 'submitted');
  await back(page, 'point-records');

  await openProblem('安全巡检', ALL, '电缆拖地');
  // This problem is opened through its text on the drawing view instead of a marker, and its
  // record then tells the place in words.
  await page.locator('point-drawing').getByText('电缆拖地').click();
  await expect(page.locator('report-view-component')).toContainText('入户门外');
});

test("a closed problem of a pile leads to each party's values and to the log", async ({ page }) => {
  await openReport(page, '问题关闭报表');
  await button(page, '筛选').click();
  await button(page, '问题来源').click();
  await page.locator('sort-popover').getByText('桩基工序验收').click();
  await button(page, '确定').click();
  const units = page.locator('problem-off-report tbody tr');
  // One row must be left before the next step, because the click on its last button takes whatever
  // row the filter has kept.
  await expect(units).toHaveCount(1);
  await units.getByRole('button').last().click();
  const problem = page.locator('problem-off-report-detail tbody tr');
  await expect(problem).toHaveText(/沉渣厚度.*李明远.*陈志强.*整改完成.*李明远.*已关闭/);
  await shot(page, 'closed');
  await problem.getByRole('button').click();

  const checks = page.locator('point-popups .card');
  // A list of patterns also fixes the number of cards and their order: exactly two, the
  // contractor's before the supervision's.
  await expect(checks).toHaveText([/施工单位.*桩位偏差.*35/, /监理单位.*沉渣厚度.*已关闭.*桩位偏差.*40/]);
  await shot(page, 'pile');
  await button(page, '筛选').click();
  await page.getByRole('checkbox', { name: '施工单位' }).click();
  // No confirming button is pressed here: going back is enough for the choice to count, and one of
  // the two cards disappears.
  await back(page, 'point-role-filter');
  await expect(checks).toHaveCount(1);
  await checks.getByRole('button').first().click();
  await page.locator('point-target-values-popup').getByText('沉渣厚度').click();
  await expect(page.locator('operate-records')).toContainText(/孔底沉渣过厚.*已二次清孔/);
  await shot(page, 'pile-log');
});

test('a special inspection is read from its task down to the log of a point', async ({ page }) => {
  await openReport(page, '专项检查报表');
  const tasks = page.locator('special-inspection-report .task');
  await expect(tasks).toHaveCount(3);
  await button(page, '筛选').click();
  await button(page, '临江花园 - 一期').click();
  await expect(tasks).toHaveCount(2);
  // The letters are the pinyin initials of 高处作业, so this search finds a Chinese title without
  // Chinese input. It narrows the two tasks of the project to one.
  await page.getByRole('textbox', { name: '搜索' }).last().fill('gczy');
  await expect(tasks).toHaveText(['高处作业专项检查']);
  await shot(page, 'tasks');
  await tasks.click();

  const report = page.locator('special-examination-report');
  // The rate follows from the two counts before it: 3 of 5 is 60%.
  await expect(report.locator('tr', { hasText: '临边洞口' }).first()).toHaveText(/临边洞口\s*5\s*3\s*60%/);
  await button(page, '记录表').click();
  await expect(page.getByText('高处作业专项检查记录表')).toBeVisible();
  await back(page, 'file-preview');
  await button(page, '临边洞口').click();
  await expect(markers(page)).toHaveCount(3);
  await shot(page, 'special');
  await tapUntil(markers(page).first(), page.getByText('请选择指标'));
  await button(page, '楼层临边无防护栏杆').click();
  await expect(page.locator('special-point-detail')).toContainText('北侧阳台栏杆被拆除');
  await expect(page.locator('special-point-detail photo-thumb')).toHaveCount(1);
  await back(page, 'special-point-detail');
  await button(page, '1#楼4层').click();
  for (const name of ['1#楼', '5层']) await page.locator('select-tree').getByText(name).click();
  await shot(page, 'regions');
  await button(page, '确定选择').click();
  await expect(markers(page)).toHaveCount(1);
  await back(page, 'special-point-map');

  await button(page, '预留洞口未覆盖').click();
  await tapUntil(markers(page), page.locator('special-geo-detail'));
  await button(page, '日志').click();
  await expect(page.locator('problem-records')).toContainText('烟道洞口盖板移位');
  await button(page, '回到报表').click();
  await button(page, '是').click();
  // One confirmed step leaves the log, the point, the map and the report together, without going
  // back through them singly.
  await expect(report).toHaveCount(0);
});

test('the chart of the safety acceptance counts the floors of a sub-item', async ({ page }) => {
  await openReport(page, '安全验收报表');
  await button(page, '临江花园').click();
  await button(page, '一期').click();
  await button(page, '临边洞口防护').click();
  const legend = page.locator('chart-legend span');
  // The five figures add up to 16, and the list fixes the order of the states as well as their
  // counts.
  await expect(legend).toHaveText(['已逾期(1)', '待整改(2)', '待验证(1)', '已验合格(6)', '未验(6)']);
  await expect(page.locator('chart-view canvas').first()).toBeVisible();
  // What is drawn on a canvas has no element to address, so a fixed spot is clicked and the label
  // that appears tells which floor was hit.
  await page.locator('chart-view').click({ position: { x: 128, y: 540 } });
  await expect(page.locator('chart-view').getByText('1层')).toBeVisible();
  await shot(page, 'chart');
  await button(page, '临边洞口防护').click();
  await button(page, '模板支架').click();
  await expect(legend.last()).toHaveText('未验(10)');
});

/*
 * Checks the figures of the report centre against what is known of the test data or against the
 * list that a figure opens. Tests enter through openReport, set filters, and then read cells with
 * figure or compare whole rows. A count is read before its list is opened, because the list is
 * measured against it afterwards. Several tests also undo a filter or walk back, to show that the
 * earlier state returns.
 */
import type { Locator, Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { countRows, exactButton, rowsOf, shot } from '../steps/screen';
import { expect, openAs, test } from '../test';

/**
 * The text must match in full, and where it stands in several visible places the last one in the
 * document is taken.
 */
const text = (page: Page | Locator, name: string) =>
  page.getByText(name, { exact: true }).filter({ visible: true }).last();
/**
 * Reads the cell once, with the column counted from zero, so the table has to be settled before.
 * It suits cells with a plain number: "405" becomes 405, but "80%" would become NaN.
 */
const figure = async (row: Locator, column: number) => Number(await row.locator('td').nth(column).innerText());

async function openReport(page: Page, name: string) {
  await openAs(page, 'jianshe');
  await page.getByRole('tab', { name: '报表' }).click();
  await exactButton(page, name).click();
}

test.use({ viewport: { width: 360, height: 760 } });

test('the total report adds up what each party has measured', async ({ page }) => {
  await openReport(page, '总表');
  await exactButton(page, '最近90天').click();
  await exactButton(page, '临江城建第一工程公司').click();
  await exactButton(page, '金桂路商业中心').click();
  const rows = rowsOf(page, 'total-report');
  const points = (name: string) => figure(rows.filter({ hasText: name }), 1);
  // The contractor and the supervision were in all twelve rooms, the developer in six, the third party in three.
  // The first two measured the plaster of three rooms, and four levels of the developer that of one.
  const [room, plaster] = [30, 15];
  // The figures below are read without a retry for their values, so the rows must be on screen
  // first.
  await expect(rows.filter({ hasText: '施工方' })).toBeVisible();
  // With 30 points for a room and 15 for the plaster, the first two parties have 12 * 30 + 3 * 15
  // = 405 each and the developer 6 * 30 + 4 * 15 = 240. The third party adds 3 * 30 = 90, which
  // brings the project to 1140. Promise.all keeps the order of the names, so the results line up
  // with the list.
  expect(await Promise.all(['施工方', '监理', '建设单位', '金桂路商业中心'].map(points))).toEqual([
    12 * room + 3 * plaster,
    12 * room + 3 * plaster,
    6 * room + 4 * plaster,
    33 * room + 10 * plaster,
  ]);
  await shot(page, 'total');

  await exactButton(page, '全部收起').click();
  await expect(rows).toHaveCount(1);
  await exactButton(page, '筛选').click();
  await exactButton(page, '全部').click();
  await exactButton(page, '确定').click();
  await expect(rows).toHaveCount(1);
});

test('the usage report has something to count in every business', async ({ page }) => {
  await openReport(page, '程序使用报表');
  // Demands exactly ten cells beside the first column, each beginning with a digit from 1 to 9. A
  // zero, a dash or an empty cell fails.
  await expect(rowsOf(page, 'appused-report').locator('td:not(:first-child)')).toHaveText(Array(10).fill(/^\s*[1-9]/));
});

test('projects are chosen, dropped and compared', async ({ page }) => {
  await openReport(page, '实测实量对比表');
  // Nothing has been chosen yet, so the comparison must be refused with a message before it is
  // tried properly.
  await exactButton(page, '开始对比').click();
  await expect(page.getByText('请选择对比项目')).toBeVisible();
  await exactButton(page, '确定').click();
  await exactButton(page, /对比维度/).click();
  await exactButton(page, '按项目对比').click();
  await exactButton(page, /^添加项目/).click();
  // The two companies are tapped to open their branches; the three names that begin with 选择 are
  // the projects themselves.
  for (const name of [
    '临江城建集团南部区域',
    '临江城建第一工程公司',
    '选择临江花园',
    '选择望山雅苑',
    '选择金桂路商业中心',
  ])
    await exactButton(page, name).click();
  await shot(page, 'contrast-tree');
  await exactButton(page, '确认选择').click();
  await exactButton(page, '移除临江花园').click();
  await shot(page, 'contrast');
  // The tree is opened again and confirmed unchanged. If it still remembered the project removed a
  // moment ago, that project would return as a third column in the table below.
  await exactButton(page, /^添加项目/).click();
  await exactButton(page, '确认选择').click();
  await exactButton(page, '开始对比').click();
  await expect(page.locator('contrast-report thead tr').first().locator('th')).toHaveText([
    '检查项',
    '望山雅苑',
    '金桂路商业中心',
  ]);
  await expect(page.locator('contrast-report .total')).toContainText(/合计\s*\d/);
});

test('weak targets are narrowed to a range of pass rates', async ({ page }) => {
  await openReport(page, '弱项指标报表');
  await exactButton(page, '爆点率从高到低').click();
  await exactButton(page, '筛选').click();
  await exactButton(page, '合格率').click();
  await page.getByLabel('最低合格率').fill('90');
  await page.getByLabel('最高合格率').fill('96');
  await shot(page, 'weak-range');
  await exactButton(page, '确定').click();
  const rates = rowsOf(page, 'weak-target-report').locator('td:nth-child(3)');
  // Reading all texts does not wait, and an empty list would let the loop pass without checking
  // anything.
  await expect(rates.first()).toBeVisible();
  // Accepts 90 up to 95 with any decimals, and 96 itself, so both ends of the range belong to it:
  // 95.5% passes, while 96.3% and 89.9% fail.
  for (const rate of await rates.allInnerTexts()) expect(rate).toMatch(/^(9[0-5](\.\d+)?|96)%$/);
});

test('a count of the problem statistics opens just as many problems', async ({ page }) => {
  await openReport(page, '问题关闭统计表');
  await exactButton(page, '筛选').click();
  await exactButton(page.locator('problem-filter'), '最近30天').click();
  await exactButton(page, '确定').click();
  await expect(page.locator('problem-report date-bar .active')).toHaveText('最近30天');
  await exactButton(page, '全部展开').click();
  await shot(page, 'problem-statistics');
  // Both texts must stand in the same row, which picks one business of that unit and not the
  // unit's own sum.
  const unit = rowsOf(page, 'problem-report').filter({ hasText: 'SG-2025-018' }).filter({ hasText: '质量实测' }).last();
  const total = await figure(unit, 1);
  await unit.getByRole('button').first().click();
  // The list is expected to stop at 100 rows: a count of 37 opens 37 and a count of 130 opens 100.
  // Polling gives the rows time to arrive.
  await expect.poll(() => countRows(page, 'point-records')).toBe(Math.min(total, 100));
  await exactButton(page, '返回').click();
  await exactButton(page, '清除筛选').click();
  // Clearing goes back to the seven days the report starts with, not to the 30 days that were
  // chosen.
  await expect(page.locator('problem-report date-bar .active')).toHaveText('最近7天');
});

test('the report of closed problems is narrowed to a business and leads to the drawing', async ({ page }) => {
  await openReport(page, '问题关闭报表');
  await exactButton(page, '筛选').click();
  await exactButton(page, '问题来源').click();
  await text(page.locator('sort-popover'), '日常巡检').click();
  await exactButton(page, '确定').click();
  const rows = rowsOf(page, 'problem-off-report');
  await expect(rows.first()).toContainText('日常巡检');
  // This would also hold for an empty table, which is why a first row is demanded before it.
  await expect(rows.filter({ hasNotText: '日常巡检' })).toHaveCount(0);
  const closed = await figure(rows.first(), 5);
  await rows.first().getByRole('button').last().click();
  const problems = rowsOf(page, 'problem-off-report-detail');
  await expect(problems).toHaveCount(closed);
  await problems.first().getByRole('button').first().click();
  await expect(page.locator(mapParts.marker).first()).toBeVisible();

  for (const from of ['report-result-check', 'problem-off-report-detail']) {
    await exactButton(page.locator(from), '返回').click();
    // Waiting for each view to go keeps the next back button from being pressed while the upper
    // view is still closing.
    await expect(page.locator(from)).toHaveCount(0);
  }
  await exactButton(page, '筛选').click();
  // The choice made before is tapped again in the tree to lift it; rows of another business must
  // then come back.
  await exactButton(page.locator('sort-popover'), '日常巡检').click();
  await text(page.locator('sort-popover select-tree'), '日常巡检').click();
  await exactButton(page, '确定').click();
  await expect(rows.filter({ hasText: '质量实测' }).first()).toBeVisible();
});

test('the usage of one project leads to what a person recorded, and back to the centre', async ({ page }) => {
  await openReport(page, '软件使用统计');
  await exactButton(page, '自定义').click();
  // The custom range is confirmed as it stands, and the limit of three months turns it down.
  await exactButton(page, '确定').click();
  await expect(page.getByText('日期跨度不能超过三个月')).toBeVisible();
  await exactButton(page, 'OK').click();
  await exactButton(page, '最近3个月').click();

  await exactButton(page, '筛选').click();
  await exactButton(page, /^选择公司或项目/).click();
  for (const name of ['临江城建第一工程公司', '望山雅苑']) await text(page.locator('select-content'), name).click();
  await exactButton(page.locator('select-content'), '确定').click();
  await expect(exactButton(page, '移除望山雅苑')).toBeVisible();
  await exactButton(page, /^选择在建项目/).click();
  const sheet = page.locator('library-target-select');
  for (const name of ['临江城建第一工程公司', '滨河小学扩建工程', '金桂路商业中心']) await text(sheet, name).click();
  await shot(page, 'project-sheet');
  await exactButton(page, '确认').click();
  await exactButton(page, '移除金桂路商业中心').click();
  await shot(page, 'project-chips');
  await exactButton(page, '确定').click();
  // One row is expected although 望山雅苑 was chosen in the first picker: the projects of the second
  // picker decide, and of its two one was dropped again through its chip.
  await expect(rowsOf(page, 'soft-option-statistics')).toHaveText([/滨河小学扩建工程/]);

  await exactButton(page, '全部展开').click();
  await shot(page, 'users');
  await exactButton(page, '监理单位').click();
  // The count has to be kept before the person is opened, since the detail list must then show
  // exactly as many rows.
  const count = await figure(rowsOf(page, 'person-statistics'), 2);
  await exactButton(page, '李明远').click();
  await expect.poll(() => countRows(page, 'person-statistics-detail')).toBe(count);
  await exactButton(page, '回到报表中心').click();
  await exactButton(page, '是').click();
  await expect(page.locator('soft-option-statistics')).toHaveCount(0);
  await expect(exactButton(page, '总表')).toBeVisible();
});

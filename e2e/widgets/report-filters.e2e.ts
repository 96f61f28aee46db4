/*
 * Tests the filter pages of the gallery: a paged report and the panels that narrow such lists.
 * They check that a table, a failed page and a failed branch recover, and that confirmed choices
 * return while cancelled ones don't. Where months matter the clock is fixed before the page loads,
 * so that results don't depend on the day of the run.
 */
import type { Page } from '@playwright/test';
import { button } from '../steps/screen';
import { expect, test } from '../test';

const confirmSheet = (page: Page) => page.locator('.sheet-bar').getByText('确定').click();

// A small screen, so that the table has something to scroll in both directions.
test.use({ viewport: { width: 360, height: 520 } });

test('a report is paged, scrolled, narrowed, and outlasts a lost connection', async ({ page, context, complaints }) => {
  await page.goto('/?gallery=filters/report');
  const place = page.locator('tbody td').first();
  await place.waitFor();

  const before = (await place.boundingBox())!;
  const head = (await page.locator('thead').boundingBox())!;
  // Scrolls sideways and down at once. The first cell must keep its x and the head its y, as they
  // do when the first column and the head stick.
  await page.locator('report-table').evaluate((table) => table.scrollTo(120, 200));
  expect((await place.boundingBox())!.x).toBe(before.x);
  expect((await page.locator('thead').boundingBox())!.y).toBe(head.y);

  await context.setOffline(true);
  await button(page, '下一页').click();
  await expect(page.locator('load-state')).toContainText('加载失败');
  // A page that failed to load must not move the pager on; it reaches page 2 after the retry.
  await expect(page.locator('report-pager')).toContainText('第1页');
  await context.setOffline(false);
  complaints.length = 0;
  await button(page, '重试').click();
  await expect(page.locator('report-pager')).toContainText('第2页');
  await expect(place).toBeInViewport();

  await button(page, '筛选').click();
  await button(page, /^分部分项/).click();
  await page.locator('sort-select select-item').first().click();
  await page.locator('sort-select').getByText('确定').click();
  await expect(page.locator('sort-select')).toHaveCount(0);
  await page.locator('filter-dates').getByText('最近14天').click();
  const request = page.waitForRequest(/batchs\?/);
  await button(page, '确定').click();
  const sent = new URL((await request).url()).searchParams;
  // The report stood on page 2, so Skip must return to 0 when the filter changes.
  expect([sent.get('Skip'), !!sent.get('LibraryId')]).toEqual(['0', true]);
  await expect(page.locator('date-bar')).toContainText(`${sent.get('From')} 至 ${sent.get('To')}`);
});

test('a pushed filter collects projects and months, and opens with them again', async ({ page }) => {
  // Months count from 0, so this is 31 December 2026. November has no 31st: a date that kept its
  // day would roll over to 1 December, while the test expects 2026-11.
  await page.clock.setFixedTime(new Date(2026, 11, 31, 12));
  await page.goto('/?gallery=filters/all');
  await button(page, '月度评分').click();
  await button(page, '项目选择').click();
  for (const column of [0, 1, 2])
    await page.locator('.sheet select-list').nth(column).locator('button').first().click();
  await confirmSheet(page);
  // The second round opens the picker with November already chosen and taps it again, which must
  // leave it as it is.
  for (let twice = 0; twice < 2; twice++) {
    await button(page, '时间选择').click();
    await page.locator('ion-datetime.datetime-ready').getByText('十一月').click();
    await expect(page.locator('.month-column .option-active')).toHaveText('十一月');
    await confirmSheet(page);
  }
  await button(page, '已完成').click();
  await button(page, '确定').click();
  await expect(page.locator('project-month-filter')).toHaveCount(0);

  await button(page, /^月度评分/).click();
  await expect(page.locator('.chip.selected')).toHaveText([/\S/, '2026-11', '已完成']);
});

test('a busy phone takes the month that was tapped, not one that the wheel passes', async ({ page }) => {
  await page.clock.setFixedTime(new Date(2026, 11, 31, 12));
  // What glides stays at the next row, as it does while the phone is busy.
  await page.addInitScript(() => {
    const { scroll } = Element.prototype;
    Element.prototype.scroll = function (this: Element, to: ScrollToOptions) {
      if (to.behavior !== 'smooth') return Reflect.apply(scroll, this, [to]);
      // Moves by the height of one row towards the target: with rows of 40, a glide from 0 to 160
      // ends at 40. A wheel read at that place would give a neighbouring month instead of the
      // tapped one.
      this.scrollTop += this.scrollTop < to.top! ? this.children[0].clientHeight : -this.children[0].clientHeight;
    } as typeof scroll;
  });
  await page.goto('/?gallery=filters/all');
  await button(page, '月度评分').click();
  await button(page, '时间选择').click();
  await page.locator('ion-datetime.datetime-ready').getByText('九月').click();
  const wheel = page.locator('.month-column');
  await expect(wheel.locator('.option-active')).toHaveText('九月');
  await confirmSheet(page);
  await expect(page.locator('project-month-filter .chip.selected').first()).toHaveText('2026-09');
});

test('the panel comes back with what was confirmed, not with what was cancelled', async ({ page }) => {
  await page.goto('/?gallery=filters/all');
  // Looks at the visible popover alone, as others may be in the page at the same time.
  const panel = page.locator('sort-popover').filter({ visible: true });
  const pick = (name: string) => panel.locator('select-item').getByText(name, { exact: true }).click();
  await button(page, '问题销项').click();
  for (const name of ['临江城建第一工程公司', '临江花园', '一期', '2#楼']) await pick(name);
  await button(page, '确定').click();

  await button(page, /^问题销项/).click();
  await pick('二期');
  await button(page, '取消').click();

  await button(page, /^问题销项/).click();
  // Exactly the four confirmed names, in this order: 二期 was tapped but cancelled, so 一期 must be
  // back.
  await expect(panel.locator('select-item .selected')).toHaveText(['临江城建第一工程公司', '临江花园', '一期', '2#楼']);
});

test('a branch that failed to open comes on 重试', async ({ page, context, complaints }) => {
  await page.goto('/?gallery=filters/pick-places');
  const company = page.locator('select-item').getByText('临江城建第一工程公司');
  await company.waitFor();
  // The connection goes once the companies are shown, so that only the opening of a branch fails.
  await context.setOffline(true);
  await company.tap();
  await expect(page.locator('failed-branch')).toContainText('加载失败');
  await context.setOffline(false);
  complaints.length = 0;
  await button(page, '重试').tap();
  await expect(page.locator('select-list').nth(1)).toContainText('临江花园');
  await expect(page.locator('failed-branch')).toHaveCount(0);
});

/*
 * Blows the server's lists up to 300 rows and checks that long lists draw only a part at first,
 * lose no row and do not jump. The rows are set by a route before the page opens, as the first
 * request must already get them. Scrolling is then done step by step, with pauses in which the
 * list can draw. The screen size is fixed because rows are looked up at fixed points of it.
 */
import type { Locator, Page } from '@playwright/test';
import { back, button } from '../steps/screen';
import { expect, openAs, test } from '../test';

const ROWS = 300;

test.use({ viewport: { width: 360, height: 640 }, hasTouch: true, isMobile: true });

/** The server's list with the same rows over and over, each changed by its number. */
const repeat = (page: Page, url: RegExp, change: (number: number) => object) =>
  page.route(url, async (route) => {
    const answer = await (await route.fetch()).json();
    // Some addresses answer with a bare list, others with an object that holds it in items. The
    // answer keeps that form, but other fields of the object are dropped.
    const rows = answer.items ?? answer;
    // With 7 rows from the server, number 8 copies row 1. The change is spread last and so wins
    // over the copied fields.
    const many = Array.from({ length: ROWS }, (_, number) => ({ ...rows[number % rows.length], ...change(number) }));
    await route.fulfill({ json: answer.items ? { items: many } : many });
  });

async function scrollThrough(rows: Locator): Promise<void> {
  // The last row is looked up anew each time: once more rows are drawn, it is a later one, and the
  // count grows until it reaches all.
  const scrolled = () => rows.last().scrollIntoViewIfNeeded();
  await expect.poll(() => scrolled().then(() => rows.count()), { intervals: [50] }).toBe(ROWS);
}

/** How far the row in the middle moves whenever its list is scrolled up by 100. */
const movesUpwards = (list: Locator) =>
  list.evaluate(async (host) => {
    // A set, so thirty equal moves leave one entry: a steady list gives [100]. The list must start
    // at least 3000 pixels down, because at its top a step would move nothing and add a 0.
    const moves = new Set<number>();
    for (let step = 0; step < 30; step++) {
      await new Promise((resolve) => setTimeout(resolve, 50));
      // The row is held from before the step to after it. If rows drawn above it turn out higher
      // than estimated and the list does not make up for that, its move differs from 100.
      const row = document.elementFromPoint(60, 400)!.closest('tr, .row')!;
      const { top } = row.getBoundingClientRect();
      host.scrollTop -= 100;
      await new Promise((resolve) => setTimeout(resolve, 50));
      moves.add(Math.round(row.getBoundingClientRect().top - top));
    }
    return [...moves];
  });

test('a table of many rows draws those in sight, misses none and stays in place', async ({ page }) => {
  // Names get none to three additions in turn, so the rows can differ in height and a wrong
  // estimate would show.
  await repeat(page, /ProblemOffStatistics\?/, (number) => ({
    totalnum: 1000 + number,
    accountabilityUnitName: `第${number}施工有限公司${'，分公司'.repeat(number % 4)}`,
  }));
  await page.goto('/?gallery=report/totals-problem-statistics');
  await button(page, '全部展开').tap();
  const table = page.locator('problem-report report-table');
  await expect(table.locator('tbody small').first()).toBeVisible();

  const { seen, most } = await table.evaluate(async (host) => {
    const seen = new Set<string>();
    let most = 0;
    // The end is judged before the step is added, so the last rows are still read. Rows seen twice
    // count once in the set.
    for (let end = false; !end; host.scrollTop += 400) {
      await new Promise((resolve) => setTimeout(resolve, 50));
      const cells = [...host.querySelectorAll('tbody td:nth-child(2) button')];
      most = Math.max(most, cells.length);
      for (const { textContent } of cells) seen.add(textContent!.trim());
      // One pixel of tolerance, as scroll positions may be fractions.
      end = host.scrollTop + host.clientHeight >= host.scrollHeight - 1;
    }
    return { seen: seen.size, most };
  });
  expect(seen).toBe(ROWS);
  expect(most).toBeLessThan(ROWS / 2);
  const count = await table.locator('table').getAttribute('aria-rowcount');
  // The last row drawn bears the number of the whole table's last row.
  await expect(table.locator('tr').last()).toHaveAttribute('aria-rowindex', count!);

  // From the end upwards through rows that were never drawn: they are higher than others.
  await button(page, '全部收起').tap();
  await button(page, '全部展开').tap();
  await table.evaluate((host) => host.scrollTo(0, host.scrollHeight / 2));
  expect(await movesUpwards(table)).toEqual([100]);

  // The text of the row at a fixed point tells whether the table stands where it did after the
  // visit to another page.
  const place = () => page.evaluate(() => document.elementFromPoint(60, 400)!.closest('tr')!.innerText);
  const before = await place();
  await page.touchscreen.tap(180, 400);
  await page.locator('point-records').waitFor();
  await back(page, 'point-records');
  expect(await place()).toBe(before);
});

test('a long list of problems to divide shows them all', async ({ page }) => {
  // The dates spread over five days: numbers 0 to 69 fall on the first, 70 to 139 on the second,
  // and 299 on the fifth.
  await repeat(page, /batchResults\?/, (number) => ({
    id: `problem-${number}`,
    regionName: `${number}号房`,
    creationTime: `2026-03-0${1 + Math.floor(number / 70)}T10:00:00`,
  }));
  await page.goto('/?gallery=problem/division-problems');
  const cards = page.locator('problem-division-change .card');
  await cards.first().waitFor();
  expect(await cards.count()).toBeLessThan(ROWS / 2);
  await scrollThrough(cards);
});

test('a long tree opens at what was chosen, and upwards shows the others without a jump', async ({ page }) => {
  await repeat(page, /\/regions\?/, (number) => ({
    id: `STUVK${1e9 + number}`,
    name: `${number}号地块${'，临江路'.repeat(number % 4)}`,
  }));
  await page.goto('/?gallery=widgets/select-tree-modal');
  const column = page.locator('select-list').first();
  await expect(column.locator('.selected')).toBeInViewport();
  expect(await column.locator('.row').count()).toBeLessThan(ROWS / 2);

  expect(await movesUpwards(column)).toEqual([100]);
  await column.evaluate((host) => host.scrollTo(0, 0));
  // At the top the rows above the chosen one have been added, and those below are kept.
  await expect(column.locator('.row')).toHaveCount(ROWS);
});

test('a search shows its first hits, however far the list was scrolled', async ({ page }) => {
  await repeat(page, /\/regions\?/, (number) => ({ id: `STUVK${1e9 + number}`, name: `${number}号地块` }));
  await page.goto('/?gallery=widgets/project-tree');
  const projects = page.locator('project-tree .row.fold');
  await projects.first().waitFor();
  await scrollThrough(projects);
  // Thirty names contain this, from 2 and 12 to 292. The first must be in sight though the list
  // stood at its end.
  await page.getByLabel('搜索').fill('2号');
  await expect(projects.first()).toHaveText('2号地块');
  await expect(projects.first()).toBeInViewport();
});

test('a long list of packages offers every project', async ({ page }) => {
  await repeat(page, /\/regions\?/, (number) => ({ id: `STUVK${1e9 + number}`, name: `${number}号地块` }));
  await openAs(page, 'shigong');
  await page.getByText('问题关闭', { exact: true }).tap();
  const projects = page.locator('offline-package .row.fold');
  await projects.first().waitFor();
  await scrollThrough(projects);
});

test('a search in a table that was scrolled shows its first hits', async ({ page }) => {
  await repeat(page, /softOptionStatisticsByPerson\?/, (number) => ({ userName: `李${number}` }));
  await page.goto('/?gallery=report/totals-persons');
  const table = page.locator('report-table');
  await table.getByText('李0', { exact: true }).waitFor();
  // Every name contains the text searched for next, so the hits stay the same and only the scroll
  // position can bring the first back into sight.
  await table.evaluate((host) => (host.scrollTop = 5000));
  await page.getByLabel('搜索').fill('李');
  await expect(table.getByText('李0', { exact: true })).toBeInViewport();
});

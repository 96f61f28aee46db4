/*
 * Drives the quality dashboard on a 360 by 760 screen and checks its figures against the reports
 * behind them. Each test starts with openDashboard, which returns only once a known project is
 * listed, and leaves nested pages through back, which waits for the page to go. Figures are read
 * from one page, kept in a variable and expected on a later one, so the order of the steps
 * matters. Two tests answer one request themselves to provoke an error or an empty list.
 * expectApart, at the end, measures the drawn text for the test with enlarged letters.
 */
import type { Locator, Page } from '@playwright/test';
import { button, shot } from '../steps/screen';
import { expect, openAs, test } from '../test';

/**
 * Closes the last of the pages that match the selector. Pages of one kind can lie on each other,
 * so it expects one fewer than before instead of none: with two open, it waits until one is left.
 * At least one must be open, or the click finds no button.
 */
async function back(page: Page, from: string): Promise<void> {
  const count = await page.locator(from).count();
  await page.locator(from).last().getByRole('button', { name: '返回', exact: true }).click();
  await expect(page.locator(from)).toHaveCount(count - 1);
}

/**
 * Waiting for 望山雅苑 makes sure that the projects have loaded, so a user passed in here must be able
 * to see that project.
 */
async function openDashboard(page: Page, user: string): Promise<void> {
  await openAs(page, user);
  await page.getByRole('tab', { name: '报表' }).click();
  await button(page, '质量综合看板').click();
  await expect(button(page, /望山雅苑/)).toBeVisible();
}

// The width is also the right edge that expectApart measures against, so the two numbers have to
// change together.
test.use({ viewport: { width: 360, height: 760 } });

test('a group user goes from the dashboard to the summary, a region, and the cards of the projects', async ({
  page,
}) => {
  await openDashboard(page, 'admin');
  await shot(page, 'dashboard');
  await button(page, '集团汇总').click();
  const row = page.locator('group-summary').getByRole('button', { name: /金桂路/ });
  await expect(row).toBeVisible();
  // Kept as a number because the summary and the cards may write it differently. A score of 88.5
  // here is expected as 88.50 on the card further down.
  const score = Number(await row.locator('b').first().innerText());
  await shot(page, 'summary');

  await page.locator('group-summary').getByRole('button', { name: '搜索' }).click();
  // These are the pinyin initials of 南部区域, so the search has to find a company by them as well as
  // by its characters.
  await page.locator('search-company input').fill('nbqy');
  await page.locator('search-company').getByRole('button', { name: '南部区域', exact: true }).click();
  // The region opens in another page of the same kind, hence the last title and not the first.
  await expect(page.locator('quality-composite ion-title').last()).toHaveText('南部区域');

  await page.locator('quality-composite').last().getByRole('button', { name: '项目评分' }).click();
  const cards = page.locator('progress-data-card');
  await expect(cards.filter({ hasText: '金桂路' }).locator('progress-data-score b')).toHaveText(score.toFixed(2));
  await shot(page, 'cards');

  await cards.first().getByRole('button', { name: '现场照片' }).click();
  await page.locator('image-list img').last().click();
  await expect(page.locator('photo-viewer')).toBeVisible();
  await shot(page, 'viewer');
  await page
    .locator('photo-viewer')
    .getByRole('button', { name: /返回|关闭/ })
    .click();
  // The viewer has to be gone by now, since the click waits until nothing covers the button.
  await back(page, 'image-list');
  await cards.first().getByRole('button', { name: '现场视频' }).click();
  await expect(page.locator('video-play video')).toBeVisible();
  await back(page, 'video-play');

  await button(page, '项目状态').click();
  await page.getByRole('checkbox', { name: '在建' }).click();
  await page.getByRole('checkbox', { name: '已交付' }).click();
  await shot(page, 'states');
  await button(page, '确定').click();
  // A list with one pattern also demands exactly one card, so the projects under construction must
  // have left. The s flag lets the dots run across line breaks in the card.
  await expect(cards).toHaveText([/青松公寓.*已交付.*暂无评分/s]);
});

test('the scores are the pass rates that the other reports show', async ({ page }) => {
  // Unlike parseInt, parseFloat ignores the index that map hands over as second argument. It also
  // drops what follows the digits, so "87.5%" becomes 87.5.
  const figures = async (cells: Locator) => (await cells.allInnerTexts()).map(parseFloat);
  await openDashboard(page, 'admin');
  // allInnerTexts does not wait, so the five figures must all begin with a digit before they are
  // read.
  await expect(page.locator('quality-index-bar b')).toHaveText(Array(5).fill(/^\d/));
  const [whole] = await figures(page.locator('quality-index-bar b'));
  await button(page, '集团汇总').click();
  const scores = page
    .locator('group-summary')
    .getByRole('button', { name: /金桂路/ })
    .locator('b');
  await expect(scores).toHaveText(Array(5).fill(/^\d/));
  // The gap skips the second figure, and the fifth is left out. The three that are kept come back
  // in the total and contrast reports.
  const [composite, , finishing, evaluation] = await figures(scores);
  await back(page, 'group-summary');
  await back(page, 'quality-composite');

  await button(page, '各方总表').click();
  for (const name of [/^全部$/, '南部区域', '第一工程公司', '金桂路']) await button(page, name).click();
  const rate = (name: string) => page.locator('total-report-party tr', { hasText: name }).locator('td').last();
  // The number is turned back into text without trailing zeros: a score shown as 88.50 is expected
  // as 88.5% here.
  await expect(rate('第三方')).toHaveText(`${evaluation}%`);
  await expect(rate('金桂路')).toHaveText(`${composite}%`);
  // The first figure of the dashboard, read before the summary was opened, must equal the rate in
  // the row of this region.
  await expect(rate('南部区域')).toHaveText(`${whole}%`);
  await back(page, 'total-report-party');

  await button(page, '实测实量对比表').click();
  for (const name of [
    /对比维度/,
    '按项目对比',
    /^添加项目/,
    '南部区域',
    /^临江城建第一工程公司$/,
    '选择金桂路',
    '确认选择',
    '开始对比',
    '最近90天',
  ])
    await button(page, name).click();
  // The second cell of the row, with heading and data cells counted together, so it does not
  // matter which kind the row begins with.
  const score = (name: string) => page.locator('contrast-report tr', { hasText: name }).locator('td, th').nth(1);
  await expect(score('合计')).toHaveText(`${composite}`);
  await expect(score('抹灰工程')).toHaveText(`${finishing}`);
});

test('a failed refresh takes the projects away and leaves the scores', async ({ page, complaints }) => {
  await openDashboard(page, 'shigong');
  await expect(button(page, '集团汇总')).toHaveCount(0);
  const bar = page.locator('quality-index-bar');
  const figures = (await bar.textContent())!;
  // Set only after the dashboard has loaded, and for one request. The refresh therefore fails,
  // while the retry reaches the server.
  await page.route('**/safeDays*', (route) => route.fulfill({ status: 400, json: {} }), { times: 1 });
  await button(page, '刷新').click();
  await expect(button(page, '重试')).toBeAttached();
  await expect(button(page, /望山雅苑/)).toHaveCount(0);
  // The scores are compared with the text taken before the refresh, which shows that the failure
  // touched the project list alone.
  await expect(bar).toHaveText(figures);
  await button(page, '重试').click();
  await expect(button(page, /望山雅苑/)).toBeVisible();
  // The failed request was provoked here, so what it left in the list is dropped. The array is
  // emptied in place and stays the same object for its other holders.
  complaints.length = 0;
});

test('the towers of a phase show what has been poured, and give way to another phase or one building', async ({
  page,
}) => {
  await openDashboard(page, 'shigong');
  await button(page, /临江花园/).click();
  const door = page.locator('project-buildings').getByRole('button', { name: '楼栋评分' }).first();
  // The first tap gets an empty list of buildings and must end in a message without opening the
  // page. The second tap gets the real answer.
  await page.route('**/regions?*regionType=12*', (route) => route.fulfill({ json: [] }), { times: 1 });
  await door.click();
  await expect(page.getByText('此分期暂未设置楼栋')).toBeVisible();
  await expect(page.locator('building-floor-score')).toHaveCount(0);

  await door.click();
  const captions = page.locator('figcaption');
  // The list demands three captions in this order. For the first tower, any count from 3 to 6 of
  // its 6 floors will do, followed by a score.
  await expect(captions).toHaveText([/1#楼\s*\([3-6]\/6层\)\s*[\d.]+分/, /2#楼/, /3#楼/]);
  await shot(page, 'towers');
  await button(page, '选择分期或楼栋').click();
  await expect(page.locator('item-select-popover .selected')).toHaveText('一期');
  await shot(page, 'phases');
  // 5#楼 belongs to the second phase, as the captions below show, so the popover must be able to
  // leave the current phase in one step.
  await button(page, '5#楼').click();
  await expect(captions).toHaveText([/5#楼/]);
  await expect(page.locator('item-select-popover')).toHaveCount(0);
  await button(page, '选择分期或楼栋').click();
  await expect(page.locator('item-select-popover .selected')).toHaveText('5#楼');
  await button(page, '二期').click();
  await expect(captions).toHaveText([/4#楼/, /5#楼/]);
  await button(page, '节点计划').click();
  // The schedule must follow the phase chosen last, not the one through which the towers were
  // opened.
  await expect(page.locator('node-schedule-component-page ion-title')).toContainText('二期');
});

test('the dashboard leads to the map, the ring, and the schedule of a phase that has lost a node', async ({ page }) => {
  await openDashboard(page, 'jianshe');
  await button(page, '项目地图').click();
  await expect(page.locator('app-home .progress-box').filter({ visible: true }).first()).toBeVisible();
  await back(page, 'app-home');
  await button(page, '进度图表').click();
  await expect(page.locator('enterprise-chart chart-view')).toBeVisible();
  await back(page, 'enterprise-chart');
  await button(page, '节点失守').click();
  await expect(page.locator('project-phase-list ion-title')).toHaveText('节点失守项目分期');
  await page.locator('project-phase-list .row').first().click();
  await expect(page.locator('node-schedule-component-page ion-title')).toContainText('一期');
});

test('no figure of the dashboard runs into the next one where the phone shows large text', async ({ page }) => {
  await openDashboard(page, 'admin');
  await page.addStyleTag({ content: 'html, body { -webkit-text-size-adjust: 130% !important }' });
  await expectApart(page.locator('quality-composite quality-index-bar b'));
  await button(page, '项目评分').click();
  const card = page.locator('progress-data-card').filter({ hasText: '望山雅苑' });
  await expectApart(card.locator('progress-data-score b, progress-data-pillar b'));
  await expectApart(card.locator('progress-data-pillar span'));
  await shot(page, 'large-text');
});

/** Texts that stand side by side keep a gap, and end on the screen. */
async function expectApart(texts: Locator): Promise<void> {
  // evaluateAll takes what is there without waiting, so the first text has to be visible before
  // the measuring.
  await expect(texts.first()).toBeVisible();
  const places = await texts.evaluateAll((all) =>
    all.map((element) => {
      // A range around the contents gives the extent of the letters, where the element's own box
      // could be wider or narrower than its text.
      const range = document.createRange();
      range.selectNodeContents(element);
      const { left, right, top, bottom } = range.getBoundingClientRect();
      return { left, right, top, bottom };
    }),
  );
  places.forEach(({ right, bottom }, index) => {
    const next = places[index + 1];
    // A text counts as on the same line if it starts above the bottom of this one. With a right
    // edge at 118, such a neighbour must begin beyond 120. The last text of a line must end before
    // 358.
    expect(right + 2).toBeLessThan(next && next.top < bottom ? next.left : 360);
  });
}

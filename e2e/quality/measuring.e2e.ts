/*
 * Measures on a drawing by touch, from the download of a package to what the site holds after the
 * upload. The usual path is to open the app as a user, download, choose target and region in the
 * trees, confirm, and then tap points and type their values on the app's own keyboard. Results are
 * checked in three places: the verdict images on the drawing, the request bodies gathered by a
 * listener, and the points asked back from the site. The listener has to be in place before the
 * upload, and the choice has to be confirmed before points are placed. Several tests reload the
 * page in between, so that what they find afterwards cannot come from the memory of the page.
 */
import type { APIRequestContext, Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { people, tokenOf } from '../../server/site/base/people';
import type { MeasuredPoint } from '../../src/api/v2/checks/batch.model';
import { hold, middleOf } from '../hold';
import { otherPhone } from '../steps/accept-batch';
import { downloadFirst, exactButton, settled } from '../steps/screen';
import { expect, openAs, test } from '../test';

/**
 * The match is exact because 合格 is also part of 不合格, which would otherwise be counted along.
 */
const faces = (page: Page, verdict: string) => page.getByRole('img', { name: verdict, exact: true });
/**
 * Yields the buttons that show the current choice, in order. Hidden ones are left out, since they
 * would shift the positions that the tests pick by number.
 */
const bar = (page: Page) => page.locator('measure-batchs > * > .bar button').filter({ visible: true });

/**
 * Taps one name after the other, as each tap can open the list that holds the next. A plain string
 * also matches within longer names, so 桩基 fits 桩基工程 too; the last match is taken instead of
 * failing on several. Where that is too loose, callers pass a pattern such as /^表面平整度/.
 */
async function choose(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await page.locator('.trees').getByRole('button', { name }).last().tap();
}

/** Confirms the choice and waits until the view has settled on its drawing. */
async function confirm(page: Page): Promise<void> {
  await choose(page, '确认选择');
  await settled(page);
}

/**
 * Fetches the first package offered for 临江花园 and then enters 一期, so the caller ends up where a
 * choice can be made.
 */
async function download(page: Page, tile: string): Promise<void> {
  await exactButton(page, tile).tap();
  await exactButton(page, '临江花园').tap();
  await downloadFirst(page);
  await exactButton(page, '一期').tap();
}

/**
 * Each entry is the whole label of one key. A number has to be spread into its characters, while
 * 确定 stays one entry: [...'2800', '确定'] makes five taps.
 */
async function type(page: Page, keys: string[]): Promise<void> {
  for (const key of keys) await page.locator('keyboard').getByText(key, { exact: true }).tap();
}

/** Places a point for each value, side by side. */
async function measure(page: Page, y: number, values: string[]): Promise<void> {
  // The tool is tapped only if it is not pressed yet, so that a further call on the same drawing
  // does not switch it off.
  const tool = exactButton(page, '测量点');
  if ((await tool.getAttribute('aria-pressed')) !== 'true') await tool.tap();
  for (const [index, value] of values.entries()) {
    // Five values land at x = 50, 115, 180, 245 and 310, far enough apart to be points of their
    // own.
    await page.touchscreen.tap(50 + index * 65, y);
    // Typing waits until the keyboard has nearly slid in, and the next point until it is gone, or
    // the taps could land on the wrong thing.
    await expect(page.locator('keyboard')).toBeInViewport({ ratio: 0.9 });
    // The sign is a key of its own and comes first here: '-5' becomes +/-, 5, 确定, and '2.5'
    // becomes 2, ., 5, 确定.
    await type(page, [...[...value].map((key) => (key === '-' ? '+/-' : key)), '确定']);
    await expect(page.locator('keyboard')).not.toBeInViewport();
  }
}

/**
 * Asks the site directly with the token of person 1001, so the answer does not depend on what the
 * page shows. Answer is merely the caller's word for the shape; the JSON is not checked against
 * it.
 */
async function fromSite<Answer>(request: APIRequestContext, path: string): Promise<Answer> {
  const headers = { Authorization: `Bearer ${tokenOf(people().find(1001)!)}` };
  return (await request.get(`/api/v2/${path}`, { headers })).json();
}

/** The uploaded checks, as the app sent them. */
function sentMatters(page: Page): any[] {
  // The list is handed out empty and fills while the page sends, so it must be read after the
  // upload. Each body is an array and is spread, which makes one entry per matter.
  const sent: any[] = [];
  page.on('request', (one) => {
    if (one.method() === 'POST' && /matter/i.test(one.url())) sent.push(...one.postDataJSON());
  });
  return sent;
}

test('measured values outlive the app, and reach the site with their verdicts and rates', async ({
  page,
  request,
  complaints,
}) => {
  const sent = sentMatters(page);
  await openAs(page, 'shigong');
  await download(page, '实测实量');
  // From here on the app has no site, until the route is taken away before the upload. The package
  // had to be downloaded first.
  await page.route('**/api/**', (route) => route.abort('internetdisconnected'));
  await choose(page, '主体结构', '混凝土结构工程', /^表面平整度/);
  await choose(page, '确认选择', '一标段', '1#楼', '5层');
  await confirm(page);
  // 3, 8 and 2.5 pass, 9 fails and 13 is a 爆点, which gives the three counts below.
  await measure(page, 400, ['3', '8', '9', '13', '2.5']);
  await expect(faces(page, '合格')).toHaveCount(3);
  await expect(faces(page, '不合格')).toHaveCount(1);
  await expect(faces(page, '爆点')).toHaveCount(1);

  // A choice that is given up leaves the bar on the one that the values go to.
  await bar(page).nth(2).tap();
  // 6层 is tapped and then given up, so the bar must still name 5层.
  await choose(page, '6层', '取消选择');
  await expect(bar(page).nth(2)).toHaveText('一标段1#楼5层');
  await bar(page).nth(2).tap();
  await choose(page, '5层');

  await bar(page).nth(1).tap();
  await choose(page, /^表面平整度/, '截面尺寸偏差');
  await confirm(page);
  await measure(page, 500, ['-5', '-6', '8', '0']);
  // The fifth point gets its 7 without the confirm key, so its value is still being typed when the
  // app ends.
  await page.touchscreen.tap(330, 450);
  await type(page, ['7']);

  // The phone ends the app once another one is in front.
  await page.evaluate(() => {
    // A property on the document itself hides the inherited one, so handlers read true. Setting it
    // fires no event, hence the dispatch after it.
    Object.defineProperty(document, 'hidden', { value: true });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  // Leaves the app a second to store the value before the reload ends the page.
  await page.waitForTimeout(1000);
  await page.reload();
  await exactButton(page, /实测实量/).tap();
  await exactButton(page, '一期').tap();
  await expect(bar(page)).toHaveText(['混凝土结构工程', '截面尺寸偏差', '一标段1#楼5层']);
  await confirm(page);
  // -5, 8, 0 and the unconfirmed 7 pass, -6 fails. Without the 7 there would be three.
  await expect(faces(page, '合格')).toHaveCount(4);
  await expect(faces(page, '不合格')).toHaveCount(1);

  await bar(page).first().tap();
  await choose(page, '装饰装修', '房间尺寸与观感', '饰面平整度');
  await confirm(page);
  await exactButton(page, '测量点').tap();
  await page.touchscreen.tap(200, 400);
  // This target asks for a grade at its first point, before the value is typed.
  await exactButton(page, '高级抹灰').tap();
  // The arrow saves what was typed last, also without the confirm key.
  await type(page, ['4']);
  await exactButton(page, '返回').tap();
  await exactButton(page, '一期').tap();
  await confirm(page);
  await expect(faces(page, '不合格')).toHaveCount(1);
  await exactButton(page, '测量点').tap();

  await bar(page).nth(1).tap();
  await choose(page, '饰面平整度', '吊顶水平度极差');
  await confirm(page);
  await page.touchscreen.tap(100, 400);
  await expect(page.locator('value-picker .slots button').first()).toBeVisible();
  // One point takes three values here, each closed by 确定, and counts as a single point with the
  // verdict on 1,9,4 together.
  await type(page, ['1', '确定', '9', '确定']);
  // After two entries the first slot must still be fully in view, so that the row has not scrolled
  // it away.
  await expect(page.locator('value-picker .slots button').first()).toBeInViewport({ ratio: 1 });
  await type(page, ['4', '确定']);
  await expect(faces(page, '合格')).toHaveCount(1);

  // Reading with splice also empties the list, so the failed requests of the time without a
  // network do not stay in it. Any other complaint from that time fails the test.
  expect(complaints.splice(0).filter((text) => !/ERR_INTERNET_DISCONNECTED|Failed to fetch/.test(text))).toEqual([]);
  await page.unroute('**/api/**');
  await exactButton(page, /^上传/).tap();
  // One row for each of the four targets measured above.
  await expect(page.locator('offline-list .row')).toHaveCount(4);
  await exactButton(page, '上传').tap();
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).tap();
  await expect(page.getByText('上传完成')).toBeVisible();
  await expect(page.locator('offline-list')).toHaveCount(0);
  await expect(faces(page, '有未上传的数据')).toHaveCount(0);

  const { regionId } = sent[0];
  const points = await fromSite<MeasuredPoint[]>(
    request,
    `enterprise/STUVK/batch/targetValues?batchType=1&regionId=${regionId}`,
  );
  // Both sides are sorted, as the order of the answer does not matter here. The last number is the
  // verdict: 1 for 合格, 2 for 不合格 and 4 for 爆点, so 9 ends in 2 and 13 in 4.
  expect(points.map(({ targetName, values, result }) => `${targetName} ${values} ${result}`).sort()).toEqual(
    [
      ...['3 1', '8 1', '9 2', '13 4', '2.5 1'].map((text) => `表面平整度 ${text}`),
      ...['-5 1', '-6 2', '8 1', '0 1', '7 1'].map((text) => `截面尺寸偏差 ${text}`),
      '饰面平整度 4 2',
      '吊顶水平度极差 1,9,4 1',
    ].sort(),
  );
  // The rates follow in the order of sending: 3 of 5 is 0.6, 4 of 5 is 0.8, then 0 of 1 and 1 of
  // 1. The 爆点 counts as not passed.
  const targets = sent.flatMap(({ libraries }) => libraries[0].targets);
  expect(targets.map(({ rate, accountabilityUnitName }) => [rate, accountabilityUnitName])).toEqual(
    [0.6, 0.8, 0, 1].map((rate) => [rate, '宏筑建筑工程有限公司']),
  );

  await bar(page).nth(2).tap();
  await expect(page.locator('.trees').getByRole('button', { name: '5层' })).toContainText('已测');

  // The reports agree with the points above: 3 of 5 and 4 of 5 in the concrete, 0 of 1 and 1 of 1 in the rooms.
  await page.reload();
  await page.getByRole('tab', { name: '报表' }).tap();
  const rows = page.locator('tbody tr').filter({ visible: true });
  const ofFloor = rows.filter({ hasText: '园一期1#楼5层' });
  // Each report has one row per group of targets. Concrete shows 70%, which is both the mean of
  // 60% and 80% and 7 of 10 points; the rooms show 50%, from 0 of 1 and 1 of 1.
  for (const report of ['质量报表', '实测实量记录表']) {
    await exactButton(page, report).tap();
    await expect(ofFloor.filter({ hasText: '混凝土结构工程' })).toHaveText([/陈志强\s*70%/]);
    await expect(ofFloor.filter({ hasText: '房间尺寸与观感' })).toHaveText([/陈志强\s*50%/]);
    // The second report is left open, since the details below are opened from its rows.
    if (report === '质量报表') await exactButton(page, '返回').tap();
  }
  await ofFloor.getByText('混凝土结构工程').tap();
  await expect(rows).toHaveText([/表面平整度\s*施工单位\s*3\/5\s*60%/, /截面尺寸偏差\s*施工单位\s*4\/5\s*80%/]);
  await exactButton(page, '表面平整度').tap();
  await expect(page.locator('report-result-check .summary')).toContainText('60%');
  // One marker for each of the five flatness points, the failed ones included.
  await expect(page.locator(`report-result-check ${mapParts.marker}`)).toHaveCount(5);
});

test('what colleagues measure on one floor with packages of one morning is all there', async ({
  page,
  browser,
  request,
  complaints,
}) => {
  const begin = async (phone: Page, user: string) => {
    await openAs(phone, user);
    await download(phone, '实测实量');
    await choose(phone, '主体结构', '混凝土结构工程', /^表面平整度/);
    await choose(phone, '确认选择', '一标段', '1#楼', '6层');
    await confirm(phone);
  };
  const upload = async (phone: Page) => {
    await exactButton(phone, /^上传/).tap();
    await exactButton(phone, '上传').tap();
    await phone.getByRole('alertdialog').getByText('上传', { exact: true }).tap();
    await expect(phone.getByText('上传完成')).toBeVisible();
    await expect(phone.locator('offline-list')).toHaveCount(0);
  };
  // Both phones load their package before either uploads, so neither knows of the points of the
  // other.
  await begin(page, 'shigong');
  await otherPhone(browser, complaints, async (colleague) => {
    await begin(colleague, 'site9123456');
    await measure(colleague, 400, ['3', '13']);
    // The values are taken on both phones before the first upload. The colleague then sends first,
    // and this phone sends a package that has become outdated by then.
    await measure(page, 400, ['5', '6']);
    await upload(colleague);
    await upload(page);
  });
  await measure(page, 500, ['7']);
  await upload(page);

  // No region is given, so points of other places come along and are filtered out by the end of
  // the region's name.
  const points = await fromSite<MeasuredPoint[]>(request, 'enterprise/STUVK/batch/targetValues?batchType=1');
  const own = points.filter(({ regionFullName }) => regionFullName?.endsWith('1#楼6层'));
  // The order counts here. The groups run on across the phones in the order of uploading: 3 and 13
  // take 1 and 2, 5 and 6 follow with 3 and 4, and the later 7 gets 5. Equal numbers would mean
  // that one phone had overwritten the other.
  expect(own.map(({ values, groupIndex }) => `${values} ${groupIndex}`)).toEqual(['3 1', '13 2', '5 3', '6 4', '7 5']);
});

test('a safety measurement is recorded for the unit that works there', async ({ page }) => {
  const sent = sentMatters(page);
  await openAs(page, 'shigong');
  await download(page, '安全实测');
  // The region comes first here, and the unit is the first thing chosen after it.
  await choose(page, '一标段', '1#楼', '2层', '确认选择');
  await choose(page, '鼎安机电', '脚手架', '立杆纵距偏差');
  await confirm(page);
  await measure(page, 400, ['30', '60']);
  await exactButton(page, '帮助').tap();
  await expect(page.getByText('用钢卷尺量相邻立杆的中心距。')).toBeVisible();
  await exactButton(page, '关闭').tap();
  await exactButton(page, '返回').tap();
  await exactButton(page, '上传').tap();
  await expect(page.getByText('上传完成')).toBeVisible();

  // A single entry also shows that nothing was sent twice. Its type is 2, while the other
  // measurements are asked for with type 1.
  expect(sent.map(({ batchType }) => batchType)).toEqual([2]);
  // One of the two values passes, which makes 1 / 2 = 0.5.
  expect(sent[0].libraries[0].targets).toMatchObject([
    { rate: 0.5, accountabilityUnitName: '鼎安机电安装有限公司(FB-2025-042)' },
  ]);
});

test('points that are set in advance come back as the points to measure', async ({ page, browser, complaints }) => {
  const points = page.locator('.qv-marker');
  // The phone can be passed in because the same group is chosen on a second one later. The points
  // locator above belongs to the first page, so the second phone looks up its own.
  const chooseGroup = async (phone = page) => {
    await choose(phone, '一标段', '1#楼', '3层', '302', '主体结构', '户内尺寸', '结构净高');
    await confirm(phone);
  };
  await openAs(page, 'shigong');
  await download(page, '预设点位');
  await chooseGroup();
  await exactButton(page, '预设').tap();
  await page.touchscreen.tap(120, 300);
  await exactButton(page, '下一个部位').tap();
  await type(page, [...'2900.5']);
  await type(page, ['确定']);
  // The next one gets no value.
  await page.touchscreen.tap(250, 300);
  await type(page, ['确定']);
  // Exactly one label is expected, so the point that was confirmed without a value has not been
  // kept.
  await expect(points).toHaveText(['主卫']);

  // Remembered for the whole test: the shift is measured against it right after the moving, and
  // again after upload and reload.
  const before = await middleOf(points);
  await hold(page, points, 700);
  await exactButton(page, '移动').tap();
  const movable = page.locator('.velmor-marker-draggable');
  await expect(movable).toHaveCount(1);
  await hold(page, points, 50, 60);
  await expect.poll(async () => (await middleOf(points)).y - before.y).toBeGreaterThan(40);
  // A tap ends the moving, but none that follows it at once.
  await expect(async () => {
    // The tap is skipped once the moving has ended, because a tap on the drawing could then place
    // another point. The short timeout below lets a failed try be repeated soon.
    if (await movable.count()) await page.touchscreen.tap(100, 250);
    await expect(movable).toHaveCount(0, { timeout: 1000 });
  }).toPass();
  await settled(page);
  await page.touchscreen.tap(250, 300);
  await exactButton(page, '下一个部位').tap();
  await type(page, ['1', '确定']);
  // The point added last is the one deleted, so the moved one must be left.
  await hold(page, points.last(), 700);
  await exactButton(page, '删除').tap();
  await expect(points).toHaveText(['主卫']);
  await page.waitForTimeout(500);

  await page.reload();
  await exactButton(page, /预设点位/).tap();
  await exactButton(page, '上传').tap();
  await expect(page.getByText('上传完成')).toBeVisible();
  await exactButton(page, '一期').tap();
  await chooseGroup();
  // The package is read anew here, so the new position was stored and not just drawn.
  expect((await middleOf(points)).y - before.y).toBeGreaterThan(40);
  await points.tap();
  await expect(page.locator('house-part-chooser')).toContainText('2900.5');
  await type(page, ['1']);
  // Once the point is uploaded, this user can open it but no longer change its value.
  await expect(page.getByText('仅集团用户可操作')).toBeVisible();
  await exactButton(page, '回到工作台').tap();
  await exactButton(page, '是').tap();

  await otherPhone(browser, complaints, async (group) => {
    await openAs(group, 'admin');
    await download(group, '预设点位');
    await chooseGroup(group);
    await group.locator('.qv-marker').tap();
    await expect(group.locator('house-part-chooser')).toContainText('2900.5');
    // Typing replaces the old 2900.5 instead of adding to it, as 2800 is what shows up at the end.
    await type(group, [...'2800', '确定']);
    await exactButton(group, '返回').tap();
    await exactButton(group, '上传').tap();
    await expect(group.getByText('上传完成')).toBeVisible();
  });
  // The download has to come after the upload of the other phone, or the package would still hold
  // 2900.5.
  await download(page, '实测实量');
  await choose(page, '主体结构', '户内尺寸', '结构净高', '确认选择', '一标段', '1#楼', '3层', '302');
  await confirm(page);
  // Where points are set in advance there is no tool to place others; the given ones are tapped.
  await expect(exactButton(page, '测量点')).toHaveCount(0);
  await points.tap();
  await expect(page.locator('value-picker').filter({ visible: true })).toContainText('2800');
});

test('each pile keeps its own form, and points on a drawing their unit', async ({ page }) => {
  const form = page.locator('measure-batchs-forms');
  await page.goto('/?gallery=measure/area-tags');
  await page.locator('.trees select-tree').waitFor();
  await choose(page, '地基与基础', '桩基工程', '桩基施工记录', '一标段', '桩基', '桩基工程', '确认选择');
  // Two piles get different kinds and lengths, so that a form shared between them would show up as
  // 管桩 and 9 on ZH2 below.
  for (const [pile, kind, length] of [
    ['ZH2', '灌注桩', '8'],
    ['ZH3', '管桩', '9'],
  ]) {
    await exactButton(page, pile).tap();
    await exactButton(page, kind).tap();
    await exactButton(page, '桩长(m)').tap();
    await type(page, [length, '确定']);
    await form.locator('ion-button', { hasText: '确定' }).tap();
    await expect(form).toHaveCount(0);
  }

  await bar(page).first().tap();
  await choose(page, '灌注桩成孔');
  await bar(page).nth(1).tap();
  await choose(page, '二标段', '室外', '室外工程');
  await confirm(page);
  await exactButton(page, '测量点').tap();
  await page.touchscreen.tap(200, 450);
  await expect(page.locator('.contractor')).toContainText('宏筑建筑');
  await page.locator('.contractor').tap();
  // The chooser is confirmed without a new choice, and the unit that was filled in by itself has
  // to stay.
  await page.locator('ion-modal').getByText('确定').tap();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(page.locator('.contractor')).toContainText('宏筑建筑');

  await page.reload();
  await page.locator('.trees select-tree').waitFor();
  await choose(page, '地基与基础', '桩基工程', '桩基施工记录', '一标段', '桩基', '桩基工程', '确认选择');
  // A pattern is used since the label of a pile can hold more than its name once its form is
  // filled in.
  await exactButton(page, /^ZH2/).tap();
  await expect(form).toContainText('灌注桩');
  await expect(exactButton(page, '桩长(m)')).toHaveText('8');
});

test('the form of a pile goes up with the acceptance', async ({ page }) => {
  const sent = sentMatters(page);
  await openAs(page, 'shigong');
  await download(page, '工序验收');
  await choose(page, '地基与基础', '桩基工程', '桩基施工记录', '一标段', '桩基', '桩基工程', '确认选择');
  await exactButton(page, 'ZH5').tap();
  await exactButton(page, '灌注桩').tap();
  await exactButton(page, '桩长(m)').tap();
  await type(page, ['9', '确定']);
  await page.locator('measure-batchs-forms ion-button', { hasText: '确定' }).tap();
  await expect(page.locator('measure-batchs-forms')).toHaveCount(0);

  await page.reload();
  await exactButton(page, /工序验收/).tap();
  await exactButton(page, /^待上传/).tap();
  await page.locator('upload-package').getByText('一期').last().tap();
  await expect(page.locator('offline-list .row')).toHaveCount(1);
  await exactButton(page, '上传').tap();
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).tap();
  await expect(page.getByText('上传完成')).toBeVisible();
  const [form] = sent[0].libraries[0].libraryExtends;
  // The name is the pile and the other name the kind that was chosen for it.
  expect(form).toMatchObject({ name: 'ZH5', aliasName: '灌注桩' });
  expect(form.fields).toContainEqual(expect.objectContaining({ name: '桩长(m)', value: '9' }));

  await page.reload();
  await exactButton(page, /工序验收/).tap();
  await exactButton(page, '一期').tap();
  await choose(page, '地基与基础', '桩基工程', '桩基施工记录', '一标段', '桩基', '桩基工程', '确认选择');
  // One chip is expected, so no pile but ZH5 is marked as entered.
  await expect(page.locator('.piles .chip', { hasText: '已录入' })).toHaveText([/ZH5/]);
});

test('a choice can begin with the region', async ({ page }) => {
  await page.goto('/?gallery=measure/area-region-first');
  await page.locator('.trees select-tree').waitFor();
  await choose(page, '一标段', '1#楼', '6层', '确认选择', '主体结构', '砌筑工程', '墙面垂直度');
  await confirm(page);
  await measure(page, 400, ['2']);
  // With the region first the bar has four buttons, and the region leads instead of closing the
  // row.
  await expect(bar(page)).toHaveText(['一标段1#楼6层', '主体结构', '砌筑工程', '墙面垂直度']);
  await expect(faces(page, '合格')).toHaveCount(1);
});

test('the page goes over to another package, and back to a target that waits', async ({ page }) => {
  await openAs(page, 'shigong');
  await download(page, '实测实量');
  await choose(page, '主体结构', '砌筑工程', '墙面垂直度', '确认选择', '一标段', '1#楼', '4层');
  await confirm(page);
  await measure(page, 400, ['2']);
  // The package is refreshed while the value 2 has not been uploaded, so the refresh must not drop
  // it.
  await exactButton(page, '刷新').tap();
  await page.getByRole('alertdialog').getByText('刷新', { exact: true }).tap();
  // The progress has to be seen first. A check for its absence alone could pass before it has even
  // appeared.
  await expect(page.locator('package-progress').last()).toBeVisible();
  await expect(page.locator('package-progress')).toHaveCount(0);
  // Gives a late redraw time to happen, so that a point lost by it would be noticed.
  await page.waitForTimeout(1500);
  await expect(faces(page, '合格')).toHaveCount(1);

  await exactButton(page, '临江花园一期').tap();
  await page.locator('ion-modal').getByText('临江花园').nth(1).tap();
  await page.locator('ion-modal').getByText('下载', { exact: true }).first().tap();
  // Two 刷新 mean that both packages are on the phone now.
  await expect(page.locator('ion-modal').getByText('刷新', { exact: true })).toHaveCount(2);
  await exactButton(page, '二期').tap();
  // The choice made in 一期 does not carry over; the bar shows its prompts.
  await expect(bar(page)).toHaveText(['请选择分项', '请选择指标', '部位']);

  await exactButton(page, '临江花园二期').tap();
  await exactButton(page, '待上传').tap();
  // Leads from the list of waiting uploads in 二期 back to the target in 一期, with the whole choice
  // restored.
  await exactButton(page, '查看').tap();
  await exactButton(page, /^墙面垂直度/).tap();
  await expect(bar(page)).toHaveText(['砌筑工程', '墙面垂直度', '一标段1#楼4层']);
  await expect(faces(page, '合格')).toHaveCount(1);
});

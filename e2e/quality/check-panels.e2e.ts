/*
 * Saves acceptance batches in the different entry panels and compares what is sent with what was
 * tapped in. A test first replaces the site's parameters so that the wanted panel comes up, then
 * picks its place in the trees, tries to save too early and fills in what the refusal asks for.
 * The upload yields the check from the body of its request, and the points are shortened to
 * strings for comparison. Routes have to be set before the app loads.
 */
import type { Page } from '@playwright/test';
import type { MatterRecord } from '../../src/api/v2/checks/batch.model';
import { hold } from '../hold';
import { test } from '../own-site';
import { downloadFirst, exactButton, settled, shot, tapButtons } from '../steps/screen';
import { expect, openAs } from '../test';

/**
 * A name may be found more than once in the trees and the last match is tapped, so the names must
 * come in the order in which the trees offer them.
 */
async function choose(page: Page, ...names: string[]): Promise<void> {
  for (const name of names) await page.locator('.trees').getByRole('button', { name }).last().tap();
}

/** Opens the procedure acceptance of a site that is set to this panel. */
async function open(page: Page, panel: string, config: Record<string, unknown> = {}): Promise<void> {
  const settings = Object.entries({ 'biz16384:panel': panel, ...config });
  await page.route(/paramet/i, async (route) => {
    const list = await (await route.fetch()).json();
    // Rows that the test sets itself are taken out of the server's list first, so that no
    // parameter is there twice.
    const others = list.filter(({ parameterName }: any) => settings.every(([name]) => name !== parameterName));
    const own = settings.map(([parameterName, parameterValue]) => ({ parameterName, parameterValue }));
    await route.fulfill({ json: [...others, ...own] });
  });
  await openAs(page, 'shigong');
  await tapButtons(page, '工序验收', '临江花园');
  await downloadFirst(page);
  await tapButtons(page, '一期');
}

async function refused(page: Page, message: string): Promise<void> {
  await tapButtons(page, '保存');
  await expect(page.getByText(message)).toBeVisible();
  // A message left standing would satisfy the next call too, even if that save was not refused.
  await page.locator('ion-toast').evaluateAll((all) => all.forEach((one) => (one as any).dismiss()));
}

/**
 * Works for a camera that is still empty, as it ends by waiting for exactly one photo. With
 * several cameras in view the last one is used.
 */
async function photograph(page: Page): Promise<void> {
  const camera = page.locator('images-camera').filter({ visible: true }).last();
  await camera.getByText('拍照').tap();
  const sheet = page.locator('ion-action-sheet');
  await sheet
    .getByText(/^(示例照片|拍照)$/)
    .first()
    .waitFor();
  // The sheet may offer the sample at once or only behind 拍照. Since count doesn't wait, one of the
  // two must be there before it is asked.
  if (!(await sheet.getByText('示例照片').count())) await sheet.getByText('拍照').tap();
  await sheet.getByText('示例照片').tap();
  await expect(camera.locator('.img-loaded')).toHaveCount(1);
}

async function tapDrawing(page: Page, x: number, y: number): Promise<void> {
  // A tap by coordinates waits for nothing, so the page has to stand still first.
  await settled(page);
  await page.touchscreen.tap(x, y);
}

/** Leaves the entry page and uploads; yields the one check that was sent. */
async function upload(page: Page): Promise<MatterRecord> {
  await expect(page.locator('batch-block')).toContainText('未上传');
  await tapButtons(page, '返回', '待上传', '查看');
  const sent = page.waitForRequest((one) => one.method() === 'POST' && /matter/i.test(one.url()));
  await tapButtons(page, '上传');
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).tap();
  const matters = (await sent).postDataJSON();
  expect(matters).toHaveLength(1);
  return matters[0];
}

/**
 * Gives one string per target of the first library, with each point as value:result and an @ if it
 * has a position. In 3:1@ 30:4@ the point 3 passed with 1 and 30 failed with 4, and both are
 * marked.
 */
const pointsOf = ({ libraries: [{ targets }] }: MatterRecord) =>
  targets.map(({ values }) =>
    values.map(({ values, result, lat }) => `${values}:${result}${lat ? '@' : ''}`).join(' '),
  );

test('a batch of a configured unit is saved only with its marks, values and photo', async ({ page }) => {
  await open(page, 'unit');
  await choose(page, '主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '4层', '确认选择');
  await tapButtons(page, /^施工班组/);
  await shot(page, 'unit-teams');
  await tapButtons(page, '木工班组');
  await page.getByRole('checkbox', { name: '保护层厚度偏差' }).tap();
  await refused(page, '未去勾的必须录入指标值！');
  // Enters two points, 3 and 30. The second fails, which is why the next save asks for a mark.
  await tapButtons(page, '3', '下一检查点', '3', '0');
  await shot(page, 'unit-keys');
  await tapButtons(page, '收起键盘');
  await refused(page, '指标:受力钢筋间距偏差没有原位标注');
  await tapButtons(page, '30', '标记位置');
  await tapDrawing(page, 200, 400);
  await tapButtons(page, '确定', '收起键盘', /^整改期限/, '3天', '确定');
  await refused(page, '请拍摄验收照片');
  await photograph(page);
  await shot(page, 'unit-end');
  await tapButtons(page, '保存', /^第1批/);
  await expect(exactButton(page, /^整改期限/)).toContainText('3天');
  await expect(exactButton(page, /^施工班组/)).toContainText('木工班组');
  await page.waitForTimeout(800);
  await tapButtons(page, '取消');
  await shot(page, 'unit-list');

  const matter = await upload(page);
  expect(pointsOf(matter)).toEqual(['1:1', '1:1', '3:1@ 30:4@']);
  expect(matter.libraries[0].teamName).toBe('木工班组');
  // The time limit of three days is looked for at the failed point, the second of the third
  // target.
  expect(matter.libraries[0].targets[2].values[1].timeLimit).toBe(3);
});

test('where a region has no drawing, a batch fails without marks', async ({ page }) => {
  // Both spellings are caught, and before the package is downloaded, so it comes without drawings.
  // The 30 that needed a mark in the test above must then be saved without one.
  await page.route(/\/(darwings|drawings)\b/, (route) => route.fulfill({ json: [] }));
  await open(page, 'unit');
  await choose(page, '主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '4层', '确认选择');
  await tapButtons(page, /^施工班组/, '木工班组');
  await page.getByRole('checkbox', { name: '保护层厚度偏差' }).tap();
  await refused(page, '未去勾的必须录入指标值！');
  await tapButtons(page, '3', '0', '收起键盘');
  await photograph(page);
  await tapButtons(page, '保存');
  await expect(exactButton(page, /^第1批/)).toBeVisible();
});

test('a batch of the supply list is marked and measured on the drawing', async ({ page }) => {
  await open(page, 'supply');
  await choose(page, '主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '5层', '确认选择');
  await tapButtons(page, /^责任人/, '陈志强', '确定');
  await tapButtons(page, '不合格', '完成');
  await refused(page, '指标:钢筋连接方式及接头位置不合格,没有原位标注');
  await tapButtons(page, '标记位置', '添加标记');
  await tapDrawing(page, 200, 400);
  await page.getByPlaceholder('请输入问题描述').fill('接头错开不足');
  await photograph(page);
  await tapButtons(page, '确定');
  await expect(page.locator('.qv-marker drawing-pin')).toHaveCount(1);
  // The second mark is set only to be deleted: a finger resting on it for 700 ms brings up 删除.
  await tapDrawing(page, 80, 420);
  await tapButtons(page, '确定');
  const second = page.locator('.qv-marker drawing-pin', { hasText: '2' });
  await settled(page);
  await hold(page, second, 700);
  await shot(page, 'supply-marks');
  await tapButtons(page, '删除');
  await expect(second).toHaveCount(0);
  await tapButtons(page, '完成', '保存', '继续录入');

  for (const [target, digit] of [
    ['受力钢筋间距偏差', '4'],
    ['保护层厚度偏差', '2'],
  ]) {
    // The second round begins with the first target still chosen, so its name opens the tree again
    // and a tap there takes it out.
    if (digit === '2') await tapButtons(page, '受力钢筋间距偏差');
    if (digit === '2') await choose(page, '受力钢筋间距偏差');
    await choose(page, target, '确认选择');
    await expect(page.locator('.trees')).toHaveCount(0);
    if (digit === '4') await tapButtons(page, '测量点');
    // The digit also sets the place: 4 taps at x = 200 and 2 at x = 100, so the points lie apart.
    await tapDrawing(page, 50 * Number(digit), 400);
    await expect(page.locator('keyboard')).toBeInViewport({ ratio: 0.9 });
    await page.locator('keyboard').getByText(digit, { exact: true }).tap();
    await shot(page, 'supply-measuring');
    await page.locator('keyboard').getByText('确定').tap();
    await expect(page.locator('keyboard')).not.toBeInViewport();
  }
  await tapButtons(page, '完成');
  // One of the two targets without measurements failed, which gives 50%; both measured ones hold,
  // which gives 100%.
  await expect(page.locator('result-bar')).toContainText(/主控项：不合格 50.00%\s*实测项：合格 100.00%/);
  await shot(page, 'supply-top');
  await page.locator('result-bar').scrollIntoViewIfNeeded();
  await shot(page, 'supply-end');
  // The new batch is opened only to see that it takes over the person in charge. It is discarded,
  // as the upload expects a single check.
  await tapButtons(page, '保存', '新建验收批');
  await expect(exactButton(page, /^责任人/)).toContainText('陈志强');
  await tapButtons(page, '取消', '丢弃');

  const matter = await upload(page);
  expect(pointsOf(matter)).toEqual(['1:1', '4:4@', '4:1@', '2:1@']);
  expect(matter.libraries[0].targets[1].values[0]).toMatchObject({
    description: '接头错开不足',
    liabilityName: '陈志强',
  });
});

test('an EPC batch begins with its region, and keeps its form', async ({ page }) => {
  await open(page, 'epc');
  await choose(page, '一标段', '1#楼', '4层', '确认选择', '主体结构', '模板工程', '模板安装', '确认选择');
  await expect(page.getByText('验收批（第1批第1次验收）')).toBeVisible();
  await tapButtons(page, '长(m)', '6', '下一项', '2', '确定');
  await shot(page, 'epc-top');
  await refused(page, '未去勾的必须录入指标值！');
  await tapButtons(page, '2', '下一值', '4');
  await shot(page, 'epc-keys');
  await tapButtons(page, '确定');
  await refused(page, '请拍摄附件照片');
  await photograph(page);
  await tapButtons(page, '保存');

  const matter = await upload(page);
  expect(pointsOf(matter)).toEqual(['1:1', '1:1', '2:1 4:1']);
  // Length 6 times 2 gives 12, which was never typed: the form works out its last field.
  expect(matter.libraries[0].libraryExtends![0].fields.at(-1)!.value).toBe(12);
});

for (const panel of ['unit', 'supply', 'epc'])
  test(`the ${panel} panel reviews an accepted batch under the unit that it has`, async ({ page }) => {
    await page.goto(`/?gallery=acceptance/panel-${panel}&user=jianli`);
    // Tapping a batch that is accepted already opens its second check, where the unit is taken
    // over and can't be changed.
    await tapButtons(page, /^第1批/);
    await expect(page.getByText('第1批第2次验收')).toBeVisible();
    await expect(exactButton(page, /^责任单位/)).toContainText('宏筑建筑');
    await expect(exactButton(page, /^责任单位/)).toBeDisabled();
    await expect(page.getByRole('checkbox', { name: '施工单位已自检' })).toBeChecked();
  });

for (const panel of ['classic', 'unit'])
  test(`where batches are accepted once, the ${panel} panel refuses a second check but takes a new batch`, async ({
    page,
  }) => {
    await open(page, panel, { 'biz16384:config': { ignoreReview: true } });
    await choose(page, '主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '2层', '确认选择');
    await tapButtons(page, /^第1批/);
    await expect(page.getByText('您已完成该批次验收')).toBeVisible();
    await shot(page, `${panel}-once`);
    // The refusal holds for the batch and not for the floor: a new batch there starts again at its
    // first check.
    await tapButtons(page, '新建验收批');
    await expect(page.getByText(/第2批\s*第1次验收/)).toBeVisible();
  });

test('the classic panel saves a batch with its values and photo', async ({ page }) => {
  await open(page, 'classic');
  await choose(page, '主体结构', '模板工程', '模板安装', '一标段', '1#楼', '6层', '确认选择');
  await refused(page, '未去勾的必须录入指标值！');
  // Each digit becomes a point of its own, closed by 下一值, so five points are sent: 1, 2, 1, 2 and
  // 3.
  for (const digit of '12123') await tapButtons(page, digit, '下一值');
  await shot(page, 'classic-keys');
  await tapButtons(page, '确定');
  await refused(page, '请拍摄附件照片');
  await photograph(page);
  await tapButtons(page, '保存');
  expect(pointsOf(await upload(page))).toEqual(['1:1', '1:1', '1:1 2:1 1:1 2:1 3:1']);
});

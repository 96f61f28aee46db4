/*
 * Records problems from photo to upload through several forms and checks what reaches the server
 * or what a form refuses. The first two tests start in a downloaded package with nothing waiting,
 * so the counts of rows, photos and sent points come from their own steps. In the first, entries
 * go from the form to a stash and from there to the waiting list; upload reads the points back out
 * of the request itself. The last test runs on a gallery page and ends at saving.
 */
import type { Page } from '@playwright/test';
import {
  endBehindCamera,
  pickFirst,
  shown,
  stashedProblems,
  takePhoto,
  tap,
  tapDrawing,
  waitingProblems,
} from '../steps/record-problem';
import { downloadFirst, shot, tapUntil } from '../steps/screen';
import { expect, openAs, test } from '../test';

async function openPackage(page: Page, tile: string): Promise<void> {
  await openAs(page, 'jianli');
  await tap(page, tile, '临江花园');
  await downloadFirst(page);
  await tap(page, '一期');
  await expect(page.getByText('当前无待上传记录')).toBeVisible();
}

/** Yields the points that went to the server. */
async function upload(page: Page): Promise<any[]> {
  // Listening starts before the taps and is awaited only after them; begun later, it could miss a
  // request that has already gone out.
  const sent = page.waitForRequest((request) => !!request.postData()?.includes('"libraries"'));
  await page.getByRole('button', { name: '上传' }).last().click();
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();
  await expect(page.getByText('上传完成')).toBeVisible();
  const matters: any[] = (await sent).postDataJSON();
  // The values lie below matters, libraries and targets; flattening makes one list of them, so two
  // libraries with one value each yield two points.
  return matters.flatMap(({ libraries }) =>
    libraries.flatMap((one: any) => one.targets.flatMap((it: any) => it.values)),
  );
}

test('problems are put aside for each position and item, and one goes up as it was last saved', async ({ page }) => {
  await openPackage(page, '安全巡检');

  await tap(page, '新增问题');
  await takePhoto(page);
  await page.locator('cascade-select').getByText('取消').click();
  await page.getByLabel('返回').last().click();
  await tap(page, '放弃');
  await expect(page.locator('biz-problem-entry')).toHaveCount(0);

  await tap(page, '新增问题');
  await takePhoto(page);
  await tap(page, '1#楼', '2层', '确定');
  await tapDrawing(page);
  await expect(page.locator('.qv-marker')).toHaveCount(1);
  await tapDrawing(page, 70, -30);
  await expect(page.locator('.qv-marker')).toHaveCount(2);
  await page.locator('drawing-marker').getByText('确定').click();
  await tap(page, '现场安全', '临边洞口');
  await page.locator('app-velmor-problem-item .row').first().click();
  await tap(page, '预留洞口未覆盖');
  await page.getByRole('button', { name: '搜索' }).click();
  await tap(page, '临时用电--电缆拖地', '确定');
  await expect(page.getByText('已选择（2）')).toBeVisible();
  await shot(page, 'picker');
  await page.locator('problem-category-picker').getByText('确定').click();
  // A person can be chosen only once a unit is, which is why the loop below begins with 责任单位.
  await tap(page, '责任人');
  await expect(page.getByText('请先选择责任单位')).toBeVisible();
  for (const label of ['责任单位', '责任人', '抄送人', '施工班组']) await pickFirst(page, label);
  await tap(page, '加急', '整改时限');
  await page.locator('#daysInputs').fill('012');
  await tap(page, '确定');
  await page.getByPlaceholder('请输入描述信息').fill('东侧-电梯井旁');
  await shot(page, 'new');
  await tap(page, '暂存');
  // Two marks on the drawing times two chosen items make four entries.
  await expect(stashedProblems(page)).toHaveCount(4);

  await stashedProblems(page).last().click();
  await tap(page, '删除', '是');
  await expect(stashedProblems(page)).toHaveCount(3);

  await stashedProblems(page).first().click();
  await tap(page, '拍照');
  await takePhoto(page);
  await expect(page.locator('photo-thumb')).toHaveCount(2);
  await tap(page, '问题项', '其他问题');
  await page.getByPlaceholder('请输入问题').fill('洞口盖板破损');
  await page.getByRole('alertdialog').getByText('确定').click();
  // The typed item must show up as chosen before the picker is confirmed, or the tap could come
  // too early to include it.
  await expect(page.getByLabel('移除洞口盖板破损')).toBeVisible();
  await page.locator('problem-category-picker').getByText('确定').click();
  await expect(page.locator('problem-category-picker')).toHaveCount(0);
  await shot(page, 'opened');
  await tap(page, '保存');
  await expect(waitingProblems(page)).toHaveText([/洞口盖板破损/]);

  let photos = 0;
  // Number turns each POST to /files? into 1 and any other request into 0. The listener has to be
  // in place before the upload starts.
  page.on('request', (request) => (photos += Number(request.method() === 'POST' && /\/files\?/.test(request.url()))));
  const [point, ...others] = await upload(page);
  expect([others, photos]).toEqual([[], 2]);
  expect(point).toMatchObject({
    targetName: '洞口盖板破损',
    timeLimit: 12,
    problemLevel: 2,
    description: '东侧-电梯井旁',
  });
  // Only presence is asked of these, but truthiness also rejects 0 and an empty string; the second
  // argument names the failing field.
  for (const field of ['lat', 'drawingId', 'accountabilityUnitId', 'liabilityId', 'relevantId', 'teamId'])
    expect(point[field], field).toBeTruthy();
  // Four entries less one deleted and one sent leave two, and the photo added to the sent one must
  // not turn up in its neighbour.
  await expect(stashedProblems(page)).toHaveCount(2);
  await stashedProblems(page).first().click();
  await expect(page.locator('photo-thumb')).toHaveCount(1);
});

test('a pin takes the first photo and its problems, and is found again', async ({ page }) => {
  await openPackage(page, '安全巡检');
  await tap(page, '安全生产责任制');
  await expect(page.getByText('当前无问题，请拍照添加')).toBeVisible();
  await page.getByLabel('拍照').click();
  await takePhoto(page);
  await tap(page, '1#楼', '2层', '确定选择');
  await tapDrawing(page);

  const form = page.locator('part-problem-entry');
  await expect(form.locator('photo-thumb')).toHaveCount(1);
  await tap(page, '楼梯间', '问题项', '临时用电');
  await page.locator('app-velmor-problem-item .row').first().click();
  await tap(page, '配电箱未上锁', '电缆拖地', '确定');
  await expect(page.locator('problem-category-picker')).toHaveCount(0);
  await pickFirst(page, '责任单位');
  await shot(page, 'pin-form');
  await endBehindCamera(page);
  await tap(page, '安全巡检', '一期', '安全生产责任制');
  await page.getByLabel('拍照').click();
  await tapUntil(page.locator('.qv-marker'), form);
  // The s flag lets the dots run across line breaks, and the order of the three texts counts.
  await expect(form).toContainText(/楼梯间.*已选择2项.*电缆拖地/s);
  await expect(form.locator('photo-thumb')).toHaveCount(1);
  await shot(page, 'pin-restored');
  await form.getByText('确定').click();
  await expect(form).toHaveCount(0);
  await shot(page, 'pin-drawing');
  await tap(page, '确定', '整改时限', '15天');
  await page.locator('days-select').getByText('确定').click();
  await shot(page, 'pin-detail');
  await tap(page, '确定');
  await expect(page.locator('drawing-problem-point')).toHaveCount(0);
  // One pin with two items gives two rows.
  await expect(page.locator('add-problem-photo .row')).toHaveCount(2);
  await shot(page, 'pin-list');

  await tap(page, /临时用电>电缆拖地/);
  await tapUntil(page.locator('.qv-marker'), form);
  await expect(shown(page, '楼梯间')).toBeVisible();
  await tap(page, '问题项');
  await page.getByLabel('移除电缆拖地').click();
  await tap(page, '确定');
  await form.getByText('确定').click();
  await expect(form).toHaveCount(0);
  // The removal was confirmed in the pin's own form, so cancelling afterwards must not bring the
  // second row back.
  await tap(page, '取消');
  await expect(page.locator('add-problem-photo .row')).toHaveCount(1);
  await page.locator('add-problem-photo').getByLabel('返回').click();
  // An array matches only at equal length, so the removed item must not be sent. The limit is a
  // string here but the number 12 in the first test, and the comparison tells them apart.
  expect(await upload(page)).toMatchObject([{ targetName: '配电箱未上锁', description: '20-楼梯间', timeLimit: '15' }]);
});

test("an inspection's form says what is missing, and takes an item of the user's own", async ({ page }) => {
  await page.goto('/?gallery=problem/entry-checked');
  await shown(page, '保存').click();
  await expect(page.getByText('请添加问题附件')).toBeVisible();
  await tap(page, '拍照');
  await takePhoto(page);
  await tap(page, '部位', '1#楼', '2层', '确定');
  await tapDrawing(page);
  await page.locator('drawing-marker').getByText('确定').click();
  await tap(page, '自定义');
  await page.getByPlaceholder('请输入问题').fill('踢脚板缺失');
  await tap(page, '确定');
  await expect(page.locator('custom-problem-text')).toHaveCount(0);
  await tap(page, '踢脚板缺失', '确定');
  await expect(page.locator('custom-problem-list')).toHaveCount(0);
  await tap(page, '检查分类');
  // A single pattern needs a single match, so the user's own item has to be the only row selected.
  await expect(page.locator('problem-item-picker .row.selected')).toHaveText(/踢脚板缺失/);
  await shot(page, 'popup');
  await tap(page, '确认', '保存');
  await expect(page.getByText('请选择责任单位!')).toBeVisible();
  await pickFirst(page, '责任单位');
  await shot(page, 'checked');
  await tap(page, '保存');
  await expect(page.getByText('保存成功!')).toBeVisible();
});

/*
 * Tries the forms for answering and recording problems under different tenant switches on a small
 * touch screen. Each test enters through openStage, which adds its switches to the site's own
 * parameters, and then checks the behaviour that goes with them: a required photo, a required
 * person, or a single problem per pin. The steps within a test build on each other, since later
 * checks ask what became of photos, entries and pins made earlier.
 */
import type { Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { hold, middleOf } from '../hold';
import { test } from '../own-site';
import {
  pickFirst,
  shown,
  stashedProblems,
  takePhoto,
  tap,
  tapDrawing,
  waitingProblems,
} from '../steps/record-problem';
import { downloadFirst, shot } from '../steps/screen';
import { expect, openAs } from '../test';

// The small screen gives weight to the check that the remark field is in the viewport.
test.use({ viewport: { width: 360, height: 640 } });
/** Downloads the first stage behind a tile and opens it, in a tenant that has these switches on. */
async function openStage(page: Page, userName: string, tile: string, switches: string[] = []): Promise<void> {
  // The route is set before openAs so that parameters asked for while signing in already pass
  // through it. The real answer is fetched and the switches are appended with the string 'true',
  // so the site's other settings stay as they are.
  await page.route('**/users/parameters?*', async (route) => {
    const response = await route.fetch();
    const added = switches.map((parameterName) => ({ parameterName, parameterValue: 'true' }));
    await route.fulfill({ response, json: [...(await response.json()), ...added] });
  });
  await openAs(page, userName);
  await tap(page, tile, '临江花园');
  await downloadFirst(page);
  await tap(page, '一期');
}

test('a plain list of the whole stage asks for photos, and keeps those of an unanswered problem', async ({ page }) => {
  const switches = ['problemOff:list', 'problemOff:buildings', 'progress:new:report', 'bizgx:v2'];
  await openStage(page, 'shigong', '问题关闭', switches);
  await page.getByRole('tab', { name: '待整改' }).tap();
  await page.getByRole('button', { name: /^101/ }).last().tap();
  const thumbs = page.locator('answer-fields photo-thumb');
  // Fits only a problem without photos, as it expects exactly one afterwards.
  const addPhoto = async () => {
    await page.locator('answer-fields').getByText('拍照').tap();
    await takePhoto(page);
    await expect(thumbs).toHaveCount(1);
  };

  await tap(page, '问题：蜂窝麻面');
  await addPhoto();
  await page.getByLabel('返回').last().tap();
  await expect(page.locator('answer-fields')).toHaveCount(0);

  await tap(page, '问题：灰缝不饱满', '整改完成');
  await expect(page.getByText('请拍照')).toBeVisible();
  await expect(page.getByPlaceholder('请输入备注文字')).toBeInViewport();
  await addPhoto();
  await tap(page, '整改完成');
  await expect(page.getByText('撤销操作')).toBeVisible();
  await tap(page, '上传');
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).tap();
  await expect(page.locator('answer-fields')).toHaveCount(0);

  // This problem was left with a photo but no answer; neither leaving it nor uploading the other
  // one may drop that photo.
  await tap(page, '问题：蜂窝麻面');
  await expect(thumbs).toHaveCount(1);
  await shot(page, 'kept-photo');
});

test('a typed problem needs its person, and is copied with its answers', async ({ page }) => {
  await openStage(page, 'jianli', '日常巡检', ['needliability', 'needsave:customerquestion', 'new-remark']);
  await tap(page, '新增问题');
  await takePhoto(page);
  await tap(page, '1#楼', '2层', '确定');
  await tapDrawing(page);
  await page.locator('drawing-marker').getByText('确定').tap();
  const picker = page.locator('problem-category-picker');
  for (let level = 0; level < 3; level++) {
    // Each pick leads on to the next tab. Without waiting for it, the tap could hit a row of the
    // level before.
    await expect(picker.locator('.nav-tabs button').nth(level)).toHaveClass(/active/);
    await picker.locator('app-velmor-problem-item .row').first().tap();
  }
  await tap(page, '其他问题');
  await page.getByPlaceholder('请输入问题').fill('盖板破损');
  await page.getByRole('alertdialog').getByText('确定').tap();
  await expect(page.getByLabel('移除盖板破损')).toBeVisible();
  await picker.getByText('确定').tap();
  await expect(picker).toHaveCount(0);
  await pickFirst(page, '责任单位');
  // Putting aside works without a person, while saving asks for one.
  await tap(page, '暂存');
  await stashedProblems(page).tap();
  await tap(page, '保存');
  await expect(page.getByText('请选择责任人!')).toBeVisible();
  await pickFirst(page, '责任人');
  await tap(page, '保存');

  await waitingProblems(page).getByText('复制').tap();
  await takePhoto(page);
  await page.locator('cascade-select').getByText('取消').tap();
  // The copy takes over building, floor and item, but not the mark on the drawing, although the
  // original had one.
  await expect(page.locator('biz-problem-entry')).toContainText(/1#楼2层.*未标记.*盖板破损/s);
  await shot(page, 'copy');
  await tap(page, '暂存');
  await expect(stashedProblems(page)).toHaveText([/盖板破损/]);
  await expect(waitingProblems(page)).toHaveText([/盖板破损/]);
});

test('a pin with a single problem brings its unit, and is moved and deleted', async ({ page }) => {
  await openStage(page, 'jianli', '安全巡检', ['yf:single:problem']);
  await tap(page, '安全生产责任制');
  await page.getByLabel('拍照').tap();
  await takePhoto(page);
  await tap(page, '1#楼', '2层', '确定选择');
  await tapDrawing(page);
  const form = page.locator('part-problem-entry');
  await tap(page, '楼梯间', '问题项', '临时用电');
  await page.locator('app-velmor-problem-item .row').first().tap();
  await tap(page, '配电箱未上锁', '电缆拖地');
  // Two items were tapped, yet only one counts under this switch.
  await expect(page.getByText('已选择（1）')).toBeVisible();
  await page.locator('problem-category-picker').getByText('确定').tap();
  await expect(form.getByRole('button', { name: '责任单位' })).not.toContainText('未选择');
  await form.getByText('确定').tap();
  await expect(form).toHaveCount(0);

  const pin = page.locator('.qv-marker');
  await hold(page, pin, 800);
  await expect(shown(page, '移动')).toBeVisible();
  await shot(page, 'pin-popup');
  await shown(page, '移动').tap();
  // The drag below needs the marker to be movable first.
  await page.locator('.velmor-marker-draggable').waitFor();
  // Positive while the pin is above the middle of the drawing, negative below it: a middle at 300
  // and a pin at 360 give -60, which passes the limit of -30. Polling allows for the time the
  // marker takes to arrive.
  const aboveSheet = async () => (await middleOf(page.locator(mapParts.drawing))).y - (await middleOf(pin)).y;
  await hold(page, pin, 0, 60);
  await expect.poll(aboveSheet).toBeLessThan(-30);

  await hold(page, pin, 800);
  await shown(page, '删除').tap();
  await expect(pin).toHaveCount(0);
  await tap(page, '取消');
  await expect(page.getByText('当前无问题，请拍照添加')).toBeVisible();
});

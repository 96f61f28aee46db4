/*
 * Tests the acceptance of equipment and of building parts, and the report on safety picket checks.
 * In the crane test a contractor and a developer on two phones accept the same crane, and the
 * report must keep their records apart. The part tests put points on drawings, reopen them from
 * storage and follow them through upload, moving and deletion. The form helpers work on whichever
 * page they are given, so both phones share them.
 */
import type { Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { hold, middleOf } from '../hold';
import { test } from '../own-site';
import { answer, back, otherPhone, photograph, refused, type } from '../steps/accept-batch';
import { endBehindCamera, shown, takePhoto, tap, tapDrawing } from '../steps/record-problem';
import { downloadFirst, shot, tapUntil } from '../steps/screen';
import { expect, keepAppFiles, nextAnswer, openAs } from '../test';

const form = (page: Page) => page.locator('security-batchs-checks');
/**
 * Finds the row of a check by its heading. Only direct children of the list are considered, so the
 * result is the whole row with its checkbox and values, not an element inside it.
 */
const item = (page: Page, name: string) =>
  form(page)
    .locator('.measure-batchs-checks > *')
    .filter({ has: page.locator('check-row-head', { hasText: name }) });

/**
 * Both texts are matched exactly and only within the picker, so neither a longer name nor a 确定 on
 * the page beneath is hit.
 */
async function pick(page: Page, label: string, name: string): Promise<void> {
  await tap(page, label);
  const picker = page.locator('list-picker');
  for (const text of [name, '确定']) await picker.getByText(text, { exact: true }).click();
  await expect(picker).toHaveCount(0);
}

async function download(page: Page, project: string, region: string): Promise<void> {
  await tap(page, project);
  await downloadFirst(page);
  // Exact matching keeps "一期" from finding a button with a longer name that contains it. Of the
  // visible ones the last is taken, as pages beneath may have the same button.
  await page.getByRole('button', { name: region, exact: true }).filter({ visible: true }).last().click();
}

/** The second crane at 2#楼, with these two values for how upright it stands. */
async function fillCrane(page: Page, first: string, second: string): Promise<void> {
  await tap(page, '验收部位');
  for (const text of ['2#楼', '确定'])
    await page.locator('simple-select-tree').getByText(text, { exact: true }).click();
  await pick(page, '备案编号', '临A-T02452');
  // The model is never typed: choosing the registration number has to fill it in.
  await expect(form(page).getByLabel('型号规格')).toHaveValue('QTZ63(TC5610)');
  await item(page, '垂直度').getByText('P1').click();
  await type(page, first, '下一值', second, '确定');
}

async function uploadWaiting(page: Page): Promise<void> {
  await tap(page, '上传');
  await answer(page, '上传');
  await expect(page.getByText('上传完成')).toBeVisible();
}

test('contractor and developer accept a crane, and the report has a record of each', async ({
  page,
  browser,
  complaints,
}) => {
  // Triples the time limit, as the test goes through two users, an upload for each and the report.
  test.slow();
  // Fetches the real settings and replaces a single field. It has to be in place before openAs
  // loads the app, and it covers this page only, not the second phone.
  await page.route('**/settings.json', async (route) => {
    const json = await (await route.fetch()).json();
    await route.fulfill({ json: { ...json, ownerTypeProject: 'STUVK0100100002' } });
  });
  await keepAppFiles(page);
  await openAs(page, 'shigong');
  await tap(page, '安全验收');
  await download(page, '望山雅苑', '一期');
  await page.context().setOffline(true);
  await tap(page, '塔式起重机安装验收');
  await fillCrane(page, '2', '3');
  await photograph(page, form(page).locator('images-camera'));
  await form(page).getByLabel('安装高度').fill('36');
  await tap(page, '验收类别');
  await answer(page, '顶升加节');
  await answer(page, '确定');
  // The box starts out ticked, so one click clears it. The reopened form must show it clear, and
  // the report says 未检查.
  await item(page, '起升高度限位').getByRole('checkbox').click();
  await pick(page, '班组', '鼎安机电');
  await shot(page, 'form');
  await tap(page, '保存');
  await answer(page, '是');
  await expect(shown(page, '离线数据保存成功，稍后请上传离线数据。')).toBeVisible();
  await expect(form(page)).toHaveCount(0);

  await back(page);
  await expect(page.locator('dangerous-new-device-libraries')).toHaveCount(0);
  await tap(page, '待上传', '查看');
  await page.locator('offline-list').getByText('塔式起重机安装验收').click();
  await expect(form(page).getByLabel('安装高度')).toHaveValue('36');
  await expect(item(page, '起升高度限位').getByRole('checkbox')).not.toBeChecked();
  await expect(form(page).locator('.field', { hasText: '验收部位' })).toContainText('2#楼');
  await shot(page, 'reopened');
  // Changes 36 to 63 and discards it, so the stored 36 must be back on reopening. The photo must
  // have survived as well.
  await form(page).getByLabel('安装高度').fill('63');
  await back(page);
  await shot(page, 'leaving');
  await answer(page, '丢弃');
  await expect(form(page)).toHaveCount(0);
  await page.locator('offline-list').getByText('塔式起重机安装验收').click();
  await expect(form(page).getByLabel('安装高度')).toHaveValue('36');
  await expect(form(page).locator('.img-loaded')).toHaveCount(1);
  // Nothing was changed this time, so going back closes the form without asking.
  await back(page);
  await expect(form(page)).toHaveCount(0);
  await page.context().setOffline(false);
  // The list of packages has asked for the server's.
  expect(complaints.splice(0).filter((text) => !text.includes('ERR_INTERNET_DISCONNECTED'))).toEqual([]);
  await uploadWaiting(page);

  // The second phone shares the complaints array, so its errors count for this test too. It makes
  // its own download and has its own waiting list, with one row.
  await otherPhone(browser, complaints, async (other) => {
    await openAs(other, 'jianshe');
    await tap(other, '安全验收');
    await download(other, '望山雅苑', '一期');
    await tap(other, '塔式起重机安装验收');
    await refused(other, '请选择备案编号');
    // With 9 and 8 the status turns to 不合格, whereas the contractor's 2 and 3 end up as 合格 in the
    // report.
    await fillCrane(other, '9', '8');
    await refused(other, '请拍摄验收照片');
    await photograph(other, form(other).locator('images-camera'));
    await expect(form(other).getByRole('status')).toContainText('不合格');
    await tap(other, '保存');
    await expect(form(other)).toHaveCount(0);
    await back(other);
    await expect(other.locator('dangerous-new-device-libraries')).toHaveCount(0);
    await tap(other, '待上传', '查看');
    await expect(other.locator('offline-list .row')).toHaveCount(1);
    await uploadWaiting(other);
  });

  await openAs(page, 'shigong');
  await tap(page, '报表', '安全验收记录表');
  await tap(page, '项目分期', '望山雅苑', '一期');
  await expect(page.locator('project-phase-select')).toHaveCount(0);
  await tap(page, '确定');
  // The report can't be confirmed with a project alone; the message asks for the contractor, who
  // is chosen next.
  await expect(shown(page, '请选择施工单位')).toBeVisible();
  await tap(page, '施工单位', '宏筑建筑');
  await expect(page.locator('supply-part-select')).toHaveCount(0);
  await tap(page, '确定', '塔式起重机安装验收');
  const rows = page.locator('report-table tbody tr');
  // Since 不合格 contains 合格, the second pattern allows no 不 between the name and the result. Without
  // that a failed record of 陈志强 would match too. The list also fixes the number of rows at two.
  await expect(rows).toHaveText([/2#楼.*周晓梅.*不合格/s, /2#楼.*陈志强[^不]*合格/s]);
  await rows.last().getByText('2#楼').click();
  const sheet = page.locator('equipment-acceptance-detail');
  for (const text of ['临A-T02452', '顶升加节', '鼎安机电', '未检查']) await expect(sheet).toContainText(text);
  await expect(sheet.locator('.img-loaded')).toHaveCount(1);
  await sheet.getByRole('button', { name: '合格' }).click();
  // These are the two values typed on the first phone, carried through storage, upload and report.
  await expect(page.locator('measured-values-popover span')).toHaveText(['2', '3']);
  await shot(page, 'detail');

  // Closes the popover with the values, which would otherwise lie over the signature row.
  await page.keyboard.press('Escape');
  await tap(page, '总监理工程师(签名)', '新增');
  await page.locator('signature-pad canvas').hover();
  await page.mouse.down();
  await page.mouse.move(260, 420, { steps: 8 });
  await page.mouse.up();
  await tap(page, '确定');
  await expect(page.locator('signature-pad')).toHaveCount(0);
  await back(page);
  await expect(sheet.getByRole('button', { name: '总监理工程师' }).getByAltText('签名')).toBeVisible();
});

test('one part passes, another gets a problem on its drawing, and both are read back after the upload', async ({
  page,
}) => {
  test.slow();
  // Locators are looked up anew at each use, so these serve for every drawing and form opened in
  // the test.
  const entry = page.locator('security-problem-entry');
  const pins = page.locator('.qv-marker .icon');
  const accepted = page.locator('place-print .pass');
  // Leaves the form of the new point open with its photo; the caller decides on the result and
  // confirms.
  const addPoint = async (floor: string) => {
    await tap(page, floor, '添加验收点');
    await tapDrawing(page);
    await takePhoto(page);
    await expect(entry.locator('.img-loaded')).toHaveCount(1);
  };
  const leaveDrawing = async () => {
    await back(page);
    await expect(page.locator('security-drawing-marker')).toHaveCount(0);
  };

  await keepAppFiles(page);
  await openAs(page, 'shigong');
  await tap(page, '安全验收', '部位验收');
  await download(page, '望山雅苑-二期', '4#楼');
  await tap(page, '模板支架');
  await addPoint('1层');
  await tap(page, '整改时限', '15天');
  // The point is not confirmed yet. After endBehindCamera and the way back, a tap on the drawing
  // must bring up the form with the 15 days and the photo kept.
  await endBehindCamera(page);
  await tap(page, '安全验收', '部位验收', '4#楼', '模板支架', '1层', '添加验收点');
  await tapDrawing(page);
  await expect(shown(page, '15天')).toBeVisible();
  await expect(entry.locator('.img-loaded')).toHaveCount(1);
  await page.context().setOffline(true);
  await tap(page, '确定');
  // Given as a list, the pattern also requires that there is just one pin.
  await expect(pins).toHaveClass([/pass/]);
  await leaveDrawing();

  await addPoint('2层');
  // A point with a problem can't be confirmed before a problem is picked from the list or typed
  // under 其他问题.
  await tap(page, '有问题', '确定');
  await expect(page.getByRole('alertdialog')).toContainText('请选择问题!');
  await answer(page, '确定');
  await tap(page, '扫地杆缺失', '其他问题');
  await page.locator('text-input textarea').fill('立杆悬空');
  await page.locator('text-input').getByText('确定').click();
  await expect(page.locator('text-input')).toHaveCount(0);
  await pick(page, '责任人', '陈志强');
  await shot(page, 'point');
  await entry.getByText('确定').click();
  await expect(pins).toHaveClass([/burst/]);
  await leaveDrawing();

  await tap(page, '2层');
  await tapUntil(pins, entry);
  // The typed problem comes back as a ticked box next to the one from the list, so both kinds are
  // stored alike for the reader of the form.
  await expect(entry.getByRole('checkbox', { checked: true })).toHaveText(['扫地杆缺失', '立杆悬空']);
  await expect(entry).toContainText('陈志强');
  await entry.getByText('取消').click();
  await expect(entry).toHaveCount(0);
  await shot(page, 'drawing');
  await leaveDrawing();
  // Both floors are listed, so a part with an open problem appears here beside the one that
  // passed.
  await expect(accepted).toHaveText(['1层', '2层']);

  await page.context().setOffline(false);
  await back(page);
  await expect(page.locator('security-target-list')).toHaveCount(0);
  // Set up before 上传 so that the answer can't be missed. The answer itself is a promise in the
  // json field; awaiting it here would block, as nothing has been uploaded yet.
  const states = await nextAnswer(page, /report\/safetyAcceptance/);
  await tap(page, '上传');
  expect((await states.json).map(({ rectifyStatus }: { rectifyStatus: number }) => rectifyStatus)).toEqual([-8, -2]);
  await expect(page.getByText('上传完成')).toBeVisible();
  await tap(page, '4#楼', '模板支架');
  await expect(accepted).toHaveText(['1层', '2层']);
  await tap(page, '未验');
  // Of the five floors, 1 and 2 have points, which leaves 3 to 5 unchecked.
  await expect(page.locator('place-print .chip')).toHaveText(['3层', '4层', '5层']);
  await shot(page, 'parts');

  await openAs(page, 'shigong');
  await tap(page, '报表', '安全验收报表', '望山雅苑', '二期', '模板支架');
  await expect(page.locator('chart-legend')).toContainText(/待整改\(1\).*已验合格\(1\)/s);
});

test('a point that is moved and one that is deleted are so when the drawing is opened again', async ({ page }) => {
  const pins = page.locator('.qv-marker');
  // Gives the pin's place as a share of the drawing's width, whatever its position on the screen.
  // With a drawing that starts at 10 and is 300 wide, a pin at 160 gives (160 - 10) / 300 = 0.5.
  const across = async () => {
    const [pin, drawing] = [await middleOf(pins.first()), (await page.locator(mapParts.drawing).boundingBox())!];
    return (pin.x - drawing.x) / drawing.width;
  };
  await page.goto('/?gallery=safety/part-list');
  await tap(page, '临边洞口防护', '6层');
  await pins.last().hover();
  await hold(page, pins.last(), 600);
  await tap(page, '删除');
  await answer(page, '删除');
  await expect(pins).toHaveCount(1);
  await pins.hover();
  await hold(page, pins, 600);
  await tap(page, '移动');
  await page.locator('.velmor-marker-draggable').hover();
  // The middle is read before the drag starts, since the pin moves along with the pointer. The pin
  // then goes 120 pixels to the right in 5 steps of 24, at the same height.
  const { x, y } = await middleOf(pins);
  await page.mouse.down();
  await page.mouse.move(x + 120, y, { steps: 5 });
  await page.mouse.up();
  await back(page);
  await expect(page.locator('security-drawing-marker')).toHaveCount(0);
  // Opening the floor again draws the pin from what was stored, so the checks below don't see a
  // mere leftover of the drag. The place is polled, as the drawing may still be settling.
  await tap(page, '6层');
  await expect(pins.locator('.icon')).toHaveClass([/pass/]);
  await expect.poll(across).toBeGreaterThan(0.4);
});

test('the picket checks are narrowed by their result and checker, and lead to a problem', async ({ page }) => {
  const rows = page.locator('report-table tbody tr');
  await openAs(page, 'shigong');
  await tap(page, '报表', '安全纠察记录表', '最近90天');
  // Makes sure that there are rows with 无问题 to begin with; otherwise their absence after filtering
  // would prove nothing.
  await expect(rows.filter({ hasText: '无问题' }).first()).toBeVisible();
  await page.getByRole('button', { name: '筛选' }).click();
  await page.locator('self-exam-fliter').getByText('有问题').click();
  await pick(page, '选择人员', '孙立平');
  await page.locator('self-exam-fliter').getByText('确定').click();
  await expect(page.locator('self-exam-fliter')).toHaveCount(0);
  // Waits for a row with a problem before counting the others, so that a table still empty can't
  // pass.
  await expect(rows.first()).toContainText('有问题');
  await expect(rows.filter({ hasText: '无问题' })).toHaveCount(0);
  await rows.first().getByText('..').click();
  await page.locator('self-exam-detail-component').getByText('有问题').first().click();
  await expect(page.locator('six-percent-problem-view')).toContainText('整改时限');
});

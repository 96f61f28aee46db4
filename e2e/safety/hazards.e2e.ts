/*
 * Plays through hazard patrols, check tasks and the closure report as different users. The patrol
 * test downloads a project, works without a network on checks, code bindings and free records,
 * then uploads and looks for the results in the reports. The small helpers each do one dialog or
 * page and wait for it to close, so that the next tap can't land on something that is on its way
 * out. The check task test passes one reply from contractor to supervisor by opening the same page
 * as another user.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import { pickFirst, shown, takePhoto, tap } from '../steps/record-problem';
import { downloadFirst, shot } from '../steps/screen';
import { expect, keepAppFiles, loseAnswer, openAs } from '../test';

/**
 * Reads the id of the last alert before pressing the button and then waits for that very alert to
 * go. Waiting for "no alert" instead would fail where the answer brings up another one, as when a
 * chip that is already bound is read.
 */
async function answer(page: Page, button: string): Promise<void> {
  const alert = page.locator('ion-alert').last();
  const id = await alert.getAttribute('id');
  await alert.getByRole('button', { name: button, exact: true }).click();
  await expect(page.locator(`#${id}`)).toHaveCount(0);
}

async function enter(page: Page, placeholder: string, text: string): Promise<void> {
  await page.getByPlaceholder(placeholder).fill(text);
  await answer(page, '确定');
}

/**
 * Stands in for a chip reader by typing the number into the prompt. Only the prompt is awaited;
 * what follows depends on the number, either a page or a further alert, and is left to the caller.
 */
async function readChip(page: Page, chip: string): Promise<void> {
  await page.getByRole('button', { name: '读取芯片' }).last().click();
  await enter(page, '请输入芯片编号', chip);
}

async function describe(page: Page, text: string): Promise<void> {
  await page.getByPlaceholder('请输入问题描述').fill(text);
  await page.locator('text-input').getByText('确定').click();
  await expect(page.locator('text-input')).toHaveCount(0);
}

/**
 * The selector must match one open page, whose own back button is pressed; others may lie beneath
 * it.
 */
async function leave(page: Page, selector: string): Promise<void> {
  await page.locator(selector).getByLabel('返回').click();
  await expect(page.locator(selector)).toHaveCount(0);
}

/**
 * Tries to save and expects the given message, so the form stays open and the caller can fill in
 * what was asked for.
 */
async function refused(page: Page, text: string): Promise<void> {
  await tap(page, '保存');
  await expect(shown(page, text)).toBeVisible();
}

test('a patrol checks, binds and records without a network, and the reports have it after the upload', async ({
  page,
  context,
}) => {
  await keepAppFiles(page);
  await openAs(page, 'jianshe');
  await page.getByLabel('切换工程').click();
  await page.getByRole('button', { name: '青溪区建设工程' }).click();
  await tap(page, '隐患巡查', '青溪湾家园');
  await downloadFirst(page);
  await tap(page, '一期');
  await expect(page.getByText('青溪湾家园一期')).toBeVisible();
  // Everything up to the return to the workbench runs offline, so it can use only what the
  // download above has stored.
  await context.setOffline(true);

  await readChip(page, '1001');
  await tap(page, /1\.3、其它/);
  await describe(page, '警示灯不亮');
  // The messages come one at a time: first the missing photo, then, once there is one, the missing
  // person. Swapping these steps would change the message that appears.
  await refused(page, '未拍摄照片');
  await tap(page, '拍照');
  await takePhoto(page);
  await expect(page.locator('photo-thumb')).toHaveCount(1);
  await refused(page, '发现问题，请选择责任人');
  await pickFirst(page, '责任人');
  await tap(page, '整改时限', '3天', '确定');
  await shot(page, 'check');
  await tap(page, '保存');
  await expect(page.locator('hidden-danger-check')).toHaveCount(0);

  await tap(page, '扫码检查');
  await enter(page, '请输入二维码或条形码的内容', 'WXY1');
  // The scanned code leads to the check saved under chip 1001, as its ticked problem and its photo
  // show. It is left without saving, so this visit adds nothing to the waiting records.
  await expect(page.getByRole('checkbox', { checked: true })).toHaveText(/警示灯不亮/);
  await expect(page.locator('photo-thumb')).toHaveCount(1);
  await leave(page, 'hidden-danger-check');

  await tap(page, '扫码绑定');
  await enter(page, '请输入二维码或条形码的内容', 'NEW-7');
  await page.locator('danger-type-select').getByText('确定').click();
  await expect(shown(page, '未选择信息')).toBeVisible();
  // A source that is no longer in sight isn't bound.
  await tap(page, '配电箱', /2#楼二级配电箱（/, '配电箱', '塔式起重机', '确定');
  await tap(page, /2号塔吊/);
  await shot(page, 'binding');
  await tap(page, '确定');
  const bindings = page.locator('safe-device-list .row');
  // A list given to toHaveText must match the rows in number as well as in text, so this also
  // proves that the distribution box chosen first was not bound.
  await expect(bindings).toHaveText([/2号塔吊/]);
  await readChip(page, '1003');
  await expect(page.getByText('设备已绑定')).toBeVisible();
  await answer(page, '确定');
  // NEW-7 was bound to the crane a moment ago. After 是 and a new choice there is still one row,
  // now with the distribution box: the code has moved rather than gained a second source.
  await readChip(page, 'NEW-7');
  await answer(page, '是');
  await tap(page, '配电箱', /2#楼二级配电箱（/, '确定');
  await expect(bindings).toHaveText([/2#楼二级配电箱/]);
  await readChip(page, '2001');
  await answer(page, '确定');
  await tap(page, '施工升降机', /1号施工电梯（/, '确定');
  await expect(bindings).toHaveCount(2);
  await readChip(page, '2002');
  await answer(page, '确定');
  await tap(page, '塔式起重机', /2号塔吊（/, '确定');
  await expect(bindings).toHaveCount(3);
  // The row is clicked before its 删除 is used. Of the three bindings the last, for the crane, goes
  // and the other two keep their order.
  await bindings.last().click();
  await page.locator('safe-device-list').getByText('删除').last().click();
  await expect(bindings).toHaveText([/2#楼二级配电箱/, /1号施工电梯/]);
  await expect(page.locator('danger-type-select')).toHaveCount(1);
  await leave(page, 'safe-device-list');
  await expect(shown(page, '青溪湾家园一期')).toBeVisible();

  await tap(page, '动态巡查');
  await page.getByLabel('新增隐患').click();
  await refused(page, '未选择危险源类型');
  await pickFirst(page, '危险源类型');
  await refused(page, '未选择位置');
  await tap(page, '位置', '自定义');
  await enter(page, '位置信息', '东门基坑');
  for (const label of ['责任单位', '责任人']) await pickFirst(page, label);
  await tap(page, '抄送人', '施工', /^\s*孙立平/, '确定');
  await tap(page, '问题描述');
  await describe(page, '基坑边栏杆缺失');
  await tap(page, '拍照');
  await takePhoto(page);
  await expect(page.locator('photo-thumb')).toHaveCount(1);
  await tap(page, '保存');
  await expect(page.locator('danger-problem-entry')).toHaveCount(0);
  await tap(page, '位置：东门基坑');
  await expect(page.locator('danger-problem-entry')).toContainText(/孙立平.*基坑边栏杆缺失/);
  await expect(page.locator('photo-thumb')).toHaveCount(1);
  await shot(page, 'entry');
  // Saving the reopened record again must not add another: the waiting list below has two 隐患源
  // rows, one for the check and one for this record.
  await tap(page, '保存');
  await expect(page.locator('danger-problem-entry')).toHaveCount(0);
  await leave(page, 'danger-hidden-records');

  await tap(page, '待上传');
  await expect(page.locator('hazard-rows .tag')).toHaveText(['绑码', '绑码', '绑码', '隐患源', '隐患源']);
  await page.locator('hazard-rows .row').nth(1).click();
  // Each row has its own 删除 in the page, so index 1 here belongs to the row with index 1 clicked
  // above. The tags go from five to four, with one 绑码 fewer.
  await page.locator('hazard-rows').getByText('删除').nth(1).click();
  await answer(page, '删除');
  await expect(page.locator('hazard-rows .tag')).toHaveText(['绑码', '绑码', '隐患源', '隐患源']);
  await leave(page, 'pending-security-records');
  await tap(page, '问题列表');
  await expect(page.locator('problemproject-component')).toContainText('一期-1#楼');
  await shot(page, 'problems');
  await leave(page, 'problemproject-component');
  await page.getByLabel('回到工作台').click();
  await answer(page, '是');

  await context.setOffline(false);
  // The mark on the button shows that the app still knows of waiting records after leaving the
  // patrol pages.
  await expect(page.getByRole('button', { name: '隐患巡查' }).locator('.mark')).toBeVisible();
  await tap(page, '隐患巡查', '上传');
  await expect(page.getByText('上传完成')).toBeVisible();
  await tap(page, '一期');
  // After the upload NEW-7 opens a check of the distribution box, so the later binding is the one
  // that counts.
  await readChip(page, 'NEW-7');
  await expect(page.locator('hidden-danger-check')).toContainText('2#楼二级配电箱');
  await page.locator('hidden-danger-check').getByLabel('回到工作台').click();
  await answer(page, '是');

  await tap(page, '报表', '动态巡查记录表');
  await expect(page.getByRole('row', { name: /东门基坑/ })).toContainText('1个问题');
  await shot(page, 'report');
  await leave(page, 'security-record');
  await tap(page, '固定巡查记录表');
  await page.locator('report-table td button').first().click();
  await expect(page.locator('photo-thumb')).toHaveCount(1);
  await tap(page, '日志');
  await expect(page.locator('timeline-entry')).toHaveText([/周晓梅.*问题创建/]);
  await leave(page, 'security-record-log');
  await expect(page.getByText('警示灯不亮')).toBeVisible();
  await leave(page, 'security-inspect-detail');
  // Filtering by another project has to empty the list, which shows that the filter is really
  // applied.
  await page.getByLabel('筛选').click();
  await tap(page, '青溪中学教学楼');
  await expect(page.getByText('暂无数据')).toBeVisible();
});

test("a contractor's reply to a check task survives a failure, and is returned by the supervisor", async ({
  page,
  complaints,
}) => {
  await openAs(page, 'shigong');
  await tap(page, '检查任务');
  const tasks = page.locator('check-task-list .row');
  // Scrolling to the tenth row makes the list load further, up to 12 tasks; the search then
  // narrows them to 4.
  await tasks.nth(9).scrollIntoViewIfNeeded();
  await expect(tasks).toHaveCount(12);
  await page.getByLabel('搜索').fill('望山');
  await expect(tasks).toHaveCount(4);
  await tasks.first().click();
  await tap(page, '外架连墙件被拆除后未恢复');
  await page.getByLabel('整改人').fill('孙立平');
  await tap(page, '拍照');
  await takePhoto(page);
  // One photo was taken here but two are shown, as the problem already had one of its own.
  await expect(page.locator('photo-thumb')).toHaveCount(2);

  // The reply has HTTP status 200 and carries its error code in the body, so the app has to read
  // the body to notice the failure. With times: 1 only the first submission meets it; later ones
  // go past this route.
  await page.route(/modify/, (route) => route.fulfill({ json: { code: 500, msg: '服务繁忙' } }), { times: 1 });
  await tap(page, '提交');
  await answer(page, '确定');
  await expect(page.getByText('服务繁忙')).toBeVisible();
  await expect(page.locator('check-task-facts')).toContainText('待整改');
  await shot(page, 'reply');
  await loseAnswer(page, /modify/);
  await tap(page, '提交');
  await answer(page, '确定');
  await expect(page.getByText(/提交失败/)).toBeVisible();
  // Setting the length empties the same array that the fixture handed out, dropping what the two
  // failed attempts left in it. Complaints from here on still count.
  complaints.length = 0;
  await tap(page, '提交');
  await answer(page, '确定');
  await expect(page.getByRole('tab', { name: '待确认 1' })).toBeVisible();

  await page.goto('/?gallery=safety/check-tasks&user=jianli');
  await tasks.nth(1).click();
  await tap(page, '外架连墙件被拆除后未恢复');
  await expect(page.locator('check-task-reply')).toContainText('孙立平');
  await expect(page.locator('photo-thumb')).toHaveCount(2);
  await tap(page, '不合格', '提交');
  await answer(page, '确定');
  await page.getByRole('tab', { name: '待整改 2' }).click();
  await tap(page, '外架连墙件被拆除后未恢复', '日志');
  // The newest entry comes first. 提交 was pressed three times by the contractor, yet the log has a
  // single reply from 陈志强, followed by the supervisor's return.
  await expect(page.locator('timeline-entry')).toHaveText([/李明远.*待整改/, /陈志强.*待确认.*孙立平/]);
  await expect(page.locator('check-task-reply')).toHaveCount(1);
});

test('the closure report lists the documents of a period, and leads to their problems', async ({ page }) => {
  await openAs(page, 'shigong');
  await tap(page, '报表', '责令整改通知书');
  await expect(page.getByText('江北改字第103号')).toBeVisible();
  await shot(page, 'closure-report');
  // Checked after the first document is visible, as an empty table would pass too. 全部 then widens
  // the period and brings this document in.
  await expect(page.getByText('南湾改字第107号')).toHaveCount(0);
  await tap(page, '全部', '南湾改字第107号');
  await expect(page.getByRole('tab', { name: '已关闭 1' })).toBeVisible();
});

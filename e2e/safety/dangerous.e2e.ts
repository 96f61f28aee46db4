/*
 * Follows the paperwork of dangerous works from the site's side: deep pits, the dismantling of
 * cranes, applications for approval and the project's information. The first two tests download a
 * package, work on it partly without a connection and upload it afterwards, while the others talk
 * to the server directly. Forms are first sent incomplete to see the refusal, and saved records
 * are opened again to see what was kept. Failures provoked on purpose are removed from the
 * complaints before a test goes on.
 */
import type { Locator, Page } from '@playwright/test';
import { test } from '../own-site';
import { shown, takePhoto, tap } from '../steps/record-problem';
import { back, downloadFirst, shot, tapButtons } from '../steps/screen';
import { card, refuseOnce, tab } from '../steps/station-steps';
import { expect, keepAppFiles, loseAnswer, openAs } from '../test';

/**
 * Matches by contained text and takes the last visible field, so a field in a view opened later in
 * the document wins over one of the same label before it.
 */
const field = (page: Page, label: string) =>
  page.locator('.field', { hasText: label }).filter({ visible: true }).last();
/**
 * Retries until nothing matches, which makes it a wait for a view to close. It also passes at once
 * if the view has not opened yet, so something must have shown that it was there.
 */
const gone = (page: Page, selector: string) => expect(page.locator(selector)).toHaveCount(0);
const answer = async (page: Page, text: string) => {
  await page.getByRole('alertdialog').getByText(text, { exact: true }).click();
  // The alert must be gone before the next click, which it could otherwise catch.
  await gone(page, 'ion-alert');
};

async function photograph(page: Page, within: Locator): Promise<void> {
  // Counting first lets this work on a list that already has photos: from one it must go to two.
  const before = await within.locator('photo-thumb').count();
  await within.getByText('拍照').click();
  await takePhoto(page);
  await expect(within.locator('photo-thumb')).toHaveCount(before + 1);
}

async function pickToday(page: Page, label: string): Promise<void> {
  await page.getByRole('button', { name: label }).click();
  // Confirms the date the sheet opens with; none is picked.
  await page.locator('bottom-sheet').getByText('确定').click();
}

async function addPdf(page: Page, list: Locator): Promise<void> {
  // The wait for the chooser is started before the click and awaited after it, because an event
  // that fires during the click would otherwise be missed.
  const chooser = page.waitForEvent('filechooser');
  await list.getByText('添加文件').click();
  await (await chooser).setFiles('server/site/documents/rectification-notice.pdf');
  await expect(list.getByText('rectification-notice.pdf')).toBeVisible();
  // The name may appear while the file is still on its way, and a form sent then could lack it.
  await expect(list.getByText('正在上传')).toHaveCount(0);
}

async function openPackage(page: Page, tile: string): Promise<void> {
  await keepAppFiles(page);
  await openAs(page, 'shigong');
  await tap(page, tile, '临江花园');
  await downloadFirst(page);
  await openStage(page);
}

const openStage = (page: Page) => page.getByRole('button', { name: /^一期/ }).filter({ visible: true }).last().click();

async function upload(page: Page): Promise<void> {
  // Tries the button again while it is missing or covered. The loop ends with the first click that
  // goes through, so the upload is not started twice.
  await expect(async () => {
    await shown(page, '上传').click({ timeout: 1000 });
  }).toPass();
  await expect(shown(page, '上传完成')).toBeVisible();
}

test('a deep pit is reported with its levels, updated offline, eliminated, and its log read', async ({
  page,
  context,
  complaints,
}) => {
  // Triples the time limit, as this one test covers reporting, offline work, upload and the log.
  test.slow();
  const place = '北侧基坑';
  // A locator is looked up anew at each use, so it can be set up here before the pit exists.
  const row = page.locator('dangerous-project-list .row', { hasText: place });
  const grading = page.locator('statistic-rank-select');
  await openPackage(page, '危大工程');

  await tap(page, '上报', '分部分项', '基坑工程', '深基坑', '确定');
  // The grading questions follow from the kind of pit, so the form must have finished loading
  // before the grade is opened.
  await gone(page, 'dangerous-project-add [role=status]');
  await tap(page, '静态等级');
  await grading.getByLabel('开挖深度(m)').fill('13');
  await tap(page, '周边空旷', '支护形式', '排桩');
  await expect(field(page, '支护形式')).toContainText('排桩');
  await gone(page, 'ion-action-sheet');
  await shot(page, 'grading');
  await back(page, 'statistic-rank-select');
  // Sent on purpose with the static grade alone, to see that the dynamic one is demanded.
  await tap(page, '上报');
  await expect(shown(page, '请选择动态等级！')).toBeVisible();
  await answer(page, '确定');
  await tap(page, '动态等级');
  await grading.getByLabel('当前挖深(m)').fill('2');
  await tap(page, '底板已浇筑');
  await back(page, 'statistic-rank-select');
  // The first grade comes from the depth of 13 with its surroundings and support, the second from
  // the 2 metres dug so far.
  await expect(field(page, '静态等级')).toContainText('Ⅰ级');
  await expect(field(page, '动态等级')).toContainText('C级');
  await page.getByLabel('实施部位').fill(place);
  await pickToday(page, '开始日期');
  await pickToday(page, '结束日期');
  await photograph(page, page.locator('dangerous-project-add'));
  await shot(page, 'report');
  await tap(page, '上报');
  await expect(row.locator('.img-loaded')).toBeVisible();
  await gone(page, 'dangerous-project-add');
  await shot(page, 'list');

  await tapButtons(page, '筛选');
  await tap(page, '分部分项选择', '脚手架工程', '落地式脚手架');
  await page.locator('bottom-sheet').getByText('确定').click();
  await tap(page, '确定');
  await expect(page.locator('dangerous-project-list .row')).toHaveText([/2#楼外架/]);
  await tap(page, '清除筛选');

  // From here to the upload nothing reaches the server: the update, the plan, the video and the
  // photo all have to be kept on the device.
  await context.setOffline(true);
  await row.click();
  await tap(page, '静态等级');
  // The details of the static grade need the network, whereas the depth dug so far can still be
  // changed without it.
  await expect(shown(page, /加载失败，分级情况需联网查看/)).toBeVisible();
  await page.getByLabel('当前挖深(m)').fill('9');
  await tap(page, '请填写下周计划');
  await page.getByLabel('计划内容').fill('开挖至坑底');
  await tap(page, '确定');
  await gone(page, 'dangerous-description');
  await tap(page, '作业记录');
  await pickToday(page, '作业时间');
  await tap(page, '确定');
  await expect(shown(page, '请上传作业过程视频！')).toBeVisible();
  await tap(page, '录像', '开始');
  await expect(field(page, '作业过程视频').locator('photo-thumb')).toHaveCount(1);
  await photograph(page, field(page, '作业照片'));
  await shot(page, 'work-record');
  await tap(page, '确定');
  await gone(page, 'dangerous-project-work-record');
  await tap(page, '保存');
  await gone(page, 'dangerous-project-detail');

  // A photo of a visit that is given up goes; those that wait stay.
  await row.click();
  // Read back while still offline: the new depth of 9 has raised the grade from C to A.
  await expect(field(page, '动态等级')).toContainText('A级');
  await expect(shown(page, '开挖至坑底')).toBeVisible();
  await shot(page, 'detail');
  await tap(page, '已添加');
  await expect(field(page, '作业照片').locator('photo-thumb')).toHaveCount(1);
  await photograph(page, field(page, '作业照片'));
  await tap(page, '确定');
  await gone(page, 'dangerous-project-work-record');
  await page.locator('dangerous-project-detail').getByLabel('返回').click();
  // Leaves the update without saving, so the second photo taken in this visit must not be sent.
  // The single image per log entry at the end of the test depends on it.
  await answer(page, '是');
  await gone(page, 'dangerous-project-detail');
  await context.setOffline(false);
  // Drops what was noted while the connection was cut. The array is emptied in place because the
  // fixture's own array has to be cleared, not a copy.
  complaints.length = 0;
  await back(page, 'dangerous-project-list');
  await upload(page);

  await openStage(page);
  await row.click();
  // The next update begins with what was sent.
  await expect(shown(page, '开挖至坑底')).toBeVisible();
  // The plan for next week carries over into the next update, but the record of work starts empty
  // again.
  await expect(field(page, '作业记录')).toContainText('未添加');
  await tap(page, '静态等级');
  await expect(page.locator('dangerous-project-ranksee')).toContainText(/13.*周边空旷.*排桩/);
  await back(page, 'dangerous-project-ranksee');
  await tap(page, '消除');
  await answer(page, '确定');
  await expect(row).toContainText('未实施');
  await gone(page, 'dangerous-project-detail');
  await row.click();
  await tap(page, '日志');
  const log = page.locator('timeline-entry');
  // The newest entry comes first. The grades join the static and the dynamic one: ⅠC when reported
  // at 2 metres, ⅠA after the update to 9.
  await expect(log).toHaveText([/消除/, /更新\s*ⅠA级/, /上报\s*ⅠC级/]);
  // Counted from zero, these are the update and the first report. One image each shows that the
  // photo of the abandoned visit was left out.
  for (const step of [1, 2]) await expect(log.nth(step).locator('.img-loaded')).toHaveCount(1);
  await shot(page, 'log');
});

test("a tower crane's dismantling is confirmed offline and uploaded", async ({ page, context }) => {
  await openPackage(page, '起重机械拆除确认');
  await context.setOffline(true);
  await tap(page, /名称: 1#塔吊/);
  // The photo has to come from the downloaded package, since the connection is already cut.
  await expect(field(page, '设备照片').locator('.img-loaded')).toBeVisible();
  await tap(page, '是', '保存');
  // Saving with the answer alone is refused; the date and a photo are added before the second try.
  await expect(shown(page, '请选择照片')).toBeVisible();
  await pickToday(page, '拆除时间');
  await photograph(page, field(page, '现场照片'));
  await tap(page, '保存');
  await gone(page, 'hoisting-detail');
  await tap(page, /名称: 1#塔吊/);
  await expect(page.locator('.chip.selected')).toHaveText('是');
  await expect(field(page, '现场照片').locator('.img-loaded')).toBeVisible();
  await shot(page, 'dismantling');
  await back(page, 'hoisting-detail');
  await context.setOffline(false);
  await back(page, 'hoisting-list');

  // Listening starts before the upload, or the request could be over by the time anyone waits for
  // it.
  const sent = page.waitForRequest(/SetHoistingMachineryState/);
  await upload(page);
  // Fields not named here are ignored, but the array must hold exactly one entry, so a crane that
  // was not touched must not be sent along.
  expect((await sent).postDataJSON()).toMatchObject([{ name: '1#塔吊', demolitionState: 2 }]);
  await openStage(page);
  await tap(page, /名称: 1#塔吊/);
  await expect(page.locator('.chip.selected')).toHaveText('是');
});

/** Tries again while the lists of files are on their way. */
const expectRefusal = (page: Page, text: string) =>
  expect(async () => {
    // Each try presses the button again, so this fits only a form that is still incomplete; a
    // complete one would move on instead of showing the message.
    await tap(page, '提交');
    await expect(shown(page, text)).toBeVisible({ timeout: 1000 });
  }).toPass();

async function giveOpinion(page: Page, opinion: string): Promise<void> {
  // The first press opens the remark, and the button inside the remark then sends the form.
  await tap(page, '提交');
  await page.getByLabel('意见').fill(opinion);
  await page.locator('write-remark').getByText('提交').click();
  // The comma makes this wait for both views to close, the remark and the application beneath it.
  await gone(page, 'write-remark, hoisting-machinery-approve');
}

test('an application is saved once in two tries, handed in and revoked', async ({ page, complaints }) => {
  const matter = card(page, '起重机械安装告知', '一期');
  await openAs(page, 'shigong');
  await tap(page, '事项审批');
  await card(page, '起重机械拆卸告知', '南湾').waitFor();
  await tap(page, '新增');
  await page.locator('document-type-choice').getByText('起重机械安装告知').click();
  await expect(field(page, '工程名称')).toContainText('一期');
  await tap(page, '设备类型', '塔式起重机');
  // A value the field must tame: the draft later shows 45.67, so the sign is dropped and the third
  // decimal cut off. Rounding would have given 45.68.
  await page.getByLabel('安装高度(m)').fill('-45.678');
  // Set up before the save so that the first try meets the refusal and the second goes through
  // with the form still filled in.
  await refuseOnce(page, /SaveItemApproval/);
  await tap(page, '暂存');
  await expect(shown(page, '文书服务器繁忙')).toBeVisible();
  complaints.length = 0;
  await tap(page, '暂存');
  await gone(page, 'hoisting-machinery-approve, document-type-choice');

  await tab(page, '草稿').click();
  await matter.click();
  await expect(page.getByLabel('安装高度(m)')).toHaveValue('45.67');
  await expectRefusal(page, '请填写设备备案号');
  await page.getByLabel('设备备案号').fill('临建备T26120');
  // The refusals come one at a time: once the number is filled in, the missing plan is the next
  // thing asked for.
  await expectRefusal(page, '请上传专项施工方案pdf');
  await addPdf(page, page.locator('file-upload-v2').first());
  await shot(page, 'application');
  await giveOpinion(page, '请审批');

  await tab(page, '已处理').click();
  await matter.click();
  await expect(page.locator('approval-log')).toContainText('陈志强[app]【发起】请审批');
  await tap(page, '撤销');
  await answer(page, '确定');
  await expect(shown(page, '撤销成功')).toBeVisible();
  await tab(page, '草稿').click();
  // A revoked application returns to the drafts, marked as withdrawn, and does not stay among
  // those handled.
  await expect(matter).toContainText('已撤回');
});

test('an accepted application is passed on with the material of its step, and a returned one is handed in again', async ({
  page,
}) => {
  const matter = card(page, '起重机械安装告知', '南湾');
  await openAs(page, 'shigong');
  await tap(page, '事项审批');
  await matter.click();
  await expectRefusal(page, '请上传现场核验记录pdf');
  await shot(page, 'accepted');
  // The last upload list belongs to the current step, so the record goes there and not among the
  // files handed in before.
  await addPdf(page, page.locator('file-upload-v2').last());
  await giveOpinion(page, '核验合格');
  await tab(page, '已处理').click();
  await expect(matter).toContainText('已办结');

  const returned = card(page, '起重机械拆卸告知', '南湾');
  await tab(page, '待处理').click();
  await returned.click();
  await expect(page.locator('approval-log')).toContainText('【退回】请补充特种作业人员证书');
  // The offer to delete shows that the earlier files can be changed again after a return, which
  // has to hold before anything is added.
  await expect(page.locator('file-upload-v2').first().getByText('删除')).toBeVisible();
  await addPdf(page, page.locator('file-upload-v2').last());
  await giveOpinion(page, '已补充');
  await tab(page, '已处理').click();
  await expect(returned).toContainText('待受理');
});

test("the project's information: equipment is counted once, and each party files its own confirmation", async ({
  page,
  complaints,
}) => {
  // Waits for the picker to close, so that the fields which follow are those of the chosen
  // project.
  const chooseEngineering = async (entry: string) => {
    await tap(page, entry, '项目选择', /滨河小学扩建工程/);
    await gone(page, 'list-picker');
  };
  const save = async () => {
    await tap(page, '保存');
    await answer(page, '确定');
    await gone(page, 'engineering-fields');
  };
  await openAs(page, 'shigong');
  await tap(page, '项目资料');

  await chooseEngineering('危大工程基本情况');
  await expect(page.getByRole('spinbutton')).toHaveCount(5);
  await tap(page, '保存');
  await expect(shown(page, '危大工程基本情况不能空！')).toBeVisible();
  // The inputs receive their own position, 0 to 4, so the third holds 2 and can be recognised when
  // the form is opened again. The first also shows that 0 counts as filled in.
  for (const [count, input] of (await page.getByRole('spinbutton').all()).entries()) await input.fill(`${count}`);
  // Makes the next save end in an error message; the same form is then saved once more.
  await loseAnswer(page, /dangerous\/EngEquipment$/);
  await tap(page, '保存');
  await answer(page, '确定');
  await expect(shown(page, /保存失败/)).toBeVisible();
  complaints.length = 0;
  await save();
  await chooseEngineering('危大工程基本情况');
  // Still five boxes after a failed and a repeated save: a second set stored beside the first
  // would show up here.
  await expect(page.getByRole('spinbutton')).toHaveCount(5);
  await expect(page.getByLabel('物料提升机')).toHaveValue('2');
  await shot(page, 'basic-info');
  // Saving what is already stored must work as well, not just the first entry.
  await save();

  const filed = [];
  for (const party of ['建设单位', '施工单位']) {
    await chooseEngineering('执法文书电子送达确认书（负责人）');
    await tap(page, '责任主体');
    await page.locator('list-picker').getByText(party).click();
    await gone(page, 'list-picker');
    await addPdf(page, page.locator('file-upload'));
    await shot(page, 'confirmation');
    const sent = page.waitForRequest(/dangerous\/EngEquipment$/);
    await save();
    // The body is itself a list, so it is spread and the entries of both rounds end up in one
    // array.
    filed.push(...(await sent).postDataJSON());
  }
  // Neither entry carries an id, so the second party's confirmation is sent as a new one and not
  // as a change to the first. They differ in bid and share the sourceId.
  expect(filed.map(({ id, bid, sourceId }) => [id, bid, sourceId])).toEqual([
    [undefined, '32768', '0000300001'],
    [undefined, '2', '0000300001'],
  ]);
});

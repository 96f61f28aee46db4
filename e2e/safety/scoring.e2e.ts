/*
 * Drives the scoring, evaluation and report pages of the app in a browser and checks the figures
 * that come out at the end. The two long tests follow one record all the way: create a task,
 * download it, cut the network, rate, restore the network, upload, then compare the report with a
 * sum worked by hand. The shorter tests begin from a prepared gallery page or a signed-in user and
 * check a narrower rule, such as who may delete or what happens to unsaved ratings. Pages stack on
 * one another, so they have to be left from the top down. Tests that provoke a failure on purpose
 * empty the shared `complaints` array afterwards.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import { endBehindCamera, pickFirst, shown, takePhoto, tap, tapDrawing } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { expect, keepAppFiles, loseAnswer, openAs } from '../test';

/**
 * Takes the last match because a row that holds a nested table matches the text as well, and in
 * document order the inner row comes after the outer one. The visibility filter drops rows of
 * pages that lie hidden underneath.
 */
const rowOf = (page: Page, text: string) => page.locator('tr', { hasText: text }).filter({ visible: true }).last();

/** Leaves the pages one after the other, each by its arrow. */
async function leave(page: Page, ...selectors: string[]): Promise<void> {
  // Selectors must be given from the topmost page downwards. Waiting until each page is gone keeps
  // the next click from landing while the old page still covers the one below.
  for (const selector of selectors) {
    await page.locator(selector).getByLabel('返回').click();
    await expect(page.locator(selector)).toHaveCount(0);
  }
}

/**
 * Keys are separated by spaces, so "9 8 . 5" enters 98.5. The exact match keeps a key from being
 * confused with a longer label that contains it.
 */
async function press(page: Page, keys: string): Promise<void> {
  for (const key of keys.split(' ')) await page.locator('keyboard').getByText(key, { exact: true }).click();
}

async function typeText(page: Page, text: string): Promise<void> {
  // `fill` replaces whatever the field held, and the wait for the dialog to vanish lets callers go
  // straight on to the page behind it.
  await page.locator('text-input textarea').fill(text);
  await page.locator('text-input').getByText('确定').click();
  await expect(page.locator('text-input')).toHaveCount(0);
}

/** From a list of problems: a new one with its photo, marked on the second floor. */
async function placeProblem(page: Page): Promise<void> {
  await page.getByLabel('拍照').last().click();
  await takePhoto(page);
  // The building is chosen before the floor, and the confirmation comes last. The tap on the
  // drawing then needs its one marker to appear before it is confirmed.
  for (const text of ['1#楼', '2层', '确定'])
    await page.locator('cascade-select').getByText(text, { exact: true }).click();
  await tapDrawing(page);
  await expect(page.locator('.qv-marker')).toHaveCount(1);
  await page.locator('drawing-marker').getByText('确定').click();
  await expect(shown(page, '已标记')).toBeVisible();
}

test('a month is scored offline, uploaded in two goes, completed, read, signed and exported', async ({
  page,
  context,
}) => {
  await keepAppFiles(page);
  await openAs(page, 'shigong');
  await tap(page, '检查评分', '创建任务', '工程名称', '高新园标准厂房', '主体工程');
  await expect(shown(page, '宏筑建筑')).toBeVisible();
  // A first attempt without the qualification level must be refused while the form stays open with
  // its entries, since the test simply fills in the rest and creates again.
  await tap(page, '创建');
  await expect(page.getByText('请选择资质等级')).toBeVisible();
  await tap(page, '资质等级', '一级', '面积（㎡）');
  await press(page, '9 8 . 5');
  await shot(page, 'create');
  await tap(page, '结构类型', '其他结构类型');
  await typeText(page, '装配式');
  // Confirming the typed structure type must also close the selection page behind the input,
  // otherwise the create button would stay covered.
  await expect(page.locator('structure-type-select')).toHaveCount(0);
  await tap(page, '创建');
  // Locators are looked up afresh on each use, so this one stays valid while the card changes from
  // download to upload to completed.
  const task = page.locator('task-card', { hasText: '主体工程' });
  await task.getByText('下载').click();
  // The upload button marks the end of the download. Everything recorded offline below depends on
  // that package being there.
  await expect(task.getByText('上传')).toBeVisible();

  await task.locator('.row').click();
  await tap(page, '安全管理');
  const item = (name: string) => page.locator('sheet-item', { hasText: name });
  await page.getByLabel('未配备专职安全员').click();
  await tap(page, '点击记录问题');
  await placeProblem(page);
  await page.getByPlaceholder('请输入描述信息').fill('现场无人值守');
  await shot(page, 'problem');
  // The problem has not been saved at this point. The steps after it walk in again from the front
  // and expect the mark, the description and the photo to have survived.
  await endBehindCamera(page);
  await tap(page, '检查评分');
  await task.locator('.row').click();
  await tap(page, '安全管理', '点击记录问题');
  // No photo is taken after this tap: the button has to bring back the unfinished problem instead
  // of starting a new one, which is why exactly one thumbnail is expected.
  await page.getByLabel('拍照').last().click();
  await expect(shown(page, '已标记')).toBeVisible();
  await expect(page.getByPlaceholder('请输入描述信息')).toHaveValue('现场无人值守');
  await expect(page.locator('problem-edit photo-thumb')).toHaveCount(1);

  // The network goes away before the save, so the problem and all ratings up to the reconnection
  // have to be kept on the device.
  await context.setOffline(true);
  await tap(page, '保存');
  await expect(page.locator('check-item-points .row')).toHaveText([/安全生产责任制>未配备专职安全员\s*1#楼2层/]);
  await leave(page, 'check-item-points');
  // `leave` does not fit here, because the arrow raises a question and the answer keeps the page
  // open for more entries.
  await page.locator('check-library-detail').getByLabel('返回').click();
  await tap(page, '继续录入');
  await item('安全技术交底').getByLabel('扣减分数').click();
  // A deduction of 2.5 leaves 27.5, so this item counts 30 in full.
  await press(page, '2 . 5');
  await expect(item('安全技术交底')).toContainText('实得27.5');
  // Being in the viewport is stricter than being visible: the row must not have been scrolled off
  // the screen while its deduction was typed.
  await expect(item('安全技术交底').getByLabel('扣减分数')).toBeInViewport();
  await shot(page, 'sheet');
  await item('持证上岗').getByText('其他问题').click();
  await typeText(page, '证件过期');
  await leave(page, 'check-library-detail');
  // 72.50 is three points above the 69.5 that the report adds up later. The box ticked in the
  // second go, after the first upload, makes the difference.
  await expect(page.locator('check-library-list .row').first()).toContainText('72.50');
  await context.setOffline(false);
  await leave(page, 'check-library-list');
  // Getting the network back does not send anything by itself here; the mark must still be there
  // until the upload is tapped.
  await expect(task.getByLabel('有待上传的记录')).toBeVisible();
  await task.getByText('上传').click();
  // Its message may give way to the one that the network is back.
  await expect(task.getByLabel('有待上传的记录')).toHaveCount(0);

  await task.locator('.row').click();
  await expect(page.locator('check-library-list .row').first()).toContainText('72.50');
  await tap(page, '安全管理');
  // After the first upload the earlier deduction is shown as uploaded, yet the sheet still takes
  // further ticks. That is what makes a second upload necessary.
  await expect(item('安全技术交底')).toContainText('已上传：扣2.5分');
  await shot(page, 'uploaded');
  await page.getByLabel('责任制未经责任人签字确认').click();
  await leave(page, 'check-library-detail', 'check-library-list');
  await expect(task.getByLabel('有待上传的记录')).toBeVisible();
  await task.getByText('上传').click();
  await expect(task.getByText('完成', { exact: true })).toBeVisible();
  // Completion is tapped only once nothing waits, because a task with scores still to be uploaded
  // answers with a warning, as the deletion test below shows.
  await expect(task.getByLabel('有待上传的记录')).toHaveCount(0);
  await task.getByText('完成', { exact: true }).click();
  await tap(page, '确定');
  await expect(task).toContainText('已完成');
  await leave(page, 'smi-task-list');

  await tap(page, '报表', '检查评分汇总表');
  await rowOf(page, '主体工程').getByRole('button').click();
  // (22 + 27.5 + 20) × 25 / 100
  await expect(rowOf(page, '总计得分')).toContainText('17.38');
  await tap(page, '项目经理', '新增');
  const pad = page.locator('signature-pad canvas');
  // Hovering scrolls the canvas into view and leaves the mouse at its centre, where the stroke
  // begins. The box has to be read after that, as its coordinates are relative to the viewport and
  // a scroll would make them stale.
  await pad.hover();
  const { x, y } = (await pad.boundingBox())!;
  await page.mouse.down();
  // Five intermediate moves give the pad a line to draw instead of a single jump.
  await page.mouse.move(x + 40, y + 60, { steps: 5 });
  await page.mouse.up();
  await page.locator('signature-pad').getByText('确定').click();
  await expect(page.locator('signature-pad')).toHaveCount(0);
  await leave(page, 'signature-list');
  await expect(page.locator('signature-slot img')).toHaveCount(1);
  await shot(page, 'report');
  await tap(page, '导出');
  await expect(page.locator('file-preview')).toContainText('汇总表.pdf');
  await leave(page, 'file-preview');
  await tap(page, '安全管理（满分25分）');
  // The first group is 60 - (8 + 2.5) = 49.5, which is the 22 and 27.5 of its two items. The
  // second has nothing deducted but reaches only 20 of 40, so full mark minus deduction does not
  // hold there.
  await expect(page.locator('safe-check-sum-library-detail tfoot')).toHaveText([/60\s*10.5\s*49.5/, /40\s*0\s*20/]);
  await shot(page, 'report-sheet');
  // This is the deduction of the first item, 30 - 22. It leads to the problem whose photo was
  // taken before the network was cut.
  await tap(page, '8');
  await page.locator('library-problem-points td button').click();
  await expect(page.locator('library-files .img-loaded')).toHaveCount(1);
});

test('an engineering is evaluated offline, and its record and ranking agree with the sum by hand', async ({
  page,
  context,
  complaints,
}) => {
  await keepAppFiles(page);
  await openAs(page, 'jianli');
  await tap(page, '安全评价', '创建任务', '工程名称', '市民文体中心', '主体工程');
  await expect(shown(page, '市建筑工程监督站')).toBeVisible();
  await expect(shown(page, '宏筑建筑')).toBeVisible();
  for (const label of ['项目经理', '项目总监']) await pickFirst(page, label);
  await tap(page, '选择成员', '孙立平', '确定');
  // The first member stands as leader without having been picked in this test; only the second was
  // added by hand.
  await expect(page.locator('.member')).toHaveText([/李明远\s*组长/, /孙立平\s*设为组长/]);
  await shot(page, 'setup');
  // Set up before the save so that the first attempt ends in the failure message. Repeating the
  // same form must then succeed and not be mistaken for a second evaluation in the month.
  await loseAnswer(page, /safe\/safetyEvaluation$/);
  await tap(page, '保存');
  await expect(page.getByText('提交失败')).toBeVisible();
  await tap(page, '保存');
  await expect(page.getByText('创建任务成功！')).toBeVisible();
  await expect(page.locator('safety-evaluation-plan')).toHaveCount(0);

  await tap(page, '创建任务');
  // A new form already offers the member chosen last time, before anything is picked.
  await expect(shown(page, '孙立平')).toBeVisible();
  await tap(page, '保存');
  await expect(page.getByText('标准化评价一个月用户只能评价一次')).toBeVisible();
  // Setting the length empties the array in place, so whoever else holds it sees the expected
  // errors gone. Assigning a new array would change only the local variable.
  complaints.length = 0;
  await leave(page, 'safety-evaluation-plan');

  const task = page.locator('task-card', { hasText: '主体工程' });
  await task.getByText('下载').click();
  await task.getByText('编辑').click();
  await page.locator('.member', { hasText: '孙立平' }).getByText('移除').click();
  await tap(page, '保存');
  await expect(page.getByText('修改任务成功！')).toBeVisible();
  await task.locator('.row').click();

  await context.setOffline(true);
  const rate = (target: string, option: string) =>
    page.locator('.target', { hasText: target }).getByText(option, { exact: true }).click();
  // For pages that must close after saving. The first save below uses a plain tap instead, because
  // it has to be refused and leave the page open.
  const save = async () => {
    await page.locator('safety-evaluation-check').getByText('保存').click();
    await expect(page.locator('safety-evaluation-check')).toHaveCount(0);
  };
  await tap(page, '高处作业');
  await rate('楼层临边', '合格');
  await tap(page, '保存');
  // This category asks for a photo before it saves, while the two rated later are saved without
  // one.
  await expect(page.getByText('请上传检查照片！')).toBeVisible();
  await tap(page, '拍照');
  await takePhoto(page);
  // This rating leads on to recording a problem, so the photo and the marking on the drawing
  // follow directly.
  await rate('楼梯口', '不满足评价标准');
  await placeProblem(page);
  await tap(page, '保存');
  await expect(page.locator('evaluation-target-problems .row')).toHaveText([
    /楼梯口防护严密\(不满足评价标准\)\s*1#楼2层/,
  ]);
  await leave(page, 'evaluation-target-problems');
  await shot(page, 'check');
  await save();
  await tap(page, '教育培训');
  await rate('新进场', '优良');
  await save();
  await tap(page, '智慧工地');
  for (const target of ['实名制', '扬尘', '塔吊']) await rate(target, '合格');
  await save();
  await expect(page.getByText('已检查')).toHaveCount(3);
  await context.setOffline(false);
  await leave(page, 'safety-evaluation-category');
  await task.getByText('上传').click();
  // The leader's upload ends the evaluation: it needs a confirmation and removes the card. A
  // member's upload, tested further down, does neither.
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();
  await expect(task).toHaveCount(0);
  await leave(page, 'safety-evaluation-plan-list');

  await tap(page, '报表', '标准化评价统计表');
  // 100 × 40% + 40 × 60% + 10 of the 12 points on top
  await expect(rowOf(page, '市建筑工程监督站').locator('td').nth(3)).toHaveText('74');
  await tap(page, '市建筑工程监督站');
  await page.getByRole('button', { name: '主体工程', exact: true }).click();
  // The same sum as in the ranking, one row per part: 100 at 40% gives 40, 40 at 60% gives 24, and
  // 10 are added unweighted, 74 together.
  await expect(page.locator('safety-evaluation-record tbody tr')).toHaveText([/40%\s*100/, /60%\s*40/, /\/\s*10/]);
  await tap(page, '实体防护');
  await expect(page.locator('.figures')).toContainText('40.00');
  await expect(page.locator('safety-evaluation-score .img-loaded')).toHaveCount(1);
  await shot(page, 'score');
  await tap(page, '楼梯口防护严密');
  await page.locator('six-percent-photo-list .row').click();
  await expect(page.locator('six-percent-problem-view')).toContainText('宏筑建筑');
  await shot(page, 'problem-view');
});

test('a task is deleted only by its creator, and keeps its scores until the server has agreed', async ({
  page,
  complaints,
}) => {
  // The gallery page starts with tasks already in place, one created by this user and one by
  // somebody else, so nothing has to be set up.
  await page.goto('/?gallery=safety/scoring-tasks');
  const [own, other] = ['一期', '二期'].map((hasText) => page.locator('task-card', { hasText }));
  await other.getByText('删除').click();
  await expect(page.getByText('只有该任务创建人可以删除！')).toBeVisible();
  await own.getByText('完成', { exact: true }).click();
  const warning = page.getByRole('alertdialog').filter({ hasText: '还有未上传的评分' });
  await warning.getByText('取消').click();
  await expect(warning).toHaveCount(0);

  // Three different elements carry the same word: the card's button, the action sheet and the
  // final question. Each click is therefore bound to its own container.
  const deleteOwn = async () => {
    await own.getByText('删除').click();
    await page.locator('ion-action-sheet').getByText('删除', { exact: true }).click();
    await page.getByRole('alertdialog').getByText('删除', { exact: true }).click();
  };
  // Aborting the request makes the deletion fail. The scores that wait for upload must then still
  // be there, since removing them first would lose them.
  await page.route('**/delete', (route) => route.abort());
  await deleteOwn();
  await expect(page.getByText('删除失败')).toBeVisible();
  await expect(own.getByLabel('有待上传的记录')).toBeVisible();
  complaints.length = 0;
  // The pattern has to equal the one given to `route`, or the block would stay and the second
  // deletion would fail as well.
  await page.unroute('**/delete');
  await deleteOwn();
  await expect(own).toHaveCount(0);
});

test('a scored problem is edited offline, and goes with its photo when its tick is taken away', async ({ page }) => {
  await page.goto('/?gallery=safety/scoring-tasks');
  const task = page.locator('task-card', { hasText: '一期' });
  await expect(task.getByLabel('有待上传的记录')).toBeVisible();
  await keepAppFiles(page);
  await page.context().setOffline(true);
  await task.locator('.row').click();
  await tap(page, '安全管理', '点击记录问题', '1#楼2层');
  await page.getByPlaceholder('请输入描述信息').fill('补签');
  await tap(page, '保存');
  await expect(page.locator('problem-edit')).toHaveCount(0);
  await expect(page.locator('check-item-points .img-loaded')).toHaveCount(1);
  await tap(page, '1#楼2层');
  await expect(page.getByPlaceholder('请输入描述信息')).toHaveValue('补签');
  await leave(page, 'problem-edit', 'check-item-points');
  // Works only while exactly one box is ticked, as a click on several matches is an error.
  // Unticking must ask first, because the problem and its photo go with it.
  await page.getByRole('checkbox', { checked: true }).click();
  await expect(page.getByRole('alertdialog')).toContainText('该问题项已打点，是否删除？');
  await tap(page, '确定');
  await expect(page.locator('sheet-item').first()).toContainText('实得 -');
  await page.locator('check-library-detail').getByLabel('返回').click();
  await tap(page, '确认返回');
  await expect(page.locator('check-library-detail')).toHaveCount(0);
  await page.context().setOffline(false);
  await leave(page, 'check-library-list');
  // No upload was tapped: with its only scored problem removed and the item back to no score, the
  // task has nothing left to send.
  await expect(task.getByLabel('有待上传的记录')).toHaveCount(0);
});

test("an evaluation goes on after a member's upload, and ends with the leader's", async ({ page }) => {
  const task = page.locator('task-card', { hasText: '一期' });
  await page.goto('/?gallery=safety/evaluation-tasks&user=jianli');
  await task.getByText('上传').click();
  await expect(page.getByText('上传完成')).toBeVisible();
  // After the member's upload the card stays and can be uploaded again. Loading the same gallery
  // as the leader then shows the other ending.
  await expect(task.getByLabel('有待上传的记录')).toHaveCount(0);
  await expect(task.getByText('上传')).toBeVisible();
  await task.locator('.row').click();
  await tap(page, '已检查');
  await expect(page.getByRole('radio', { name: '已上传' })).toHaveText([/优良/, /不满足评价标准/]);
  await shot(page, 'rated');
  await page.goto('/?gallery=safety/evaluation-tasks&user=shigong');
  await task.getByText('上传').click();
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();
  await expect(task).toHaveCount(0);
});

test('a leader who has rated nothing himself renews the package, or ends the evaluation', async ({ page }) => {
  await openAs(page, 'shigong');
  await tap(page, '安全评价');
  const task = page.locator('task-card', { hasText: '一期' });
  await task.getByText('下载').click();
  const answer = async (text: string) => {
    await task.getByText('上传').click();
    await page.getByRole('alertdialog').getByText(text, { exact: true }).click();
  };
  // The wait is started before the tap and awaited after it; started later, it could miss a quick
  // request. The same holds for the one below.
  const renewal = page.waitForRequest(/scoreConfig/);
  await answer('否');
  await renewal;
  const end = page.waitForRequest(/patch$/);
  await answer('上传');
  // Ending without ratings of one's own still sends a request, with both lists empty.
  expect((await end).postDataJSON()).toEqual({ results: [], problems: [] });
  await expect(task).toHaveCount(0);
});

test('an evaluation keeps its engineering while ratings wait', async ({ page, complaints }) => {
  await page.goto('/?gallery=safety/evaluation-tasks');
  await page.getByText('编辑').click();
  await tap(page, '工程名称', '市民文体中心', '主体工程');
  await expect(shown(page, '市建筑工程监督站')).toBeVisible();
  await expect(shown(page, '宏筑建筑')).toBeVisible();
  await tap(page, '保存');
  await expect(page.getByText('本任务已有未上传的评价记录，不能更换工程')).toBeVisible();
  complaints.length = 0;
  // The refused change is still in the form, so leaving asks whether to drop it. The waiting
  // ratings must be untouched afterwards.
  await page.locator('safety-evaluation-plan').getByLabel('返回').click();
  await tap(page, '放弃');
  await expect(page.locator('safety-evaluation-plan')).toHaveCount(0);
  await expect(page.getByLabel('有待上传的记录')).toBeVisible();
});

test('the reports are narrowed by state, score and month', async ({ page }) => {
  // Matches the rows of whichever report is open, so each report is left before the next is
  // checked.
  const rows = page.locator('report-table tbody tr');
  await openAs(page, 'jianshe');
  await tap(page, '报表', '检查评分汇总表');
  await page.getByRole('button', { name: '筛选' }).click();
  for (const text of ['未完成', '确定']) await page.locator('project-month-filter').getByText(text).click();
  await expect(rows).toHaveText([/未完成/, /未完成/]);
  await leave(page, 'security-monthly-inspection-report');

  await tap(page, '标准化评价记录表');
  await page.getByRole('button', { name: '筛选' }).click();
  // A minimum of 80 keeps 86 and 80.67. The ranking below has no such limit and goes on to 79.33.
  await page.getByLabel('最低分').fill('80');
  for (const text of ['已结束', '确定']) await page.locator('report-status-filter').getByText(text).click();
  await expect(rows).toHaveText([/86/, /80.67/]);
  await leave(page, 'safety-evaluation-report');

  await tap(page, '标准化评价统计表', '总排名');
  await expect(rows).toHaveText([/86/, /80.67/, /79.33/]);
  await shot(page, 'ranking');
  await page.getByRole('button', { name: '评价月份' }).click();
  // Waits for the picker to be ready before choosing. The year is counted back from today, so the
  // empty month does not move into range as time passes.
  await page
    .locator('ion-datetime.datetime-ready')
    .getByText(String(new Date().getFullYear() - 2))
    .click();
  // The wheel must have settled on the year before the confirmation, or another month could be
  // taken.
  await expect(page.locator('.year-column .option-active')).toContainText(String(new Date().getFullYear() - 2));
  await shot(page, 'month');
  await tap(page, '确定');
  await expect(shown(page, '该月暂无已结束的评价')).toBeVisible();
});

test('a problem of an evaluation stays until another rating is saved in its place', async ({ page }) => {
  const failing = page.locator('safety-evaluation-check .selected');
  await page.goto('/?gallery=safety/evaluation-tasks');
  await page.locator('task-card .row.arrow').click();
  const open = () => page.locator('safety-evaluation-category .row', { hasText: '已检查' }).click();
  await open();
  const target = page.locator('.target').filter({ has: page.locator('.selected') });
  await expect(failing).toHaveText(/不满足评价标准\s*1/);
  await target.getByText('优良').click();
  await page.getByRole('alertdialog').getByText('确认', { exact: true }).click();
  // Confirming the new rating clears the selection on the page only. Leaving with the changes
  // dropped and opening the category again must bring the failing rating back.
  await expect(failing).toHaveCount(0);
  await page.locator('safety-evaluation-check').getByLabel('返回').click();
  await tap(page, '放弃');
  await expect(page.locator('safety-evaluation-check')).toHaveCount(0);
  await open();
  await expect(failing).toHaveText(/不满足评价标准\s*1/);
});

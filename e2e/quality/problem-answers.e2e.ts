/*
 * Takes recorded problems through their answers: fixed, refused, handed on to another unit or
 * closed. Most tests open a gallery page directly, tap an answer, and let the upload helper return
 * the request body, which is compared with the expected records. The site keeps what was sent, so
 * a second gallery page in the same test shows the problem as the next user finds it. Other tests
 * interrupt the app between answer and upload, or hold back the request, to see that nothing is
 * lost or given twice. The last one joins the steps together on separate phones.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import { endBehindCamera, recordProblem, takePhoto } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { expect, loseAnswer, openAs, prepare } from '../test';

/**
 * Names match exactly, so 反馈 does not hit 反馈分配错误. The last match is taken where a label occurs
 * more than once.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last();

async function tap(page: Page, ...names: string[]): Promise<void> {
  for (const name of names) await button(page, name).click();
}

/** Yields what was sent. */
async function upload(page: Page) {
  // Listening starts before the tap, as the request could otherwise pass unseen. The body is
  // returned after the success message, so the site has answered by then.
  const posted = page.waitForRequest(/rectifyRecords$/);
  await tap(page, '上传');
  await page.locator('ion-alert').getByRole('button', { name: '上传' }).click();
  await expect(page.getByText('上传完成')).toBeVisible();
  return (await posted).postDataJSON();
}

test('an answer with its reason and photo is refused by the verifier, who hands the problem on', async ({ page }) => {
  await page.goto('/?gallery=problem/answer-rectify');
  await tap(page, '无法整改');
  await expect(page.getByText('该问题点无法整改')).toBeVisible();
  // A first try without a reason must be turned down with a message.
  await tap(page, '上传');
  await expect(page.getByText('无法整改需要录入原因')).toBeVisible();
  await page.locator('answer-fields').getByText('拍照').click();
  for (const choice of ['拍照', '示例照片']) await page.locator('ion-action-sheet').getByText(choice).click();
  await expect(page.locator('answer-fields photo-thumb')).toHaveCount(1);
  await page.getByPlaceholder('请输入备注文字').fill('砌块未进场');
  await shot(page, 'unable');
  // An answer that the problem cannot be fixed goes up as action 8, with -100 in place of a rate.
  expect(await upload(page)).toMatchObject([{ rate: -100, records: [{ action: 8, remark: '砌块未进场' }] }]);

  await page.goto('/?gallery=problem/answer-verify');
  await expect(page.locator('problem-step').last()).toContainText('砌块未进场');
  await expect(page.locator('problem-step').last().locator('photo-thumb')).toHaveCount(1);
  await page.getByText('责任单位').click();
  await tap(page, '鼎安机电', '确定');
  await expect(page.getByText('撤销更改')).toBeVisible();
  // The first verdict is withdrawn before the second is given, and must leave no trace in the
  // upload.
  await tap(page, '确认无法整改', '撤销操作', '退回整改');
  await expect(page.getByText('该问题点已退回整改')).toBeVisible();
  await shot(page, 'refused');
  // Exactly two entries, in this order: the new unit as action 32, then the refusal as action 2.
  // Team and liability are sent empty, so those of the former unit do not stay.
  expect(await upload(page)).toMatchObject([
    { accountabilityUnitName: '鼎安机电', teamId: '', liabilityId: '', records: [{ action: 32 }] },
    { records: [{ action: 2 }] },
  ]);

  await page.goto('/?gallery=problem/answer-verify');
  await expect(button(page, '关闭问题')).toBeVisible();
  await tap(page, '日志');
  // Shows the answers of both users in order, with the change of unit before the refusal. The
  // withdrawn verdict is missing here as well.
  await expect(page.locator('timeline-entry .head')).toHaveText([/问题创建/, /无法整改/, /分工配置/, /退回整改/]);
  await shot(page, 'log');
});

test('an answer that goes up while it is looked at can be neither undone nor given again', async ({ page }) => {
  const answers = page.locator('ion-modal');
  const look = () => page.locator('problem-cks article', { hasText: '露筋' }).first().getByText('详情').click();
  await page.goto('/?gallery=problem/stage-view');
  await look();
  await tap(page, '确认整改完成', '返回');
  // Declines what the alert offers on leaving, so that the answer is still waiting for its upload.
  await page.locator('ion-alert').getByText('取消').click();

  // The promise runs its function at once, so goOn is already the real resolver when the route is
  // set up. The empty function merely gives it a value until then.
  let goOn = () => {};
  const isHeld = new Promise<void>((resolve) => (goOn = resolve));
  // Holds the request until goOn is called, which keeps the upload under way for as long as the
  // checks need.
  await page.route(/rectifyRecords$/, async (route) => (await isHeld, route.continue()));
  await tap(page, '上传');
  await page.locator('ion-alert').getByRole('button', { name: '上传' }).click();
  await page.getByRole('tab', { name: '全部' }).click();
  await look();
  await expect(answers.getByText('撤销操作')).toBeVisible();
  // The button to undo is still visible, but inert keeps the whole bar from being used.
  await expect(answers.locator('answer-bar')).toHaveAttribute('inert');
  goOn();
  // When the upload is through, the open view closes by itself.
  await expect(answers).toHaveCount(0);
});

test('the reason and photo of a verdict go up after the app has ended, and nothing is said to be unsaved', async ({
  page,
}) => {
  await page.goto('/?gallery=problem/stage-view');
  await page.locator('problem-cks article', { hasText: '露筋' }).first().getByText('详情').click();
  await tap(page, '退回整改');
  await expect(page.getByText('该问题点已退回整改')).toBeVisible();
  await page.locator('answer-fields').getByText('拍照').click();
  await takePhoto(page);
  await expect(page.locator('answer-fields photo-thumb')).toHaveCount(1);
  const reason = page.getByPlaceholder('请输入备注文字');
  await reason.fill('仍有露筋');
  await endBehindCamera(page);

  await page.getByRole('tab', { name: '全部' }).click();
  await page.locator('problem-cks article', { hasText: '露筋' }).first().getByText('详情').click();
  // Photo and reason are both back after the app has ended, though nothing was uploaded yet.
  await expect(page.locator('answer-fields photo-thumb')).toHaveCount(1);
  await expect(reason).toHaveValue('仍有露筋');
  await reason.fill('仍有露筋，见照片');
  // Another app comes to the front while he types, and the phone ends this one.
  await page.evaluate(() => {
    // Being configurable, the property can be defined again. The event has to be sent by hand,
    // because the change alone does not fire it.
    Object.defineProperty(document, 'hidden', { configurable: true, value: true });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await page.waitForTimeout(1000);
  await page.reload();
  // The photo travels in a request of its own, so it is awaited apart from the records, and from
  // before the upload starts.
  const photo = page.waitForRequest((request) => request.method() === 'POST' && /files/.test(request.url()));
  // The remark is the longer text, typed just before the end, and not the one that was restored.
  expect(await upload(page)).toMatchObject([{ records: [{ action: 2, remark: '仍有露筋，见照片' }] }]);
  await photo;
});

test('values are typed cell by cell', async ({ page }) => {
  await page.goto('/?gallery=problem/answer-rectify-values');
  await tap(page, '值1');
  // The sign is tapped after the digit and turns 5 into -5. 确定 moves on to the next cell, where
  // 0.7 stays unconfirmed when the app ends.
  for (const key of ['5', '正负号', '确定', '0', '.', '7'])
    await page.locator('keyboard').getByRole('button', { name: key }).click();
  await endBehindCamera(page);
  await expect(button(page, '-5')).toBeVisible();
  await shot(page, 'cells');
  await tap(page, '整改完成');
  await expect(page.locator('keyboard')).toHaveCount(0);
  // The cells are joined by commas, and the comma at the end leaves room for a cell without a
  // value.
  expect(await upload(page)).toMatchObject([{ records: [{ action: 1, values: '-5,0.7,' }] }]);
});

test('an empty point does not raise the pass rate of what is measured again', async ({ page }) => {
  await page.goto('/?gallery=problem/answer-verify-points');
  // P1 gets 1 and the next point 99, which is out of range and turns red.
  await tap(page, 'P1', '1', '下一检查点', '9', '9');
  await expect(page.locator('problem-repeat-value .red')).toHaveText('99');
  await shot(page, 'points');
  await tap(page, '清空');
  // With 99 cleared, 1 of 1 points passes. The emptied point counts neither for nor against.
  await expect(page.getByText('当前合格率(100.00%)')).toBeVisible();

  await page.goto('/?gallery=problem/answer-verify-pass-fail');
  // The third point is reached but left empty.
  await tap(page, 'P1', '合格', '下一检查点', '不合格', '下一检查点', '退回整改');
  await expect(page.getByText('该问题点已退回整改')).toBeVisible();
  await page.reload();
  // 1 of 2 is 50%. An empty point taken as passed would make 2 of 3, one taken as failed 1 of 3.
  await expect(page.getByText('当前合格率(50.00%)')).toBeVisible();
  // The third point is not in the values either.
  expect(await upload(page)).toMatchObject([{ rate: 0.5, result: 4, records: [{ values: '合格,不合格' }] }]);
});

test('a value that is taken back takes its verdict on the other points along', async ({ page }) => {
  const points = page.locator('problem-repeat-value .filled');
  await page.goto('/?gallery=problem/answer-verify-points&formula=32');
  await tap(page, 'P1', ...'150', '下一检查点', ...'155', '下一检查点', ...'180');
  // The three are judged together: 180 lies 30 above the lowest, and all of them turn red. Without
  // it 150 and 155 are 5 apart, and neither stays red.
  await expect(points.and(page.locator('.red'))).toHaveText(['150', '155', '180']);
  await tap(page, '清空');
  await expect(points).toHaveText(['150', '155']);
  await expect(points.and(page.locator('.red'))).toHaveCount(0);
});

test('a problem gets its unit and team once, and leaves the list and the counts', async ({ page, complaints }) => {
  await openAs(page, 'jianshe');
  await page.getByText('分工配置').click();
  const numbers = page.locator('problem-region-list .waits');
  await page.locator('problem-region-list').getByText('临江花园').click();
  await expect(numbers).toHaveText(['2', '2']);
  await shot(page, 'regions');
  await page.getByText('查看').first().click();
  await tap(page, '分配责任单位', '确定');
  // Confirming without a unit must not send anything, just ask for one.
  await expect(page.getByText('请选择责任单位')).toBeVisible();
  await page.locator('ion-alert').getByText('确定').click();
  await tap(page, '宏筑建筑');
  await page.locator('.team').first().click();
  await shot(page, 'units');
  const posted: unknown[] = [];
  page.on('request', (request) => request.url().endsWith('/rectifyRecords') && posted.push(...request.postDataJSON()));
  await loseAnswer(page, /rectifyRecords$/);
  await tap(page, '确定');
  await expect(page.getByText('提交失败')).toBeVisible();
  // The failure above was provoked, so its complaints are dropped.
  complaints.length = 0;
  await tap(page, '确定');
  await expect(page.locator('problem-division-change .card')).toHaveCount(1);
  await expect(page.locator('partner-divide-select')).toHaveCount(0);
  // One entry over both taps of 确定, since the lengths must agree: the second try does not assign
  // the unit again. The pattern accepts any team that is not empty.
  expect(posted).toMatchObject([
    { accountabilityUnitId: 'STUVK50001', teamId: expect.stringMatching(/./), records: [{ action: 32 }] },
  ]);
  await tap(page, '返回');
  // Both counts go from 2 to 1, without the page being loaded anew.
  await expect(numbers).toHaveText(['1', '1']);
});

test('a problem that was given back can stay with its unit', async ({ page }) => {
  await page.goto('/?gallery=problem/answer-rectify');
  await tap(page, '反馈分配错误');
  await page.locator('ion-alert input').fill('属于机电');
  await tap(page, '反馈');
  await expect(page.getByText('该问题点分配责任单位错误')).toBeVisible();
  await upload(page);

  await page.goto('/?gallery=problem/division-problems');
  // The reason given by the unit reaches the user who divides the work.
  await expect(page.getByText('备注：属于机电')).toBeVisible();
  await shot(page, 'division');
  await tap(page, '不作变更');
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await expect(page.locator('.card')).toHaveCount(2);
});

test('a problem goes from its photo to its closing, on the phones of three users', async ({
  page,
  browser,
  baseURL,
}) => {
  const openStage = async (phone: Page, userName: string, tile: string) => {
    await openAs(phone, userName);
    await phone.getByText(tile, { exact: true }).click();
    await phone.getByText('临江花园').click();
    await phone.getByText('下载', { exact: true }).first().click();
    // The stage can be entered once its package is on the phone, so the end of the download is
    // awaited.
    await phone.getByText('已下载', { exact: true }).waitFor();
    await phone.getByText('一期', { exact: true }).click();
  };
  await openStage(page, 'jianli', '日常巡检');
  await recordProblem(page);
  await tap(page, '上传');
  await page.locator('ion-alert').getByRole('button', { name: '上传' }).click();
  await expect(page.getByText('上传完成')).toBeVisible();

  let id = '';
  // Fixed, refused, fixed again and closed. Each round looks under the state that the round before
  // must have produced, so a lost upload shows up in the next one.
  for (const [userName, state, action] of [
    ['shigong', '待整改', '整改完成'],
    ['jianli', '待验证', '退回整改'],
    ['shigong', '待整改', '整改完成'],
    ['jianshe', '待验证', '确认整改完成'],
  ]) {
    // A new context shares no storage with the others, so the problem can reach this phone by way
    // of the site alone.
    const phone = await (await browser.newContext({ baseURL })).newPage();
    const complaints = await prepare(phone);
    await openStage(phone, userName, '问题关闭');
    await phone.getByRole('tab', { name: state }).last().click();
    await phone.getByRole('button', { name: /^2层/ }).last().click();
    await phone.locator('problem-cks').getByText('详情').click();
    await phone.locator('answer-fields').getByText('拍照').click();
    await takePhoto(phone);
    await expect(phone.locator('answer-fields photo-thumb')).toHaveCount(1);
    await tap(phone, action);
    await phone.getByText('撤销操作').waitFor();
    // Assigns to the outer variable; the id from the last round is the one used below.
    [{ id }] = await upload(phone);
    expect(complaints).toEqual([]);
    await phone.context().close();
  }

  // Swaps the last part of the address for the id of this problem, so the gallery page shows it
  // instead of the one it asks for.
  await page.route(/batchResults\/\w+$/, (route) => route.continue({ url: route.request().url().replace(/\w+$/, id) }));
  await page.goto('/?gallery=problem/records&user=jianli');
  const steps = [/提出问题/, /提交整改/, /退回整改/, /提交整改/, /关闭问题/];
  await expect(page.locator('timeline-entry .head')).toHaveText(steps);
  // One photo for the recording and one for each of the four answers.
  await expect(page.locator('timeline-entry photo-thumb')).toHaveCount(steps.length);
  await shot(page, 'closed');
});

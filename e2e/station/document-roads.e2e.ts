/*
 * Follows notices, orders, an opinion, a delivery confirmation and a daily plan to their end, with
 * breaks on the way: a reload, a refused request, a lost network or a return by the other side.
 * Several tests go on after the break without entering the same thing again, and check that
 * signature, papers or photos were kept and that messages and records were not doubled. Where a
 * change takes time to show, the list is asked for again until it does.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import { shown, tap } from '../steps/record-problem';
import { back, shot, tapUntil } from '../steps/screen';
import {
  addPapers,
  card,
  countRequests,
  download,
  expectPdf,
  refuseOnce,
  sign,
  signButton,
  submit,
  tab,
  takePhoto,
  text,
  upload,
  UPLOAD,
  waitIn,
} from '../steps/station-steps';
import { expect, openAs, prepare } from '../test';

// These tests use up documents that others sign for.
test.use({ viewport: { width: 360, height: 640 } });
const logSteps = (page: Page) => page.locator('timeline-entry [end]');

test('a notice is read, signed for, answered and closed, although a visit and the network break off', async ({
  page,
  complaints,
}) => {
  const notice = '江北改字第101号';
  const messages = countRequests(page, /SendDocCloseSMSNotification/);
  await openAs(page, 'shigong');
  await tap(page, '事项审批');
  await card(page, '责令整改文书', '江北').first().click();
  await expect(text(page, notice)).toBeVisible();
  await tap(page, 'PDF');
  await expectPdf(page);
  await back(page, 'file-preview');
  await sign(page);
  await refuseOnce(page, /PostProblemLog/);
  await signButton(page).click();
  await expect(text(page, '签收失败！')).toBeVisible();
  await shot(page, 'notice-refused');
  // No second sign follows the reload, so the signature must have been kept. The message goes out
  // before PostProblemLog and is not repeated, which is why the count is 1 after both attempts.
  await page.reload();
  await tap(page, '事项审批');
  await card(page, '责令整改文书', '江北').first().click();
  await signButton(page).click();
  await expect(page.locator('sign-block')).toHaveCount(0);
  expect(messages()).toBe(1);
  await back(page, 'enforcement-doc-center');

  await download(page, '江北实验学校');
  await tap(page, '主体工程');
  await text(page, notice).waitFor();
  await shot(page, 'notices');
  await text(page, notice).click();
  await tap(page, '问题详情');
  for (const problem of ['连墙件被擅自拆除', '未佩戴安全帽']) {
    await text(page, problem).click();
    await takePhoto(page);
    await shot(page, problem);
    await tap(page, '整改完成', '确定');
    await expect(page.locator('document-view-detail')).toHaveCount(0);
  }
  await expect(tab(page, '待验证')).toHaveText('待验证 2');
  await shot(page, 'notice-problems');
  await tap(page, '文书详情');
  await tap(page, '提 交');
  await expect(text(page, '请上传整改回复报告')).toBeVisible();
  await addPapers(page);
  // The papers are left unsent and the notice is opened again; the submit further down goes
  // through with what was kept.
  await back(page, 'document-closure');
  await text(page, notice).click();
  await tapUntil(shown(page, '提 交'), text(page, '是否提交当前操作？'));
  await tap(page, '否');
  // Cuts off the calls to the api until unroute is given the same pattern. The content must
  // outlast the failed attempt and go out with the next submit.
  await page.route('**/api/**', (route) => route.abort('internetdisconnected'));
  await submit(page);
  await expect(text(page, '内容已保存在本机，请重试')).toBeVisible();
  await shot(page, 'no-network');
  await page.unroute('**/api/**');
  await submit(page);
  await upload(page);
  // One message from the signing, one from the hand-in; the attempt without a network adds none.
  expect(messages()).toBe(2);

  await tap(page, '主体工程');
  // count() does not wait, so a list that is still empty would pass too early. Notice 106, which
  // stays in 待验证, shows that the list is filled, and each try taps the tab again.
  await expect(async () => {
    await tab(page, '待验证').click();
    await expect(text(page, '江北改字第106号')).toBeVisible();
    expect(await text(page, notice).count()).toBe(0);
  }).toPass();
  await back(page, 'document-notice-list');
  await tap(page, '待签认');
  await tap(page, '江北实验学校主体工程');
  await text(page, notice).click();
  await takePhoto(page);
  await shot(page, 'signed-reply');
  await tap(page, '提交');
  await expect(page.locator('document-sign-off')).toHaveCount(0);
  await expect(text(page, notice)).toHaveCount(0);
  complaints.length = 0;
});

test('an order that is answered on paper gets its papers later, and work may resume', async ({ page }) => {
  const order = '南湾停字第104号';
  const messages = countRequests(page, /SendDocCloseSMSNotification/);
  await openAs(page, 'shigong');
  await download(page, '南湾科技园');
  await tap(page, '主体工程');
  await text(page, order).click();
  // With 线下提交 chosen, the submit below passes although the problem has no result and no papers are
  // attached. The order then stands in 已整改补资料 until the papers come.
  await tap(page, '线下提交', '问题详情');
  await text(page, '坑边堆土').click();
  await back(page, 'document-view-detail');
  await tap(page, '文书详情');
  await shot(page, 'on-paper');
  await submit(page);
  await upload(page);

  await tap(page, '主体工程');
  await waitIn(page, '已整改补资料', order);
  await text(page, order).click();
  await addPapers(page);
  await shot(page, 'supplies');
  await submit(page);
  await upload(page);
  await tap(page, '主体工程');
  await waitIn(page, '待验证资料', order);
  await text(page, order).click();
  await tap(page, '日志详情');
  await expect(logSteps(page)).toContainText(['补充资料', '已整改补资料', '提交整改', '确认签收', '签发文书']);
  await shot(page, 'supplies-log');
  // Handing in the order and later its papers makes two submits but one message.
  expect(messages()).toBe(1);

  await page.reload();
  await tap(page, '事项审批');
  const resumptions = card(page, '复工通知书', '南湾');
  await expect(async () => {
    await tab(page, '待处理').click();
    // The short limit of 1000 ms ends a try early, so that the tab is tapped again soon instead of
    // one stale list being watched.
    await expect(resumptions).toHaveCount(2, { timeout: 1000 });
  }).toPass();
  await resumptions.first().click();
  await text(page, order).click();
  await expect(text(page, '坑边堆土')).toBeVisible();
  await expect(text(page, 'rectification-notice.pdf')).toHaveCount(2);
  await shot(page, 'lifted-order');
  await back(page, 'see-problem');
  await sign(page);
  await signButton(page).click();
  await expect(text(page, '签收成功！')).toBeVisible();
});

test('the signature of an opinion can follow when the station lists it as handled already', async ({
  page,
  complaints,
}) => {
  const signFors = countRequests(page, /PostPlanSignfor/);
  const opinion = card(page, '监督检查意见书', '江北');
  await openAs(page, 'shigong');
  await tap(page, '事项审批');
  await opinion.click();
  await sign(page);
  await refuseOnce(page, UPLOAD);
  await signButton(page).click();
  await expect(text(page, '签收失败')).toBeVisible();
  await back(page, 'inspect-pages');

  // Replaces the status in the request for the list and leaves its other fields alone, so that 已处理
  // lists the opinion whose signature did not arrive.
  await page.route(/queryItemApprovals/, (route) =>
    route.continue({ postData: { ...route.request().postDataJSON(), status: 0 } }),
  );
  await tab(page, '已处理').click();
  await opinion.click();
  await signButton(page).click();
  await expect(page.locator('sign-block')).toHaveCount(0);
  // PostPlanSignfor had gone through before the upload was refused. The second click brings the
  // signature alone, without drawing it or signing for the opinion again.
  expect(signFors()).toBe(1);
  await opinion.click();
  await expect(page.locator('sign-block images-camera img')).toHaveCount(1);
  await expect(signButton(page)).toHaveCount(0);
  complaints.length = 0;
});

test('a returned delivery confirmation is handed in again as the same record', async ({ page, browser, baseURL }) => {
  const confirmation = (of: Page) => card(of, '执法文书电子确认书', '南湾');
  const handIn = async () => {
    await tap(page, '提交');
    await expect(page.locator('delivery-confirm')).toHaveCount(0);
  };
  await openAs(page, 'shigong');
  await tap(page, '事项审批');
  await tab(page, '草稿').click();
  await confirmation(page).click();
  // Listening starts before the photo is taken, and the hand-in waits for the answer, so that the
  // confirmation has its photo on the server.
  const arrived = page.waitForResponse(UPLOAD);
  await tap(page, '拍照');
  await page.locator('ion-action-sheet').getByText('拍照').click();
  await tap(page, '示例照片');
  await arrived;
  await handIn();

  const reviewer = await browser.newPage({ baseURL, serviceWorkers: 'block' });
  await prepare(reviewer);
  await openAs(reviewer, 'jianli');
  await tap(reviewer, '事项审批');
  await confirmation(reviewer).click();
  await tap(reviewer, '退回', '确定');
  await expect(text(reviewer, '已退回')).toBeVisible();
  await reviewer.close();

  await tab(page, '草稿').click();
  await confirmation(page).click();
  await expect(page.locator('delivery-confirm').getByText('已退回')).toBeVisible();
  // The photo sent before the return is still attached, so the second hand-in needs none. One card
  // under 已处理 then means that the record was taken up again, not doubled.
  await expect(page.locator('photo-thumb')).toHaveCount(1);
  await shot(page, 'confirmation-returned');
  await handIn();
  await tab(page, '已处理').click();
  await expect(confirmation(page)).toHaveCount(1);
});

test('a daily rectification without a photo comes back, and passes with one', async ({ page }) => {
  const plan = '青监检字第102号';
  // Walks the same road twice; more runs after the words and before the submit, which lets the
  // second round add the photo that the first one lacked.
  const rectify = async (more?: () => Promise<void>) => {
    await text(page, plan).click();
    await tap(page, '问题详情');
    await text(page, '配电箱未上锁').click();
    await page.getByLabel('整改描述').fill('已加锁');
    await more?.();
    await submit(page);
    await expect(page.locator('problem-view')).toHaveCount(0);
    await expect(tab(page, '待整改').last()).toHaveText('待整改 0');
    await tap(page, '检查详情');
    await submit(page);
    await expect(page.locator('inspection-problem')).toHaveCount(0);
  };
  await openAs(page, 'jianshe');
  await page.getByLabel('切换工程').click();
  await page.getByRole('button', { name: '青溪区建设工程' }).click();
  for (const name of ['巡检关闭', '青溪湾家园', '一期']) await tap(page, name);
  await rectify();
  await waitIn(page, '待验证', plan);
  await waitIn(page, '待整改', plan);
  await rectify(async () => {
    await takePhoto(page);
    await shot(page, 'daily-returned');
  });
  await waitIn(page, '已关闭', plan);
});

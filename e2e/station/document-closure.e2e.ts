/*
 * Walks through stop-work orders and a daily plan as people on site meet them: answer the
 * problems, hand in the whole, wait for the decision. The first test checks what stays on the
 * phone while nothing is handed in, the others that a refused request can be repeated without
 * doubling what had gone through. A counter or a refusal is set up before the tap that sends the
 * request.
 */
import { tap } from '../steps/record-problem';
import { back, shot } from '../steps/screen';
import {
  addPapers,
  countRequests,
  download,
  expectPdf,
  refuseOnce,
  submit,
  tab,
  takePhoto,
  text,
  upload,
  UPLOAD,
  waitIn,
} from '../steps/station-steps';
import { expect, nextAnswer, openAs, test } from '../test';

test('the photo of a problem that is not reported yet stays on the phone, and so do words cut off by its camera', async ({
  page,
}) => {
  test.slow();
  const photos = countRequests(page, UPLOAD);
  await openAs(page, 'shigong');
  await download(page, '江北实验学校');
  await tap(page, '主体工程');
  await tab(page, '已逾期').click();
  await text(page, '江北停字第104号').click();
  await tap(page, '问题详情');
  await text(page, '坑边堆土').click();
  await takePhoto(page);
  for (const open of ['document-view-detail', 'document-closure', 'document-notice-list']) await back(page, open);
  // The photo is there, but no result was chosen for the problem, so the upload finds nothing to
  // send and the count of photo requests stays at 0.
  await tap(page, '上传');
  await expect(text(page, '未找到要上传的数据')).toBeVisible();
  expect(photos()).toBe(0);

  // Used before and after the reload. A blob: address exists only inside the browser, so one such
  // picture means that the photo comes from the phone and was kept once.
  const openProblem = async () => {
    await tap(page, '问题详情');
    await text(page, '坑边堆土').click();
    await expect(page.locator('photo-thumb img[src^="blob:"]')).toHaveCount(1);
  };
  await tap(page, '主体工程');
  await tab(page, '已逾期').click();
  await text(page, '江北停字第104号').click();
  await page.getByLabel('备注').fill('已卸载');
  await openProblem();
  await tap(page, '拍照');
  await expect(page.locator('ion-action-sheet')).toBeVisible();
  for (const source of await page.locator('ion-action-sheet').getByText('拍照').all()) await source.click();
  await expect(text(page, '打开相机')).toBeVisible();

  // The reload cuts the visit off while the camera is open and the remark is not handed in; both
  // have to be found again.
  await page.reload();
  await tap(page, '文书关闭', '上传');
  await expect(text(page, '未找到要上传的数据')).toBeVisible();
  await tap(page, '主体工程');
  await tab(page, '已逾期').click();
  await text(page, '江北停字第104号').click();
  await expect(page.getByLabel('备注')).toHaveValue('已卸载');
  await openProblem();
});

test('a stop-work order is answered, returned, passed and closed, whatever is refused on the way', async ({
  page,
  complaints,
}) => {
  test.slow();
  const messages = countRequests(page, /SendDocCloseSMSNotification/);
  const closings = countRequests(page, /UpdateDocument/);
  const order = '江北停字第104号';
  // Starts on the order's page and ends there, so that submit can follow. The second confirmation
  // repeats the refused one without a new photo, and the 1 on 待验证 shows that it got through.
  const report = async (result: string) => {
    await tap(page, '问题详情');
    await text(page, '坑边堆土').click();
    await takePhoto(page);
    await refuseOnce(page, /PostProblemLog/);
    await tap(page, result, '确定');
    await expect(text(page, '文书服务器繁忙')).toBeVisible();
    await shot(page, result);
    await tap(page, result, '确定');
    await expect(tab(page, '待验证')).toHaveText('待验证 1');
    await tap(page, '文书详情');
  };

  await openAs(page, 'shigong');
  await download(page, '江北实验学校');
  await tap(page, '主体工程');
  await tab(page, '已逾期').click();
  await text(page, order).click();
  await tap(page, '提 交');
  await expect(text(page, '问题未整改完无法提交')).toBeVisible();
  await report('无法整改');

  await addPapers(page);
  await tap(page, '请签名');
  const pad = (await page.locator('drawing-area').boundingBox())!;
  await page.mouse.move(pad.x + 60, pad.y + 80);
  await page.mouse.down();
  await page.mouse.move(pad.x + 240, pad.y + 200, { steps: 5 });
  await page.mouse.up();
  await tap(page, '确定');
  await expect(page.getByAltText('已签名')).toBeVisible();
  await refuseOnce(page, UPLOAD);
  await submit(page);
  await expect(text(page, '文书服务器繁忙')).toBeVisible();
  await shot(page, 'papers');
  await submit(page);
  await upload(page);
  // The order was handed in twice because an upload was refused, yet the message went out once.
  expect(messages()).toBe(1);

  await tap(page, '主体工程');
  await waitIn(page, '已退回', order);
  await text(page, order).click();
  await tap(page, '日志详情');
  // A list of texts must fit in number and order: the newest step stands on top, the issue of the
  // order at the bottom.
  await expect(page.locator('timeline-entry [end]')).toHaveText(['退回', '提交整改', '确认签收', '签发文书']);
  await shot(page, 'log');
  await page.locator('document-record').getByText('rectification-notice.pdf').click();
  await expectPdf(page);
  await back(page, 'file-preview');
  await back(page, 'document-record');
  await report('整改完成');
  await submit(page);
  await upload(page);

  await tap(page, '待签认');
  // The order may reach this list some time after the upload, so each try opens the list anew.
  // isVisible does not wait; order 105 is awaited first as the sign that the list is filled. A
  // failed try goes back before it throws, because the next one starts from the page before.
  await expect(async () => {
    await tap(page, '江北实验学校主体工程');
    await expect(text(page, '江北停字第105号')).toBeVisible();
    const isPassed = await text(page, order).isVisible();
    if (!isPassed) await back(page, 'document-sign-list');
    expect(isPassed).toBe(true);
  }).toPass();
  await text(page, order).click();
  await text(page, '点此打印签字盖章前的复工申请书').click();
  await expectPdf(page);
  await back(page, 'file-preview');
  await takePhoto(page);
  for (let tries = 0; tries < 2; tries++) {
    await refuseOnce(page, UPLOAD);
    // Listening begins before the tap, or a quick answer would be missed. Without this wait the
    // second round could take the message left by the first for its own.
    const refused = page.waitForResponse(UPLOAD);
    await tap(page, '提交');
    await refused;
    await expect(text(page, '已提交，但照片上传失败，请重试').last()).toBeVisible();
  }
  // Going back is what sends the photo for the third time, so the listener has to stand before it.
  const sentLater = await nextAnswer(page, UPLOAD);
  await back(page, 'document-sign-off');
  expect((await sentLater.json).group).toBe('DAKUM01001-4');
  await expect(text(page, order)).toHaveCount(0);
  expect(closings()).toBe(1);
  complaints.length = 0;
});

test('the developer works through a daily plan', async ({ page, complaints }) => {
  test.slow();
  const records = countRequests(page, /%2Fcontent&webIndex|\/content&webIndex/);
  await openAs(page, 'jianshe');
  await page.getByLabel('切换工程').click();
  await page.getByRole('button', { name: '青溪区建设工程' }).click();
  await tap(page, '巡检关闭');
  await tap(page, '青溪湾家园');
  await tap(page, '一期');
  await tab(page, '已关闭').click();
  await text(page, '青监检字第113号').scrollIntoViewIfNeeded();
  await expect(text(page, '青监检字')).toHaveCount(12);
  await tab(page, '待整改').click();
  await tap(page, '监督组');
  await text(page, '监督二组').click();
  await expect(text(page, '青监检字')).toHaveCount(1);
  await shot(page, 'plans');
  await text(page, '青监检字第102号').click();
  await tap(page, '提 交');
  await expect(text(page, '有问题待整改无法提交')).toBeVisible();

  await tap(page, '问题详情');
  await text(page, '配电箱未上锁').click();
  await takePhoto(page);
  await back(page, 'problem-view');
  await text(page, '配电箱未上锁').click();
  await expect(page.locator('photo-thumb img[src^="blob:"]')).toHaveCount(1);
  await page.getByLabel('整改描述').fill('已加锁，一机一闸');
  // Once words have been written, going back asks whether to give them up. 取消 stays on the page,
  // so the submit below still has them.
  await page.locator('problem-view').getByLabel('返回').click();
  await expect(text(page, '所填内容尚未提交，是否放弃？')).toBeVisible();
  await shot(page, 'unsent-words');
  await tap(page, '取消');
  await refuseOnce(page, UPLOAD);
  await submit(page);
  await expect(text(page, '已提交，但照片上传失败，请重试')).toBeVisible();
  await shot(page, 'daily-problem');
  await tap(page, '提 交');
  await expect(tab(page, '待验证')).toHaveText('待验证 1');
  // The record had been accepted when its photo was refused, so the second 提 交 sends the photo
  // without a second record.
  expect(records()).toBe(1);

  await tap(page, '检查详情');
  await submit(page);
  await expect(page.locator('inspection-problem')).toHaveCount(0);
  await waitIn(page, '已关闭', '青监检字第102号');
  complaints.length = 0;
});

/*
 * Signs for papers and breaks the signing at one request after another, to see that a repeated
 * click goes on where the last one stopped. stepOf reduces a request to a short word, by which the
 * tests refuse, count or falsify requests. The last two tests turn to the delivery confirmation,
 * which must be approved before a unit can sign.
 */
import type { Request } from '@playwright/test';
import { shown, takePhoto, tap } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { card, expectPdf, sign, signButton } from '../steps/station-steps';
import { expect, openAs, prepare, test } from '../test';

/** The last word of the path that a request has on the document server. */
function stepOf(request: Request): string | undefined {
  const url = new URL(request.url());
  const relayed = url.searchParams.get('redirectUrl');
  // A request that is not a POST counts in one case: its relayed address has group in it, which
  // makes it the listing.
  if (request.method() !== 'POST') return relayed?.includes('group') ? 'listing' : undefined;
  // Of a relayed address the query is cut off first: a/b/postFlowApproval?id=1 gives
  // postFlowApproval. Without redirectUrl, a POST to a path ending in /files is the upload.
  return relayed ? relayed.split('?')[0].split('/').at(-1) : url.pathname.endsWith('/files') ? 'upload' : undefined;
}

/**
 * Title, engineering, the message of a failed attempt, and the steps in the order in which they
 * must reach the server. The loop over the clicks depends on that order.
 */
const papers = [
  ['责令整改文书', '江北', '签收失败！', 'upload listing SendDocCloseSMSNotification PostProblemLog'],
  ['监督检查意见书', '江北', '签收失败', 'PostPlanSignfor upload listing'],
  ['复工通知书', '江北', '签收失败', 'upload listing Post_v2 postFlowApproval'],
  ['复工通知书', '南湾', '签收失败', 'upload listing PostReviewNotice_v2 postFlowApproval'],
  ['拟中止质量安全监督告知书', '南湾', '签收失败', 'upload listing SafeQualitySupervise PatchState postFlowApproval'],
  ['质量安全监督交底告知书', '江北', '签收失败', 'upload listing postFlowApproval'],
];

for (const [title, engineering, failed, road] of papers)
  test(`${title} of ${engineering} is signed for once, although each step is refused at first`, async ({
    page,
    complaints,
  }) => {
    await openAs(page, 'shigong');
    await tap(page, '事项审批');
    await card(page, title, engineering).first().waitFor();
    // There may be more than one such card, so the end is measured against this number.
    const waiting = await card(page, title, engineering).count();
    await card(page, title, engineering).first().click();
    await sign(page);
    await shot(page, `${title}-${engineering}`);

    const steps = road.split(' ');
    const refused: string[] = [];
    const taken: string[] = [];
    // Refuses a step at its first coming and notes it in taken when it is let through. With upload
    // listing postFlowApproval, click 1 stops at upload, click 2 at listing, click 3 at
    // postFlowApproval, and click 4 finishes. taken then holds the three words once; a repeated
    // upload would push another word out of its place. Once taken is full, later requests are not
    // noted.
    await page.route('**/api/**', (route) => {
      const step = stepOf(route.request()) ?? '';
      if (steps.includes(step) && !refused.includes(step)) {
        refused.push(step);
        return route.fulfill({ status: 400, json: { code: 400, msg: '拒绝' } });
      }
      if (steps.includes(step) && taken.length < steps.length) taken.push(step);
      return route.continue();
    });
    for (const step of steps) {
      await signButton(page).click();
      // The click returns before its request is refused, hence the poll.
      await expect.poll(() => refused.at(-1)).toBe(step);
      await expect(page.locator('ion-loading')).toHaveCount(0);
      await expect(shown(page, new RegExp(failed))).toBeVisible();
    }
    await signButton(page).click();
    await expect(page.getByText('签收成功！')).toBeVisible();
    await expect(signButton(page)).toHaveCount(0);
    expect(taken).toEqual(steps);
    complaints.length = 0;

    if (steps.includes('postFlowApproval')) {
      await expect(page.locator('sign-block images-camera img')).toHaveCount(1);
      await tap(page, 'PDF');
      await expectPdf(page);
      // First the PDF page is left, then the paper. The wait between them keeps the second 返回 from
      // meeting the page that is just closing.
      await page.getByLabel('返回').last().click();
      await expect(page.locator('pdf-print')).toHaveCount(0);
      await page.getByLabel('返回').last().click();
    }
    await expect(card(page, title, engineering)).toHaveCount(waiting - 1);
  });

test('a signature that the server has lost goes up again', async ({ page, complaints }) => {
  await openAs(page, 'shigong');
  await tap(page, '事项审批');
  await card(page, '恢复质量安全监督告知书', '江北').click();
  await sign(page);
  await sign(page);
  let uploads = 0;
  await page.route('**/api/**', (route) => {
    const step = stepOf(route.request());
    if (step === 'upload') uploads++;
    // Until a second upload has come, the listing is answered as empty, as if the stored signature
    // were gone. The second click therefore has to upload again, which makes 2.
    return step === 'listing' && uploads === 1 ? route.fulfill({ json: [] }) : route.continue();
  });
  await signButton(page).click();
  await expect(page.getByText('签收失败！')).toBeVisible();
  await signButton(page).click();
  await expect(page.getByText('签收成功！')).toBeVisible();
  await expect(page.locator('sign-block images-camera img')).toHaveCount(1);
  expect(uploads).toBe(2);
  complaints.length = 0;
});

test('a unit signs only after its delivery confirmation has been approved', async ({ page, browser, baseURL }) => {
  await openAs(page, 'shigong');
  await tap(page, '事项审批');
  const order = card(page, '责令停工文书', '南湾');
  await order.waitFor();
  await shot(page, 'centre');
  await order.click();
  await tap(page, '前往', '提交');
  await expect(page.getByText('请上传附件或照片')).toBeVisible();
  const arrived = page.waitForResponse((response) => stepOf(response.request()) === 'upload');
  await tap(page, '拍照');
  await takePhoto(page);
  await arrived;
  await shot(page, 'confirmation');
  await tap(page, '提交');
  await expect(page.locator('delivery-confirm')).toHaveCount(0);
  // A confirmation that is filed but not approved leaves the button disabled, and opening the
  // order again leads to a notice and back out.
  await expect(signButton(page)).toBeDisabled();
  await page.getByLabel('返回').last().click();
  await expect(page.locator('sign-block')).toHaveCount(0);
  await order.click();
  await expect(page.getByText('正在审核')).toBeVisible();
  await tap(page, '确定');
  await expect(page.locator('sign-block')).toHaveCount(0);

  const reviewer = await browser.newPage({ baseURL, serviceWorkers: 'block' });
  await prepare(reviewer);
  await openAs(reviewer, 'jianli');
  await tap(reviewer, '事项审批');
  await card(reviewer, '执法文书电子确认书', '南湾').click();
  await tap(reviewer, '通过', '确定');
  await expect(reviewer.getByText('已通过')).toBeVisible();
  await reviewer.close();

  await order.click();
  await sign(page);
  await signButton(page).click();
  await expect(order).toHaveCount(0);
});

test('a new confirmation takes up what the unit has filed already', async ({ page }) => {
  await openAs(page, 'jianshe');
  await tap(page, '事项审批');
  await expect(page.getByText('暂无数据')).toBeVisible();
  await tap(page, '新增');
  await expect(page.getByText('起重机械安装告知')).toBeVisible();
  await tap(page, '执法文书电子送达确认书', '未选择');
  await expect(page.getByText('请选择工程')).toBeVisible();
  await tap(page, '工程名称', '江北实验学校', '主体工程');
  await expect(page.locator('project-tree')).toHaveCount(0);
  await tap(page, '责任主体', '建设单位');
  await expect(page.getByText('审核中')).toBeVisible();
  // While the unit's earlier confirmation is in review, the form shows that state and offers no
  // 提交.
  await expect(page.getByText('提交', { exact: true })).toHaveCount(0);
});

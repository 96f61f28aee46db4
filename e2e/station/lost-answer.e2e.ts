/*
 * Lets a request reach the server while the page sees it fail, as when a connection breaks before
 * the answer. The user then repeats the step, and the repeat has to succeed without a second post.
 */
import { RectifyState } from '../../src/api/v2/progress/daily-plan.model';
import { test } from '../own-site';
import { tap } from '../steps/record-problem';
import { card, sign, signButton, submit, tab, text } from '../steps/station-steps';
import { expect, loseAnswer, openAs } from '../test';

test('a sign-off of which only the answer was lost is not sent again', async ({ page, complaints }) => {
  await openAs(page, 'shigong');
  await tap(page, '事项审批');
  await card(page, '质量安全监督交底告知书', '江北').first().click();
  await sign(page);
  let posts = 0;
  page.on('request', (request) => (posts += request.url().includes('postFlowApproval') ? 1 : 0));
  await loseAnswer(page, /postFlowApproval/);
  await signButton(page).click();
  await expect(page.getByText(/签收失败/)).toBeVisible();
  await signButton(page).click();
  await expect(page.getByText('签收成功！')).toBeVisible();
  expect(posts).toBe(1);
  complaints.length = 0;
});

test('a rectification of which only the answer was lost does not answer the return that followed it', async ({
  page,
  complaints,
}) => {
  await openAs(page, 'jianshe');
  await page.getByLabel('切换工程').click();
  await page.getByRole('button', { name: '青溪区建设工程' }).click();
  await tap(page, '巡检关闭', '青溪湾家园', '一期');
  await tab(page, '待整改').click();
  await text(page, '青监检字第102号').click();
  await tap(page, '问题详情');
  await text(page, '配电箱未上锁').click();
  await page.getByLabel('整改描述').fill('已加锁');
  let posts = 0;
  // fetch carries the request to the server without coming back through this route, so posts stays
  // at 1. The second fetch sends the same operation as a return, in place of the other side's
  // decision; abort then loses the answer.
  await page.route(/(%2F|\/)content&webIndex/, async (route) => {
    posts++;
    await route.fetch();
    const [operation] = route.request().postDataJSON();
    await route.fetch({ postData: [{ ...operation, operateAction: RectifyState.Returned }] });
    await route.abort();
  });
  await submit(page);
  await expect(page.getByText(/提交失败/)).toBeVisible();
  await submit(page);
  await expect(page.getByText('提交成功')).toBeVisible();
  // The problem was returned after the rectification, so it has to stay open here although 提交成功 is
  // shown.
  await expect(tab(page, '待整改')).toHaveText('待整改 1');
  expect(posts).toBe(1);
  complaints.length = 0;
});

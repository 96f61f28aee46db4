import { test } from '../own-site';
import { tap } from '../steps/record-problem';
import { card, sign, signButton } from '../steps/station-steps';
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

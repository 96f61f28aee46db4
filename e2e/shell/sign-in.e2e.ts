/*
 * Takes the login through its cases: first start, refusal, success, restart, sign-out, a session
 * that ends during work, and an initial password that must be changed. The tab bar is the sign
 * that a user is in, the user name field that he is not. Some refusals come from the server,
 * others from routes that stand in front of it.
 */
import type { Page } from '@playwright/test';
import { expect, openAs, test } from '../test';

const tab = (page: Page, name: string) => page.getByRole('tab', { name });

async function login(page: Page, username: string, password: string): Promise<void> {
  await page.getByLabel('用户名').fill(username);
  await page.getByLabel('密码', { exact: true }).fill(password);
  await page.getByText('登录', { exact: true }).click();
}

test('first start: slides, a refused login, an accepted one, a restart without a login, sign-out', async ({
  page,
  complaints,
}) => {
  await page.goto('/');
  await expect(page.getByText('项目离线包 节省流量')).toBeVisible();
  await page.getByText('跳过').click();

  await login(page, 'shigong', 'wrong');
  await expect(page.getByText('信息:用户名或密码错误')).toBeVisible();
  // With times: 1 the route answers one token request and is then used up, so the same login
  // succeeds on the next attempt.
  await page.route(/\/token$/, (route) => route.fulfill({ status: 400, json: {} }), { times: 1 });
  await login(page, 'shigong', 'Gongdi2026');
  await expect(page.getByText('此帐号未绑定工程')).toBeVisible();
  complaints.length = 0; // the browser reports the refusal itself
  await login(page, 'shigong', 'Gongdi2026');
  await expect(tab(page, '工作')).toBeVisible();

  await page.reload();
  await expect(tab(page, '工作')).toBeVisible();
  await expect(page.getByLabel('用户名')).toHaveCount(0);

  await tab(page, '设置').click();
  await page.getByText('退出登录', { exact: true }).click();
  await page.locator('ion-action-sheet').getByText('退出登录', { exact: true }).click();
  await expect(page.getByLabel('用户名')).toBeVisible();
  // The reload shows that the sign-out lasts: no stored session may bring the user back in.
  await page.reload();
  await expect(page.getByLabel('用户名')).toBeVisible();
});

test('several refused requests wait for one login', async ({ page, complaints }) => {
  await openAs(page, 'shigong');
  await expect(tab(page, '工作')).toBeVisible();
  // The token ran out: the server knows it no more.
  let isRefusing = true;
  const refused: string[] = [];
  await page.route('**/api/v2/**', (route) => {
    const url = route.request().url();
    // Requests to /token pass, or nobody could log in again, and so do requests without a token.
    // Once isRefusing is false everything passes, although the route stays in place.
    if (!isRefusing || url.includes('/token') || !route.request().headers()['authorization']) return route.continue();
    refused.push(url);
    return route.fulfill({ status: 401, body: '{}' });
  });
  await page.reload();
  // However many requests are refused, one login form may appear; the poll below makes sure that
  // there was more than one refusal.
  await expect(page.getByLabel('用户名')).toHaveCount(1);
  await expect.poll(() => refused.length).toBeGreaterThan(1);

  isRefusing = false;
  await login(page, 'shigong', 'Gongdi2026');
  await expect(page.getByLabel('用户名')).toHaveCount(0);
  await expect(tab(page, '消息')).toContainText(/\d/);
  complaints.length = 0;
});

test('an initial password has to be changed before the work begins', async ({ page }) => {
  // With this note the login comes up at once, without the slides that the first start has to
  // skip.
  await page.addInitScript(() => localStorage.setItem('_init_', 'true'));
  await page.goto('/');
  await login(page, 'site9123456', '123456');
  await expect(page.getByText('基于信息化安全要求请修改初始密码')).toBeVisible();
  await page.getByLabel('原密码').fill('123456');
  await page.getByLabel('新密码', { exact: true }).fill('Gongdi#2027');
  await page.getByLabel('确认新密码').fill('Gongdi#2027');
  await page.getByText('确定', { exact: true }).click();
  // The change ends in the login again, where the new password has to be used.
  await expect(page.getByLabel('用户名')).toBeVisible();
  await login(page, 'site9123456', 'Gongdi#2027');
  await expect(tab(page, '工作')).toBeVisible();
  await expect(page.getByText('修改初始密码')).toHaveCount(0);
});

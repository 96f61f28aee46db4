/*
 * Clears the offline cache, drops the stored token and reloads, then signs out, all in one tab.
 * The chosen site must still be shown after the reload, and signing out must first offer a way
 * back.
 */
import { expect, openAs, test } from './test';

test('the chosen site and the user survive a cleared cache, and signing out asks first', async ({ page }) => {
  await openAs(page, 'shigong');
  await page.getByLabel('切换工程').click();
  await page.getByRole('button', { name: '青溪区建设工程' }).click();

  await page.getByRole('tab', { name: '设置' }).click();
  await page.getByText('离线缓存').click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('离线缓存清空完成')).toBeVisible();
  await page.evaluate(() => localStorage.removeItem('token'));
  await page.reload();
  await expect(page.getByLabel('切换工程')).toHaveText('青溪区建设工程');

  await page.getByRole('tab', { name: '设置' }).click();
  await page.getByText('退出登录').click();
  await expect(page.getByText('退出后将清除离线数据，是否确认退出？')).toBeVisible();
  await page.getByRole('button', { name: '取消' }).click();
  await expect(page.getByText('陈志强')).toBeVisible();
  await page.getByText('退出登录').click();
  // The sheet's button has the same caption as the one that opened it, so the search is kept to
  // the sheet.
  await page.locator('ion-action-sheet').getByRole('button', { name: '退出登录' }).click();
  await expect(
    page
      .getByPlaceholder('密码')
      .or(page.getByLabel('密码', { exact: true }))
      .first(),
  ).toBeVisible();
});

/*
 * Changes the site, clears the offline cache and reloads, then signs out in two attempts. The
 * site's locator is looked up anew at each use, so it also serves after the reload.
 */
import { expect, openAs, test } from '../test';

test('the user and his site survive a cleared cache; signing out asks first', async ({ page }) => {
  await openAs(page, 'shigong');
  const site = page.getByLabel('切换工程');
  const settings = page.getByRole('tab', { name: '设置' });
  await site.click();
  await page.getByRole('button', { name: '青溪区建设工程' }).click();

  await settings.click();
  await page.getByText('离线缓存').click();
  await page.getByRole('button', { name: '确定' }).click();
  // Reloading before this message could cut the clearing short.
  await expect(page.getByText('离线缓存清空完成')).toBeVisible();
  await page.reload();
  await expect(site).toHaveText('青溪区建设工程');

  const signOut = page.getByText('退出登录', { exact: true });
  await settings.click();
  await signOut.click();
  await page.getByRole('button', { name: '取消' }).click();
  await expect(page.getByText('陈志强')).toBeVisible();
  await signOut.click();
  // The entry in the settings bears the same words, hence the search within the sheet.
  await page.locator('ion-action-sheet').getByText('退出登录', { exact: true }).click();
  await expect(page.getByLabel('用户名')).toBeVisible();
});

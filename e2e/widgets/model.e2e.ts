/*
 * Drives the model gallery page as a user would, from loading its list to sending a form. The
 * first test aborts the list's requests and then lets a retry through. The second takes one row
 * through validation, a local save, an abandoned edit and the upload, so each step needs the state
 * left by the one before.
 */
import { takePhoto } from '../steps/record-problem';
import { expect, test } from '../test';

test('a list that could not be loaded says so, and comes in all its parts on 重试', async ({ page, complaints }) => {
  await page.route('**/push/Message?*', (route) => route.abort());
  await page.goto('/?gallery=gallery/model');
  await expect(page.locator('load-state')).toContainText('加载失败');
  // The block has to go before the tap, or the retry would be aborted as well.
  await page.unrouteAll();
  await page.getByRole('button', { name: '重试' }).click();
  await expect(page.locator('load-state')).toHaveText('没有更多了');
  expect(await page.locator('model-page .row').count()).toBeGreaterThan(5);
  complaints.length = 0;
});

test('a form names what is missing, and is kept on the phone until the upload', async ({ page }) => {
  await page.goto('/?gallery=gallery/model');
  const row = page.locator('model-page .row', { hasText: '塔吊力矩预警' });
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await row.click();
  await tap('保存');
  await expect(page.locator('.field.invalid')).toHaveCount(2);

  await page.getByRole('button', { name: '整改责任人' }).click();
  await tap('马建华');
  await tap('计划完成时间');
  await tap('确定');
  await tap('扫码');
  // The spaces around the number are typed on purpose: the field must show it trimmed.
  await page.locator('ion-alert input').fill(' TD-01 ');
  await tap('确定');
  await expect(page.getByLabel('设备编号')).toHaveValue('TD-01');
  await tap('保存');
  await expect(page.getByText('请拍摄现场照片')).toBeVisible();
  await tap('拍照');
  await takePhoto(page);
  await expect(page.locator('photo-thumb')).toHaveCount(1);
  await tap('保存');
  await expect(row).toContainText('待上传');

  await row.click();
  await expect(page.getByLabel('设备编号')).toHaveValue('TD-01');
  await page.getByLabel('设备编号').fill('TD-02');
  await page.locator('model-form').getByLabel('返回').click();
  await page.getByRole('alertdialog').getByText('放弃', { exact: true }).click();
  // Waiting starts before the tap, so that a quick request is not missed. Its body must hold
  // TD-01, since TD-02 was abandoned.
  const replied = page.waitForRequest((request) => request.url().includes('patchMessageExtends'));
  await tap('上传');
  expect((await replied).postDataJSON().processContent).toContain('TD-01');
  await expect(row).toContainText('已处理');
});

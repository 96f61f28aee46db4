import { expect, test } from '../test';

test('a list that could not be loaded says so, and comes in all its parts on 重试', async ({ page, complaints }) => {
  await page.route('**/push/Message?*', (route) => route.abort());
  await page.goto('/?gallery=gallery/model');
  await expect(page.locator('load-state')).toContainText('加载失败');
  await page.unrouteAll();
  await page.getByRole('button', { name: '重试' }).click();
  await expect(page.locator('load-state')).toHaveText('没有更多了');
  expect(await page.locator('model-page .row').count()).toBeGreaterThan(5);
  complaints.length = 0;
});

test('a form names what is missing, and after a failure sends only the rest', async ({ page, complaints }) => {
  let replies = 0;
  page.on('request', (request) => request.url().includes('patchMessageExtends') && replies++);
  await page.goto('/?gallery=gallery/model');
  const row = page.locator('model-page .row', { hasText: '塔吊力矩预警' });
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await row.click();
  await tap('提交');
  await expect(page.locator('.field.invalid')).toHaveCount(2);

  await page.getByRole('button', { name: '整改责任人' }).click();
  await tap('马建华');
  await tap('计划完成时间');
  await tap('确定');
  await tap('扫码');
  await page.locator('ion-alert input').fill(' TD-01 ');
  await tap('确定');
  await expect(page.getByLabel('设备编号')).toHaveValue('TD-01');

  await page.route('**/check/put', (route) => route.abort());
  await tap('提交');
  await expect(page.getByText('提交失败，请重试')).toBeVisible();
  await page.unrouteAll();
  await tap('提交');
  await expect(row).toContainText('已处理');
  expect(replies).toBe(1);
  complaints.length = 0;
});

/*
 * Fills in measuring forms on gallery pages by way of their on-screen keys and action sheets, and
 * checks the figures and verdicts that follow. Each test loads its own page and builds up its
 * input from there. The helpers press one key or choice after another, in the order given.
 */
import type { Page } from '@playwright/test';
import { back } from '../steps/screen';
import { expect, test } from '../test';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function choose(page: Page, ...choices: string[]): Promise<void> {
  // Choices may lead through several sheets, as 拍照 and then 示例照片. Waiting for the last sheet to go
  // keeps it from covering the next click.
  for (const choice of choices) await page.locator('ion-action-sheet').getByText(choice, { exact: true }).click();
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
}

async function type(page: Page, keys: string): Promise<void> {
  // Blanks part the keys, so a key with a longer label such as 下一检查点 is one press, and 10 must be
  // written as 1 0.
  for (const key of keys.split(' ')) await page.locator('.keys').getByText(key, { exact: true }).click();
}

test('a pile is saved with its type, its figures and the photos of its steps', async ({ page }) => {
  await page.goto('/?gallery=measure/entry-pile-form');
  await button(page, '确定').click();
  await expect(page.getByText('请选择桩基类型')).toBeVisible();
  await page.locator('form-field', { hasText: '桩基类型' }).getByRole('button').click();
  await choose(page, '灌注桩');
  await expect(page.getByText('终压')).toHaveCount(0);

  await button(page, '桩径(m)').click();
  // 确定 moves on to the next field, so 1, 10 and 9 land in three of them. The 1.15 fits 9 divided
  // by the volume of a cylinder 1 across and 10 long, about 7.85.
  await type(page, '1 确定 1 0 确定 9');
  await expect(page.locator('form-field', { hasText: '充盈系数' })).toContainText('1.15');
  await page.getByText('工序信息').click();
  await expect(page.locator('keyboard')).toHaveCount(0);

  const cage = page.locator('process-step-row', { hasText: '钢筋笼安装' });
  await cage.getByText('钢筋笼安装').click();
  await cage.getByText('拍照').click();
  await choose(page, '拍照', '示例照片');
  await expect(cage).toContainText('照片不足');
  await button(page, '确定').click();
  await page.locator('ion-alert').getByText('取消').click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await button(page, '确定').click();
  await page.locator('ion-alert').getByText('确定', { exact: true }).click();
  // The first alert was cancelled, so the two attempts may save only once.
  await expect(page.getByText('已保存 1 次')).toBeVisible();
});

test('a tap on a row or on its switch flips it once', async ({ page }) => {
  await page.goto('/?gallery=measure/entry-values');
  await button(page, '渗漏').click();
  const row = page.locator('pass-fail-row', { hasText: '空鼓' });
  // The switch sits inside a row that reacts to clicks too; if both flipped the value, it would
  // end where it began.
  await row.getByRole('switch').click();
  await expect(row).toContainText('不合格');
  await row.getByLabel('选择子项').click();
  await choose(page, '地面');
  await expect(row).toContainText(/地面.*不合格/);
  await row.getByText('空鼓').click();
  await expect(row.getByRole('switch')).toBeChecked();
});

test('a point record begins with its photo, and a look at it costs nothing', async ({ page }) => {
  await page.goto('/?gallery=measure/entry-point-record');
  await choose(page, '取消');
  await expect(page.locator('.field', { hasText: '整改单位' })).toContainText('宏筑建筑');
  await back(page, 'measure-point-record');
  await page.reload();
  await choose(page, '拍照', '示例照片');
  await expect(page.locator('.img-loaded')).toHaveCount(1);
  await page.getByText('整改时限').click();
  await page.getByText('7天', { exact: true }).click();
  await page.locator('days-select').getByText('确定').click();
  await expect(page.locator('.field', { hasText: '整改时限' })).toContainText('7天');
  await page.getByText('记录类型').click();
  await choose(page, '优秀做法');
  await expect(page.getByText(/整改类型|整改时限/)).toHaveCount(0);
});

test('check rows show what their panel types', async ({ page }) => {
  await page.goto('/?gallery=measure/entry-check-rows');
  await button(page, '长(m)').click();
  await type(page, '2 . 5');
  await button(page, '宽(m)').click();
  await type(page, '4 确定');
  // The area is 2.5 times 4, worked out without being typed.
  await expect(page.locator('form-field', { hasText: '面积' })).toContainText('10');
  await button(page, 'P1').click();
  await type(page, '3 下一检查点 6 下一检查点 9');
  // Of 3, 6 and 9 only the 6 may be marked this way, since a single expected text needs a single
  // match.
  await expect(page.locator('.values .exceeded')).toHaveText('6');
  await expect(page.locator('.values .burst')).toBeInViewport();
  await page.goto('/?gallery=measure/entry-check-rows-switch');
  await button(page, '测量').first().click();
  await button(page, 'P2').click();
  await type(page, '不合格');
  await expect(page.locator('.values .exceeded')).toHaveText('不合格');
  // Only P2 was given a verdict, and four other cells still show a pass.
  await expect(page.locator('.values .pass')).toHaveCount(4);
});

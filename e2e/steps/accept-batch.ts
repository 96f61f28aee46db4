/*
 * Leads through the acceptance of batches in a package. openPackage opens the package's screen,
 * the helpers built on panel and row fill in a batch, and upload leaves the batch, picks the
 * package and sends it. Several lookups take the last match, since pages and trees can lie on top
 * of one another.
 */
import type { Browser, Page } from '@playwright/test';
import { expect, openAs, prepare } from '../test';
import { shown, takePhoto, tap, tapDrawing } from './record-problem';
import { downloadFirst } from './screen';

export const panel = (page: Page) => page.locator('measure-batchs-checks');
/**
 * Keeps the direct children whose head carries the name, so that a button found in a row belongs
 * to that check.
 */
export const row = (page: Page, name: string) =>
  panel(page)
    .locator('.measure-batchs-checks > *')
    .filter({ has: page.locator('check-row-head', { hasText: name }) });
export const field = (page: Page, label: string) => panel(page).locator('.field', { hasText: label }).first();
export const blocks = (page: Page) => panel(page).locator('batch-block');
export const back = (page: Page) => page.getByRole('button', { name: '返回' }).filter({ visible: true }).last().click();
export const answer = (page: Page, text: string) =>
  page.getByRole('alertdialog').getByText(text, { exact: true }).click();

export async function choose(page: Page, ...names: string[]): Promise<void> {
  for (const name of names) await page.locator('.trees').getByRole('button', { name }).last().click();
}

export async function openPackage(page: Page, user: string): Promise<void> {
  await openAs(page, user);
  await tap(page, '工序验收', '临江花园');
  await downloadFirst(page);
  await page.getByRole('button', { name: '一期', exact: true }).filter({ visible: true }).last().click();
}

export async function otherPhone(
  browser: Browser,
  complaints: string[],
  work: (page: Page) => Promise<void>,
): Promise<void> {
  // A context of its own has its own storage, like a second phone. What prepare gathers there is
  // added to the caller's list once the work is done.
  const context = await browser.newContext();
  const page = await context.newPage();
  const own = await prepare(page);
  await work(page);
  complaints.push(...own);
  await context.close();
}

export async function type(page: Page, ...keys: string[]): Promise<void> {
  for (const key of keys) await page.locator('keyboard').getByText(key, { exact: true }).click();
}

export async function photograph(page: Page, camera = panel(page).locator('images-camera').last()): Promise<void> {
  // Counted beforehand, so it works for a camera that holds photos already: with 2 there, it waits
  // for 3.
  const before = await camera.locator('.img-loaded').count();
  await camera.getByText('拍照').click();
  await takePhoto(page);
  await expect(camera.locator('.img-loaded')).toHaveCount(before + 1);
}

export async function refused(page: Page, text: string): Promise<void> {
  await tap(page, '保存');
  await expect(shown(page, text)).toBeVisible();
}

export async function fail(page: Page, name: string): Promise<void> {
  await row(page, name).getByText('不合格', { exact: true }).click();
  await tapDrawing(page);
  await page.locator('drawing-marker').getByText('确定').click();
  await expect(page.locator('drawing-marker')).toHaveCount(0);
}

/**
 * Must start on the batch page. Returns as soon as the upload is confirmed, so a caller can act
 * while it runs; upload waits for the end as well.
 */
export async function beginUpload(page: Page): Promise<void> {
  await back(page);
  await expect(page.locator('acceptance-batch-entry')).toHaveCount(0);
  await page.locator('package-screen .nav-tabs button').last().click();
  await page.locator('upload-package').getByText('一期').last().click();
  await tap(page, '上传');
  await answer(page, '上传');
}

export async function upload(page: Page): Promise<void> {
  await beginUpload(page);
  await expect(page.getByText('上传完成')).toBeVisible();
}

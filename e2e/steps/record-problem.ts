import type { Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { expect } from '../test';

export const stashedProblems = (page: Page) => page.locator('.sub-title:text("已暂存") + .list .row');
export const waitingProblems = (page: Page) => page.locator('.sub-title:text("待上传") + .list .row');

/** What a finger reaches: the last of the visible ones lies on top. */
export const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).last();

export async function tap(page: Page, ...texts: (string | RegExp)[]): Promise<void> {
  for (const text of texts) await shown(page, text).click();
}

/** Answers the question for a photo's source. */
export async function takePhoto(page: Page): Promise<void> {
  const sheet = page.locator('ion-action-sheet');
  await sheet.getByText('拍照', { exact: true }).click();
  await sheet.getByText('示例照片').click();
  await expect(sheet).toHaveCount(0);
}

/** The phone ends the app while a further photo is taken. */
export async function endBehindCamera(page: Page, button = '拍照'): Promise<void> {
  await tap(page, button);
  const sheet = page.locator('ion-action-sheet');
  await sheet.getByText('拍照', { exact: true }).click();
  await expect(sheet.getByText('打开相机')).toBeVisible();
  await page.reload();
}

/** Taps the topmost drawing, so many pixels beside its middle. */
export async function tapDrawing(page: Page, dx = 0, dy = 0): Promise<void> {
  const drawing = page.locator('[map-markers]').last();
  await expect(drawing.locator(mapParts.drawing)).toBeVisible();
  const { x, y, width, height } = (await drawing.boundingBox())!;
  await page.mouse.click(x + width / 2 + dx, y + height / 2 + dy);
}

/** Picks the first record in the picker that a row of a form opens. */
export async function pickFirst(page: Page, label: string): Promise<void> {
  await tap(page, label);
  const picker = page.locator('list-picker');
  const first = picker.locator('.row').first();
  await expect(first).toBeVisible();
  if (!(await first.getAttribute('class'))!.includes('selected')) await first.click();
  await picker.getByText('确定').click();
  await expect(picker).toHaveCount(0);
}

/** From a package's page: a problem on the second floor of the first building, with the first item, unit and person. */
export async function stashProblem(page: Page): Promise<void> {
  await tap(page, '新增问题');
  await takePhoto(page);
  const tree = page.locator('cascade-select');
  for (const text of ['1#楼', '2层', '确定']) await tree.getByText(text, { exact: true }).click();
  // A map that has just appeared may not listen yet.
  await expect(async () => {
    await tapDrawing(page);
    await expect(page.locator('.qv-marker')).toHaveCount(1, { timeout: 1500 });
  }).toPass();
  await page.locator('drawing-marker').getByText('确定').click();
  const picker = page.locator('problem-category-picker');
  for (let level = 0; level < 4; level++) {
    await expect(picker.locator('.nav-tabs button').nth(level)).toHaveClass(/active/);
    await picker.locator('app-velmor-problem-item .row').first().click();
  }
  await picker.getByText('确定').click();
  await expect(picker).toHaveCount(0);
  await pickFirst(page, '责任单位');
  await pickFirst(page, '责任人');
  await tap(page, '暂存');
  await expect(page.locator('biz-problem-entry')).toHaveCount(0);
}

/** The same, and saved for the upload. */
export async function recordProblem(page: Page): Promise<void> {
  const before = await stashedProblems(page).count();
  await stashProblem(page);
  await stashedProblems(page).nth(before).click();
  await tap(page, '保存');
  await expect(page.locator('biz-problem-entry')).toHaveCount(0);
}

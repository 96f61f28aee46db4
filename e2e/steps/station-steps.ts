/*
 * Steps through the app's document pages: photos, papers, submission, upload, download and
 * signature. Each works on the page that the step before has left open, so upload must start in
 * the list of documents and download where the tabs are in sight. Lookups pass over hidden text
 * where an earlier page may still hold the same words. Counts and refusals apply only from the
 * moment they are set up.
 */
import type { Page } from '@playwright/test';
import { expect } from '../test';
import { tap } from './record-problem';
import { back } from './screen';

export const UPLOAD = /\/api\/v2\/files\?qd=/;

export const text = (page: Page, words: string | RegExp) => page.getByText(words).filter({ visible: true });
/**
 * The name may be followed by a space and a number: "x" finds "x" and "x 3", but not "xy". It goes
 * into the pattern as it is, so signs with a meaning there need escaping.
 */
export const tab = (page: Page, name: string) => page.getByRole('tab', { name: new RegExp(`^${name}( \\d+)?$`) });

export async function takePhoto(page: Page): Promise<void> {
  await tap(page, '拍照');
  await page.locator('ion-action-sheet').getByText('拍照').click();
  await tap(page, '示例照片');
  // Exactly one: this holds only where no other taken photo is in sight.
  await expect(page.locator('photo-thumb img[src^="blob:"]').filter({ visible: true })).toHaveCount(1);
}

/** Refuses the next post to an address that matches. */
export async function refuseOnce(page: Page, address: RegExp): Promise<void> {
  // Only the first match is refused, so a second attempt reaches the server.
  await page.route(address, (route) => route.fulfill({ status: 400, json: { code: 400, msg: '文书服务器繁忙' } }), {
    times: 1,
  });
}

/**
 * Counts successful answers from this call on. The pattern must not carry the g flag, with which
 * test() would go on from its last hit.
 */
export function countRequests(page: Page, address: RegExp): () => number {
  let count = 0;
  page.on('response', (response) => void (address.test(response.url()) && response.ok() && count++));
  return () => count;
}

/** The sample station takes a few seconds to verify. */
export async function waitIn(page: Page, state: string, row: string): Promise<void> {
  await expect(async () => {
    await tab(page, state).click();
    await expect(text(page, row)).toBeVisible({ timeout: 1000 });
  }).toPass();
}

export async function addPapers(page: Page): Promise<void> {
  // all() does not wait: before the first field is drawn, the loop would run over nothing and add
  // no paper.
  await page.locator('file-upload').first().waitFor();
  for (const list of await page.locator('file-upload').all()) {
    // Listened for before the click, or the event could pass unheard.
    const chooser = page.waitForEvent('filechooser');
    await list.getByText('添加文件').click();
    await (await chooser).setFiles('server/site/documents/rectification-notice.pdf');
    await expect(list.getByText('rectification-notice.pdf')).toBeVisible();
    // Checked after the name has appeared, since before the upload begins this text is missing
    // too.
    await expect(list.getByText('正在上传')).toHaveCount(0);
  }
}

export async function submit(page: Page): Promise<void> {
  await tap(page, '提 交');
  await tap(page, '是');
}

/** From the list of an engineering's documents. */
export async function upload(page: Page): Promise<void> {
  await expect(text(page, '待上传')).toBeVisible();
  await back(page, 'document-notice-list');
  await tap(page, '上传');
  await expect(text(page, '上传完成')).toBeVisible();
}

export async function download(page: Page, project: string): Promise<void> {
  await tap(page, '文书关闭');
  await tap(page, project);
  await tap(page, '下载');
  await expect(text(page, /^\s*已下载\s*$/)).toBeVisible();
}

export const expectPdf = (page: Page) =>
  expect(page.frameLocator('pdf-print iframe').locator('.page[data-loaded]').first()).toBeVisible();

export const card = (page: Page, title: string, engineering: string) =>
  page.locator('button.card').filter({ hasText: title }).filter({ hasText: engineering });
export const signButton = (page: Page) => page.getByRole('button', { name: '签 收', exact: true });

export async function sign(page: Page): Promise<void> {
  await page.getByRole('button', { name: '确认签收' }).click();
  await page.locator('drawing-area canvas').hover();
  // Hovering has scrolled the canvas into view and put the mouse on its middle, so the box is
  // measured only now and the stroke begins there.
  const { x, y } = (await page.locator('drawing-area canvas').boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(x + 60, y + 60, { steps: 4 });
  await page.mouse.move(x + 300, y + 100, { steps: 4 });
  await page.mouse.up();
  await page.locator('signature').getByText('确定').click();
  await expect(page.getByText('请签名')).toHaveCount(0);
}

/*
 * Runs the media widgets in the gallery: documents, signatures and camera pictures. The first test
 * is one long story, in which each part needs the files that the part before has left in the list.
 * Its failures are made by routes on the upload address, which hold until they are removed.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../test';

const UPLOAD = /\/api\/v2\/files\?qd=/;

/** What the browser's print dialog was given. */
async function watchPrinting(page: Page): Promise<void> {
  // The script runs in every frame before the frame's own code, so printing from within an iframe
  // is caught too. The count therefore goes to the top window, where the test reads it.
  await page.addInitScript(() => {
    window.print = () => {
      (window.top as any).printed = document.images.length;
      // The replaced dialog would have sent this event when it closed.
      dispatchEvent(new Event('afterprint'));
    };
  });
}

test('a document is added where the network fails, sent again, opened, printed and shared @printing', async ({
  page,
  complaints,
}) => {
  await watchPrinting(page);
  await page.goto('/?gallery=media/documents');
  const list = page.locator('file-upload-v2');
  const add = async (file: string) => {
    const chooser = page.waitForEvent('filechooser');
    await list.getByText('添加文件').click();
    await (await chooser).setFiles(file);
  };

  // A picture is turned down by its type, before the route for uploads is set.
  await add('server/site/drawings/site.png');
  await expect(page.getByText('请上传pdf格式文件')).toBeVisible();

  // Here the server answers with an error; further below the request gets no answer at all.
  await page.route(UPLOAD, (route) => route.fulfill({ status: 500, body: '{}' }));
  await add('server/site/documents/rectification-notice.pdf');
  await expect(list.getByText('上传失败')).toBeVisible();
  await expect(page.getByText('在线（0）')).toBeVisible();
  // Removed before the retry, which would otherwise fail as well.
  await page.unroute(UPLOAD);
  await list.getByText('1、rectification-notice.pdf').click();
  await page.getByText('重新上传').click();
  await expect(list.getByText('上传失败')).toHaveCount(0);
  await expect(page.getByText('在线（1）')).toBeVisible();

  await page.route(UPLOAD, (route) => route.abort());
  await add('server/site/documents/safety-manual.pdf');
  await expect(list.getByText('上传失败')).toBeVisible();
  await page.unroute(UPLOAD);
  // Nothing is tapped this time: the event alone must send the waiting file, and the count goes
  // from 1 to 2.
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await expect(page.getByText('在线（2）')).toBeVisible();
  // The failures above were provoked; left in the list, they would fail the test at its end.
  complaints.length = 0;

  await list.getByText('1、rectification-notice.pdf').click();
  await expect(page.frameLocator('pdf-print iframe').locator('.page[data-loaded]')).toHaveCount(2);

  await page.getByText('分享与打印').click();
  await page.getByRole('button', { name: '打印', exact: true }).click();
  // One image for each of the two pages that were loaded above.
  await expect.poll(() => page.evaluate('window.printed')).toBe(2);
  const download = page.waitForEvent('download');
  await page.getByText('分享与打印').click();
  await page.getByRole('button', { name: '分享', exact: true }).click();
  expect((await download).suggestedFilename()).toBe('rectification-notice.pdf');
});

test('a role collects signatures', async ({ page }) => {
  await page.goto('/?gallery=media/signatures');
  await page.getByText('新增').click();
  // Confirming without a stroke must be refused, and the dialog must stay open for the drawing
  // that follows.
  await page.getByText('确定').click();
  await expect(page.getByText('请先签名')).toBeVisible();
  await page.mouse.move(80, 300);
  await page.mouse.down();
  await page.mouse.move(260, 420, { steps: 8 });
  await page.mouse.up();
  await page.getByText('确定').click();
  await expect(page.getByAltText('签名')).toHaveAttribute('src', /^data:image\/png;base64,/);
  await page.getByText('删除').click();
  await expect(page.getByText('暂无签名')).toBeVisible();
});

test('a picture of a monitoring camera begins an enforcement', async ({ page }) => {
  await page.goto('/?gallery=media/monitoring');
  await page.getByLabel('搜索').fill('ljhy');
  await page.getByText('临江花园').click();
  await page.getByText('1#塔吊').click();
  await page.getByText('截图', { exact: true }).click();
  await expect(page.getByText('截图执法')).toBeVisible();
  await expect(page.getByAltText('截图')).toBeVisible();
});

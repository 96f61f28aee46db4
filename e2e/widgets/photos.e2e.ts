/*
 * Tests taking, keeping, marking and uploading photos on a gallery page with several camera
 * widgets, told apart by their index. Lost connections are imitated by aborting routes, and
 * opening the page again stands for a restart of the app. The helpers open the page, find a widget
 * and its loaded pictures, and walk through the action sheets. Tests that break the connection
 * empty the list of complaints before they end.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import { expect } from '../test';

const files = /\/files\?/;
/**
 * Narrower than the pattern above, which matches a files request with any query. Aborting this one
 * leaves the other requests for files alone.
 */
const uploads = /\/files\?qd=/;

async function open(page: Page): Promise<void> {
  await page.goto('/?gallery=media/photos');
  await expect(page.getByText('拍照后标记')).toBeVisible();
}

const widget = (page: Page, index: number) => page.locator('images-camera').nth(index);
const shown = (page: Page, index: number) => widget(page, index).locator('.img-loaded');

/**
 * Taps the widget and then one entry in each action sheet, ending with the sample photo. With '拍照'
 * as a choice two sheets are passed, with no choice just one. It returns once the sheets are gone,
 * so that they can't catch the next tap.
 */
async function take(page: Page, index: number, ...choices: string[]): Promise<void> {
  await widget(page, index).getByText('拍照').click();
  for (const choice of [...choices, '示例照片']) await page.locator('ion-action-sheet').getByText(choice).click();
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
}

test('photos taken without a connection outlive a restart and reach the server', async ({ page, complaints }) => {
  await open(page);
  await page.route('**/api/**', (route) => route.abort());
  for (let count = 1; count <= 3; count++) {
    await take(page, 0, '拍照');
    await expect(shown(page, 0)).toHaveCount(count);
  }
  await page.unroute('**/api/**');
  // The page is loaded anew, so the three photos must come from what was stored and not from
  // memory.
  await open(page);
  await expect(shown(page, 0)).toHaveCount(3);

  await page.getByRole('button', { name: '上传' }).click();
  await expect(shown(page, 1)).toHaveCount(3);
  await expect(shown(page, 0)).toHaveCount(0);
  complaints.length = 0; // what the browser says of the lost connection
});

test('a photo from the album stays as sharp as it was', async ({ page }) => {
  await open(page);
  await take(page, 0, '从相册选择');
  const height = shown(page, 0)
    .locator('img')
    .evaluate((image: HTMLImageElement) => image.naturalHeight);
  expect(await height).toBe(1200);
});

test("a photo of the phone's camera is kept no larger than it is ever shown", async ({ page }) => {
  await open(page);
  const picture = await page.evaluate(() => {
    const canvas = document.createElement('canvas');
    // 3000 × 4000 is scaled by 2048 / 4000 = 0.512, which gives the 1536 × 2048 expected below.
    [canvas.width, canvas.height] = [3000, 4000];
    return canvas.toDataURL('image/jpeg').split(',')[1];
  });
  // The chooser opens during the taps that follow, so the wait for it must already be running.
  const chooser = page.waitForEvent('filechooser');
  await widget(page, 0).getByText('拍照').click();
  for (const choice of ['拍照', '打开相机']) await page.locator('ion-action-sheet').getByText(choice).click();
  const taken = { name: 'taken.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(picture, 'base64') };
  await (await chooser).setFiles(taken);
  const image = shown(page, 0).locator('img');
  expect(await image.evaluate((one: HTMLImageElement) => [one.naturalWidth, one.naturalHeight])).toEqual([1536, 2048]);
});

test('an upload that failed is seen and repeated', async ({ page, complaints }) => {
  await open(page);
  await page.route(uploads, (route) => route.abort());
  await take(page, 1);
  await expect(widget(page, 1).getByText('上传失败')).toBeVisible();
  await widget(page, 1).getByText('上传失败').click();

  // From here on it may also be sent by itself.
  const answer = page.waitForResponse(uploads);
  await page.unroute(uploads);
  await page.getByRole('button', { name: '重新上传' }).click();
  await answer;
  complaints.length = 0;
  await expect(widget(page, 1).getByText('上传失败')).toHaveCount(0);
});

test('a photo taken without a connection arrives by itself once there is one', async ({ page, complaints }) => {
  // A locator is looked up anew at each use, so it can be made before the page is open and still
  // holds after the reload.
  const failure = widget(page, 1).getByText('上传失败');
  await page.route(files, (route) => route.abort());
  await open(page);
  await take(page, 1);
  await expect(failure).toBeVisible();
  await open(page);
  await expect(failure).toBeVisible();

  await page.unroute(files);
  const answer = page.waitForResponse(uploads);
  // Removing the route tells the page nothing, so the event that a browser sends on reconnecting
  // is sent by hand.
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await answer;
  await expect(failure).toHaveCount(0);
  await expect(widget(page, 1).getByText('网络异常')).toHaveCount(0);
  await expect(shown(page, 1)).toHaveCount(1);
  complaints.length = 0;
});

test('a photo is marked before it is kept', async ({ page }) => {
  await open(page);
  await take(page, 2);
  await expect(page.getByText('保存')).toBeEnabled();
  const pad = (await page.locator('#sketchpad').boundingBox())!;
  await page.mouse.move(pad.x + 50, pad.y + 50);
  await page.mouse.down();
  // A level stroke from 50 to 150, so its middle lies at (100, 50), where the colour is read
  // later.
  await page.mouse.move(pad.x + 150, pad.y + 50, { steps: 5 });
  await page.mouse.up();
  await page.getByText('保存').click();
  await shown(page, 2).click();
  const picture = page.locator('photo-viewer img');
  // The width is a divisor below, and it is 0 until the picture is laid out.
  await expect.poll(() => picture.evaluate((image) => image.clientWidth)).toBeGreaterThan(0);
  const isRed = await picture.evaluate(async (image: HTMLImageElement) => {
    await image.decode();
    const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight);
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0);
    // Turns shown pixels into those of the file: a picture 1080 wide and shown at 360 has scale 3,
    // so (100, 50) is read at (300, 150).
    const scale = image.naturalWidth / image.clientWidth;
    const [red, green] = context.getImageData(100 * scale, 50 * scale, 1, 1).data;
    return red > 180 && green < 100;
  });
  expect(isRed).toBe(true);
});

/*
 * Works the maps and drawings by touch and mouse, and compares positions on the screen. Tests that
 * measure a pin first wait until the drawing rests, since a box read during a zoom is soon out of
 * date. Pins are compared as shares of their drawing or in degrees, which hold on any screen size.
 * Tests that provoke a failure empty the complaints at their end.
 */
import type { Locator, Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { settled } from '../steps/screen';
import { expect, test } from '../test';

const drawing = (page: Page) => page.locator(mapParts.drawing);

async function boxOf(element: Locator) {
  const box = (await element.boundingBox())!;
  return { ...box, middle: { x: box.x + box.width / 2, y: box.y + box.height / 2 } };
}

/** Where the pin stands on its drawing, from 0 at its left and top to 1. */
async function placeOf(page: Page): Promise<[number, number]> {
  // A share stays the same when the drawing is zoomed or shifted. With the sheet at x 20 and 400
  // wide, a pin whose middle is at 120 gives 0.25.
  const [sheet, { middle }] = [await boxOf(drawing(page)), await boxOf(page.locator('.qv-marker'))];
  return [(middle.x - sheet.x) / sheet.width, (middle.y - sheet.y) / sheet.height];
}

const distance = ([x, y]: [number, number], [toX, toY]: [number, number]) => Math.hypot(toX - x, toY - y);

/**
 * Playwright's touchscreen only taps, so a long press goes through the protocol of Chromium, and
 * works in no other browser. The finger stays down for 600 ms; the end of a touch must name no
 * points.
 */
async function press(page: Page, element: Locator): Promise<void> {
  const touch = await page.context().newCDPSession(page);
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [(await boxOf(element)).middle] });
  await page.waitForTimeout(600);
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('a problem is marked on a drawing, moved, and found at the same place on another screen', async ({ page }) => {
  await page.goto('/?gallery=map/problem');
  const mark = page.getByText('标记位置');
  await mark.tap();
  await page.locator(`drawing-marker ${mapParts.outline}`).first().waitFor();
  // The tap goes to a point of the screen, so the drawing must have stopped moving beneath it.
  await settled(page);
  await page.touchscreen.tap(200, 400);
  const pin = page.locator('.qv-marker');
  await expect(pin).toHaveCount(1);
  await settled(page);

  await press(page, pin);
  await page.getByText('移动', { exact: true }).tap();
  await expect(page.locator('.velmor-marker-draggable')).toBeVisible();
  await settled(page);
  const before = await placeOf(page);
  const { middle } = await boxOf(pin);
  await page.mouse.move(middle.x, middle.y);
  await page.mouse.down();
  // Five steps of 12 and 8 pixels, so that the pin gets moves in between as from a real drag.
  await page.mouse.move(middle.x + 60, middle.y + 40, { steps: 5 });
  await page.mouse.up();
  const moved = await placeOf(page);
  // Makes sure that the pin has really moved; otherwise the comparison on the other screen would
  // also pass with the old place.
  expect(distance(before, moved)).toBeGreaterThan(0.05);

  await page.getByText('确定', { exact: true }).tap();
  await expect(page.locator('pre')).toContainText('geomeryPointId');
  await page.setViewportSize({ width: 820, height: 600 });
  await mark.tap();
  await expect(pin).toBeVisible();
  await settled(page);
  // Within a hundredth of the drawing's size, though the screen now has another shape.
  expect(distance(await placeOf(page), moved)).toBeLessThan(0.01);
});

for (const entry of ['map/drawing-marker', 'problem/pins-drawing'])
  test(`a touch beside a place marks another one: ${entry}`, async ({ page }) => {
    await page.goto(`/?gallery=${entry}`);
    const pins = page.locator('.qv-marker');
    await pins.waitFor();
    await settled(page);
    const { middle } = await boxOf(pins);
    // 21 pixels from the middle of the first pin: close by, yet it must count as a new place and
    // not as a tap on that pin.
    await page.touchscreen.tap(middle.x + 21, middle.y);
    await expect(pins).toHaveCount(2);
  });

/** A photo as a phone stores it: its pixels lie on their side, and the file says how to turn them. */
async function sidewaysPhoto(page: Page, width: number, height: number): Promise<Buffer> {
  const address = await page.evaluate(
    (size) => Object.assign(document.createElement('canvas'), size).toDataURL('image/jpeg'),
    { width: height, height: width },
  );
  const jpeg = Buffer.from(address.split(',')[1], 'base64');
  const turn = 'ffe1 0022 457869660000 4d4d002a00000008 0001 0112 0003 00000001 00060000 00000000';
  // The first two bytes mark the start of a JPEG and must stay in front; the added segment follows
  // them, before the rest of the picture.
  return Buffer.concat([jpeg.subarray(0, 2), Buffer.from(turn.replaceAll(' ', ''), 'hex'), jpeg.subarray(2)]);
}

for (const [kind, width, height] of [
  ['a PDF', 595.28, 841.89],
  ['a photo', 800, 1600],
  ['a photo of many pixels', 4000, 3000],
] as const)
  test(`stored points lie at their places on ${kind}`, async ({ page }) => {
    if (kind !== 'a PDF') {
      const body = await sidewaysPhoto(page, width, height);
      // The address still ends in pdf, so only the content tells that a picture came. For the PDF
      // no route is set, and the server's own file is drawn.
      await page.route('**/safety-manual.pdf/**', (route) => route.fulfill({ body, contentType: 'image/jpeg' }));
    }
    await page.goto('/?gallery=map/pdf-drawing');
    await page.locator('.qv-marker').first().waitFor();
    await settled(page);
    const sheet = await boxOf(drawing(page));
    const { middle } = await boxOf(page.locator('.qv-marker').first());
    // The first point is stored as latitude -10, longitude 8; the longer side of every drawing has 256 degrees.
    const degree = Math.max(sheet.width, sheet.height) / 256;
    // A photo of 800 by 1600 must give 0.5; drawn without its turn it would give 2.
    expect(sheet.width / sheet.height).toBeCloseTo(width / height, 2);
    // On a sheet of 400 by 800 a degree is 3.125 pixels, so the pin belongs 25 to the right and
    // 31.25 down. Latitude falls downwards, hence 10 and not -10.
    expect(Math.abs(middle.x - sheet.x - 8 * degree)).toBeLessThan(1);
    expect(Math.abs(middle.y - sheet.y - 10 * degree)).toBeLessThan(1);
  });

test('a drawing that could not be fetched is asked for again', async ({ page, complaints }) => {
  await page.route('**/files/floor/**', (route) => route.abort());
  await page.goto('/?gallery=map/in-situ-drawing');
  await expect(page.locator(mapParts.map)).toHaveAttribute('data-notice', '加载图纸失败');
  // Without this the retry would be cut off like the first request.
  await page.unrouteAll();
  await page.getByRole('button', { name: '重试' }).tap();
  await expect(page.locator('.qv-marker')).toBeVisible();
  await expect(page.getByRole('button', { name: '重试' })).toHaveCount(0);
  complaints.length = 0;
});

test('a project with cameras but no outline opens on the map, and leads on from there', async ({ page }) => {
  await page.route(/epc-project-map/, async (route) => {
    const response = await route.fetch();
    const shapes: { geometry: string }[] = await response.json();
    // Status and headers stay those of the server; only the shapes that are not points are taken
    // out.
    await route.fulfill({ response, json: shapes.filter(({ geometry }) => geometry.includes('Point')) });
  });
  await page.goto('/?gallery=desktop/home');
  await page.getByPlaceholder('公司/项目搜索').fill('临江花园');
  await page.locator('.map-search button').first().tap();
  // A busy machine takes long over its first vector map.
  await expect(page.locator('.map-camera')).toHaveCount(2);
  await page.locator('jx-app-home .progress-box').tap();
  await expect(page.getByText('形象进度记录')).toBeVisible();
});

test('a position is picked by search and on the map', async ({ page }) => {
  await page.goto('/?gallery=map/location-picker');
  const place = page.locator('location-picker ion-footer');
  await page.getByPlaceholder('搜索').fill('医院');
  await page.getByText('城南人民医院门诊综合楼').tap();
  await expect(place).toContainText('城南人民医院门诊综合楼');
  await page.touchscreen.tap(100, 300);
  await expect(place).toHaveText(/附近/);
});

test('a map can be left while it still zooms', async ({ page }) => {
  await page.goto('/?gallery=map/records');
  // A zoom takes 250 ms. Drawn out, it outlasts the page on a slow machine too.
  await page.addStyleTag({ content: `${mapParts.zoomed} { transition-duration: 60s !important }` });
  // Only timers of exactly 250 ms are stretched, to match the slowed transition; others keep their
  // time. The closing 0 is the value of the script: Playwright would call a function that it
  // evaluates to.
  await page.evaluate(
    'const later = setTimeout; window.setTimeout = (work, ms, ...rest) => later(work, ms === 250 ? 3000 : ms, ...rest); 0',
  );
  await drawing(page).first().waitFor();
  await page
    .locator(mapParts.map)
    .first()
    .dblclick({ position: { x: 20, y: 20 } });
  // Only once the zoom is under way does leaving test anything.
  await page.locator(mapParts.zooming).first().waitFor({ state: 'attached' });
  // Sent straight to the button, without the checks and waiting of a real click, so that the zoom
  // is still running.
  await page.getByRole('button', { name: '返回' }).dispatchEvent('click');
  await expect(page.locator(mapParts.map)).toHaveCount(0);
  // The stretched timer fires in this time, after the map has gone. An error it throws lands in
  // the complaints and fails the test.
  await page.waitForTimeout(3000);
});

for (const entry of ['desktop/home', 'progress/company-map'])
  test(`${entry} does not pass for empty when its projects failed to come`, async ({ page, complaints }) => {
    await page.route(/Fields=extends/i, (route) => route.abort());
    await page.goto(`/?gallery=${entry}`);
    // A failed request must show as a failure, not as a company without projects; after the retry
    // the notice has to vanish again.
    await expect(page.locator('load-state')).toContainText('加载失败');
    await page.unrouteAll();
    await page.getByRole('button', { name: '重试' }).tap();
    await expect(page.locator(mapParts.marker).first()).toBeVisible();
    await expect(page.locator('load-state')).toBeEmpty();
    complaints.length = 0;
  });

test('a company that is found by its name shows its projects, however far away its office is', async ({ page }) => {
  // Matches the list itself, with or without a query, but no longer paths below it.
  await page.route(/\/enterprises(\?|$)/, async (route) => {
    const response = await route.fetch();
    // Puts every company that has a position at one and the same place; empty positions stay
    // empty, as the pattern needs at least one character.
    const body = (await response.text()).replace(/(?<="latitudeAndLongitude":")[^"]+/g, '115.4,23.4');
    await route.fulfill({ response, body });
  });
  await page.goto('/?gallery=progress/company-map');
  await page.getByPlaceholder('公司/项目搜索').fill('临江城建');
  await page.locator('.map-search button').first().tap();
  // The map moves to what was found a moment later.
  await page.waitForTimeout(500);
  await expect(page.locator(mapParts.marker, { hasText: '临江花园' })).toBeInViewport();
});

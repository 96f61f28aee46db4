/*
 * Checks the app in web views that lack newer JavaScript. A function is removed before the page's
 * scripts run, whereupon the page has to load its older scripts, start without a network and show
 * a document, or say that the phone is too old. The last test opens no page: it reads the built
 * scripts in dist/older, so the build has to come first.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { transform } from 'esbuild';
import { expect, openAs, test } from '../test';

// Stands in for a web view before Chromium 110: the page decides by this function.
const forget = () => Reflect.deleteProperty(Array.prototype, 'toSorted');

test.describe('in an old web view', () => {
  test.use({ serviceWorkers: 'allow' });

  test('the app starts, also without a network', async ({ page, context, complaints }) => {
    await page.addInitScript(forget);
    await openAs(page, 'jianli');
    await expect(page.getByText('工序验收')).toBeVisible();
    const scripts = page.locator('script[type=module]');
    // The part before the first slash is the folder, so both module scripts must have a relative
    // src that begins with "older/".
    expect(await scripts.evaluateAll((all) => all.map((one) => one.getAttribute('src')!.split('/')[0]))).toEqual([
      'older',
      'older',
    ]);

    // The controller is null until a service worker has taken over the page; offline, a reload
    // before that would find nobody to answer.
    await expect.poll(() => page.evaluate(() => !!navigator.serviceWorker.controller)).toBe(true);
    // The browser's own cache is not to help.
    await (await context.newCDPSession(page)).send('Network.clearBrowserCache');
    await context.setOffline(true);
    await page.reload();
    await expect(page.getByText('工序验收')).toBeVisible();
    complaints.length = 0; // the browser reports what it cannot reach
  });
});

test('a document opens in an old web view, too', async ({ page }) => {
  await page.addInitScript(forget);
  // Init scripts run in frames as well, so the viewer in the iframe has to do without both
  // functions.
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'at'));
  await page.goto('/?gallery=media/pdf-viewer');
  await expect(page.frameLocator('iframe').locator('.page[data-loaded]').first()).toBeVisible();
});

// The expected version comes from the user agent: Chrome/74.0.3729.157 gives 74, and "15_6" gives
// 15.6.
for (const [phone, userAgent, text] of [
  [
    'an Android phone',
    'Mozilla/5.0 (Linux; Android 9; wv) AppleWebKit/537.36 Chrome/74.0.3729.157 Mobile',
    /WebView 版本过旧（74）/,
  ],
  [
    'an iPhone',
    'Mozilla/5.0 (iPhone; CPU iPhone OS 15_6 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148',
    /iOS 版本过旧（15\.6）/,
  ],
] as const)
  test.describe(() => {
    test.use({ userAgent });
    test(`${phone} that is too old says so`, async ({ page }) => {
      await page.addInitScript(forget);
      await page.goto('/');
      await expect(page.getByText(text)).toBeVisible();
    });
  });

test('the scripts for old web views hold nothing that Chromium 78 can not read', async () => {
  const names = readdirSync('dist/older').filter((name) => name.endsWith('.js'));
  // With an empty folder the loop below would check nothing and still pass.
  expect(names.length).toBeGreaterThan(100);
  for (const name of names) {
    const code = readFileSync(`dist/older/${name}`, 'utf8');
    // For chrome78 esbuild rewrites newer syntax such as a?.b, for esnext it leaves it alone.
    // Equal results mean that there was nothing to rewrite. This covers syntax, not missing
    // functions.
    const [lowered, same] = await Promise.all(
      ['chrome78', 'esnext'].map((target) => transform(code, { target, minifyWhitespace: true })),
    );
    // Comparing to a boolean keeps a failure down to the file's name instead of a diff of whole
    // scripts.
    expect(lowered!.code === same!.code, name).toBe(true);
  }
});

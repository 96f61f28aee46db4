/*
 * Collects the scripts that the login page loads, adds up their compressed sizes and looks at the
 * caching headers. The sizes come from the files in `dist`, compressed here, and not from the
 * network.
 */
import { readFileSync } from 'node:fs';
import { brotliCompressSync } from 'node:zlib';
import type { Response } from '@playwright/test';
import { expect, test } from '../test';

test('the login needs less than 200 kB of script, which comes compressed and is kept', async ({ page }) => {
  const scripts: Response[] = [];
  page.on('response', (response) => response.url().endsWith('.js') && scripts.push(response));
  await page.addInitScript(() => localStorage.setItem('_init_', 'true'));
  const start = await page.goto('/');
  await expect(page.locator('login-page')).toBeVisible();
  await page.waitForLoadState('networkidle');

  const sizes = scripts.map((script) => brotliCompressSync(readFileSync(`dist${new URL(script.url()).pathname}`)));
  // Scripts of 120,000 and 70,000 bytes make 190,000 and pass; exactly 200,000 fails.
  expect(sizes.reduce((sum, { length }) => sum + length, 0)).toBeLessThan(200_000);

  const main = scripts.find((script) => script.url().includes('/main-'))!;
  expect(main.headers()).toMatchObject({
    'content-encoding': 'br',
    'cache-control': expect.stringContaining('immutable'),
  });
  // The start page is asked for again each time, so it can name the scripts of a new build.
  expect(start!.headers()['cache-control']).toBe('no-cache');
});

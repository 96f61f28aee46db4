import { spawnSync } from 'node:child_process';
import { chromium, type Page } from '@playwright/test';
import { createApp } from '../server/app';
import { findChromium } from './find-chromium';

/** How long the measuring keys take on a slow phone: from the tap until its effect has been painted. */
const SLOWDOWN = 4;
const POINTS = 6;
/** The browser reports no event that took less. */
const FASTEST = 16;

if (spawnSync(process.execPath, ['scripts/run.mjs', 'build', '--gallery'], { stdio: 'inherit' }).status)
  process.exit(1);
const server = await createApp();
const address = await server.listen({ port: 0 });
const browser = await chromium.launch({ executablePath: findChromium() });
try {
  await measure('500 points, 20 items, 20 matters', 1);
  await measure('The same with all 20 items measured at every point', 20);
} finally {
  await browser.close();
  await server.close();
}

async function measure(title: string, itemsAtPoint: number): Promise<void> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });
  await page.goto(`${address}/?gallery=measure/editor-crowded&items=${itemsAtPoint}`);
  await page.locator('.qv-marker').nth(499).waitFor({ timeout: 120_000 });
  await page.waitForTimeout(2000);
  await page.evaluate(`{
    window.taps = [];
    window.slow = [];
    addEventListener('click', ({ target, timeStamp }) => taps.push({ key: target.textContent.trim(), timeStamp }), true);
    const note = (list) => slow.push(...list.getEntriesByName('click'));
    new PerformanceObserver(note).observe({ type: 'event', durationThreshold: ${FASTEST} });
  }`);
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });

  for (let point = 0; point < POINTS; point++) {
    await page.touchscreen.tap(40 + 35 * point, 330);
    await page.locator('keyboard').waitFor();
    await page.waitForTimeout(1000);
    const [nine, confirm] = [await middleOf(page, '9'), await middleOf(page, '确定')];
    // Three items are entered side by side; the last confirm key ends the point.
    for (const { x, y } of [nine, confirm, nine, confirm, nine, confirm]) {
      await page.touchscreen.tap(x, y);
      // The pace of a practised thumb: a key may meet the writing that the one before has begun.
      await page.waitForTimeout(300);
    }
  }
  await page.waitForTimeout(1000);
  const [digits, confirms] = [await timesOf(page, '9'), await timesOf(page, '确定')];
  console.log(
    `${title}, CPU slowed ${SLOWDOWN} times: a digit ${summary(digits)}, the confirm key ${summary(confirms)}`,
  );
  await page.close();
}

function timesOf(page: Page, key: string): Promise<number[]> {
  return page.evaluate(`taps
    .filter(({ key }) => key === '${key}')
    .map(({ timeStamp }) => slow.find(({ startTime }) => Math.abs(startTime - timeStamp) < 1)?.duration ?? ${FASTEST})`);
}

async function middleOf(page: Page, key: string) {
  const { x, y, width, height } = (await page.locator('keyboard').getByText(key, { exact: true }).boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

function summary(times: number[]): string {
  const sorted = times.map(Math.round).sort((one, other) => one - other);
  return `${sorted[sorted.length >> 1]} ms (${sorted.at(-1)} at worst)`;
}

import { spawnSync } from 'node:child_process';
import { chromium, type Page } from '@playwright/test';
import { createApp } from '../server/app';
import { findChromium } from './find-chromium';

/** How long the measuring keys take on a slow phone: from the tap until its effect has been painted. */
const SLOWDOWN = 4;
const POINTS = 9;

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
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });

  const [digits, confirms]: number[][] = [[], []];
  for (let point = 0; point < POINTS; point++) {
    await page.touchscreen.tap(40 + 35 * point, 330);
    await page.locator('keyboard').waitFor();
    await page.waitForTimeout(600);
    // Three items are entered side by side; the last confirm key ends the point.
    for (let item = 0; item < 3; item++) {
      digits.push(await timeKey(page, '9'));
      confirms.push(await timeKey(page, '确定'));
    }
  }
  console.log(
    `${title}, CPU slowed ${SLOWDOWN} times: a digit ${summary(digits)}, the confirm key ${summary(confirms)}`,
  );
  await page.close();
}

/** At the pace of a practised thumb, so that a key may meet the writing that the one before has begun. */
async function timeKey(page: Page, name: string): Promise<number> {
  return page.evaluate(`(async () => {
    const key = [...document.querySelectorAll('keyboard button')].find((one) => one.textContent.trim() === '${name}');
    const later = window.__zone_symbol__setTimeout ?? setTimeout;
    const due = performance.now() + 250;
    await new Promise((done) => later(done, 250));
    key.click();
    await new Promise((done) => requestAnimationFrame(() => later(done)));
    return performance.now() - due;
  })()`);
}

function summary(times: number[]): string {
  const sorted = times.map(Math.round).sort((one, other) => one - other);
  return `${sorted[sorted.length >> 1]} ms (${sorted.at(-1)} at worst)`;
}

/*
 * Starts the app's server in this same process, photographs each gallery screen at the size of a
 * phone, and holds the shots in memory as base64. A last, wider page then sets them side by side,
 * and its screenshot is the one that is written to disk.
 */
import { chromium } from '@playwright/test';
import { createApp } from '../server/app';
import { findChromium } from './find-chromium';

/** Takes the README's picture of the app: `npm run build:gallery && node --import tsx scripts/render-screens.ts` */
const screens = [
  'desktop/workbench',
  'report/results-measured',
  'problem/stage-view',
  'report/dashboard',
  'desktop/desktop',
];
const [width, height, gap] = [390, 844, 20];

const site = await createApp();
const address = await site.listen({ port: 0 });
const browser = await chromium.launch({ executablePath: findChromium() });

const images: string[] = [];
for (const screen of screens) {
  const page = await browser.newPage({ viewport: { width, height }, isMobile: true, hasTouch: true });
  await page.goto(`${address}/?gallery=${screen}`, { waitUntil: 'networkidle' });
  // Maps and documents are drawn after their last request.
  await page.waitForTimeout(5000);
  images.push((await page.screenshot()).toString('base64'));
}

/**
 * Five screens give 5 * (390 + 20) + 20 = 2070 by 844 + 2 * 20 = 884, so the margin at the edges
 * equals the gap between the pictures.
 */
const page = await browser.newPage({
  viewport: { width: screens.length * (width + gap) + gap, height: height + 2 * gap },
});
await page.setContent(`
  <style>
    body { display: flex; gap: ${gap}px; margin: ${gap}px; background: #cfd8e1 }
    img { border-radius: 16px }
  </style>
  ${images.map((image) => `<img src="data:image/png;base64,${image}">`).join('')}
`);
await page.screenshot({ path: 'artwork/screens.png' });
await browser.close();
await site.close();

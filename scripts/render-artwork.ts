import { readFile } from 'node:fs/promises';
import { chromium } from '@playwright/test';

/** Draws the pictures in `artwork/` as the PNG files that the app ships: `node --import tsx scripts/render-artwork.ts` */
const pictures = [
  { source: 'guide-page1', target: 'images/guide-page1', size: 720 },
  { source: 'guide-page2', target: 'images/guide-page2', size: 720 },
  { source: 'guide-page3', target: 'images/guide-page3', size: 720 },
  { source: 'icon', target: 'icon/icon-192', size: 192 },
  { source: 'icon', target: 'icon/icon-512', size: 512 },
  { source: 'icon', target: 'icon/icon-1024', size: 1024 },
];

const browser = await chromium.launch({ executablePath: process.env['CHROMIUM'] ?? '/usr/bin/chromium' });
const page = await browser.newPage();
for (const { source, target, size } of pictures) {
  const svg = await readFile(`artwork/${source}.svg`, 'utf8');
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${svg}`);
  await page.screenshot({ path: `public/assets/${target}.png`, omitBackground: true });
}
await browser.close();

/*
 * Turns drawings into PNG files, two HTML pages into PDF files, and a recording made by a third
 * page into a video file. One browser page serves for everything and gets new content each time,
 * so the steps must follow one another. Paths are relative to the folder in which the script is
 * started.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { chromium } from '@playwright/test';
import { findChromium } from './find-chromium';

const ICON = 'public/assets/icon/icon.svg';

/** Makes the pictures that the app ships, and the sample site's documents and video: `node --import tsx scripts/render-artwork.ts` */
const pictures = [
  { source: 'artwork/guide-page1.svg', target: 'public/assets/images/guide-page1', size: 720 },
  { source: 'artwork/guide-page2.svg', target: 'public/assets/images/guide-page2', size: 720 },
  { source: 'artwork/guide-page3.svg', target: 'public/assets/images/guide-page3', size: 720 },
  { source: 'artwork/camera.svg', target: 'public/shared/images/camera', size: 60 },
  { source: 'artwork/video.svg', target: 'public/shared/images/video', size: 60 },
  { source: 'artwork/map-sprite.svg', target: 'server/site/map-sprite', size: 48 },
  // Phones cut the corners of an icon themselves, so these are filled.
  { source: ICON, target: 'public/assets/icon/icon-192', size: 192, background: '#0f5ca3' },
  { source: ICON, target: 'public/assets/icon/icon-512', size: 512, background: '#0f5ca3' },
  { source: ICON, target: 'public/assets/icon/icon-1024', size: 1024, background: '#0f5ca3' },
];

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
for (const { source, target, size, background = 'none' } of pictures) {
  const svg = await readFile(source, 'utf8');
  // The screenshot covers just the viewport, so a size of 60 gives 60 by 60 pixels.
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<style>body { margin: 0; background: ${background} } svg { display: block }</style>${svg}`);
  // Leaves out the browser's white ground: without a `background` the empty parts stay
  // transparent, while a given colour is still painted.
  await page.screenshot({ path: `${target}.png`, omitBackground: true });
}
for (const name of ['rectification-notice', 'safety-manual']) {
  await page.setContent(await readFile(`artwork/${name}.html`, 'utf8'));
  // A page size in the document's own styles wins over the default paper format.
  await page.pdf({ path: `server/site/documents/${name}.pdf`, preferCSSPageSize: true });
}
await page.setContent(await readFile('artwork/site-video.html', 'utf8'));
/**
 * Evaluates the expression `recording` in the page, and waits if it is a promise. Only what
 * follows the comma is decoded, as in a data URL, where the type stands before it.
 */
const video = await page.evaluate<string>('recording');
await writeFile('server/site/documents/site.mp4', Buffer.from(video.split(',')[1], 'base64'));
await browser.close();

/*
 * Bundles bench-page into an empty page and prints how long its operations take. All steps share
 * that page, so their order counts: a table is filled before the work on it is timed. slowly
 * throttles the processor for the timed work only, which lets the filling run at full speed.
 */
import { cpus, loadavg } from 'node:os';
import { chromium } from '@playwright/test';
import { buildSync } from 'esbuild';
import type * as Bench from './bench-page';
import { findChromium } from './find-chromium';

/** Times the table store in a browser that is as slow as a cheap phone. */
const SLOWDOWN = 4;
/**
 * Exists only in the page, where the bundle defines it under `globalName`; the callbacks of
 * evaluate run there.
 */
declare const bench: typeof Bench;

const { outputFiles } = buildSync({
  entryPoints: ['scripts/bench-page.ts'],
  bundle: true,
  write: false,
  globalName: 'bench',
});
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
// Answers every request itself, so the page gets the origin of localhost without a server.
await page.route('**/*', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
await page.goto('http://localhost/');
await page.addScriptTag({ content: outputFiles[0].text });
const session = await page.context().newCDPSession(page);

async function slowly<T>(work: () => Promise<T>): Promise<T> {
  // What filling the tables has left behind is not the store's.
  await session.send('HeapProfiler.collectGarbage');
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  // The speed is restored even when the work fails, and before the next filling.
  return work().finally(() => session.send('Emulation.setCPUThrottlingRate', { rate: 1 }));
}

const tell = (what: string, { first, usual, worst }: Bench.Stalls) =>
  console.log(`${what} stalls the app for ${usual} ms (the first time ${first} ms, at worst ${worst} ms)`);

console.log(`CPU slowed ${SLOWDOWN} times; load ${loadavg()[0].toFixed(1)} on ${cpus().length} cores`);
await page.evaluate(() => bench.fillRegion(50_000));
console.log(`Opening a region of 50,000 rows: ${await slowly(() => page.evaluate(() => bench.openRegion()))} ms`);
tell('Adding one row to them', await slowly(() => page.evaluate(() => bench.addMarks())));
for (const matters of [20, 100]) {
  await page.evaluate((count) => bench.fillMatters(count, 500), matters);
  tell(`Saving a matter of 500 points among ${matters}`, await slowly(() => page.evaluate(() => bench.saveMatters())));
}
/**
 * Both run outside slowly, thus at full speed, the small number first.
 */
const [few, many] = [
  await page.evaluate(() => bench.sendPhotos(40)),
  await page.evaluate(() => bench.sendPhotos(4000)),
];
console.log(`Sending a photo takes ${few} ms with 40 on the phone, and ${many} ms with 4,000`);
await browser.close();

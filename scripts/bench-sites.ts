/*
 * Taps the same texts on two sample servers that differ only in BIG, in a phone-sized page, and
 * prints what each step costs on both, side by side. benchSites hands every asked road to walk,
 * which opens a fresh context, goes the way there unmeasured and lets costOf measure the steps in
 * their order. The figures come from the request list that watchRequests fills, from the browser's
 * metrics and from the `watched` object that watch puts into the page. That list and the counters
 * are shared and reset for each step, so steps must not overlap.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { chromium, type Browser, type CDPSession, type Page } from '@playwright/test';
import { people, tokenOf } from '../server/site/base/people';
import { findChromium } from './find-chromium';

/** What the same taps cost on the small and on the big sample site. */
const SLOWDOWN = 4;
/** In seconds. */
const LIMIT = 60;

interface Road {
  /** The texts that are tapped on the way there. */
  way: string[];
  /** What follows one after the other, each with its taps: the cost of these is told. */
  steps: Record<string, string[]>;
  /** A page, which is opened on a slow phone. Downloads run at full speed. */
  isSlow?: boolean;
}

/**
 * Tapping the second text makes the step last until that text has appeared. The first can't match
 * it by mistake, because tap compares the whole text.
 */
const DOWNLOAD = ['下载', '已下载'];
const packages = (tile: string, more = {}): Road => ({
  way: [tile, '临江花园'],
  steps: { 下载: DOWNLOAD, ...more },
});
/**
 * A name here is both what isAsked is given and what is printed. Steps build on each other: each
 * starts on the page where the one before ended. What stands in `way` costs nothing in the
 * figures, such as the download before 一期 in 材料验收.
 */
const roads: Record<string, Road> = {
  问题关闭: packages('问题关闭', { 刷新: ['刷新'] }),
  工序验收: packages('工序验收'),
  日常巡检: packages('日常巡检'),
  危大工程: packages('危大工程'),
  起重机械拆除确认: packages('起重机械拆除确认'),
  消息: { way: [], steps: { 进入: ['消息'] } },
  分工配置: { way: ['分工配置', '临江花园'], steps: { 一期: ['一期'], 返回: ['返回'] }, isSlow: true },
  材料验收: { way: ['材料验收', '入口', '临江花园', ...DOWNLOAD], steps: { 一期: ['一期'] }, isSlow: true },
  总表: { way: ['报表', '总表'], steps: { 全部展开: ['全部展开'] }, isSlow: true },
  问题关闭统计表: { way: ['报表', '问题关闭统计表'], steps: { 全部展开: ['全部展开'] }, isSlow: true },
};

/**
 * The keys are the column headings, and their order is that of the columns.
 */
type Figures = Record<string, number>;

export async function benchSites(isAsked: (name: string) => boolean): Promise<void> {
  const asked = Object.entries(roads).filter(([name]) => isAsked(name));
  if (!asked.length) return;
  // With port 0 the system picks a free port for each, so the two can run at once.
  const servers = ['', '1'].map((BIG) =>
    spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env: { ...process.env, BIG, PORT: '0' } }),
  );
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    // The first line a server prints is taken as its address. Output from before this point isn't
    // lost: it waits in the stream until somebody listens.
    const addresses = await Promise.all(
      servers.map(async ({ stdout }) => String(await once(stdout, 'data')).split('\n')[0]),
    );
    for (const [name, road] of asked) {
      try {
        // One after the other, so that the two walks don't compete for the processor. If either
        // throws, the road is reported with the message and the next one still runs.
        const [small, big] = [await walk(browser, addresses[0], road), await walk(browser, addresses[1], road)];
        for (const [index, step] of Object.keys(road.steps).entries())
          tell(`${name}, ${step}${road.isSlow ? ` (CPU slowed ${SLOWDOWN} times)` : ''}`, small[index], big[index]);
      } catch (failure) {
        console.log(`\n${name}: ${(failure as Error).message}`);
      }
    }
  } finally {
    await browser.close();
    for (const server of servers) server.kill();
  }
}

/** A step has no figures when the one before wasn't done in time. */
function tell(name: string, small: Figures, big?: Figures): void {
  if (!big) return console.log(`\n${name}: not reached`);
  // A cell is as wide as its heading and two more, so “requests” gets ten characters in each row
  // and the columns line up.
  const row = (title: string, cell: (figure: string) => string) =>
    console.log(
      title.padEnd(8) +
        Object.keys(small)
          .map((figure) => cell(figure).padStart(figure.length + 2))
          .join(''),
    );
  // Below ten one decimal is kept: 3.14 becomes 3.1, while 1234.4 becomes 1,234.
  const number = (value: number) => value.toLocaleString('en', { maximumFractionDigits: value < 10 ? 1 : 0 });
  console.log(`\n${name}${big['seconds'] === LIMIT ? `: not done after ${LIMIT} s` : ''}`);
  row('', (figure) => figure);
  row('small', (figure) => number(small[figure]));
  row('big', (figure) => number(big[figure]));
  // Left blank where the small site's figure is zero, as there is nothing to divide by.
  row('ratio', (figure) => (small[figure] ? `× ${number(big[figure] / small[figure])}` : ''));
}

async function walk(browser: Browser, baseURL: string, { way, steps, isSlow }: Road): Promise<Figures[]> {
  // With service workers blocked none can answer from a cache, and the page's requests show up in
  // the request event.
  const context = await browser.newContext({
    baseURL,
    viewport: { width: 360, height: 640 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    serviceWorkers: 'block',
  });
  const [user] = people().all(({ userName }) => userName === 'shigong');
  // Init scripts run before the page's own, so the app finds the token when it starts.
  await context.addInitScript((token) => {
    localStorage.setItem('_init_', 'true');
    localStorage.setItem('token', token);
    sessionStorage.setItem('ionic-persist-config', '{"animated":false}');
  }, tokenOf(user));
  // The function is sent as text, so it can't use anything from this module.
  await context.addInitScript(watch);
  const page = await context.newPage();
  // Listening starts before the page loads, because settled has to know which requests are still
  // open.
  const requests = watchRequests(page);
  const session = await context.newCDPSession(page);
  await session.send('Performance.enable');

  await page.goto('/');
  for (const text of way) await tap(page, text);
  await settled(page, requests);
  // Only now, so that the way there runs at full speed.
  if (isSlow) await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  const found: Figures[] = [];
  // After a step that reached the limit the others are left out, so the result can be shorter than
  // `steps`.
  for (const taps of Object.values(steps))
    if (found.at(-1)?.['seconds'] !== LIMIT) found.push(await costOf(taps, page, requests, session));
  await context.close();
  return found;
}

async function costOf(taps: string[], page: Page, requests: Asked[], session: CDPSession): Promise<Figures> {
  const metrics = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return Object.fromEntries(metrics.map(({ name, value }) => [name, value]));
  };
  // Emptied in place, since the listener of watchRequests goes on pushing to this very array.
  // `sizes` isn't reset below: “MB kept” is the stock so far, not this step's share.
  requests.length = 0;
  await page.evaluate(() => Object.assign(watched, { written: 0, stall: 0 }));
  const before = await metrics();
  const start = performance.now();
  // Yields the last busy moment, not the moment of noticing the quiet. If a step starts at 1000 ms
  // and the page is last busy at 3500 ms, settled returns about a second later, but 2.5 s are
  // told.
  const end = (async () => {
    for (const text of taps) await tap(page, text);
    return settled(page, requests);
  })();
  const limit = new Promise<undefined>((resolve) => setTimeout(resolve, LIMIT * 1000));
  // A tap that fails and a limit that runs out both give undefined, which is told as LIMIT
  // seconds. The catch also keeps a failure after the race from being an unhandled rejection.
  const done = await Promise.race([end.catch(() => undefined), limit]);
  const after = await metrics();
  const { written, kept, stall } = await page.evaluate(() => ({
    ...watched,
    kept: [...watched.sizes.values()].reduce((sum, size) => sum + size, 0),
  }));
  // CPU time only grows, so it is a difference; heap and nodes are the state at the end.
  return {
    requests: requests.length,
    'in a row': inARow(requests),
    seconds: done ? (done - start) / 1000 : LIMIT,
    'CPU s': after['ThreadTime'] - before['ThreadTime'],
    'MB written': written / 1e6,
    'MB kept': kept / 1e6,
    'heap MB': after['JSHeapUsedSize'] / 1e6,
    nodes: await page.locator('*').count(),
    'longest stall ms': stall,
  };
}

/** The pages below are hidden. A tab's text ends in the number of what is new. */
const tap = (page: Page, text: string) =>
  page
    .getByText(new RegExp(`^\\s*${text}\\s*\\d*\\s*$`))
    .or(page.getByLabel(text, { exact: true }))
    .filter({ visible: true })
    .first()
    .tap({ timeout: LIMIT * 1000 })
    .catch(() => Promise.reject(new Error(`“${text}” has not come after ${LIMIT} s`)));

interface Asked {
  start: number;
  end: number;
}

function watchRequests(page: Page): Asked[] {
  const requests: Asked[] = [];
  page.on('request', (request) => {
    if (!request.url().includes('/api/')) return;
    // Until the answer comes the end is Infinity, which settled takes as busy and inARow sorts
    // last.
    const asked = { start: performance.now(), end: Infinity };
    requests.push(asked);
    const end = () => (asked.end = performance.now());
    // The page may close before the answer comes.
    request.response().then(end, end);
  });
  return requests;
}

/** The most of them of which each began only after the one before had been answered. */
function inARow(requests: Asked[]): number {
  // Taking the earliest end first leaves the most room for others. Of 0–10, 2–5, 6–9 and 12–20 it
  // takes 2–5, 6–9 and 12–20, which makes 3.
  let [count, last] = [0, 0];
  for (const { start, end } of requests.toSorted((one, other) => one.end - other.end))
    if (start >= last) [count, last] = [count + 1, end];
  return count;
}

/** Yields when the page has asked for nothing and done nothing any more, once that has lasted for a second. */
async function settled(page: Page, requests: Asked[]): Promise<number> {
  let busy = performance.now();
  while (performance.now() - busy < 1000) {
    const asked = performance.now();
    // The callback comes only when the page's main thread has time to spare, so a late answer
    // means that the page was working.
    await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)));
    if (performance.now() - asked > 50 || requests.some(({ end }) => end > asked)) busy = performance.now();
    await page.waitForTimeout(50);
  }
  return busy;
}

declare const watched: { written: number; stall: number; sizes: Map<string, number> };

/** In the page: counts what it writes to its files, and how long it doesn't answer. */
function watch(): void {
  const watched = { written: 0, stall: 0, sizes: new Map<string, number>() };
  Object.assign(window, { watched });
  const { put, delete: remove } = IDBObjectStore.prototype;
  IDBObjectStore.prototype.put = function (value, key) {
    // Only values with a size, such as blobs, count. Putting 3 MB twice under one key adds 6 MB to
    // what is written, but leaves 3 MB kept.
    watched.written += value.size ?? 0;
    watched.sizes.set(String(key), value.size ?? 0);
    return put.call(this, value, key);
  };
  IDBObjectStore.prototype.delete = function (key) {
    watched.sizes.delete(String(key));
    return remove.call(this, key);
  };
  // Browsers report only tasks longer than 50 ms here, so a stall of 0 means that none was that
  // long.
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) watched.stall = Math.max(watched.stall, duration);
  }).observe({ entryTypes: ['longtask'] });
}

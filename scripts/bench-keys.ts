import { chromium, type Page } from '@playwright/test';
import { createApp } from '../server/app';
import { findChromium } from './find-chromium';

/**
 * How long the measuring keys take on a slow phone, from the lifted finger until the key's effect has been painted. The
 * clock also counts what else the machine is busy with; the CPU time of the page's thread doesn't.
 */
const SLOWDOWN = 4;
const POINTS = 6;
/** Three items are entered side by side; the last confirm key ends the point. */
const KEYS = ['a digit', 'the confirm key', 'a digit', 'the confirm key', 'a digit', "a point's last confirm key"];

/** In microseconds: `ts` and `dur` by the clock, `tts` and `tdur` by the thread's CPU time. */
interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  ts: number;
  dur: number;
  tts: number;
  tdur?: number;
  args: { data?: { type?: string } };
}

const server = await createApp();
const address = await server.listen({ port: 0 });
const browser = await chromium.launch({ executablePath: findChromium() });
try {
  for (const [title, itemsAtPoint] of [
    ['500 points, 20 items, 20 matters', 1],
    ['The same with all 20 items measured at every point', 20],
  ] as const) {
    console.log(title);
    // The browser slows a thread by keeping it busy, so its CPU time is taken at full speed.
    const cpu = (await tapKeys(itemsAtPoint, 1)).map(([up, paint]) => paint.tts + (paint.tdur ?? 0) - up.tts);
    tell(
      `CPU time × ${SLOWDOWN}`,
      cpu.map((time) => time * SLOWDOWN),
    );
    const clock = (await tapKeys(itemsAtPoint, SLOWDOWN)).map(([up, paint]) => paint.ts + paint.dur - up.ts);
    tell(`By the clock, slowed ${SLOWDOWN} times`, clock);
  }
} finally {
  await browser.close();
  await server.close();
}

/** For each key, the lifting of the finger and the first frame after its click. */
async function tapKeys(itemsAtPoint: number, rate: number): Promise<[TraceEvent, TraceEvent][]> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });
  await page.goto(`${address}/?gallery=measure/editor-crowded&items=${itemsAtPoint}`);
  await page.locator('.qv-marker').nth(499).waitFor({ timeout: 120_000 });
  await page.waitForTimeout(2000);
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate });
  await browser.startTracing(page, { categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline'] });

  const tap = async (at: { x: number; y: number }) => {
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at] });
    await page.waitForTimeout(60);
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    // The pace of a practised thumb: a key may meet the writing that the one before has begun.
    await page.waitForTimeout(240);
  };
  for (let point = 0; point < POINTS; point++) {
    await page.touchscreen.tap(40 + 35 * point, 330);
    await page.locator('keyboard').waitFor();
    await page.waitForTimeout(1000);
    const [nine, confirm] = [await middleOf(page, '9'), await middleOf(page, '确定')];
    for (const key of KEYS) await tap(key === 'a digit' ? nine : confirm);
  }
  await page.waitForTimeout(1000);
  const events: TraceEvent[] = JSON.parse(String(await browser.stopTracing())).traceEvents;
  await page.close();
  return answersIn(events).filter((_, index) => index % (KEYS.length + 1) > 0);
}

function answersIn(events: TraceEvent[]): [TraceEvent, TraceEvent][] {
  const ofType = (type: string) =>
    events.filter(({ name, args }) => name === 'EventDispatch' && args.data?.type === type);
  events.sort((one, other) => one.ts - other.ts);
  const [clicks, lifts] = [ofType('click'), ofType('pointerup')];
  if (clicks.length !== POINTS * (KEYS.length + 1)) throw new Error(`Only ${clicks.length} taps have arrived`);
  return clicks.map((click) => [
    lifts.filter(({ ts }) => ts <= click.ts).at(-1)!,
    events.find(
      ({ name, pid, tid, ts }) => name === 'Commit' && pid === click.pid && tid === click.tid && ts > click.ts,
    )!,
  ]);
}

async function middleOf(page: Page, key: string) {
  const { x, y, width, height } = (await page.locator('keyboard').getByText(key, { exact: true }).boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

function tell(title: string, microseconds: number[]): void {
  const summaries = [...new Set(KEYS)].map((key) => {
    const times = microseconds.filter((_, index) => KEYS[index % KEYS.length] === key);
    const sorted = times.map((time) => Math.round(time / 1000)).sort((one, other) => one - other);
    return `${key} ${sorted[sorted.length >> 1]} ms (${sorted.at(-1)} at worst)`;
  });
  console.log(`  ${title}: ${summaries.join(', ')}`);
}

/*
 * Checks with fake timers that `fetchFile` limits the silence between parts and not the whole
 * duration.
 */
import { fetchFile } from './fetch-file';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// Four reads of 50 s take 200 s, yet each stays below the limit of 60 s; a pause of 70 s outlasts
// it.
it.each([
  ['keeps coming', 50_000, 3],
  ['falls silent', 70_000, 'aborted'],
])('a slow file that %s', async (_, pause, outcome) => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    let parts = 3;
    const read = () =>
      new Promise((resolve, reject) => {
        signal!.onabort = () => reject('aborted');
        setTimeout(() => resolve({ done: !parts--, value: 'x' }), pause);
      });
    return { ok: true, headers: new Headers(), body: { getReader: () => ({ read }) } };
  });
  const ended = fetchFile('http://site/drawing').then(({ size }) => size, String);
  await vi.runAllTimersAsync();
  expect(await ended).toBe(outcome);
});

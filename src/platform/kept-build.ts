import { Capacitor } from '@capacitor/core';

/** The phone's shell carries the app's files itself. Browsers offer workers only on secure origins. */
const workers = Capacitor.isNativePlatform() ? undefined : navigator.serviceWorker;

/** Lets a browser keep the app's files for use without a network, and asks it never to evict the user's records. */
export async function keepInBrowser(): Promise<void> {
  if (!workers) return;
  await Promise.all([navigator.storage?.persist?.(), workers.register('service-worker.js')]);
  const build = document.querySelector<HTMLScriptElement>('script[src*="main"]')?.src;
  (await workers.ready).active?.postMessage({ build });
}

/** Waits until the browser holds the whole app; false when some of it could not be fetched. */
export async function isWholeAppKept(): Promise<boolean> {
  const registration = await workers?.register('service-worker.js').catch(() => undefined);
  const coming = registration?.installing;
  if (!coming || registration.active) return true;
  return new Promise((resolve) =>
    coming.addEventListener('statechange', () => resolve(coming.state !== 'redundant'), { once: true }),
  );
}

/** Loads the page anew, unless it can't come: then nothing would be left. */
export async function restart(): Promise<boolean> {
  const answer = await fetch(location.href, { cache: 'no-store' }).catch(() => undefined);
  if (answer?.ok) location.reload();
  return !!answer?.ok;
}

/** A page never goes on with the files of another build. Only a tab that has not started the app can meet one. */
export function reloadWithNewBuild(): void {
  if (workers?.controller) workers.addEventListener('controllerchange', () => location.reload());
}

/** Changes to a newer build that has come down meanwhile; the page then loads anew, and this never resolves. */
export async function takeNewBuild(): Promise<void> {
  const waiting = workers?.controller && (await workers.getRegistration())?.waiting;
  if (waiting) await new Promise(() => waiting.postMessage('take over'));
}

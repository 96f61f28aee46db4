import { Capacitor } from '@capacitor/core';

const LOCK = 'app-tab';
/** After a reload the page before needs a moment to let go, in milliseconds. */
const PATIENCE = 1000;

/**
 * Resolves when this tab has the app, which it keeps until it closes. Tables live in a tab's memory: two tabs would
 * overwrite each other's records.
 */
export async function becomeOnlyTab(): Promise<void> {
  if (Capacitor.isNativePlatform()) return;
  const notice = document.createElement('p');
  notice.role = 'status';
  notice.textContent = '应用已在另一个页面中打开。\n关闭那个页面后，即可在这里继续使用。';
  notice.style.cssText =
    'position: fixed; inset: 40% 24px auto; text-align: center; line-height: 1.8; white-space: pre-line';
  const timer = setTimeout(() => document.body.append(notice), PATIENCE);
  await (navigator.locks ? holdLock() : globalThis.indexedDB && holdDatabase());
  clearTimeout(timer);
  notice.remove();
}

function holdLock(): Promise<void> {
  return new Promise((resolve, reject) => {
    navigator.locks.request(LOCK, () => new Promise(() => resolve())).catch(reject);
  });
}

/** Kept, since the browser closes a database that nobody refers to. */
const held: IDBDatabase[] = [];

/** Only secure origins have locks. Elsewhere a database is one: it cannot be deleted while another tab has it open. */
function holdDatabase(): Promise<void> {
  return new Promise((resolve, reject) => {
    let isOwn = false;
    indexedDB.deleteDatabase(LOCK);
    const request = indexedDB.open(LOCK);
    request.onupgradeneeded = () => (isOwn = true);
    request.onerror = () => reject(request.error);
    request.onsuccess = () => {
      if (isOwn) held.push(request.result);
      else request.result.close();
      resolve(isOwn ? undefined : holdDatabase());
    };
  });
}

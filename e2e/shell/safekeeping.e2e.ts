/*
 * Guards what a user keeps on the device: his records stay his when somebody else logs in, survive
 * a full localStorage and a restart without a server, and one tab at a time works with them. Pages
 * opened from the app or uploaded to it must not reach its window or storage. The tests play the
 * hostile surroundings with routes, with browser functions replaced before the app starts, and in
 * the last one with a server of their own that is shut down halfway.
 */
import type { Page } from '@playwright/test';
import { createApp } from '../../server/app';
import { people, tokenOf } from '../../server/site/base/people';
import { loadable } from '../../src/api/stored-file';
import { recordProblem, tap, waitingProblems } from '../steps/record-problem';
import { downloadFirst, shot } from '../steps/screen';
import { expect, openAs, prepare, test } from '../test';

test.use({ viewport: { width: 360, height: 640 } });

const tab = (page: Page, name: string) => page.getByRole('tab', { name });

async function login(page: Page, username: string): Promise<void> {
  await page.getByLabel('用户名').fill(username);
  await page.getByLabel('密码', { exact: true }).fill('Gongdi2026');
  await page.getByText('登录', { exact: true }).click();
}

test("an upload does not go on under another user's name, who is asked before the records go", async ({
  page,
  complaints,
}) => {
  const [author, other] = ['shigong', 'jianli'].map((name) => people().all(({ userName }) => userName === name)[0]);
  await page.goto('/?gallery=problem/region-package-list');
  await page.getByText('临江花园').click();
  await downloadFirst(page);
  await page.getByText('一期', { exact: true }).click();
  await recordProblem(page);
  // The selector takes rows of the list directly after the 待上传 title; the record must be there
  // before the upload begins.
  await expect(page.locator('.sub-title:text("待上传") + .list .row')).toBeVisible();

  const sentAsOther: string[] = [];
  // Ends the author's session in the middle of his upload: his token gets 401, while requests to
  // /token pass so that a login is possible. What the other user sends goes through, but a POST to
  // a files or batch address is noted; a GET of the same address is not.
  await page.route('**/api/v2/**', (route) => {
    const request = route.request();
    const token = request.headers()['authorization']?.replace('Bearer ', '');
    if (request.url().includes('/token')) return route.continue();
    if (token === tokenOf(other) && /^POST .*\/(files|batch)/.test(`${request.method()} ${request.url()}`))
      sentAsOther.push(request.url());
    return token === tokenOf(author) ? route.fulfill({ status: 401, body: '{}' }) : route.continue();
  });
  await page.getByRole('button', { name: '上传' }).last().click();
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();

  const question = page.getByText('本机还有陈志强（shigong）未上传的数据');
  await login(page, 'jianli');
  await expect(question).toBeVisible();
  await shot(page, 'other-user');
  // Going back must delete nothing: the next login of the same user has to bring the question
  // again, or 删除并登录 could not be clicked.
  await page.getByRole('button', { name: '返回登录' }).click();
  await expect(question).toHaveCount(0);

  await login(page, 'jianli');
  await page.getByRole('button', { name: '删除并登录' }).click();
  await expect(tab(page, '工作')).toBeVisible();
  await page.goto('/?gallery=problem/region-package-list&user=jianli');
  await page.getByText('临江花园').click();
  await expect(page.getByText('下载', { exact: true }).first()).toBeVisible();
  // The author's downloaded package has gone together with his records.
  await expect(page.getByText('已下载', { exact: true })).toHaveCount(0);
  // Checked at the end, so that uploads resumed after either login of the other user would be
  // found.
  expect(sentAsOther).toEqual([]);
  complaints.length = 0;
});

test('a browser without room for its own notes lets the user in and takes his record', async ({ page, complaints }) => {
  await page.addInitScript(() => {
    const { setItem } = Storage.prototype;
    // Both storages share this prototype, so the function looks at this: localStorage throws,
    // sessionStorage goes on to the real setItem. An arrow function would not get the storage as
    // this.
    Storage.prototype.setItem = function (...item) {
      if (this === localStorage) throw new DOMException('no room', 'QuotaExceededError');
      setItem.apply(this, item);
    };
  });
  await page.goto('/');
  await tap(page, '跳过');
  await login(page, 'shigong');
  await tap(page, '日常巡检', '临江花园');
  await downloadFirst(page);
  await tap(page, '一期');
  await recordProblem(page);
  await expect(waitingProblems(page)).toHaveCount(1);
  // The error thrown above may be reported and is filtered out by its text; any other complaint
  // fails the test.
  expect(complaints.splice(0).filter((text) => !text.includes('no room'))).toEqual([]);
});

for (const origin of ['secure', 'insecure'])
  test(`further tabs wait, and take over one by one (${origin} origin)`, async ({ page, context }) => {
    // Browsers offer navigator.locks in secure contexts only; removing it imitates an insecure
    // one. It is set on the context, so that the further tabs lack it as well.
    if (origin === 'insecure') await context.addInitScript(() => Reflect.deleteProperty(Navigator.prototype, 'locks'));
    await openAs(page, 'shigong');
    await expect(tab(page, '工作')).toBeVisible();
    // A reloaded tab must get its place back and not take its own former self for another tab.
    await page.reload();
    await expect(tab(page, '工作')).toBeVisible();

    const [second, third] = [await context.newPage(), await context.newPage()];
    const notice = (page: Page) => page.getByText('应用已在另一个页面中打开');
    // The second tab is already waiting when the third one opens, which fixes the order in which
    // they take over.
    for (const further of [second, third]) {
      await prepare(further);
      await further.goto('/');
      await expect(notice(further)).toBeVisible();
    }
    await shot(second, 'second-tab');
    await page.close();
    await expect(tab(second, '工作')).toBeVisible();
    await expect(notice(second)).toHaveCount(0);
    // The third tab must still wait here: closing one tab lets in one, not all.
    await expect(notice(third)).toBeVisible();
    await second.close();
    await expect(tab(third, '工作')).toBeVisible();
  });

test('neither a link tile nor an uploaded page gets at the app', async ({ page, context, request }) => {
  await openAs(page, 'shigong');
  // The wait starts before the tap, so that the new page can not open unnoticed.
  const opening = context.waitForEvent('page');
  await page.getByRole('button', { name: '总平面图' }).tap();
  const other = await opening;
  await other.waitForURL(/\/content\?qd=/);
  expect(await other.evaluate(() => window.opener)).toBeNull();

  // If the script ran, it would replace the whole body and the paragraph would vanish; a paragraph
  // that is still there shows that it did not.
  const html = "<p>untouched</p><script>document.body.textContent = localStorage.getItem('token')</script>";
  const stored = await request.post('/api/v2/files', {
    headers: { authorization: `Bearer ${tokenOf(people().find(1001)!)}` },
    multipart: { file: { name: 'page.html', mimeType: 'text/html', buffer: Buffer.from(html) } },
  });
  await other.goto(loadable((await stored.json()).url));
  await expect(other.locator('body > p')).toHaveCount(1);
  // The string 'null' is how a browser writes an opaque origin, which shares no storage with the
  // app.
  expect(await other.evaluate(() => window.origin)).toBe('null');
});

test.describe('with the worker', () => {
  test.use({ serviceWorkers: 'allow' });

  test('the app starts without a server, and records in a form that it has never shown', async ({
    page,
    context,
    complaints,
  }) => {
    const server = await createApp();
    // Port 0 lets the system choose a free port; listen returns the address to open.
    const site = await server.listen({ port: 0 });
    const answeredByWorker: string[] = [];
    page.on('response', (response) => response.fromServiceWorker() && answeredByWorker.push(response.url()));
    try {
      await page.goto(site);
      await page.getByText('跳过').click();
      await expect(page.getByLabel('用户名')).toBeVisible();
      // Before the login no worker is registered yet; the wait after it shows that one comes then.
      expect(await page.evaluate(() => navigator.serviceWorker.getRegistrations())).toEqual([]);
      await login(page, 'jianli');
      await page.waitForFunction(() => navigator.serviceWorker.controller);
      await page.reload({ waitUntil: 'networkidle' });
      await tap(page, '安全巡检', '临江花园');
      await downloadFirst(page);
      // The worker may answer for the app's own files, but API answers have to come from the
      // server.
      expect(answeredByWorker.filter((url) => url.includes('/api/'))).toEqual([]);
    } finally {
      // Connections that are kept alive could hold up close(), so they are cut first. In finally,
      // the server stops even when a step above fails.
      server.server.closeAllConnections();
      await server.close();
    }
    // The browser's own cache is not to help.
    await (await context.newCDPSession(page)).send('Network.clearBrowserCache');
    await context.setOffline(true);

    await page.reload();
    await tap(page, '安全巡检', '一期');
    await recordProblem(page);
    // The second reload drops whatever was only in memory, so the record counted below was really
    // stored.
    await page.reload();
    await tap(page, '安全巡检', '一期');
    await expect(waitingProblems(page)).toHaveCount(1);
    await shot(page, 'offline');
    complaints.length = 0; // the browser reports what it cannot reach
  });
});

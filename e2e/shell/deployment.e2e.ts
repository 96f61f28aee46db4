/*
 * Serves the built app from a plain folder, configured with the settings that the README shows,
 * and walks through it as a user would. The settings are written first and the build is copied
 * over them, so the run also shows that the copy leaves a usable site. A static server hands out
 * the files, while the address in the settings leads the app to the test server at `baseURL`. The
 * photo that is recorded must then reach that server.
 */
import { cpSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import files from '@fastify/static';
import fastify from 'fastify';
import { test } from '../own-site';
import { recordProblem, tap, waitingProblems } from '../steps/record-problem';
import { downloadFirst } from '../steps/screen';
import { expect } from '../test';

test('a build that is copied over a site with the settings of the README signs in, shows drawings and sends photos', async ({
  page,
  baseURL,
  request,
}, { outputDir }) => {
  const { pubKey } = (await (await request.get('/settings.json')).json()).config;
  const shown = /```json\n(.+?)```/s.exec(readFileSync('README.md', 'utf8'))![1];
  // Each https address up to its closing quote becomes `baseURL`, and the quoted key becomes the
  // one that the running server names.
  const settings = shown.replace(/https:[^"]+/g, baseURL!).replace(/"MII[^"]+"/, JSON.stringify(pubKey));
  mkdirSync(outputDir, { recursive: true });
  writeFileSync(`${outputDir}/settings.json`, settings);
  cpSync('dist', outputDir, { recursive: true });
  const server = fastify();
  await server.register(files, { root: resolve(outputDir) });

  await page.goto(await server.listen({ port: 0 }));
  await tap(page, '跳过');
  await page.getByLabel('用户名').fill('shigong');
  await page.getByLabel('密码', { exact: true }).fill('Gongdi2026');
  await tap(page, '登录', '日常巡检', '临江花园');
  await downloadFirst(page);
  await tap(page, '一期');
  await recordProblem(page);
  await expect(waitingProblems(page)).toHaveCount(1);
  await page.getByRole('button', { name: '上传' }).last().click();
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();
  await expect(page.getByText('上传完成')).toBeVisible();
  await expect(waitingProblems(page)).toHaveCount(0);
  // Connections that the browser keeps open could hold up `close`.
  server.server.closeAllConnections();
  await server.close();
});

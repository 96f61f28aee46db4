/*
 * Plays three people on three phones who open the package for one floor before any of them has
 * uploaded. Each records an acceptance locally through `accept`, the uploads then run one after
 * another, and `expectBatches` asks the API what the server made of them. The order matters: the
 * supervision uploads last, so that its batch has to be matched with one of the contractor's.
 */
import type { APIRequestContext, Browser, Page } from '@playwright/test';
import { people, tokenOf } from '../../server/site/base/people';
import type { CoreBatchRecord } from '../../src/api/v2/checks/batch.model';
import { test } from '../own-site';
import {
  answer,
  beginUpload,
  blocks,
  choose,
  openPackage,
  panel,
  photograph,
  row,
  upload,
} from '../steps/accept-batch';
import { tap } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { expect, prepare } from '../test';

test.use({ viewport: { width: 360, height: 640 } });
const floor = ['主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '6层', '确认选择'];

/**
 * A new browser context shares no storage with the first page, so each phone keeps its own login
 * and package.
 */
async function otherPhone(browser: Browser, baseURL: string): Promise<Page> {
  const page = await (await browser.newContext({ baseURL })).newPage();
  await prepare(page);
  return page;
}

/**
 * `Answer` is only a claim by the caller, as the JSON is not checked against it.
 */
async function fromSite<Answer>(request: APIRequestContext, path: string): Promise<Answer> {
  const headers = { Authorization: `Bearer ${tokenOf(people().find(1001)!)}` };
  return (await request.get(`/api/v2/enterprise/STUVK/batch/${path}`, { headers })).json();
}

async function accept(page: Page, part: string): Promise<void> {
  await choose(page, ...floor);
  await panel(page).getByPlaceholder('批描述').fill(part);
  await row(page, '保护层').getByRole('checkbox').uncheck();
  await photograph(page);
  await tap(page, '全部合格');
  await expect(blocks(page)).toContainText('未上传');
}

/** Name, number and checks of the batches on the floor: the contractor's and the supervision's. */
async function expectBatches(request: APIRequestContext, expected: string[]): Promise<void> {
  const batches = await fromSite<CoreBatchRecord[]>(request, 'acceptanceBatchsQuery?type=16384&regionId=');
  // Takes names of exactly one character and 段, such as 东段 but not 一标段. A batch without a name
  // counts as '' and drops out.
  const own = batches.filter(({ name }) => /^.段$/.test(name ?? ''));
  // The comparison includes the order of the batches. A missing count reads as 0, so "西段 2 1 0" is
  // batch 2, checked once by the contractor and not yet by the supervision.
  expect(own.map((one) => [one.name, one.batchNo, one.mainTimes ?? 0, one.superTimes ?? 0].join(' '))).toEqual(
    expected,
  );
}

test('two foremen and the supervision accept parts of one floor with packages of one morning', async ({
  page,
  browser,
  baseURL,
  request,
}) => {
  const [colleague, supervisor] = [await otherPhone(browser, baseURL!), await otherPhone(browser, baseURL!)];
  await openPackage(page, 'shigong');
  await openPackage(colleague, 'site9123456');
  await openPackage(supervisor, 'jianli');
  await accept(page, '东段');
  await accept(colleague, '西段');
  await accept(supervisor, '西段');
  await upload(page);
  await upload(colleague);
  await expectBatches(request, ['东段 1 1 0', '西段 2 1 0']);

  // The upload is only begun here, because a question has to be answered before it can complete.
  // Answering 否 keeps the supervision's check away from 东段, and it lands on 西段: that line goes
  // from "2 1 0" to "2 1 1".
  await beginUpload(supervisor);
  await expect(supervisor.getByRole('alertdialog')).toContainText('与"东段"是同一部位吗？');
  await shot(supervisor, 'question');
  await answer(supervisor, '否');
  await expect(supervisor.getByText('上传完成')).toBeVisible();
  await expectBatches(request, ['东段 1 1 0', '西段 2 1 1']);
});

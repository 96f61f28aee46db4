/*
 * Plays one working day on a project that starts empty: contractor and supervision measure, accept
 * and report on their own phones, put the failures right and close them, and the developer then
 * reads the reports. The steps depend on each other through uploads, as one party sees the other's
 * work only after downloading again. Each action therefore starts with openStage and ends with
 * upload. The figures expected at the end follow from the values typed at the start, so a change
 * to one of them moves several reports.
 */
import type { Browser, Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { test } from '../own-site';
import { answer, back, blocks, choose, panel, photograph, row, type } from '../steps/accept-batch';
import { recordProblem, shown, takePhoto, tap, tapDrawing } from '../steps/record-problem';
import { expect, openAs, prepare } from '../test';

/** It has no starting records: all that its reports show was uploaded here. */
const PROJECT = '高新园标准厂房';
const STAGE = '主体工程';

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
const rows = (page: Page) => page.locator('tbody tr').filter({ visible: true });
const problem = (page: Page, text: string) => page.locator('problem-cks article', { hasText: text });

/**
 * Gives each user a browser context of its own, so that two people can be signed in at the same
 * time without sharing storage. The complaints gathered from here on are handed back with the page
 * and looked at when both phones are done.
 */
async function phoneOf(browser: Browser, baseURL: string | undefined, user: string) {
  const page = await (await browser.newContext({ baseURL })).newPage();
  const complaints = await prepare(page);
  await openAs(page, user);
  return { page, complaints };
}

/**
 * Reloads to get back to the start from whatever view is open, then downloads again, which brings
 * in what the other party has uploaded. The stage is entered only once the download is reported as
 * done.
 */
async function openStage(page: Page, tile: string): Promise<void> {
  await page.reload();
  await tap(page, tile, PROJECT, '下载');
  await expect(shown(page, /^\s*已下载\s*$/)).toBeVisible();
  await tap(page, STAGE);
}

async function upload(page: Page): Promise<void> {
  await button(page, '上传').tap();
  await answer(page, '上传');
  await expect(page.getByText('上传完成')).toBeVisible();
}

/** On the second floor, a point for each value. */
async function measure(page: Page, values: string[]): Promise<void> {
  await openStage(page, '实测实量');
  await choose(page, '主体结构', '混凝土结构工程', '表面平整度', '确认选择', '1#楼', '2层', '确认选择');
  await page.locator(mapParts.drawing).waitFor();
  await button(page, '测量点').tap();
  const keyboard = page.locator('keyboard');
  for (const [index, value] of values.entries()) {
    // A drawing takes no tap before its view has settled.
    await expect(async () => {
      // The points lie 65 pixels apart so that no tap hits an earlier one: five values land at 50,
      // 115, 180, 245 and 310.
      await page.touchscreen.tap(50 + index * 65, 400);
      await expect(keyboard).toBeInViewport({ ratio: 0.9, timeout: 3000 });
    }).toPass();
    // The spread breaks a value into single keys, so "10" is typed as 1, 0 and then 确定.
    await type(page, ...value, '确定');
    // A keyboard still on screen would satisfy the check for the next point before its tap had
    // done anything.
    await expect(keyboard).not.toBeInViewport();
  }
  await button(page, /^上传/).tap();
  // All points of one measurement wait as a single row, however many there are.
  await expect(page.locator('offline-list .row')).toHaveCount(1);
  await upload(page);
}

/**
 * Saves an acceptance for one place and uploads it. The callback fills in what differs between the
 * parties, and runs after the choice of place and before the steps they share.
 */
async function accept(page: Page, fill: () => Promise<void>): Promise<void> {
  await openStage(page, '工序验收');
  await choose(page, '主体结构', '钢筋工程', '钢筋安装', '1#楼', '2层', '确认选择');
  await fill();
  await row(page, '保护层').getByRole('checkbox').uncheck();
  await photograph(page);
  await tap(page, '保存');
  await expect(blocks(page)).toContainText('未上传');
  await back(page);
  await tap(page, '待上传', '查看');
  await upload(page);
}

async function openProblems(page: Page, state: string): Promise<void> {
  await openStage(page, '问题关闭');
  await page.getByRole('tab', { name: state }).last().tap();
  await button(page, /^2层/).tap();
}

/** Answers each with a photo, beside so many that it has already. */
async function answerAll(page: Page, action: string, photos: Record<string, number>): Promise<void> {
  const modal = page.locator('ion-modal');
  for (const [text, count] of Object.entries(photos)) {
    await problem(page, text).getByText('详情').tap();
    await modal.locator('answer-fields').getByText('拍照').tap();
    await takePhoto(page);
    // The second argument only names the problem in a failure. The number given is of photos
    // already there, so 1 means that two must be loaded after this one.
    await expect(modal.locator('.img-loaded'), text).toHaveCount(count + 1);
    await button(page, action).tap();
    // The offer to undo shows that the answer was taken; leaving earlier could lose it.
    await modal.getByText('撤销操作').waitFor();
    await back(page);
    await expect(modal).toHaveCount(0);
  }
  await upload(page);
}

async function openReport(page: Page, ...names: string[]): Promise<void> {
  await page.reload();
  await tap(page, '报表', ...names);
}

/** The cells of a project's row, and of so many rows below it. */
async function cellsFrom(page: Page, count: number): Promise<string[]> {
  // The rows are read in one go afterwards, and without the project's row the search would yield
  // -1 and cut the list at the wrong place.
  await expect(rows(page).filter({ hasText: PROJECT })).toBeVisible();
  const texts = (await rows(page).allInnerTexts()).map((text) => text.replace(/\s+/g, ' ').trim());
  return texts.slice(texts.findIndex((text) => text.includes(PROJECT))).slice(0, count + 1);
}

test('what supervision fails is put right and closed, and the developer finds the same figures everywhere', async ({
  page,
  browser,
  baseURL,
}) => {
  // Promise.all keeps the order of the names, so the first phone is the contractor's and the
  // second the supervision's.
  const phones = await Promise.all(['shigong', 'jianli'].map((user) => phoneOf(browser, baseURL, user)));
  const [contractor, supervision] = phones.map((phone) => phone.page);

  // Up to 8 passes: 4 of 5 and 3 of 4.
  await Promise.all([measure(contractor, ['3', '8', '9', '2', '6']), measure(supervision, ['4', '10', '6', '7'])]);
  await Promise.all([
    accept(contractor, async () => {
      await panel(contractor).getByPlaceholder('批描述').fill('顶板');
      await row(contractor, '间距偏差').getByRole('checkbox').uncheck();
    }),
    openStage(supervision, '安全巡检').then(async () => {
      await recordProblem(supervision);
      await upload(supervision);
    }),
  ]);
  // This has to wait for the contractor's upload, because supervision opens the batch that was
  // saved there and judges it.
  await accept(supervision, async () => {
    await blocks(supervision).tap();
    await row(supervision, '受力钢筋的牌号').getByText('不合格', { exact: true }).tap();
    // Away from the safety problem: two at one place are offered for closing together.
    await tapDrawing(supervision, 60, 40);
    await supervision.locator('drawing-marker').getByText('确定').tap();
    await expect(supervision.locator('drawing-marker')).toHaveCount(0);
    await photograph(supervision, row(supervision, '受力钢筋的牌号').locator('images-camera'));
  });

  // The contractor's own failed point stays open.
  await openProblems(contractor, '待整改');
  // The four are the two measured values above 8, the steel that supervision failed and the safety
  // problem.
  await expect(contractor.locator('problem-cks article')).toHaveCount(4);
  await expect(problem(contractor, '受力钢筋')).toContainText('工序验收');
  await contractor.screenshot({ path: 'test-results/site-day/problems.png' });
  await answerAll(contractor, '整改完成', { '值:10': 0, 受力钢筋: 1, 楼层临边: 1 });
  await openProblems(supervision, '待验证');
  // The photo counts are one higher than in the contractor's round, as each answer there added
  // one.
  await answerAll(supervision, '确认整改完成', { '值:10': 1, 受力钢筋: 2, 楼层临边: 2 });
  expect(phones.flatMap(({ complaints }) => complaints)).toEqual([]);
  for (const phone of [contractor, supervision]) await phone.context().close();

  await openAs(page, 'jianshe');
  await tap(page, '报表', '质量报表');
  await expect(rows(page).first()).toContainText(/1#楼2层.*陈志强\s*80%.*李明远\s*75%/s);
  await openReport(page, '监理抽检记录表', '最近7天');
  await button(page, '筛选').tap();
  await page.getByRole('radio', { name: '全部' }).tap();
  await button(page, '确定').tap();
  await expect(rows(page).first()).toContainText(/1#楼2层.*李明远\s*不合格\s*75%/s);
  await openReport(page, '总表', '全部展开');
  // The project's figure joins both parties: 4 of 5 and 3 of 4 make 7 of 9, or 77.78%. A party
  // that measured nothing shows dashes, not 0%.
  expect(await cellsFrom(page, 3)).toEqual([`${PROJECT} 9 77.78%`, '建设单位 0 --', '监理 4 75%', '施工方 5 80%']);
  await openReport(page, '质量综合看板', '项目评分');
  await expect(page.locator('progress-data-card', { hasText: PROJECT })).toContainText('77.78');

  // All, open, overdue, to be verified, closed.
  await openReport(page, '问题关闭统计表', '全部展开');
  const [project, ...businesses] = await cellsFrom(page, 3);
  expect(project).toBe(`${PROJECT} 4 1 0 0 3 75%`);
  // The text up to the first closing bracket is cut away, and both sides are sorted because the
  // order of the businesses does not matter. Their counts add up to the project's row: 2 + 1 + 1 =
  // 4, with one still open.
  expect(businesses.map((text) => text.split(') ')[1]).sort()).toEqual(
    ['2 1 0 0 1 50% 质量实测', '1 0 0 0 1 100% 工序验收', '1 0 0 0 1 100% 安全巡检'].sort(),
  );
  await rows(page).filter({ hasText: '工序验收' }).last().getByRole('button').first().tap();
  await button(page, /1#楼2层/).tap();
  await expect(async () => {
    await page.locator(mapParts.marker).tap({ timeout: 1000 });
    await expect(shown(page, '问题详情')).toBeVisible();
  }).toPass();
  // The s flag lets the dot run across line breaks, since an entry's text may be spread over
  // several lines.
  await expect(page.locator('timeline-entry')).toHaveText([/提出问题.*不合格/s, /提交整改/, /关闭问题/]);
  // One photo each from the finding, the rectification and the confirmation.
  await expect(page.locator('timeline-entry photo-thumb')).toHaveCount(3);
  await expect(page.getByText('未上传照片').filter({ visible: true })).toHaveCount(0);
  await page.screenshot({ path: 'test-results/site-day/history.png' });
});

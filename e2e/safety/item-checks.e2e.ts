/*
 * Tests two kinds of checks made of many items, the dust-control check and the special check, on a
 * phone-sized screen. Both are filled in offline, uploaded and read in their report; closeProblem
 * then settles the problem found, and the report is opened again to see its state change. Another
 * test covers a project that declares itself not concerned. Helpers take photos, place a problem
 * on its drawing and open a report from whatever page is showing.
 */
import type { Locator, Page } from '@playwright/test';
import { test } from '../own-site';
import { closeProblem } from '../steps/close-problem';
import { endBehindCamera, pickFirst, shown, takePhoto, tap, tapDrawing } from '../steps/record-problem';
import { downloadFirst, shot } from '../steps/screen';
import { expect, keepAppFiles, openAs } from '../test';

test.use({ viewport: { width: 360, height: 640 } });

/**
 * Doesn't wait for the page to close. Where the next step depends on that, the caller has to check
 * it.
 */
const back = (page: Page, selector: string) => page.locator(selector).getByLabel('返回').click();

/** The browser complains of every request that found no network, of some only when it is back. */
function forgiveOffline(complaints: string[]): void {
  // splice(0) empties the array while reading it, so forgiven complaints don't turn up again
  // later. Any text without ERR_INTERNET_DISCONNECTED fails the test here.
  expect(complaints.splice(0).filter((text) => !text.includes('ERR_INTERNET_DISCONNECTED'))).toEqual([]);
}

/**
 * The reload drops the page that is open, so callers needn't find their way back, and makes the
 * report load afresh after a change made in another browser.
 */
async function openReport(page: Page, name: string): Promise<void> {
  await page.reload();
  await tap(page, '报表', name);
}

/**
 * Works only for a block without photos, since it waits for exactly one thumbnail in it. Passing
 * the block keeps photos of other items out of the count.
 */
async function addPhoto(page: Page, block: Locator): Promise<void> {
  await block.getByText('拍照', { exact: true }).click();
  await takePhoto(page);
  await expect(block.locator('photo-thumb')).toHaveCount(1);
}

/**
 * The path names the places from the outside in, such as "1#楼", "2层"; 确定 then opens the drawing of
 * the last one. One tap must give one marker, and only the drawing's own 确定 hands the place back
 * to the form.
 */
async function placeProblem(page: Page, ...path: string[]): Promise<void> {
  await tap(page, '问题原位', ...path, '确定');
  await tapDrawing(page);
  await expect(page.locator('.qv-marker')).toHaveCount(1);
  await page.locator('drawing-marker').getByText('确定').click();
  await expect(shown(page, '已标记')).toBeVisible();
}

test('a dust-control check is recorded offline, uploaded, and read down to its problem', async ({
  page,
  context,
  complaints,
  browser,
  baseURL,
}) => {
  await keepAppFiles(page);
  await openAs(page, 'jianli');
  await tap(page, '六个100%', '金桂路商业中心', '下载');
  await expect(page.getByText('已下载', { exact: true })).toBeVisible();
  await context.setOffline(true);
  await tap(page, '主体工程');

  const cards = page.locator('six-percent-check .card');
  // all() in the loop takes the cards present at that moment and doesn't wait, so the count has to
  // be settled first.
  await expect(cards).toHaveCount(6);
  for (const card of await cards.all()) {
    await card.getByText('合格', { exact: true }).click();
    await addPhoto(page, card);
  }
  // The third card was passed in the loop and is changed now, which makes the check incomplete: a
  // failed item also needs a unit, a person, a deadline and a place. Its photo stays, so six are
  // expected on reopening.
  await cards.nth(2).getByText('不合格').click();
  await tap(page, '保存');
  await expect(page.getByText('请录入完整检查信息')).toBeVisible();
  await pickFirst(page, '责任单位');
  await pickFirst(page, '责任人');
  await tap(page, '整改时限', '7天', '确定');
  await placeProblem(page, '1#楼', '2层');
  await tap(page, '保存');
  await expect(cards).toHaveCount(0);

  await tap(page, '主体工程');
  // The s flag lets the dots run across line breaks between the fields of the card.
  await expect(cards.nth(2)).toContainText(/宏筑建筑.*陈志强.*7天.*1#楼2层/s);
  await expect(cards.locator('photo-thumb')).toHaveCount(6);
  await cards.nth(2).scrollIntoViewIfNeeded();
  await shot(page, 'six-check');
  await back(page, 'six-percent-check');
  await context.setOffline(false);
  await tap(page, '上传');
  await expect(page.getByText('上传完成')).toBeVisible();

  await openReport(page, '扬尘治理月检');
  await expect(page.locator('tr', { hasText: '金桂路' }).first()).toContainText(/李明远\s*不合格\s*未闭合/);
  await page.getByLabel('筛选').click();
  // The problem is still open, so asking for closed ones must give an empty report before the
  // filter is cleared.
  await tap(page, '已闭合', '确定');
  await expect(shown(page, '暂无数据')).toBeVisible();
  await tap(page, '清除', '金桂路商业中心主体工程');
  await expect(page.locator('six-record photo-thumb')).toHaveCount(6);
  await tap(page, '问题详情');
  await expect(shown(page, '出入车辆未100%冲洗')).toBeVisible();
  await tap(page, '问题原位');
  await expect(page.locator('.qv-marker')).toHaveCount(1);
  await back(page, 'in-situ-drawing');
  await tap(page, '问题日志');
  await expect(page.locator('timeline-entry')).toContainText('创建问题');

  // The path repeats where the problem was placed, with the project in front, and the text is part
  // of its description. The row read as 未闭合 above must then say 已闭合.
  await closeProblem(browser, baseURL, { path: ['金桂路商业中心', '主体工程', '1#楼', '2层'], text: '未100%冲洗' });
  await openReport(page, '扬尘治理月检');
  await expect(page.locator('tr', { hasText: '金桂路' }).first()).toContainText('已闭合');
  await shot(page, 'six-report');
  forgiveOffline(complaints);
});

test('a special check is answered offline, goes up when all is saved, and is signed', async ({
  page,
  context,
  complaints,
  browser,
  baseURL,
}) => {
  await keepAppFiles(page);
  await openAs(page, 'shigong');
  await tap(page, '专项检查');
  const task = page.locator('special-task-card').first();
  await task.getByText('下载', { exact: true }).click();
  await expect(task.getByText('刷新')).toBeVisible();
  await context.setOffline(true);
  await task.getByText('冬季施工安全专项检查').click();
  await tap(page, '检查人员', '孙立平', '确定');
  // One inspector was chosen but two chips are shown, so somebody was already entered.
  await expect(page.locator('tree-chips .chip')).toHaveCount(2);

  await tap(page, '基本情况', '已编制', '保存');
  // Answering 已编制 alone is not enough to save; the message names the item whose remark is missing.
  await expect(page.getByText('[是否编制专项方案]未填写备注！')).toBeVisible();
  const items = page.locator('special-check-item');
  // entries() pairs each text with its place: 已审批 goes to item 0, 陈志强 to item 1 and 0 to item 2.
  for (const [index, text] of ['已审批', '陈志强', '0'].entries()) await items.nth(index).locator('input').fill(text);
  await tap(page, '请输入开始时间', '确定');
  await items.nth(4).getByRole('button').click();
  await tap(page, '主体');
  await items.nth(5).getByRole('button').click();
  await tap(page, '塔式起重机', '汽车吊', '确定');
  await expect(items.nth(5)).toContainText('塔式起重机,汽车吊');
  await shot(page, 'special-answers');
  await tap(page, '保存');
  await expect(items).toHaveCount(0);

  await tap(page, '现场防护');
  await items.nth(0).getByText('无问题').click();
  await addPhoto(page, items.nth(0));
  await items.nth(1).getByText('有问题').click();
  // The photo of a faulty item is taken on the problem's own page, not within the item, hence the
  // different block.
  await addPhoto(page, page.locator('special-check-problem ion-content'));
  await pickFirst(page, '责任单位');
  await placeProblem(page, '一期', '1#楼', '2层');
  await expect(shown(page, '一期1#楼2层')).toBeVisible();
  await page.getByPlaceholder('请输入描述信息').fill('1-3轴电梯井口无防护');
  await shot(page, 'special-problem');
  // The problem has not been saved yet. After endBehindCamera the test finds its way from 专项检查
  // back to it, and the text and the photo must still be there. The network is on only for this
  // stretch.
  await context.setOffline(false);
  await endBehindCamera(page);
  await tap(page, '专项检查');
  await task.getByText('冬季施工安全专项检查').click();
  await tap(page, '现场防护');
  await items.nth(1).locator('.row.arrow').click();
  await expect(page.getByPlaceholder('请输入描述信息')).toHaveValue('1-3轴电梯井口无防护');
  await expect(page.locator('special-check-problem photo-thumb')).toHaveCount(1);
  await context.setOffline(true);
  await tap(page, '保存');
  await expect(page.locator('special-check-problem')).toHaveCount(0);
  // One of the three items here is unanswered, so the section is put aside with 暂存 and tagged 检查中.
  // Answering the third with 无此项 lets it be saved properly, and only then does the task offer 完成.
  await tap(page, '暂存');
  await expect(page.locator('special-task .tag')).toHaveText(['已检查', '检查中']);
  await shot(page, 'special-task');
  await tap(page, '现场防护');
  await items.nth(2).getByText('无此项').click();
  await shot(page, 'special-conclusions');
  await tap(page, '保存');
  await expect(items).toHaveCount(0);
  await back(page, 'special-task');
  await expect(task.getByText('完成')).toBeVisible();
  await shot(page, 'special-ready');

  await context.setOffline(false);
  const sent: string[] = [];
  page.on('request', (request) => request.method() === 'POST' && sent.push(new URL(request.url()).pathname));
  await task.getByText('完成').click();
  await expect(page.getByText('上传完成')).toBeVisible();
  await expect(page.getByText('已下载', { exact: true })).toHaveCount(0);
  // Records the order as well as the number of the requests: three without files first, then two
  // to "/files", one for each photo taken above.
  expect(sent.map((path) => path.endsWith('/files'))).toEqual([false, false, false, true, true]);

  await openReport(page, '专项检查记录表');
  await tap(page, '..临江花园');
  const sheet = page.locator('special-check-record-sheet');
  await expect(sheet.locator('table')).toContainText(/已编制.*塔式起重机,汽车吊.*无问题.*有问题\s*未闭合.*无此项/s);
  await expect(sheet.locator('photo-thumb')).toHaveCount(2);
  await tap(page, '未闭合');
  await expect(shown(page, '1-3轴电梯井口无防护')).toBeVisible();
  await back(page, 'problem-record-view');

  await tap(page, '监理单位', '新增');
  await page.locator('drawing-area canvas').hover();
  await page.mouse.down();
  // The pointer starts in the middle of the canvas, where hover() left it. Moving in 8 steps sends
  // a run of move events, so that a line is drawn and not just a single jump.
  await page.mouse.move(80, 300, { steps: 8 });
  await page.mouse.up();
  await tap(page, '确定');
  await expect(page.locator('signature-pad')).toHaveCount(0);
  // The wait is set up before going back, as the answer could otherwise arrive unseen. It is
  // awaited before anything reloads the page, which could cut the transfer short.
  const stored = page.waitForResponse((response) => response.url().endsWith('/files'));
  await back(page, 'signature-list');
  await stored;

  await closeProblem(browser, baseURL, {
    path: ['临江花园', '一期', '1#楼', '2层'],
    text: '1-3轴电梯井口无防护',
    isOwn: true,
  });
  await openReport(page, '专项检查记录表');
  await tap(page, '..临江花园');
  await expect(sheet.locator('table')).toContainText(/有问题\s*已闭合/);
  await shot(page, 'special-closed');
  await sheet.getByAltText('签名').scrollIntoViewIfNeeded();
  await shot(page, 'special-sheet');
  forgiveOffline(complaints);
});

test('a project that is not concerned says so, from the list of projects', async ({ page }) => {
  await openAs(page, 'jianshe');
  await tap(page, '专项检查', '项目');
  const projects = page.locator('special-check-project-list');
  await projects.getByText('滨河小学扩建工程').click();
  // Given the project list instead of the page, so the search for a download stays inside that
  // list.
  await downloadFirst(projects);
  await shot(page, 'special-projects');
  await projects.getByText('冬季施工安全专项检查').click();
  const tasks = page.locator('special-task-list').last();
  await expect(tasks.locator('special-task-card')).toHaveCount(2);
  await tasks.getByText('冬季施工安全专项检查').click();
  await tap(page, '不涉及此次专项检查?');
  await page.getByPlaceholder('请输入不涉及的原因').fill('冬季不施工');
  await tap(page, '确定');
  await expect(page.getByText('已记录为不涉及：冬季不施工')).toBeVisible();
  await back(page, 'special-task');
  // A project that is not concerned can be completed with a reason alone, without an answer to any
  // item.
  await tap(page, '完成');
  await expect(page.getByText('上传完成')).toBeVisible();

  await openReport(page, '专项检查记录表');
  await expect(page.locator('tr', { hasText: '滨河小学' })).toContainText('不涉及');
});

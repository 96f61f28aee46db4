/*
 * Runs the daily, weekly and monthly inspections and the patrols on a phone-sized screen, from
 * recording to upload to report. A project is downloaded first, since the daily inspection is then
 * recorded with no network. `upload` returns the bodies that were posted, so the tests can compare
 * what was sent with what was entered, and `openReport` starts from a reload to read the result
 * back. Patrols and the weekly and monthly inspections are written once and run for several users
 * through loops.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import { closeProblem } from '../steps/close-problem';
import { endBehindCamera, pickFirst, shown, takePhoto, tap, tapDrawing } from '../steps/record-problem';
import { back, downloadFirst, shot } from '../steps/screen';
import { expect, keepAppFiles, openAs } from '../test';

// Stands at the top level, so it holds for every test in the file.
test.use({ viewport: { width: 360, height: 640 } });

async function download(page: Page): Promise<void> {
  await tap(page, '临江花园');
  await downloadFirst(page);
}

/**
 * Part of the question is enough to find the alert. Waiting until it is gone keeps it from
 * covering the next tap.
 */
async function answer(page: Page, question: string, button: string): Promise<void> {
  const alert = page.locator('ion-alert', { hasText: question });
  await alert.getByText(button, { exact: true }).click();
  await expect(alert).toHaveCount(0);
}

/**
 * Returns the button without tapping it, so callers add the click. The name is matched exactly
 * within the card of one item.
 */
const result = (page: Page, item: string, name: string) =>
  page.locator('.card', { hasText: item }).getByRole('button', { name, exact: true });

async function openReport(page: Page, title: string): Promise<void> {
  // Reloading brings the app back to its front page from wherever the test stands, and makes the
  // report read the current state.
  await page.reload();
  await tap(page, '报表', `${title}记录表`);
}

/** Yields the rows that went to the addresses with these endings. */
async function upload(page: Page, ...endings: RegExp[]): Promise<any[][]> {
  // The waits start before the tap so that no request is missed. Address and body are tested as
  // one string, so a pattern may aim at either, such as a query or a field name.
  const sent = endings.map((ending) =>
    page.waitForRequest((one) => one.method() === 'POST' && ending.test(one.url() + one.postData())),
  );
  await page.getByRole('button', { name: '上传', exact: true }).click();
  await expect(page.getByText('上传完成')).toBeVisible();
  // The button disappears once nothing is left to send. Called without patterns, this and the
  // message are the whole check, and the result is empty.
  await expect(page.getByRole('button', { name: '上传', exact: true })).toHaveCount(0);
  // The bodies come back in the order of the patterns, not in the order the requests were sent.
  return (await Promise.all(sent)).map((request) => request.postDataJSON());
}

test("a day's inspection is recorded without a network, and is still seen after its upload", async ({
  page,
  context,
  complaints,
}) => {
  await keepAppFiles(page);
  await openAs(page, 'shigong');
  await tap(page, '三级检查');
  await expect(page.locator('three-level-inspection-center .tiles button')).toHaveText([
    '安全日检',
    '安全周检',
    '施工企业月检',
  ]);
  await tap(page, '安全日检');
  await download(page);
  await context.setOffline(true);
  await tap(page, '一期');

  await page.getByPlaceholder('请输入总体评价').fill('总体受控');
  await tap(page, '检查人员', '孙立平', '确定');
  await tap(page, '施工阶段', '主体施工', '确定');
  await expect(page.locator('construction-stage-select')).toHaveCount(0);
  await tap(page, '检查部位', '2#楼', '3层', '确定', '高处作业');
  await result(page, '洞口防护', '无问题').click();
  await tap(page, '拍照');
  await takePhoto(page);
  // Deliberately provisional: the loop below changes this item to a problem, and later it becomes
  // free of problems again.
  await result(page, '安全带使用', '无此项').click();

  for (const item of ['安全带使用', '临边防护']) {
    await result(page, item, '有问题').click();
    await tap(page, '新增问题');
    await page.locator('problem-entry-form').getByText('拍照').click();
    await takePhoto(page);
    await tap(page, '部位', '1#楼', '2层', '确定');
    await tapDrawing(page);
    await page.locator('drawing-marker').getByText('确定').click();
    await page.locator('custom-problem-list .row').first().click();
    await tap(page, '确定');
    await expect(page.locator('custom-problem-list')).toHaveCount(0);
    await tap(page, '检查分类');
    // The category must already be selected from the item that the problem was opened from, so it
    // is only confirmed.
    await expect(page.locator('problem-item-picker .row.selected')).toBeVisible();
    await tap(page, '确认');
    await pickFirst(page, '责任单位');
    await tap(page, '保存');
    await expect(page.locator('problem-entry-form')).toHaveCount(0);
    // Exactly one row is allowed: the problem of the other item must not show up in this list.
    await expect(page.locator('library-checked-points .row')).toHaveText([new RegExp(`${item}>.*1#楼2层`)]);
    await shot(page, 'problems');
    await back(page, 'library-checked-points');
  }
  await tap(page, '1、临边防护', /临边防护>/);
  await expect(shown(page, '编辑问题')).toBeVisible();
  await tap(page, '问题项', '防护栏杆高度不足', '确定', '保存');
  await expect(page.locator('problem-entry-form')).toHaveCount(0);
  await expect(page.locator('library-checked-points .row')).toHaveText([/防护栏杆高度不足/]);
  await back(page, 'library-checked-points');
  // Taking back a finding deletes its problems, hence the question. The other item keeps its own.
  await result(page, '安全带使用', '无问题').click();
  await answer(page, '是否删除这些问题', '删除');
  await expect(page.locator('three-level-category .selected')).toHaveText(['有问题', '无问题', '无问题']);
  await shot(page, 'category');
  await back(page, 'three-level-category');
  await expect(shown(page, '高处作业')).toHaveClass(/has-problem/);
  // Only one person and 2#楼3层 were picked on this page. The other person was there from the start,
  // and 1#楼2层 comes from the problem recorded there.
  await expect(page.getByLabel(/^移除/)).toHaveText(
    ['陈志强', '孙立平', '2#楼3层', '1#楼2层'].map((name) => new RegExp(name)),
  );
  await shot(page, 'daily');
  await page.getByPlaceholder('请输入其他问题').fill('道路积水');
  await back(page, 'three-level-inspection');

  await context.setOffline(false);
  await back(page, 'biz296-list-component');
  await expect(page.locator('three-level-inspection-center .mark')).toHaveCount(1);
  await tap(page, '安全日检');
  let photos = 0;
  page.on('request', (request) => (photos += Number(request.method() === 'POST' && /\/files\?/.test(request.url()))));
  const [[matter]] = await upload(page, /"libraries"/);
  // Three photos were taken, one for the inspection and one for each problem. The photo of the
  // deleted problem must not be sent, which leaves two.
  expect(photos).toBe(2);
  expect(matter).toMatchObject({ bid: '总体受控', remark: '道路积水', libraryId: '4096' });
  // The lists must agree in length, the objects only in the fields named. The empty `targets`
  // shows that no deleted problem is left in the data.
  expect(matter.libraries).toMatchObject([
    { passStatus: 2 },
    { passStatus: 4, targets: [{ values: [{ result: 4, status: 0 }] }] },
    { passStatus: 2, targets: [] },
  ]);
  await tap(page, '一期');
  await expect(shown(page, '高处作业')).toHaveClass(/has-problem/);
  // Takes the messages out of the array and ignores those that the cut network explains. Any other
  // message fails the test.
  expect(complaints.splice(0).filter((text) => !/ERR_INTERNET_DISCONNECTED|Failed to fetch/.test(text))).toEqual([]);
});

// Each pair gives a test of its own, with the title built into the questions and the report name.
for (const [user, title] of [
  ['shigong', '安全纠察'],
  ['jianshe', '安全巡查'],
])
  test(`${title} goes up once it has ended, with the places of its start, photo and end`, async ({
    page,
    complaints,
  }) => {
    await openAs(page, user);
    await tap(page, title);
    await download(page);
    await tap(page, '一期');
    await expect(shown(page, '开始')).toBeVisible();
    await shot(page, 'start');
    await tap(page, '开始');
    await answer(page, `是否开始施工${title}工作?`, '是');
    // Ending is refused until at least one item has been checked, so the patrol has to go on.
    await tap(page, '结 束');
    await expect(page.getByText('至少录入一项检查项目，才可结束！')).toBeVisible();
    await tap(page, '拍照');
    await takePhoto(page);
    await expect(page.locator('photo-thumb')).toHaveCount(1);
    await tap(page, '拍照');
    await takePhoto(page);
    await page.locator('photo-thumb').nth(1).click();
    await tap(page, '删除');
    await answer(page, '是否删除', '删除');
    await expect(page.locator('photo-thumb')).toHaveCount(1);
    // Takes whichever half of the day is not selected, so the tap is a real change whatever the
    // preset was. The text is used again to check the uploaded value.
    const otherHalf = (await page.locator('.halves .chip:not(.selected)').innerText()).trim();
    await tap(page, otherHalf);
    await expect(shown(page, otherHalf)).toHaveClass(/selected/);
    await tap(page, '消防安全');
    await result(page, '动火作业', '无问题').click();
    await expect(page.locator('three-level-category .selected')).toHaveCount(1);
    await back(page, 'three-level-category');
    await back(page, 'three-level-inspection');
    // Going back leaves the patrol open, and an open patrol must not be uploaded. The refusal is
    // expected, so its complaints are cleared.
    await tap(page, '上传');
    await expect(page.getByText('上传失败：检查尚未结束')).toBeVisible();
    complaints.length = 0;

    await tap(page, '一期');
    await expect(page.locator('photo-thumb')).toHaveCount(1);
    await expect(page.getByLabel(/^移除/)).toHaveText([user === 'shigong' ? /陈志强/ : /周晓梅/]);
    await shot(page, 'running');
    await tap(page, '结 束');
    await answer(page, `是否结束施工${title}工作?`, '是');
    await expect(page.locator('three-level-inspection')).toHaveCount(0);
    // Once a patrol has ended, the same entry offers a new start. It is left without starting, so
    // only the ended one goes up.
    await tap(page, '一期');
    await expect(shown(page, '开始')).toBeVisible();
    await back(page, 'three-level-inspection');

    const [[matter], places] = await upload(page, /"libraries"/, /picketCheckLocationInfo/);
    expect(matter).toMatchObject({ options: otherHalf === '上午' ? '1' : '2', attendUsers: [{ matterId: matter.id }] });
    const place = { pId: matter.batchId, lngAndLat: expect.stringMatching(/^114\.11\d+,22\.63\d+$/) };
    // Three places for a start, one photo and an end: the second photo was deleted and must not
    // leave its place behind. `pId` ties each of them to the uploaded batch.
    expect(places).toMatchObject(['2', '1', '4'].map((locationType) => ({ ...place, locationType })));

    await openReport(page, title);
    await tap(page, '..临江花园一期');
    await expect(page.locator('self-exam-detail-component')).toContainText(/动火作业\s*无问题/);
    await expect(page.locator('photo-thumb')).toHaveCount(1);
  });

// Tile and title are kept apart because the contractor's monthly inspection is named differently
// on its tile and in its report.
for (const [user, tile, title] of [
  ['jianli', '安全周检', '安全周检'],
  ['shigong', '施工企业月检', '施工单位月检'],
  ['jianshe', '建设单位月检', '建设单位月检'],
])
  test(`${title} is read in its report with its photo, and its problem is closed`, async ({
    page,
    browser,
    baseURL,
  }) => {
    await openAs(page, user);
    await tap(page, '三级检查', tile);
    await download(page);
    await tap(page, '一期', '拍照');
    await takePhoto(page);
    await expect(page.locator('photo-thumb')).toHaveCount(1);
    await tap(page, '高处作业');
    await result(page, '临边防护', '有问题').click();
    await tap(page, '新增问题');
    await page.locator('problem-entry-form').getByText('拍照').click();
    await takePhoto(page);
    await tap(page, '部位', '1#楼', '2层', '确定');
    await tapDrawing(page);
    await page.locator('drawing-marker').getByText('确定').click();
    await tap(page, '防护栏杆高度不足', '确定');
    await expect(page.locator('custom-problem-list')).toHaveCount(0);
    await pickFirst(page, '责任单位');
    await shot(page, 'form');
    // The form is complete but unsaved here. After walking in again, a new problem must open with
    // the place and the photo still filled in.
    await endBehindCamera(page);
    await tap(page, '三级检查', tile, '一期', '高处作业');
    await result(page, '临边防护', '有问题').click();
    await tap(page, '新增问题');
    await expect(shown(page, '1#楼2层')).toBeVisible();
    await expect(page.locator('problem-entry-form photo-thumb')).toHaveCount(1);
    await tap(page, '保存');
    await expect(page.locator('problem-entry-form')).toHaveCount(0);
    for (const from of ['library-checked-points', 'three-level-category']) await back(page, from);
    await back(page, 'three-level-inspection');
    await upload(page);

    const row = page.locator('tr', { hasText: '临江花园一期' });
    await openReport(page, title);
    await expect(row).toContainText(/有问题\s*未闭合/);
    // The report is opened again afterwards, since the reload is what brings the closed state onto
    // this page.
    await closeProblem(browser, baseURL, {
      path: ['临江花园', '一期', '1#楼', '2层'],
      text: '防护栏杆高度不足',
      isOwn: user === 'shigong',
    });
    await openReport(page, title);
    await expect(row).toContainText('已闭合');
    await shot(page, 'report');
    await tap(page, '..临江花园一期');
    // One photo belongs to the inspection itself and one to its problem.
    await expect(page.locator('photo-thumb')).toHaveCount(2);
    await shot(page, 'detail');
  });

test('a patrol is kept from the supervision station where the project may do so', async ({ page }) => {
  // Has to be in place before the app is opened, as that is when it may read its settings. The
  // real answer is passed on with a single field replaced.
  await page.route('**/settings.json', async (route) => {
    const json = await (await route.fetch()).json();
    await route.fulfill({ json: { ...json, ownerTypeProject: 'STUVK0100100001' } });
  });
  await openAs(page, 'jianshe');
  await tap(page, '安全巡查');
  await download(page);
  await tap(page, '一期', '开始');
  await answer(page, '是否开始', '是');
  await tap(page, '消防安全');
  await result(page, '动火作业', '无此项').click();
  await expect(page.locator('three-level-category .selected')).toHaveCount(1);
  await back(page, 'three-level-category');
  await tap(page, '结 束');
  await answer(page, '是否结束', '是');
  // This further question comes only with the changed setting; the patrols above close right after
  // the first answer. Saying yes must lead to the upload address awaited below.
  await answer(page, '数据是否不上传给质量安全监督站？', '是');
  await upload(page, /batchs\/put\?ownerType=1/);
});

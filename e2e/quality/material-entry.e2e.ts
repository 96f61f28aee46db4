/*
 * Takes deliveries of material from the first entry to the supervision's review, in a wizard that
 * leads through basics, models, photos and results. The helpers at the top open the package,
 * attach photos, type on the app's keyboard, fill in alerts and upload. Every test starts with
 * `openPackage`, creates its records itself and finds them again in the list by their text or
 * status. The tests cover testing and refusal, work without a network, putting aside and deleting,
 * and uploads that fail halfway.
 */
import type { Locator, Page } from '@playwright/test';
import { pickFirst, shown, takePhoto, tap } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { expect, keepAppFiles, openAs, prepare, test } from '../test';

const wizard = (page: Page) => page.locator('material-info');
/**
 * Narrows a step to one model of the delivery, since the same buttons and fields are repeated for
 * each.
 */
const lineOf = (page: Page, model: string) => wizard(page).getByRole('region', { name: model });
/**
 * Finds a record by any text in its row, be it the material, the brand or a status such as 未上传.
 */
const recordOf = (page: Page, text: string) => page.locator('ion-item-sliding', { hasText: text });

/** The second stage of the first project, in which the sample site begins without deliveries. */
async function openPackage(page: Page, user: string): Promise<void> {
  await openAs(page, user);
  await tap(page, '材料验收', '入口');
  await page.locator('package-screen').getByText('临江花园', { exact: true }).click();
  await page.locator('ion-item', { hasText: '二期' }).getByText('下载').click();
  await expect(page.getByText('已下载', { exact: true })).toBeVisible();
  await page.locator('button.region', { hasText: '二期' }).click();
  await expect(shown(page, '临江花园二期')).toBeVisible();
}

async function photograph(page: Page, place: Locator, label: string): Promise<void> {
  const field = place.locator('.field', { hasText: label });
  await field.getByText('拍照').click();
  await takePhoto(page);
  // Expects exactly one photo, so the field has to be empty before the call.
  await expect(field.locator('photo-thumb')).toHaveCount(1);
}

/**
 * For fields that are served by the app's own keyboard. The keys are tapped one by one and nothing
 * is confirmed.
 */
async function type(page: Page, field: Locator, keys: string): Promise<void> {
  await field.click();
  for (const key of keys) await page.locator('keyboard').getByText(key, { exact: true }).click();
}

/**
 * The texts go to the inputs of the alert in order. Without texts it merely confirms, which is how
 * questions are answered.
 */
async function answer(page: Page, ...texts: string[]): Promise<void> {
  const alert = page.locator('ion-alert');
  for (const [index, text] of texts.entries()) await alert.locator('input').nth(index).fill(text);
  await alert.getByText('确定').click();
}

async function upload(page: Page): Promise<void> {
  // Needs a closed wizard and exactly one record that waits for upload. It is done when no row is
  // marked 未上传 any more, whatever status the record has then.
  await expect(wizard(page)).toHaveCount(0);
  await expect(recordOf(page, '未上传')).toHaveCount(1);
  await tap(page, '上传');
  await page.locator('ion-alert').getByText('上传', { exact: true }).click();
  await expect(recordOf(page, '未上传')).toHaveCount(0);
}

test('steel is scanned, tested, refused in part, and reviewed by supervision', async ({ page, browser, site }) => {
  // Triples the time limit, as this test goes through two users and several uploads.
  test.slow();
  await openPackage(page, 'shigong');
  await tap(page, '新增材料验收', '甲供(供应链)扫码');
  await answer(page, 'invoice:FH1001');
  await tap(page, '下一步');
  // The step is refused until someone is chosen for the supervision, so the same button is tapped
  // again afterwards.
  await expect(shown(page, '请选择监理验收人！')).toBeVisible();
  await pickFirst(page, '监理验收人');
  await shot(page, '01-note');
  await tap(page, '下一步', '下一步');
  await photograph(page, wizard(page), '材料照片');
  await tap(page, '下一步');
  // The two models go different ways: Φ16 is accepted at once, while Φ25 is sent for testing and
  // keeps the record open.
  await lineOf(page, 'Φ16').getByText('合格', { exact: true }).click();
  await lineOf(page, 'Φ25').getByText('送检').click();
  await photograph(page, lineOf(page, 'Φ25'), '取样照片');
  await shot(page, '02-results');
  await tap(page, '确 认');
  await upload(page);

  await tap(page, '新增材料验收', '甲供(供应链)手录');
  // This number belongs to the delivery that was scanned before, so entering it by hand must not
  // create a second record.
  await answer(page, 'SH1001');
  await expect(shown(page, '本地已存在该送货单数据！')).toBeVisible();

  await recordOf(page, '送检中').click();
  const tested = lineOf(page, 'Φ25');
  // The sampling photo has survived the upload and the reopening.
  await expect(tested.locator('photo-thumb')).toHaveCount(1);
  await photograph(page, tested, '送检报告');
  // Confirms too early on purpose: a report alone is not enough without a result.
  await tap(page, '确定');
  await expect(shown(page, '1.请选择验收结果')).toBeVisible();
  await page.getByLabel('关闭').click();
  await tested.getByLabel('报告单编号').fill('JC-0501');
  await tested.getByText('不合格').click();
  await tested.getByText('退场').click();
  await type(page, tested.getByText('退场数量'), '196');
  // Of the keys 1, 9 and 6 the field keeps 16. The 9 is not taken, while the 6 after it still is.
  await expect(tested.locator('.input')).toHaveText('16');
  await shot(page, '03-handling');
  await photograph(page, tested, '处理照片');
  await tested.getByLabel('处理说明').fill('强度不足');
  await tap(page, '确定');
  await upload(page);
  // With its result and handling uploaded, the delivery has nothing left to do for this user and
  // leaves the list.
  await expect(recordOf(page, '热轧带肋钢筋')).toHaveCount(0);

  // A page opened directly from the browser gets its own context, so the supervisor does not share
  // the login or the stored package.
  const other = await browser.newPage({ baseURL: site, viewport: page.viewportSize() });
  const complaints = await prepare(other);
  await openPackage(other, 'jianli');
  await expect(other.getByText('新增材料验收')).toHaveCount(0);
  await recordOf(other, '热轧带肋钢筋').click();
  await expect(lineOf(other, 'Φ25')).toContainText('JC-0501');
  await expect(lineOf(other, 'Φ25').getByLabel('处理说明')).toHaveValue('强度不足');
  // The photos of sampling, report and handling, one each, all added on the contractor's phone.
  await expect(lineOf(other, 'Φ25').locator('photo-thumb')).toHaveCount(3);
  await lineOf(other, 'Φ25').scrollIntoViewIfNeeded();
  await shot(other, '04-supervision');
  await tap(other, '确定');
  await upload(other);
  await expect(recordOf(other, '热轧带肋钢筋')).toHaveCount(0);

  await other.reload();
  await other.getByRole('tab', { name: '报表' }).click();
  await tap(other, '材料验收记录');
  // The report may hold several deliveries for this region. The row is picked by the name 李明远
  // followed by the beginning of a date.
  const reported = other.locator('tbody tr', { hasText: '临江花园二期' }).filter({ hasText: /李明远\s*\d{4}-/ });
  await reported.getByRole('button').click();
  await expect(other.locator('material-acceptance-detail tr', { hasText: 'Φ25' })).toContainText(
    /退场\s*JC-0501\s*强度不足\s*退场/,
  );
  // `prepare` returned this list before the page was used, so it covers the whole visit of the
  // supervisor.
  expect(complaints).toEqual([]);
  await other.close();
});

test('a delivery is entered by hand without a network, put aside, and finished later', async ({ page, context }) => {
  await openPackage(page, 'shigong');
  // Has to happen while the network is still there, since the pages opened later are loaded
  // offline.
  await keepAppFiles(page);
  await context.setOffline(true);
  await tap(page, '新增材料验收', '乙供', '土建材料', '水泥及砌体');
  await shot(page, '05-materials');
  await page.locator('material-select').getByLabel('搜索').click();
  // The initials of 硅酸盐 in pinyin, so the search has to find materials by initials as well as by
  // characters.
  await page.locator('material-search input').fill('gsy');
  await tap(page, /普通硅酸盐水泥/, '计量单位', '袋', '进场品牌', '手动录入');
  // A comma in the name is refused and the alert stays open, so the next answer goes into the same
  // input.
  await answer(page, '东山,西山');
  await expect(shown(page, /名称不能包含/)).toBeVisible();
  await answer(page, '东山');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await tap(page, '确定', '使用部位', '4#楼', '2层');
  await shot(page, '06-places');
  await tap(page, '确定');
  await pickFirst(page, '供货方');
  await pickFirst(page, '监理验收人');
  await shot(page, '07-basics');
  await tap(page, '查看');
  await expect(shown(page, /取样标准：袋装水泥/)).toBeVisible();
  await page.getByLabel('关闭').click();
  await tap(page, '下一步', '型号', 'P.O 42.5', '选 择');
  await type(page, shown(page, '请输入数量'), '40');
  await shot(page, '08-quantity');
  await tap(page, '确定', '下一步');
  await photograph(page, wizard(page), '材料照片');
  await shot(page, '09-photos');
  await tap(page, '暂存');
  await expect(wizard(page)).toHaveCount(0);
  // A record that was put aside is not ready to be sent. The upload says so and leaves it where it
  // is.
  await tap(page, '上传');
  await expect(shown(page, '暂存的材料需先打开并确认，才能上传')).toBeVisible();

  // A photo of a visit that is given up does not count.
  await recordOf(page, '暂存').click();
  await expect(wizard(page)).toContainText('4#楼2层');
  await tap(page, /附件/);
  // This photo is added in a visit that ends with going back and confirming the question without
  // saving.
  await photograph(page, wizard(page), '合格证');
  await wizard(page).getByLabel('返回').click();
  await answer(page);
  await expect(wizard(page)).toHaveCount(0);
  await recordOf(page, '暂存').click();
  await tap(page, /验收结果/, '确 认');
  // The certificate is reported as missing although it was photographed in the visit before, which
  // shows that the photo went with that visit.
  await expect(page.locator('notice-card dd')).toHaveText(['1.合格证及质保书未上传', '2.验收结果未选择']);
  await shot(page, '10-missing');
  await page.getByLabel('关闭').click();
  // The result is chosen first, then the step back leads to the photos for the missing
  // certificate.
  await tap(page, '不合格', '上一步');
  await photograph(page, wizard(page), '合格证');
  await tap(page, '下一步', '确 认');

  await context.setOffline(false);
  await upload(page);
  // A refused delivery stays in the list after the upload, because its handling is still open.
  await expect(recordOf(page, '东山')).toContainText('不合格待处理');
});

test('what was typed in is offered again, and a waiting record is found from another region and deleted', async ({
  page,
}) => {
  await openPackage(page, 'shigong');
  await tap(page, '新增材料验收', '甲供', '手动录入');
  // The unit is left empty, so the alert does not go away and the second answer completes it.
  await answer(page, '止水钢板', '');
  await answer(page, '止水钢板', '米');
  await expect(page.locator('material-select')).toHaveCount(0);
  await pickFirst(page, '监理验收人');
  await tap(page, '进场品牌');
  await page.locator('brand-select').getByText('手动录入', { exact: true }).click();
  await answer(page, '固堤');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await tap(page, '确定', '下一步', '型号', '手动录入');
  // Typed in by hand here. After putting aside and reopening, the same model is picked from the
  // list of choices.
  await answer(page, '300×3');
  await tap(page, '选 择', '暂存');
  await recordOf(page, '止水钢板').click();
  await tap(page, /材料明细/, '型号');
  await page.locator('material-model-select').getByText('300×3', { exact: true }).click();
  await tap(page, '选 择');
  await expect(page.locator('material-model-select')).toHaveCount(0);
  // The second tap falls on what the first has opened, and chooses nothing there.
  await shown(page, '固堤').dblclick();
  await tap(page, '手动录入');
  await answer(page, '安澜');
  await type(page, shown(page, '请输入数量'), '9');
  await tap(page, /附件/);
  await photograph(page, wizard(page), '材料照片');
  await tap(page, '下一步', '合格', '确 认');
  // The record now carries the brand 安澜, so the second entry has replaced 固堤.
  await expect(recordOf(page, '安澜')).toContainText('未上传');

  const packages = page.locator('ion-modal');
  await tap(page, '临江花园二期');
  // The selector takes the list that directly follows the heading 未下载, as the project can also
  // appear among the downloaded ones.
  await packages.locator('.sub-title:text("未下载") + .list').getByText('临江花园').click();
  await packages.locator('ion-item', { hasText: '一期' }).getByText('下载').click();
  // One 刷新 for each downloaded region: waiting for the second means the download has finished.
  await expect(packages.getByText('刷新', { exact: true })).toHaveCount(2);
  await packages.locator('button.region', { hasText: '一期' }).click();
  await expect(recordOf(page, 'PPR给水管')).toContainText('不合格待处理');
  await tap(page, '临江花园一期', '待上传');
  // Reaches the waiting record of the second stage while the first one is open, and shows only
  // records that wait for upload.
  await packages.locator('upload-package').getByText('二期').click();
  await expect(shown(page, '仅显示待上传的记录')).toBeVisible();
  // Opens the row through the method of the sliding item itself, which spares the test an imitated
  // swipe.
  await recordOf(page, '止水钢板').evaluate((row: any) => row.open('end'));
  await tap(page, '删除');
  await page.locator('ion-alert').getByText('删除', { exact: true }).click();
  await expect(shown(page, '暂无待处理的材料验收')).toBeVisible();
  await tap(page, '上传');
  // Confirms that the deletion also took the record out of the upload.
  await expect(shown(page, '未找到要上传的数据')).toBeVisible();
});

test('what is taken back is not sent, and a record waits until its photos have arrived', async ({
  page,
  complaints,
}) => {
  await openPackage(page, 'shigong');
  // Used twice with the same delivery number. The second call works only if giving up the first
  // visit left no record behind.
  const beginNote = async () => {
    await tap(page, '新增材料验收', '甲供(供应链)手录');
    await answer(page, 'SH1002');
    await pickFirst(page, '监理验收人');
    await tap(page, /附件/);
    await photograph(page, wizard(page), '材料照片');
  };
  await beginNote();
  await wizard(page).getByLabel('返回').click();
  // Confirms leaving without saving, after which there must be nothing to upload.
  await answer(page);
  await expect(wizard(page)).toHaveCount(0);
  await tap(page, '上传');
  await expect(shown(page, '未找到要上传的数据')).toBeVisible();

  await beginNote();
  await tap(page, '下一步');
  const lines = wizard(page).locator('result-rows section');
  await expect(lines).toHaveCount(3);
  // Accepts all three lines first; the first one is then switched to testing below.
  for (const line of await lines.all()) await line.getByText('合格', { exact: true }).click();
  const sampled = lines.first();
  await sampled.getByText('送检').click();
  await photograph(page, sampled, '取样照片');
  await sampled.locator('photo-thumb').click();
  // The photo was added in this same visit and is taken back before the record is confirmed.
  await page.locator('photo-viewer').getByText('删除').click();
  await page.locator('ion-alert').getByRole('button', { name: '删除' }).click();
  await expect(sampled.locator('photo-thumb')).toHaveCount(0);
  await tap(page, '确 认');

  // Matches the path of the file upload at its end or before a query, so the other requests to the
  // API go through.
  const files = /\/api\/v2\/files(\?|$)/;
  await page.route(files, async (route) => {
    // The answer is held back until a percentage is visible, since the progress could be gone
    // again before it is seen. Then the request fails.
    await expect(page.locator('material-acceptance-list package-progress')).toContainText(/\d+%/);
    await shot(page, '11-progress');
    await route.fulfill({ status: 500 });
  });
  await expect(wizard(page)).toHaveCount(0);
  await expect(recordOf(page, '未上传')).toHaveCount(1);
  // The steps of `upload` are repeated by hand, because that helper expects the record to lose its
  // mark and here it must keep it.
  await tap(page, '上传');
  await page.locator('ion-alert').getByText('上传', { exact: true }).click();
  await expect(shown(page, /上传失败/)).toBeVisible();
  await page.unroute(files);
  // The failure was provoked, so its complaints are dropped. The list is emptied in place because
  // it is shared with the fixture, and a new array would not reach it.
  complaints.length = 0;
  await page.reload();
  await tap(page, '材料验收', '入口');
  await page.locator('button.region', { hasText: '二期' }).click();
  await recordOf(page, '未上传').evaluate((row: any) => row.open('end'));
  await tap(page, '删除');
  await page.locator('ion-alert').getByRole('button', { name: '删除' }).click();
  // After a failed attempt the app cannot know whether the server already has the record, so it
  // refuses to delete it.
  await expect(shown(page, /记录可能已上传，不能删除/)).toBeVisible();
  complaints.length = 0;

  // The second attempt starts after a reload, so both the record and its photo have to come from
  // storage.
  await upload(page);
  await expect(shown(page, '上传完成')).toBeVisible();
  await expect(recordOf(page, '蒸压加气混凝土砌块')).toContainText('待送检');
  // A tap on a row that is still sliding back only ends that.
  await expect(page.locator('.item-sliding-closing')).toHaveCount(0);
  await recordOf(page, '蒸压加气混凝土砌块').click();
  await tap(page, '附件');
  // Only the material photo of the second visit is left; the one from the visit that was given up
  // must not turn up here.
  await expect(wizard(page).locator('photo-thumb')).toHaveCount(1);
});

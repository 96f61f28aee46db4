/*
 * Drives the entry of acceptance batches as the parties use it: the contractor records and
 * uploads, supervision or the developer checks the same batch, and a batch that lacks something is
 * refused with its reason. The first test saves offline and hands the batch to a second phone by
 * upload, so its steps depend on their order. The others run with a changed setting, on a gallery
 * page, and from a report that starts a check.
 */
import {
  answer,
  back,
  blocks,
  choose,
  fail,
  field,
  openPackage,
  otherPhone,
  panel,
  photograph,
  refused,
  row,
  type,
  upload,
} from '../steps/accept-batch';
import { shown, tap } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { expect, keepAppFiles, test } from '../test';

test.use({ viewport: { width: 360, height: 640 } });

const floor = ['主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '6层', '确认选择'];

test('the contractor accepts a floor, and supervision checks it twice', async ({ page, browser, complaints }) => {
  await keepAppFiles(page);
  await openPackage(page, 'shigong');
  // From here until the upload nothing reaches the server, so choosing, measuring and saving must
  // do with what the phone already holds.
  await page.context().setOffline(true);
  await choose(page, ...floor);
  await expect(field(page, '施工班组')).toContainText('钢筋班组');
  await refused(page, '指标:受力钢筋间距偏差已勾选,但未测量');

  await fail(page, '钢筋连接方式');
  await row(page, '钢筋连接方式').getByPlaceholder('请输入验收说明信息').fill('接头未错开');
  await photograph(page, row(page, '钢筋连接方式').locator('images-camera'));
  // Taking the target out and putting it back must lose nothing: its text and photo are looked for
  // again after the batch is reopened.
  await row(page, '钢筋连接方式').getByRole('checkbox').click();
  await row(page, '钢筋连接方式').getByRole('checkbox').click();
  await shot(page, 'failed');
  await row(page, '间距偏差').getByText('测量').click();
  await row(page, '间距偏差').getByText('P1').click();
  await type(page, '1', '2');
  await shot(page, 'keys');
  await type(page, '下一项', '3', '下一值', '+/-', '2', '确定');
  await refused(page, '保护层厚度偏差要求至少5点');
  await type(page, '1', '下一值', '2', '下一值', '4', '下一值', '确定');
  await expect(row(page, '保护层').locator('.values button')).toHaveText(['3', '-2', '1', '2', '4']);
  // Four of the five points just entered hold, which is 80%; the other target's single 12 gives
  // 100%, so the average is 90%.
  await expect(panel(page).locator('result-bar')).toContainText('最小：80.00% 平均：90.00%');
  await refused(page, '请拍摄附件照片');
  await photograph(page);
  await shot(page, 'result');

  await page.locator('.bar button').first().click();
  await expect(shown(page, '当前录入未完成，请返回或确定后切换！')).toBeVisible();
  await panel(page).getByPlaceholder('批描述').fill('1-5轴');
  await field(page, '批次范围').click();
  await tap(page, '全选', '601', '确定');
  // After 全选 a tap on 601 leaves that room alone; the anchored pattern fails if another room stays
  // in the text.
  await expect(field(page, '批次范围')).toHaveText(/^\s*批次范围\s*601\s*$/);
  await tap(page, '保存');
  // The block shows the lowest rate, 80%, and not the average. The s flag lets the dots run over
  // line breaks.
  await expect(blocks(page)).toHaveText([/第1批.*1-5轴-601.*未上传.*施工方.*不合格.*80%/s]);

  // What is given up goes back to what was saved.
  await blocks(page).click();
  await row(page, '钢筋连接方式').getByText('合格', { exact: true }).click();
  const camera = panel(page).locator('images-camera').last();
  await camera.locator('.img-loaded').click();
  await page.getByRole('button', { name: '删除' }).click();
  await answer(page, '删除');
  await expect(camera.locator('.img-loaded')).toHaveCount(0);
  await photograph(page);
  await photograph(page);
  await back(page);
  // Discarding has to undo the new verdict, the deleted photo and the two new ones. The two photos
  // counted next are the target's own and the first attachment.
  await answer(page, '丢弃');
  await blocks(page).click();
  await expect(row(page, '钢筋连接方式').getByPlaceholder('请输入验收说明信息')).toHaveValue('接头未错开');
  await expect(panel(page).locator('.img-loaded')).toHaveCount(2);
  // One that was only looked at closes without a question, once its rows have settled.
  await page.waitForTimeout(800);
  await tap(page, '取消');
  await expect(blocks(page)).toHaveCount(1);
  await page.context().setOffline(false);
  await upload(page);

  await otherPhone(browser, complaints, async (page) => {
    await openPackage(page, 'jianli');
    await choose(page, ...floor);
    await expect(blocks(page)).toHaveText([/第1批.*-601.*抽验.*施工方.*不合格.*80%/s]);
    // The first round refuses, and the second opens the same block again and passes it, so the
    // order of this list matters. In both, the verdict must survive an upload and a reload, after
    // which the floor has to be chosen anew.
    for (const check of ['初验不合格', '复验合格']) {
      await blocks(page).click();
      await expect(field(page, '批次范围')).toContainText('601');
      await row(page, '保护层').getByText('保护层厚度偏差').click();
      await photograph(page);
      if (check === '初验不合格') {
        await row(page, '间距偏差').getByText('受力钢筋间距偏差').click();
        await fail(page, '受力钢筋的牌号');
        await tap(page, '保存');
      } else await tap(page, '全部合格');
      await expect(blocks(page)).toContainText(check);
      await upload(page);
      await page.reload();
      await tap(page, /工序验收/, '一期');
      await choose(page, ...floor);
      await expect(blocks(page)).toContainText(check);
      await expect(blocks(page)).not.toContainText('未上传');
    }
    await shot(page, 'list');
  });
});

test('a pile is picked from its list, accepted and kept from the supervision station', async ({ page }) => {
  // Only one setting is replaced, the rest is the server's answer. The route must stand before
  // openPackage loads the app.
  await page.route('**/settings.json', async (route) => {
    const json = await (await route.fetch()).json();
    await route.fulfill({ json: { ...json, ownerTypeProject: 'STUVK0100100001' } });
  });
  await openPackage(page, 'shigong');
  const piles = ['地基与基础', '桩基工程', '灌注桩成孔', '一标段', '桩基', '桩基工程', '确认选择'];
  const accepted = page.locator('.piles .chip', { hasText: '已录入' });
  await choose(page, ...piles);
  await tap(page, 'ZH2');
  await expect(field(page, '编号')).toBeVisible();
  await photograph(page);
  await shot(page, 'pile');
  // The second click of the pair must not make a second batch: further down, one row and one block
  // are expected.
  await shown(page, '全部合格').dblclick();
  await answer(page, '是');
  await expect(panel(page)).toHaveCount(0);
  await expect(accepted).toHaveText([/ZH2/]);
  await back(page);
  await page.locator('package-screen .nav-tabs button').last().click();
  await page.locator('upload-package').getByText('一期').last().click();
  await expect(page.locator('offline-list .row')).toHaveCount(1);
  await page.locator('offline-list .row').click();
  await expect(blocks(page)).toHaveText([/第1批.*未上传.*合格/s]);
  await back(page);
  await back(page);
  const sent = page.waitForRequest(/batchs\/put\?ownerType=1/);
  await tap(page, '上传');
  await answer(page, '上传');
  await sent;
  await expect(page.getByText('上传完成')).toBeVisible();

  await page.reload();
  await tap(page, /工序验收/, '一期');
  await choose(page, ...piles);
  await expect(accepted).toHaveText([/ZH2/]);
});

test('parts, size and the photos of a slot are asked for', async ({ page }) => {
  await page.goto('/?gallery=acceptance/entry-new-form-model');
  await refused(page, '请选择部位');
  await field(page, '验收部位').click();
  await tap(page, '确定');
  await expect(shown(page, '必须选择验收部位')).toBeVisible();
  // The match is exact because a plain 2 would fit every name that contains one.
  for (const name of ['1(临街)', '2']) await page.getByRole('checkbox', { name, exact: true }).click();
  await tap(page, '确定');
  await expect(field(page, '验收部位')).toContainText('1(临街),2-501,502');
  await field(page, '检验批容量').click();
  await page.getByLabel('面积(㎡)').fill('12.5');
  await back(page);
  await photograph(page);
  // The photo just taken belongs to the batch, so the slot of this target still lacks its own.
  await refused(page, '指标蓄水试验24小时无渗漏蓄水全景要求至少拍1张照片');
  await photograph(page, row(page, '蓄水试验').locator('images-camera').first());
  await shot(page, 'slots');
  await tap(page, '保存');
  await blocks(page).click();
  await expect(field(page, '检验批容量')).toContainText('面积(㎡):12.5');
  await expect(field(page, '分包单位项目负责人')).toContainText('马建华');
});

test('the developer starts a spot check from a record, and it opens that batch once', async ({ page }) => {
  const button = (name: string) => page.getByRole('button', { name }).filter({ visible: true }).last();
  await openPackage(page, 'jianshe');
  await page.reload();
  await page.getByRole('tab', { name: '报表' }).click();
  for (const name of ['工序验收记录表', '东段墙柱', '抽验']) await button(name).click();
  await expect(panel(page).getByPlaceholder('批描述')).toHaveValue(/东段墙柱/);
  await expect(field(page, '责任单位')).not.toHaveClass(/arrow/);
  await tap(page, '取消');
  await answer(page, '丢弃');
  // The check was discarded, so the batch must not be left marked as waiting for upload.
  await expect(blocks(page).filter({ hasText: '东段墙柱' })).not.toContainText('未上传');
});

/*
 * Checks that an acceptance still being filled in comes back after the app has ended while its
 * camera was open. Four panels, which differ in fields and in the way to reach them, are described
 * by one `Panel` each, and a single loop runs the same story over them: fill, restart, restore,
 * save, change, restart, restore, discard. A separate test does the same for a mark on a drawing
 * that is only half described. The saved state and the unsaved changes are told apart by giving
 * one field a second value.
 */
import type { Page } from '@playwright/test';
import { test } from '../own-site';
import { answer, choose, photograph } from '../steps/accept-batch';
import { endBehindCamera, shown, tap, tapDrawing } from '../steps/record-problem';
import { back, downloadFirst, shot, tapButtons } from '../steps/screen';
import { expect, openAs, withSetting } from '../test';

/** An acceptance that is open when the app ends. */
interface Panel {
  /**
   * Text of the tile that leads to this kind of acceptance. It is tapped at the first visit and
   * again after each restart.
   */
  tile: string;
  /** The way from the package's page. */
  open(page: Page): Promise<void>;
  /** Enters something of each kind. */
  fill(page: Page): Promise<void>;
  /**
   * Has to agree with `fill`, as it runs on the restored form after the restart.
   */
  expectFilled(page: Page): Promise<void>;
  /** Opens the saved one from where the user then is. */
  reopen(page: Page, after: 'saving' | 'restart' | 'discarding'): Promise<void>;
  /**
   * Alters one field that `fill` has set, so that the saved and the unsaved state differ visibly.
   */
  change(page: Page): Promise<void>;
  /**
   * With `isChanged` false it expects the value from `fill`, not just the absence of the new one.
   */
  expectChanged(page: Page, isChanged: boolean): Promise<void>;
}

const form = (page: Page) => page.locator('.measure-batchs-checks').last();
const cells = (page: Page) => form(page).locator('.values button');
const field = (page: Page, label: string) => form(page).locator('.field', { hasText: label }).first();
/**
 * The order of the names is the order of the taps. Here the division comes first and the place
 * second; in `forms` it is the other way round, with a confirmation after each.
 */
const steel = ['主体结构', '钢筋工程', '钢筋安装', '一标段', '1#楼', '6层', '确认选择'];
const forms = ['一标段', '1#楼', '6层', '确认选择', '主体结构', '模板工程', '模板安装', '确认选择'];

/** The place and library are chosen on the package's page, and the batch in the list below. */
const divided = (names: string[]): Omit<Panel, 'fill' | 'expectFilled'> => ({
  tile: '工序验收',
  open: (page) => choose(page, ...names),
  // Saving and discarding leave the user on the page with the list. A restart does not, so region,
  // place and library are chosen again before the block can be clicked.
  async reopen(page, after) {
    if (after === 'restart') {
      await tap(page, '一期');
      await choose(page, ...names);
    }
    await page.locator('batch-block').click();
  },
  change: (page) => form(page).getByPlaceholder('批描述').fill('7-9轴'),
  expectChanged: (page, isChanged) =>
    expect(form(page).getByPlaceholder('批描述')).toHaveValue(isChanged ? '7-9轴' : '1-5轴'),
});

/**
 * Each key is used three times: as the value of the setting that selects the panel, in the name of
 * the test and as the name of the screenshot.
 */
const panels: Record<string, Panel> = {
  equipment: {
    tile: '安全验收',
    open: (page) => tap(page, '塔式起重机安装验收'),
    async fill(page) {
      await tap(page, '验收部位');
      for (const text of ['2#楼', '确定'])
        await page.locator('simple-select-tree').getByText(text, { exact: true }).click();
      await tapButtons(page, /^备案编号/, '临A-T02452', '确定');
      await form(page).getByLabel('安装高度').fill('36');
      await cells(page).first().click();
      await tapButtons(page, '2', '确定');
      await tapButtons(page, /^班组/, '鼎安机电', '确定');
    },
    async expectFilled(page) {
      await expect(field(page, '验收部位')).toContainText('2#楼');
      await expect(field(page, '备案编号')).toContainText('临A-T02452');
      await expect(field(page, '班组')).toContainText('鼎安机电');
      await expect(form(page).getByLabel('安装高度')).toHaveValue('36');
      await expect(cells(page).first()).toHaveText('2');
    },
    change: (page) => form(page).getByLabel('安装高度').fill('63'),
    expectChanged: (page, isChanged) => expect(form(page).getByLabel('安装高度')).toHaveValue(isChanged ? '63' : '36'),
    // The way back depends on where the user stands. After saving, one page back leads to 待上传; a
    // restart ends where that can be tapped directly; after discarding the offline list is already
    // open.
    async reopen(page, after) {
      // Waits until the form has closed, so that the taps do not go to a page that is about to
      // disappear.
      await expect(form(page)).toHaveCount(0);
      if (after === 'saving') await back(page, 'dangerous-new-device-libraries');
      if (after !== 'discarding') await tap(page, '待上传', '查看');
      await page.locator('offline-list').getByText('塔式起重机安装验收').click();
    },
  },
  unit: {
    ...divided(steel),
    async fill(page) {
      await form(page).getByPlaceholder('批描述').fill('1-5轴');
      await tap(page, /^施工班组/, '木工班组');
      await page.getByRole('checkbox', { name: '保护层厚度偏差' }).click();
      await cells(page).first().click();
      await tapButtons(page, '3', '收起键盘');
    },
    async expectFilled(page) {
      await expect(form(page).getByPlaceholder('批描述')).toHaveValue('1-5轴');
      await expect(field(page, '施工班组')).toContainText('木工班组');
      await expect(page.getByRole('checkbox', { name: '保护层厚度偏差' })).not.toBeChecked();
      await expect(cells(page).first()).toHaveText('3');
    },
  },
  supply: {
    ...divided(steel),
    async fill(page) {
      await form(page).getByPlaceholder('批描述').fill('1-5轴');
      await tapButtons(page, /^责任人/, '陈志强', '确定');
      for (const name of ['受力钢筋间距偏差', '保护层厚度偏差']) await page.getByRole('checkbox', { name }).click();
    },
    async expectFilled(page) {
      await expect(form(page).getByPlaceholder('批描述')).toHaveValue('1-5轴');
      await expect(field(page, '责任人')).toContainText('陈志强');
      await expect(page.getByRole('checkbox', { name: '保护层厚度偏差' })).not.toBeChecked();
    },
  },
  epc: {
    ...divided(forms),
    async fill(page) {
      await form(page).getByPlaceholder('批描述').fill('1-5轴');
      // Enters 6 and 2 for the two dimensions. `expectFilled` looks for their product, 6 × 2 = 12,
      // so the result has to return along with the inputs.
      await tapButtons(page, '长(m)', '6', '下一项', '2', '确定');
      await cells(page).first().click();
      await tapButtons(page, '2', '确定');
    },
    async expectFilled(page) {
      await expect(form(page).getByPlaceholder('批描述')).toHaveValue('1-5轴');
      await expect(form(page)).toContainText('12');
      await expect(cells(page).first()).toHaveText('2');
    },
  },
};

test.use({ viewport: { width: 360, height: 640 } });

/**
 * Stops at the step where a photo could be taken and returns the sheet. The caller then either
 * picks the sample photo or lets the app end there.
 */
async function openCamera(page: Page) {
  await form(page).locator('images-camera').last().getByText('拍照').click();
  const sheet = page.locator('ion-action-sheet');
  // The sheet may open with 拍照 or directly with 打开相机. Waiting for either one is necessary because
  // `count()` below looks once and does not wait.
  await expect(sheet.getByRole('button', { name: /^(拍照|打开相机)$/ })).toBeVisible();
  if (!(await sheet.getByText('打开相机').count())) await sheet.getByText('拍照', { exact: true }).click();
  await expect(sheet.getByText('打开相机')).toBeVisible();
  return sheet;
}

/** The phone ends the app behind the camera of the panel. */
async function restart(page: Page, { tile }: Panel): Promise<void> {
  await openCamera(page);
  // The reload drops everything held in memory while the sheet is still open, so whatever returns
  // later was stored before.
  await page.reload();
  await tap(page, tile);
  await expect(shown(page, '刷新')).toBeVisible();
}

for (const [name, panel] of Object.entries(panels))
  test(`a batch in the ${name} panel outlives an app that ends behind its camera`, async ({ page }) => {
    // The panel is chosen by this setting before the app is opened.
    await withSetting(page, 'biz16384:panel', name);
    await openAs(page, 'shigong');
    await tap(page, panel.tile, '临江花园');
    await downloadFirst(page);
    await tap(page, '一期');
    await panel.open(page);
    await panel.fill(page);
    await (await openCamera(page)).getByText('示例照片').click();
    await expect(form(page).locator('.img-loaded')).toHaveCount(1);
    await restart(page, panel);

    // The restored batch has not been saved yet, so there is nothing to upload.
    await expect(shown(page, '上传')).toHaveCount(0);
    await tap(page, '一期');
    // Takes the same way as for a new batch. The message below shows that the draft was found
    // there and no empty form opened.
    await panel.open(page);
    await expect(page.getByText('已恢复未保存的内容')).toBeVisible();
    await panel.expectFilled(page);
    await expect(form(page).locator('.img-loaded')).toHaveCount(1);
    await shot(page, name);
    await tap(page, '保存');
    await panel.reopen(page, 'saving');

    // From here on a saved batch exists, and the change is made on top of it without saving.
    await panel.change(page);
    await restart(page, panel);
    await panel.reopen(page, 'restart');
    await expect(page.getByText('已恢复未保存的内容')).toBeVisible();
    await panel.expectChanged(page, true);
    // Cancelling gives up the restored change only. For the batch description, 1-5轴 was saved and
    // 7-9轴 restored, and after discarding 1-5轴 has to be back.
    await tap(page, '取消');
    await answer(page, '丢弃');
    await panel.reopen(page, 'discarding');
    await panel.expectChanged(page, false);
    // The photo belongs to the saved batch and must not vanish with the discarded change.
    await expect(form(page).locator('.img-loaded')).toHaveCount(1);
  });

test('the mark that is being described on a drawing outlives the app', async ({ page }) => {
  const { tile, open } = panels['supply'];
  // Runs before and after the restart with the same position. The second call has to find the text
  // and photo that were entered after the first.
  const describe = async () => {
    await tapButtons(page, '添加标记');
    await tapDrawing(page, 40, 40);
  };
  const window = page.locator('point-description');
  await withSetting(page, 'biz16384:panel', 'supply');
  await openAs(page, 'shigong');
  await tap(page, tile, '临江花园');
  await downloadFirst(page);
  await tap(page, '一期');
  await open(page);
  await tapButtons(page, '不合格');
  await describe();
  await page.getByPlaceholder('请输入问题描述').fill('接头错开不足');
  await photograph(page, window.locator('images-camera'));
  await endBehindCamera(page);

  await tap(page, tile);
  await expect(shown(page, '刷新')).toBeVisible();
  await expect(shown(page, '上传')).toHaveCount(0);
  await tap(page, '一期');
  await open(page);
  // The verdict 不合格 was restored with the batch, so the way to the drawing is now 标记位置 and the
  // verdict is not tapped again.
  await tapButtons(page, '标记位置');
  await describe();
  await expect(page.getByPlaceholder('请输入问题描述')).toHaveValue('接头错开不足');
  await expect(window.locator('.img-loaded')).toHaveCount(1);
  await shot(page, 'mark');
  await tapButtons(page, '确定');
  // Two taps on the drawing end in a single pin: the draft was taken up again, not added beside a
  // new one.
  await expect(page.locator('measure-point-drawing drawing-pin')).toHaveCount(1);
});

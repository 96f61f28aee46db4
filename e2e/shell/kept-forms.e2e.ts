import type { Page } from '@playwright/test';
import { shown, stashedProblems, takePhoto, tap } from '../steps/record-problem';
import { downloadFirst, shot } from '../steps/screen';
import { expect, openAs, test } from '../test';

/** A form that records offline. Its business is a line of `forms`. */
interface Form {
  user: string;
  tile: string;
  project: string;
  /** The package that is opened first. */
  region: string;
  /** The way from the package's page. */
  open(page: Page): Promise<void>;
  /** Enters something of each kind, and the first photo. */
  fill(page: Page): Promise<void>;
  /** The button that takes a further photo. */
  camera: string;
  /** Expects what `fill` has entered. */
  expectFilled(page: Page): Promise<void>;
  save(page: Page): Promise<void>;
  /** The rows that stand for the saved record. */
  records(page: Page): ReturnType<Page['locator']>;
}

const forms: Record<string, Form> = {
  'a problem of the daily inspection': {
    user: 'jianli',
    tile: '日常巡检',
    project: '临江花园',
    region: '一期',
    open: (page) => tap(page, '新增问题'),
    async fill(page) {
      await takePhoto(page);
      await tap(page, '1#楼', '2层', '确定');
      await page.locator('drawing-marker').getByText('取消').click();
      await page.getByPlaceholder('请输入描述信息').fill('电梯井旁');
      await tap(page, '加急');
    },
    camera: '拍照',
    async expectFilled(page) {
      await expect(page.getByPlaceholder('请输入描述信息')).toHaveValue('电梯井旁');
      await expect(shown(page, /2层/)).toBeVisible();
      await expect(page.locator('.selected', { hasText: '加急' })).toBeVisible();
    },
    save: (page) => tap(page, '暂存'),
    records: stashedProblems,
  },
};

test.describe.configure({ timeout: 120_000 });
test.use({ viewport: { width: 360, height: 640 } });

for (const [name, form] of Object.entries(forms))
  test(`${name} outlives an app that ends behind its camera`, async ({ page }) => {
    await openAs(page, form.user);
    await tap(page, form.tile, form.project);
    await downloadFirst(page);
    await tap(page, form.region);
    await form.open(page);
    await form.fill(page);
    await tap(page, form.camera);
    const sheet = page.locator('ion-action-sheet');
    await sheet.getByText('拍照', { exact: true }).click();
    await expect(sheet.getByText('打开相机')).toBeVisible();
    await page.reload();

    await tap(page, form.tile);
    await expect(shown(page, '刷新')).toBeVisible();
    await expect(shown(page, '上传')).toHaveCount(0);
    await tap(page, form.region);
    await form.open(page);
    await expect(page.getByText('已恢复未保存的内容')).toBeVisible();
    await form.expectFilled(page);
    await expect(page.locator('photo-thumb')).toHaveCount(1);
    await expect(sheet).toHaveCount(0);
    await shot(page, name.replaceAll(' ', '-'));
    await form.save(page);
    await expect(form.records(page)).toHaveCount(1);

    await form.open(page);
    await expect(sheet).toBeVisible();
    await expect(page.locator('photo-thumb')).toHaveCount(0);
  });

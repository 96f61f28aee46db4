import type { Page } from '@playwright/test';
import { pickFirst, shown, stashedProblems, takePhoto, tap } from '../steps/record-problem';
import { back, shot } from '../steps/screen';
import { expect, openAs, test } from '../test';

/** A form that records offline. Its business is a line of `forms`. */
interface Form {
  user: string;
  /** Further taps after ">" lead to the packages. */
  tile: string;
  project?: string;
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
  /** Opened again, it shows the same record, or no photos yet. */
  isOnly?: boolean;
  /** Where its photos are, if the page has others. */
  photos?: string;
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
  'a delivery': {
    user: 'shigong',
    tile: '材料验收>入口',
    project: '临江花园',
    region: '一期',
    open: (page) => tap(page, '新增材料验收', '乙供'),
    async fill(page) {
      await tap(page, '土建材料', '水泥及砌体', /普通硅酸盐水泥/, '计量单位', '袋', '进场品牌');
      await page.locator('brand-select .list .row').first().click();
      await tap(page, '确定');
      await pickFirst(page, '监理验收人');
      await page.getByLabel('备注').fill('雨后进场');
      await tap(page, '下一步', '型号');
      await page.locator('material-model-select .chip').nth(1).click();
      await tap(page, '选 择', '下一步');
      await page.locator('.field', { hasText: '材料照片' }).getByText('拍照').click();
      await takePhoto(page);
    },
    camera: '拍照',
    async expectFilled(page) {
      await expect(page.locator('material-select')).toHaveCount(0);
      await expect(page.getByLabel('备注')).toHaveValue('雨后进场');
      await expect(page.locator('material-base-info')).toContainText(/普通硅酸盐水泥.*袋/s);
      await tap(page, '下一步', '下一步');
    },
    save: (page) => tap(page, '暂存'),
    records: (page) => page.locator('ion-item-sliding', { hasText: '暂存' }),
    isOnly: true,
  },
  "a crane's dismantling": {
    user: 'shigong',
    tile: '起重机械拆除确认',
    project: '临江花园',
    region: '一期',
    open: (page) => tap(page, /名称: 1#塔吊/),
    async fill(page) {
      await tap(page, '是', '拍照');
      await takePhoto(page);
    },
    camera: '拍照',
    expectFilled: (page) => expect(page.locator('.chip.selected')).toHaveText('是'),
    photos: '.required photo-thumb',
    async save(page) {
      await tap(page, '保存');
      await expect(page.locator('hoisting-detail')).toHaveCount(0);
      await back(page, 'hoisting-list');
    },
    records: (page) => page.getByRole('button', { name: '上传', exact: true }),
    isOnly: true,
  },
};

test.describe.configure({ timeout: 120_000 });
test.use({ viewport: { width: 360, height: 640 } });

for (const [name, form] of Object.entries(forms))
  test(`${name} outlives an app that ends behind its camera`, async ({ page }) => {
    const photos = page.locator(form.photos ?? 'photo-thumb');
    await openAs(page, form.user);
    await tap(page, ...form.tile.split('>'));
    if (form.project) await tap(page, form.project);
    await page.getByText('下载', { exact: true }).filter({ visible: true }).first().click();
    await expect(shown(page, '刷新')).toBeVisible({ timeout: 30_000 });
    await tap(page, form.region);
    await form.open(page);
    await form.fill(page);
    await expect(photos).toHaveCount(1);
    await tap(page, form.camera);
    const sheet = page.locator('ion-action-sheet');
    await expect(sheet).toBeVisible();
    // Some fields take photos from the camera alone.
    for (const source of await sheet.getByText('拍照', { exact: true }).all()) await source.click();
    await expect(sheet.getByText('打开相机')).toBeVisible();
    await page.reload();

    await tap(page, ...form.tile.split('>'));
    await expect(shown(page, '刷新')).toBeVisible();
    await expect(shown(page, '上传')).toHaveCount(0);
    await tap(page, form.region);
    await form.open(page);
    await expect(page.getByText('已恢复未保存的内容')).toBeVisible();
    await form.expectFilled(page);
    await expect(photos).toHaveCount(1);
    await expect(sheet).toHaveCount(0);
    await shot(page, name.replaceAll(' ', '-'));
    await form.save(page);
    await expect(form.records(page)).toHaveCount(1);
    if (form.isOnly) return;

    await form.open(page);
    await expect(shown(page, form.camera)).toBeVisible();
    await expect(photos).toHaveCount(0);
  });

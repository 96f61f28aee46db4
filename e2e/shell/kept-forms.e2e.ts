/*
 * Cuts off forms in the middle of a photo and checks that their content comes back. The table
 * `forms` says for each kind of record how to reach, fill, check and save it, and one loop turns
 * the entries into tests with the same course: download, fill, reload behind the camera, reopen,
 * compare, save. The tests after the loop cover what does not fit that course, such as points on
 * drawings, copied problems, and drafts without a photo. Reloading the page stands for the end of
 * the app, so what is found afterwards must have been stored on the phone.
 */
import type { Locator, Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { choose, type } from '../steps/accept-batch';
import {
  endBehindCamera,
  pickFirst,
  recordProblem,
  shown,
  stashedProblems,
  takePhoto,
  tap,
} from '../steps/record-problem';
import { back, downloadFirst, shot, tapButtons } from '../steps/screen';
import { expect, openAs, test } from '../test';

/** A form that records offline. Its business is a line of `forms`. */
interface Form {
  user: string;
  /** If it is not the user's first. */
  site?: string;
  /** Further taps after ">" lead to the packages. */
  tile: string;
  /**
   * Left out where the packages are listed without a choice of project. It is tapped only before
   * the reload; afterwards the tile has to lead to the same project by itself.
   */
  project?: string;
  /** The package that is opened first. */
  region: string | RegExp;
  /** The way from the package's page. */
  open(page: Page): Promise<void>;
  /** Enters something of each kind, and the first photo. */
  fill(page: Page): Promise<void>;
  /** The button that takes a further photo. */
  camera: string;
  /** Expects what `fill` has entered. */
  expectFilled(page: Page): Promise<void>;
  /**
   * Starts where `expectFilled` ends, adds what the form still needs, and has to end on the page
   * where `records` can be counted. Without `isOnly`, `open` must work from there too.
   */
  save(page: Page): Promise<void>;
  /** The rows that stand for the saved record. */
  records(page: Page): ReturnType<Page['locator']>;
  /** Opened again, it shows the same record, or no photos yet. */
  isOnly?: boolean;
  /** Where its photos are, if the page has others. */
  photos?: string;
  /** Expects that the package is on the phone and nothing of it waits; by default that 刷新 is offered, and not 上传. */
  expectIdle?(page: Page): Promise<void>;
}

/**
 * Expects a block that has no photo yet, because the count afterwards is one in total and not one
 * more than before.
 */
async function photograph(page: Page, block: Locator): Promise<void> {
  await block.getByText('拍照', { exact: true }).click();
  await takePhoto(page);
  await expect(block.locator('photo-thumb')).toHaveCount(1);
}

/**
 * Stands in for `expectNoUpload` on the safety evaluation, where 编辑 shows that the package is
 * there and a label marks records that wait.
 */
async function expectNoEvaluation(page: Page): Promise<void> {
  await expect(shown(page, '编辑')).toBeVisible();
  await expect(page.getByLabel('有待上传的记录')).toHaveCount(0);
}

/**
 * 刷新 is awaited first, because a count of zero would also hold on a page that has not yet been
 * drawn.
 */
async function expectNoUpload(page: Page): Promise<void> {
  await expect(shown(page, '刷新')).toBeVisible();
  await expect(shown(page, '上传')).toHaveCount(0);
}

/**
 * Shared by the two hazard forms, which differ in how they are opened and filled.
 */
const hazards = {
  user: 'jianshe',
  site: '青溪区建设工程',
  tile: '隐患巡查',
  project: '青溪湾家园',
  region: '一期',
  camera: '拍照',
  isOnly: true,
};

const forms: Record<string, Form> = {
  'the form of a pile': {
    user: 'shigong',
    tile: '工序验收',
    project: '临江花园',
    region: '一期',
    // Runs before and after the reload, so it has to cope with a pile whose type is already known
    // as well as with one that is new.
    async open(page) {
      await choose(page, '地基与基础', '桩基工程', '桩基施工记录', '一标段', '桩基', '桩基工程', '确认选择');
      await tap(page, 'ZH4');
      // The type is asked for once.
      const sheet = page.locator('ion-action-sheet');
      // `count` on the next line does not wait. Without this line it could see no sheet simply
      // because the sheet had not yet come up, and the type would never be chosen.
      await expect(sheet.or(page.locator('measure-batchs-forms'))).toBeVisible();
      if (await sheet.count()) await tapButtons(page, '灌注桩');
    },
    async fill(page) {
      await tapButtons(page, '桩长(m)');
      await type(page, '9');
      await tapButtons(page, /成孔验收/);
      await photograph(page, page.locator('process-step-row').first());
    },
    camera: '拍照',
    // The photo is not checked here or in the other entries: the loop counts it after this method
    // returns.
    async expectFilled(page) {
      await expect(page.locator('measure-batchs-forms')).toContainText('灌注桩');
      await expect(page.getByLabel('桩长(m)')).toHaveText('9');
    },
    save: (page) => tap(page, '确定'),
    records: (page) => page.getByRole('button', { name: /^ZH4 已录入/ }),
    isOnly: true,
  },
  'a problem of the daily inspection': {
    user: 'jianli',
    tile: '日常巡检',
    project: '临江花园',
    region: '一期',
    open: (page) => tap(page, '新增问题'),
    // No tap on 拍照 comes before the photo, because a new problem asks for the source of its photo
    // as soon as it opens.
    async fill(page) {
      await takePhoto(page);
      await tap(page, '1#楼', '2层', '确定');
      // Turning down the marker on the drawing keeps the chosen floor; `expectFilled` looks for
      // 2层.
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
  'a dust-control check': {
    user: 'jianli',
    tile: '六个100%',
    project: '金桂路商业中心',
    region: '主体工程',
    // There is nothing to tap: the package opens on the six cards themselves, so it is enough to
    // wait for them.
    open: (page) => expect(page.locator('six-percent-check .card')).toHaveCount(6),
    // Only the first of the six cards is filled in, as a failed one with a deadline. `save` deals
    // with the rest.
    async fill(page) {
      const card = page.locator('six-percent-check .card').first();
      await card.getByText('不合格').click();
      await photograph(page, card);
      await pickFirst(page, '责任单位');
      await tap(page, '整改时限', '7天', '确定');
    },
    camera: '拍照',
    async expectFilled(page) {
      await expect(page.locator('six-percent-check .card').first()).toContainText(/宏筑建筑.*7天/s);
    },
    // Goes over all six cards and sets them to 合格, the first included, although `fill` had failed
    // it.
    async save(page) {
      for (const card of await page.locator('six-percent-check .card').all()) {
        // Without `exact` the text would also match 不合格, which contains it.
        await card.getByText('合格', { exact: true }).click();
        // The first card still has its photo from `fill`. A second one would make two and break
        // the count in `photograph`, so just the other five get one.
        if (!(await card.locator('photo-thumb').count())) await photograph(page, card);
      }
      await tap(page, '保存');
    },
    // The saved check has no row of its own here; the button that offers the upload stands for it.
    records: (page) => page.getByRole('button', { name: '上传', exact: true }),
    isOnly: true,
  },
  'an item of a special check': {
    user: 'shigong',
    tile: '专项检查',
    region: /冬季施工安全专项检查 临江花园/,
    // The same way in serves the next entry, where the item is answered with a problem instead.
    open: (page) => tap(page, '现场防护'),
    async fill(page) {
      const item = page.locator('special-check-item').first();
      await item.getByText('无问题').click();
      await photograph(page, item);
    },
    camera: '拍照',
    async expectFilled(page) {
      await expect(page.locator('special-check-item .selected')).toHaveText(['无问题']);
    },
    save: (page) => tap(page, '暂存'),
    records: (page) => page.locator('special-task').getByText('检查中'),
    isOnly: true,
  },
  'a problem of a special check': {
    user: 'shigong',
    tile: '专项检查',
    region: /冬季施工安全专项检查 临江花园/,
    open: (page) => tap(page, '现场防护'),
    async fill(page) {
      await page.locator('special-check-item').first().getByText('有问题').click();
      // The answer 有问题 has led to a page of its own, so the photo belongs to the problem and not
      // to the item.
      await photograph(page, page.locator('special-check-problem ion-content'));
      await page.getByPlaceholder('请输入描述信息').fill('电梯井口无防护');
    },
    camera: '拍照',
    // Reopening leads to the item, not to the problem. The tap goes one page further, where the
    // text and the photo are, and leaves the test there for `save`.
    async expectFilled(page) {
      await tap(page, /问题详情/);
      await expect(page.getByPlaceholder('请输入描述信息')).toHaveValue('电梯井口无防护');
    },
    // Adds the responsible party and the place, which `fill` left open, and then saves on two
    // levels: 保存 for the problem, 暂存 for the item that holds it.
    async save(page) {
      await pickFirst(page, '责任单位');
      await tap(page, '问题原位', '一期', '1#楼', '2层', '确定');
      await page.locator('drawing-marker').getByText('取消').click();
      await tap(page, '保存');
      // The problem's page must be gone before the item beneath it can be stashed.
      await expect(page.locator('special-check-problem')).toHaveCount(0);
      await tap(page, '暂存');
    },
    records: (page) => page.locator('special-task').getByText('检查中'),
    isOnly: true,
  },
  'the evaluation of an engineering': {
    user: 'shigong',
    tile: '安全评价',
    region: /临江花园.*一期/,
    open: (page) => tap(page, '沟槽作业'),
    async fill(page) {
      const target = page.locator('.target', { hasText: '支护与方案一致' });
      await target.getByText('合格', { exact: true }).click();
      await photograph(page, target);
    },
    camera: '拍照',
    async expectFilled(page) {
      await expect(page.getByRole('radio', { checked: true })).toHaveText(['合格']);
    },
    save: (page) => tap(page, '保存'),
    records: (page) => page.getByText('已检查'),
    isOnly: true,
    expectIdle: expectNoEvaluation,
  },
  'a problem of an evaluation': {
    user: 'shigong',
    tile: '安全评价',
    region: /临江花园.*一期/,
    // Runs twice like each `open`. After the reload it takes the same way through the target and
    // its camera button, and has to arrive at the unsaved problem and not at a new one.
    async open(page) {
      await tap(page, '沟槽作业');
      await page.locator('.target', { hasText: '支护与方案一致' }).getByText('不满足评价标准').click();
      await page.locator('evaluation-target-problems').getByLabel('拍照').click();
    },
    async fill(page) {
      await takePhoto(page);
      // The taps stay within the selection, since the page beneath may show the same words.
      for (const text of ['1#楼', '2层', '确定'])
        await page.locator('cascade-select').getByText(text, { exact: true }).click();
      await page.locator('drawing-marker').getByText('取消').click();
      await tap(page, '整改时限', '3天', '确定');
    },
    camera: '拍照',
    async expectFilled(page) {
      // The order in the pattern is that of the page: floor, responsible party, deadline. The `s`
      // flag lets the dots run across line breaks.
      await expect(page.locator('safety-evaluation-problem')).toContainText(/2层.*宏筑建筑.*3天/s);
    },
    // Saves the problem, leaves the list of the target's problems, and saves the evaluation.
    // `records` looks for 已检查, which the evaluation shows and not the problem.
    async save(page) {
      await tap(page, '保存');
      await expect(page.locator('safety-evaluation-problem')).toHaveCount(0);
      await back(page, 'evaluation-target-problems');
      await tap(page, '保存');
    },
    records: (page) => page.getByText('已检查'),
    isOnly: true,
    expectIdle: expectNoEvaluation,
  },
  'a talk before a shift': {
    user: 'shigong',
    tile: '班前教育',
    project: '临江花园',
    region: '一期',
    open: (page) => page.getByLabel('新增记录').click(),
    async fill(page) {
      // Each field gets its own label with 甲 added, so 主讲人 holds 主讲人甲. A value that came back in
      // the wrong field would be noticed, and `records` can look for 主讲人：主讲人甲.
      for (const label of ['教育主题', '教育地点', '主讲人', '班组']) await page.getByLabel(label).fill(`${label}甲`);
      for (const label of ['一般劳务人员数', '特种人员人数']) await page.getByLabel(label).fill('12');
      await tap(page, '拍照', '视频(请竖屏拍摄)');
      // The button is disabled until recording is possible; the selector waits for one that is
      // not.
      await page.locator('recorder-page ion-button:not(.button-disabled)', { hasText: '开始' }).click();
      // Waits for at least one full second of film. "0 秒" does not match, nor does "12 秒", because
      // a single digit must stand at the start and be followed by the space.
      await expect(page.locator('recorder-page time')).toHaveText(/^[1-4] 秒/);
      await tap(page, '完成');
      await expect(page.locator('photo-thumb')).toHaveCount(1);
    },
    camera: '拍照',
    async expectFilled(page) {
      await expect(page.getByLabel('教育主题')).toHaveValue('教育主题甲');
      await expect(page.getByLabel('特种人员人数')).toHaveValue('12');
    },
    save: (page) => tap(page, '保存'),
    records: (page) => page.getByText('主讲人：主讲人甲'),
  },
  "the check of a hazard source's chip": {
    ...hazards,
    // The number is typed in, so no chip has to be read. The same number after the reload leads to
    // the same check.
    async open(page) {
      await tap(page, '读取芯片');
      await page.getByPlaceholder('请输入芯片编号').fill('1001');
      await tap(page, '确定');
    },
    async fill(page) {
      await page.locator('danger-toggle').first().click();
      await photograph(page, page.locator('hidden-danger-check'));
      await pickFirst(page, '责任人');
      await tap(page, '整改时限', '3天', '确定');
    },
    async expectFilled(page) {
      await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1);
      await expect(page.locator('hidden-danger-check')).toContainText('3天');
    },
    async save(page) {
      await tap(page, '保存');
      await expect(page.locator('hidden-danger-check')).toHaveCount(0);
      // The saved check is listed under 待上传, and `records` counts its tag there.
      await tap(page, '待上传');
    },
    records: (page) => page.locator('hazard-rows .tag'),
  },
  'a hazard without a chip': {
    ...hazards,
    async open(page) {
      await tap(page, '动态巡查');
      await page.getByLabel('新增隐患').click();
    },
    async fill(page) {
      for (const label of ['危险源类型', '责任单位', '责任人']) await pickFirst(page, label);
      // The place is free text instead of a choice from the list, so that `records` can find the
      // hazard by 东门基坑.
      await tap(page, '位置', '自定义');
      await page.getByPlaceholder('位置信息').fill('东门基坑');
      await tap(page, '确定', '问题描述');
      await page.getByPlaceholder('请输入问题描述').fill('栏杆缺失');
      await page.locator('text-input').getByText('确定').click();
      await photograph(page, page.locator('danger-problem-entry'));
    },
    expectFilled: (page) => expect(page.locator('danger-problem-entry')).toContainText(/东门基坑.*栏杆缺失/s),
    save: (page) => tap(page, '保存'),
    records: (page) => page.getByText('位置：东门基坑'),
  },
  'a delivery': {
    user: 'shigong',
    tile: '材料验收>入口',
    project: '临江花园',
    region: '一期',
    open: (page) => tap(page, '新增材料验收', '乙供'),
    // Walks through three steps of the form: the material with its unit and brand, the model, and
    // the photos. 下一步 is tapped twice, and the photo is taken on the last step.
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
    // The form comes back on its first step, without the material selection in front. The check
    // reads the remarks and the material there.
    async expectFilled(page) {
      await expect(page.locator('material-select')).toHaveCount(0);
      await expect(page.getByLabel('备注')).toHaveValue('雨后进场');
      await expect(page.locator('material-base-info')).toContainText(/普通硅酸盐水泥.*袋/s);
      // The photos and the camera button are on the third step, and both the loop's count and
      // `save` start from here.
      await tap(page, '下一步', '下一步');
    },
    save: (page) => tap(page, '暂存'),
    records: (page) => page.locator('ion-item-sliding', { hasText: '暂存' }),
    isOnly: true,
  },
  'what was done with a refused delivery': {
    user: 'shigong',
    tile: '材料验收>入口',
    project: '临江花园',
    region: '一期',
    open: (page) => page.locator('ion-item-sliding', { hasText: 'PPR给水管' }).click(),
    async fill(page) {
      await tap(page, '退场');
      await page.getByLabel('处理说明').fill('已装车退回');
      await page.locator('.field', { hasText: '处理照片' }).getByText('拍照').click();
      await takePhoto(page);
    },
    camera: '拍照',
    async expectFilled(page) {
      await expect(page.locator('.chip.chosen')).toHaveText('退场');
      await expect(page.getByLabel('处理说明')).toHaveValue('已装车退回');
    },
    // The quantity is left to this step and typed on the app's own keyboard, where 1 and 确定 are
    // keys to tap.
    async save(page) {
      await tap(page, /退场数量/);
      for (const key of ['1', '确定']) await page.locator('keyboard').getByText(key, { exact: true }).click();
      await tap(page, '确定');
    },
    records: (page) => page.locator('ion-item-sliding', { hasText: '未上传' }),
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
    // The upload button that `records` looks for is two pages up: the detail closes itself on
    // saving, the list has to be left by hand.
    async save(page) {
      await tap(page, '保存');
      await expect(page.locator('hoisting-detail')).toHaveCount(0);
      await back(page, 'hoisting-list');
    },
    records: (page) => page.getByRole('button', { name: '上传', exact: true }),
    isOnly: true,
  },
  'the work record of a weekly update': {
    user: 'shigong',
    tile: '危大工程',
    project: '临江花园',
    region: '一期',
    open: (page) => page.locator('dangerous-project-list .row', { hasText: '地下室基坑' }).click(),
    // Fills both levels of the form: the depth belongs to the weekly update, the film to the work
    // record within it.
    async fill(page) {
      await page.getByLabel('当前挖深(m)').fill('9');
      await tap(page, '作业记录', '录像', '开始');
    },
    camera: '拍照',
    // The depth is read on the outer page first; then the work record is opened, because `photos`
    // and `save` are about that page.
    async expectFilled(page) {
      await expect(page.getByLabel('当前挖深(m)')).toHaveValue('9');
      await tap(page, '作业记录');
    },
    photos: 'dangerous-project-work-record photo-thumb',
    // The work record is confirmed before the update that holds it is saved. Each wait makes sure
    // that the next tap meets the page beneath, and the list is left last to reach the upload
    // button.
    async save(page) {
      await page.getByRole('button', { name: '作业时间' }).click();
      await page.locator('bottom-sheet').getByText('确定').click();
      await tap(page, '确定');
      await expect(page.locator('dangerous-project-work-record')).toHaveCount(0);
      await tap(page, '保存');
      await expect(page.locator('dangerous-project-detail')).toHaveCount(0);
      await back(page, 'dangerous-project-list');
    },
    records: (page) => page.getByRole('button', { name: '上传', exact: true }),
    isOnly: true,
  },
  'a progress report': {
    user: 'shigong',
    tile: '形象进度上报',
    region: '临江花园',
    // The list of records lies in between, so a second opening passes the records that are already
    // there.
    async open(page) {
      await tap(page, '进度记录');
      await page.getByLabel('新增记录').click();
    },
    async fill(page) {
      await tap(page, '施工阶段', '桩基');
      await page.getByLabel('形象进度情况').fill('本周成桩36根');
      await tap(page, '拍照');
      await takePhoto(page);
    },
    camera: '拍照',
    async expectFilled(page) {
      await expect(page.getByLabel('形象进度情况')).toHaveValue('本周成桩36根');
      await expect(shown(page, '桩基')).toBeVisible();
    },
    save: (page) => tap(page, '保存'),
    records: (page) => page.locator('scene-row', { hasText: '本周成桩36根' }),
    isOnly: true,
  },
};

test.use({ viewport: { width: 360, height: 640 } });

// Each entry becomes a test of its own, named after its key, so one form that fails does not hide
// the others.
for (const [name, form] of Object.entries(forms))
  test(`${name} outlives an app that ends behind its camera`, async ({ page }) => {
    const { expectIdle = expectNoUpload } = form;
    const photos = page.locator(form.photos ?? 'photo-thumb');
    await openAs(page, form.user);
    if (form.site) {
      await page.getByLabel('切换工程').click();
      await page.getByRole('button', { name: form.site }).click();
    }
    await tap(page, ...form.tile.split('>'));
    if (form.project) await tap(page, form.project);
    // Pages further down may stay in the document, so a hidden 下载 has to be left out.
    await page.getByText('下载', { exact: true }).filter({ visible: true }).first().click();
    await expectIdle(page);
    await tap(page, form.region);
    await form.open(page);
    await form.fill(page);
    await expect(photos).toHaveCount(1);
    // A second photo is begun so that the app ends with the camera open, while the form already
    // holds its first one.
    await tap(page, form.camera);
    const sheet = page.locator('ion-action-sheet');
    // `all` below does not wait: asked too early it would give an empty list, and the choice of
    // source would be skipped.
    await expect(sheet).toBeVisible();
    // Some fields take photos from the camera alone.
    for (const source of await sheet.getByText('拍照', { exact: true }).all()) await source.click();
    await expect(sheet.getByText('打开相机')).toBeVisible();
    // Nothing is saved before this, so the form can only come back from what the app stored while
    // it was being filled.
    await page.reload();

    await tap(page, ...form.tile.split('>'));
    // A form that was cut off is a draft and not a record: the package must not offer it for
    // upload.
    await expectIdle(page);
    await tap(page, form.region);
    await form.open(page);
    await expect(page.getByText('已恢复未保存的内容').last()).toBeVisible();
    await form.expectFilled(page);
    // Still one: the first photo has survived, and the one that was never taken has left no trace.
    // The camera's sheet must not come back either.
    await expect(photos).toHaveCount(1);
    await expect(sheet).toHaveCount(0);
    await shot(page, name.replaceAll(' ', '-'));
    await form.save(page);
    // One record, so the draft and the saved form have not become two.
    await expect(form.records(page)).toHaveCount(1);
    if (form.isOnly) return;

    // Where records can be added again, the next form must start empty. A draft that outlived the
    // saving would show its photo here.
    await form.open(page);
    await expect(shown(page, form.camera)).toBeVisible();
    await expect(photos).toHaveCount(0);
  });

test('a point on a drawing keeps its photo when the app ends behind its camera', async ({ page }) => {
  const sheet = page.locator('ion-action-sheet');
  // The way from the list to the question for a photo at the first point. It is used again after
  // each restart.
  const openPoint = async () => {
    await tap(page, '望山雅苑', '一期、二期');
    await page.locator(`map-photo ${mapParts.marker}`).first().click();
  };
  // Expects the sheet of a point to be open. It ends the app behind the camera and returns to the
  // list of projects, where `openPoint` can go on.
  const restart = async () => {
    await sheet.getByText('拍照', { exact: true }).click();
    await expect(sheet.getByText('打开相机')).toBeVisible();
    await page.reload();
    await tap(page, '形象进度上报');
  };
  await openAs(page, 'shigong');
  await tap(page, '形象进度上报');
  await page.locator('ion-item', { hasText: '望山雅苑' }).getByText('下载').click();
  await expectNoUpload(page);
  await openPoint();
  await restart();
  // The first restart came before any photo was taken, so nothing may wait for upload.
  await expectNoUpload(page);

  await openPoint();
  await takePhoto(page);
  await expect(shown(page, '照片添加成功')).toBeVisible();
  // The drawing is still open after the photo, so the marker is enough here and `openPoint` would
  // not find its way.
  await page.locator(`map-photo ${mapParts.marker}`).first().click();
  await restart();
  await openPoint();
  await tap(page, '待上传照片');
  // One photo from before the second restart; the interrupted one adds nothing.
  await expect(page.locator('play-photo button')).toHaveCount(1);
  // Innermost page first, back to the list with the upload.
  for (const selector of ['photo-gallery', 'map-photo', 'scene-project']) await back(page, selector);
  await tap(page, '上传');
  await expect(shown(page, '上传完成')).toBeVisible();
  await expectNoUpload(page);
});

test('the words of a problem count, and come back, also while it has no photo', async ({ page }) => {
  const words = page.getByPlaceholder('请输入描述信息');
  const open = () => tap(page, '一期', '新增问题');
  await openAs(page, 'jianli');
  await tap(page, '日常巡检', '临江花园');
  await page.getByText('下载', { exact: true }).filter({ visible: true }).first().click();
  await expectNoUpload(page);
  await open();
  await takePhoto(page);
  await tap(page, '取消');
  await words.fill('电梯井旁');
  await page.locator('photo-thumb').click();
  await tap(page, '删除');
  await page.getByRole('alertdialog').getByText('删除', { exact: true }).click();
  // From here on the draft consists of words alone.
  await expect(page.locator('photo-thumb')).toHaveCount(0);
  await endBehindCamera(page);

  // The settings are opened by address to try signing out: the warning about data that has not
  // been uploaded must appear for the words alone. The sign-out is not completed, so the draft can
  // be looked up afterwards.
  await page.goto('/?gallery=desktop/settings&user=jianli');
  await tap(page, '退出登录');
  await page.locator('ion-action-sheet').getByText('退出登录', { exact: true }).click();
  await expect(page.getByRole('heading', { name: '有未上传的数据' })).toBeVisible();
  await page.goto('/');
  await tap(page, '日常巡检');
  await open();
  await expect(words).toHaveValue('电梯井旁');
});

// The draft of the copy is cut off while the problem that it was copied from still waits on the
// phone. The upload then takes the first one away, and the draft must not depend on it.
test('a copied problem that was cut off is found when the one that it is like has gone up', async ({ page }) => {
  const form = page.locator('biz-problem-entry');
  await openAs(page, 'jianli');
  await tap(page, '日常巡检', '临江花园');
  await downloadFirst(page);
  await tap(page, '一期');
  await recordProblem(page);
  await tap(page, '复制');
  await takePhoto(page);
  await tap(page, '取消');
  await endBehindCamera(page);
  await tap(page, '日常巡检', '一期');
  await page.locator('region-package').getByText('上传', { exact: true }).click();
  await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();
  await expect(page.getByText('上传完成')).toBeVisible();
  await tap(page, '新增问题');
  // The copy brings its own photo and the place taken over from the first problem.
  await expect(form.locator('photo-thumb')).toHaveCount(1);
  await expect(form).toContainText('1#楼2层');
  await form.getByLabel('返回').click();
  await tap(page, '放弃');
  await expect(form).toHaveCount(0);
  await tap(page, '新增问题');
  await expect(page.locator('ion-action-sheet')).toBeVisible();
  // After giving up the draft a new problem asks for its photo again and holds none, so the copy
  // is not restored a second time.
  await expect(form.locator('photo-thumb')).toHaveCount(0);
});

// Makes two tests. With false the record is opened but left without a photo, and the update is
// saved; with true the photo counts as work begun, and the update refuses to be saved until the
// record is completed.
for (const hasPhoto of [false, true])
  test(`a weekly update ${hasPhoto ? 'waits for' : 'is saved without'} a work record that was cut off ${hasPhoto ? 'with' : 'before'} a photo`, async ({
    page,
  }) => {
    const detail = page.locator('dangerous-project-detail');
    const open = async () => {
      await tap(page, '一期');
      await page.locator('dangerous-project-list .row', { hasText: '地下室基坑' }).click();
    };
    await openAs(page, 'shigong');
    await tap(page, '危大工程', '临江花园');
    await downloadFirst(page);
    await open();
    await page.getByLabel('当前挖深(m)').fill('9');
    await tap(page, '作业记录');
    if (hasPhoto) {
      await tap(page, '拍照');
      await takePhoto(page);
      await expect(page.locator('dangerous-project-work-record photo-thumb')).toHaveCount(1);
    }
    await endBehindCamera(page);
    await tap(page, '危大工程');
    await open();
    // The depth is not entered again: it has to come back with the draft.
    await tap(page, '保存');
    if (hasPhoto) await expect(page.getByText(/作业记录尚未填完，请打开确认！/)).toBeVisible();
    // An open detail page (1) means that saving was refused, a closed one (0) that it went
    // through.
    await expect(detail).toHaveCount(hasPhoto ? 1 : 0);
  });

test('what is typed into a problem without a photo is asked for, and a look at the form costs nothing', async ({
  page,
}) => {
  const form = page.locator('biz-problem-entry');
  // Turns down the question for a source, and waits until the sheet is gone so that it does not
  // cover the form.
  const openWithoutPhoto = async () => {
    await tap(page, '新增问题', '取消');
    await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  };
  await openAs(page, 'jianli');
  await tap(page, '日常巡检', '临江花园');
  await downloadFirst(page);
  await tap(page, '一期', '新增问题');
  // The app ends at the question for the source, before the camera, so there is no content yet
  // that would be worth keeping.
  await endBehindCamera(page, '请选择来源');
  await tap(page, '日常巡检', '一期', '新增问题');
  // No 放弃 follows here or after the next opening: an untouched form closes without a question.
  // Once words are typed, the arrow does ask.
  await back(page, 'biz-problem-entry');
  await openWithoutPhoto();
  await back(page, 'biz-problem-entry');
  await openWithoutPhoto();
  await page.getByPlaceholder('请输入描述信息').fill('电梯井旁');
  await form.getByLabel('返回').click();
  await tap(page, '放弃');
  await expect(form).toHaveCount(0);
});

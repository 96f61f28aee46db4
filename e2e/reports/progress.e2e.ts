/*
 * Follows site progress from both ends: the developer looks at it on the map, in charts and in
 * calendars, while the builder reports it with photos, also without a connection. The helpers
 * shorten the way through pages and markers, and builtPixels judges a map volume by its colours
 * because a canvas has no elements to ask. Several tests write data and then read it again,
 * through a second browser context or by opening the form anew. Their steps therefore build on
 * each other and cannot be reordered freely.
 */
import type { Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { shown, takePhoto, tap } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { expect, keepAppFiles, openAs, prepare, test, withSetting } from '../test';

/**
 * This only clicks and does not wait for the page to close. Where the next step depends on that,
 * the test has to check it itself.
 */
const back = (page: Page, selector: string) => page.locator(selector).getByLabel('返回').click();
/**
 * The second marker in the page, so the map must hold at least two. The class name comes from the
 * app's own list of map parts.
 */
const point = (page: Page, selector: string) => page.locator(`${selector} ${mapParts.marker}`).nth(1);

/** Its marker may lie in a cluster. */
async function findProject(page: Page, name: string): Promise<void> {
  // Going through the search finds the project whether or not its marker can be tapped at the
  // current zoom.
  await page.getByPlaceholder('公司/项目搜索').fill(name);
  await page.locator(mapParts.control).getByText(name).click();
}

/** How much of the volume on the map has the blue of the built floors. */
async function builtPixels(page: Page): Promise<number> {
  // The screenshot is handed to the page as base64 text, where the browser's own decoder turns it
  // back into pixels.
  const picture = (await page.locator('building-map-modal canvas').screenshot()).toString('base64');
  return page.evaluate(async (data) => {
    const image = Object.assign(new Image(), { src: `data:image/png;base64,${data}` });
    await image.decode();
    const context = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
    context.drawImage(image, 0, 0);
    const colors = context.getImageData(0, 0, image.width, image.height).data;
    let count = 0;
    // Each pixel takes four bytes, with red first and blue third. One with red 90 and blue 220
    // counts, as 90 is below 160 and 220 above 125. A grey with 120 throughout does not, because
    // its blue would have to exceed 155.
    for (let at = 0; at < colors.length; at += 4) if (colors[at] < 160 && colors[at + 2] > colors[at] + 35) count++;
    return count;
  }, picture);
}

test('from the map to a company, a project and the floors of a building', async ({ page }) => {
  // Set before the app is opened, so that it starts with the setting in place.
  await withSetting(page, 'home:companies', true);
  await openAs(page, 'jianshe');
  await tap(page, '形象进度', '临江城建');
  await expect(page.locator('.marker-cluster-projects').first()).toBeVisible();
  // Its badge has room for the first four characters.
  await page.getByPlaceholder('公司/项目搜索').fill('标准厂房');
  await expect(page.locator(mapParts.control).getByText('高新园标准厂房')).toBeVisible();
  await findProject(page, '望山雅苑');
  await tap(page, '楼栋进度', '1#楼');
  await page.getByRole('tab', { name: '主体结构' }).click();
  await tap(page, '钢筋安装', '确定');
  await expect(page.locator('mosaic-chart canvas').first()).toBeVisible();
  await back(page, 'progress-mosaic-report');
  await back(page, 'building-component');
  await expect(point(page, 'qv-progress-project')).toBeInViewport();

  // The choice of processes holds for the faces too.
  await tap(page, '形象照片');
  await expect(shown(page, '1(临街)')).toBeVisible();
  await tap(page, '三维');
  // The volume appears some time after the tap, so new screenshots are taken until enough blue is
  // found.
  await expect.poll(() => builtPixels(page)).toBeGreaterThan(1000);
  await back(page, 'building-map-modal');
  await tap(page, '工序进度');
  const chart = page.locator('building-progress mosaic-chart canvas').first();
  await expect(async () => {
    const { y, width, height } = (await chart.boundingBox())!;
    // The middle of the drawn area, 50 pixels above the lower edge: 195 for a chart 360 wide. The
    // attempt is repeated until the chooser names the second face.
    await page.mouse.click(40 + (width - 50) * 0.5, y + height - 50);
    await expect(page.locator('room-chooser')).toContainText('面:2', { timeout: 1000 });
  }).toPass();
  await shot(page, 'faces');
  // What was accepted before the app came has no record to show.
  const asked = page.waitForRequest(/procedureAcceptanceBatch.*regionId=\w+00001&/);
  // The wait for the request was started before this click and without await. Started afterwards,
  // it could miss a request that goes out at once.
  await page.locator('room-chooser').getByText('1层').click();
  await asked;
});

test('progress is reported offline with a photo on the drawing, uploaded, and seen by the developer', async ({
  page,
  context,
  browser,
  site,
  complaints,
}) => {
  await keepAppFiles(page);
  await openAs(page, 'shigong');
  await tap(page, '形象进度上报');
  await page.locator('ion-item', { hasText: '市民文体中心' }).getByText('下载').click();
  // The download must be complete before the connection is cut, since the steps up to the
  // reconnection cannot fetch anything.
  await expect(shown(page, /^\s*已下载\s*$/)).toBeVisible();
  await context.setOffline(true);

  await tap(page, '市民文体中心', '主体工程');
  await point(page, 'map-photo').click();
  await takePhoto(page);
  await expect(shown(page, '照片添加成功')).toBeVisible();
  await shot(page, 'drawing');
  await back(page, 'map-photo');

  await tap(page, '进度记录');
  await page.getByLabel('新增记录').click();
  // Saving is tried too early on purpose. The form first asks for the stage and, once that is
  // given, for a photo.
  await tap(page, '保存');
  await expect(shown(page, '请选择施工阶段')).toBeVisible();
  await tap(page, '施工阶段', '桩基');
  // The stage list has to be gone before the field beneath it is filled.
  await expect(page.locator('stage-select')).toHaveCount(0);
  await page.getByLabel('形象进度情况').fill('本周成桩36根');
  await tap(page, '保存');
  await expect(shown(page, '请上传进度照片')).toBeVisible();
  await tap(page, '拍照');
  await takePhoto(page);
  await expect(page.locator('scene-progress-upload photo-thumb')).toHaveCount(1);
  await shot(page, 'form');
  await tap(page, '保存');
  await expect(page.locator('scene-progress-upload')).toHaveCount(0);

  // What is typed and not saved changes nothing.
  await tap(page, '本周成桩36根');
  await page.getByLabel('形象进度情况').fill('误改');
  await back(page, 'scene-progress-upload');
  await tap(page, '放弃');
  // The entry must keep its old text after this. The developer later finds it by 本周成桩36根, which
  // would fail if the discarded words had been stored.
  await expect(page.locator('scene-progress-upload')).toHaveCount(0);
  await shot(page, 'waiting');
  await back(page, 'scene-list');
  await context.setOffline(false);
  await back(page, 'scene-project');
  await tap(page, '上传');
  await expect(shown(page, '上传完成')).toBeVisible();
  // Matched exactly, because the message 上传完成 contains the same two characters.
  await expect(page.getByText('上传', { exact: true })).toHaveCount(0);
  // Empties the list in place after the stretch without a connection, so that what gathered there
  // does not count against the test.
  complaints.splice(0);

  // A context of its own shares no storage with the first, so whatever the developer sees here
  // must have come through the server.
  const other = await (await browser.newContext({ baseURL: site, serviceWorkers: 'block' })).newPage();
  await prepare(other);
  await openAs(other, 'jianshe');
  await tap(other, '形象进度');
  await findProject(other, '市民文体中心');
  await tap(other, '本周成桩36根');
  await expect(other.locator('scene-progress-upload')).toContainText('上报人陈志强');
  await expect(other.locator('scene-progress-upload photo-thumb')).toHaveCount(1);
  await back(other, 'scene-progress-upload');
  await point(other, 'qv-progress-project').click();
  await expect(other.locator('photo-viewer')).toBeVisible();
  // This context was opened by hand, so it is closed by hand too.
  await other.context().close();
});

test('without drawings a project opens its reports, and a deleted one leaves nothing to upload', async ({ page }) => {
  const project = page.locator('scene-offline ion-item', { hasText: '高新园标准厂房' });
  // Calls the row's own open method instead of imitating a swipe. Only one sliding row may exist
  // within the host, as evaluate refuses several matches.
  const slide = (host: string) => page.locator(`${host} ion-item-sliding`).evaluate((row: any) => row.open('end'));
  // Unlike a route with a limit, this one stays for the whole test, so the project has no drawings
  // at any time.
  await page.route(/\/darwings\b/, (route) => route.fulfill({ json: [] }));
  await openAs(page, 'shigong');
  await tap(page, '形象进度上报');
  await project.getByText('下载').click();
  await expect(project).toContainText('刷新');

  await tap(page, '高新园标准厂房');
  await page.getByLabel('新增记录').click();
  await tap(page, '施工阶段', '桩基');
  await expect(page.locator('stage-select')).toHaveCount(0);
  await tap(page, '拍照');
  await takePhoto(page);
  await expect(page.locator('scene-progress-upload photo-thumb')).toHaveCount(1);
  await tap(page, '保存');
  await expect(page.locator('scene-progress-upload')).toHaveCount(0);
  await back(page, 'scene-list');
  // The offer to upload shows that a record is waiting. It must vanish later, once that record has
  // been deleted.
  await expect(project).toContainText('上传');
  await slide('scene-offline');
  await tap(page, '删除');
  await expect(page.locator('ion-alert')).toContainText('未上传的记录将一并删除');
  // Cancelling must keep both the project and its record, which is why the project is opened again
  // straight away.
  await tap(page, '取消', '高新园标准厂房');

  await slide('scene-list');
  await tap(page, '删除');
  await expect(shown(page, '当前无记录，请新增')).toBeVisible();
  await back(page, 'scene-list');
  await expect(project).not.toContainText('上传');
  await slide('scene-offline');
  await tap(page, '删除');
  await expect(project).toContainText('下载');
});

test('returning workers are reported for two sites', async ({ page }) => {
  // Used twice: first to fill in the form, then to see what the server kept. It returns once the
  // site that already exists is shown.
  const open = async () => {
    await tap(page, '复工情况上报', '项目名称');
    await page.getByRole('button', { name: '望山雅苑' }).click();
    await tap(page, '工程名称', '二期');
    await expect(shown(page, '望山雅苑南门')).toBeVisible();
  };
  await openAs(page, 'shigong');
  await tap(page, '项目资料');
  await open();
  await page.getByLabel('计划复工人数').fill('80');
  // Zero is a valid number of workers and must not be taken for an empty field. The second opening
  // checks that it comes back as 0.
  await page.getByLabel('今日实际复工人数').fill('0');
  // The section is tapped before a line has been chosen, which must be refused with a message.
  await tap(page, '添加', '工区名称（1)');
  await expect(shown(page, '请选择所属路线！')).toBeVisible();
  await tap(page, '所属线路', '望山线', '工区名称（1)', '望山至东湖区间', '添加站点');
  await expect(page.getByText('站点名称')).toHaveCount(2);
  await tap(page, '站点名称', '东湖站', '保存');
  // A site with a name but no position cannot be saved, so the location is picked only after this
  // refusal.
  await expect(shown(page, '请定位站点经纬度！')).toBeVisible();
  await tap(page, '站点地址');
  await page.locator('location-picker').getByPlaceholder('搜索').fill('东湖');
  await page.locator('location-picker .tips .row').first().click();
  await page.locator('location-picker').getByText('确定').click();
  await expect(page.locator('location-picker')).toHaveCount(0);
  await tap(page, '保存', '确定');
  await expect(shown(page, '保存成功！')).toBeVisible();
  // The form closes by itself after saving. Without this wait, open could run into the old form.
  await expect(page.locator('work-resumption-report')).toHaveCount(0);

  await open();
  await expect(page.getByLabel('今日实际复工人数')).toHaveValue('0');
  // The parts must appear in this order, with the existing site ahead of the added one. The s flag
  // lets the pattern span several lines.
  await expect(page.locator('work-resumption-report')).toContainText(/望山线.*望山至东湖区间.*南门.*东湖站/s);
  await shot(page, 'resumption');
});

test('plan and calendar show the same dates', async ({ page }) => {
  const datesOf = async (host: string) => {
    await page.locator(host).getByText('地下室结构出正负零').first().click();
    const popup = page.locator(`${host} task-popup`);
    // The popup is read only once it shows the delay, since innerText would otherwise return
    // whatever is there so far.
    await expect(popup).toContainText('滞后');
    await shot(page, host);
    return (await popup.innerText()).match(/\d{4}-\d\d-\d\d/g);
  };
  await withSetting(page, 'home:companies', true);
  await openAs(page, 'jianshe');
  await tap(page, '形象进度');
  await page.getByLabel('公司列表').click();
  await page.locator('progress-company-list .row').first().click();
  await tap(page, '临江花园', '节点计划', '一期');
  const planned = await datesOf('node-schedule-component-page');
  // Makes sure there are dates to compare. Without a match the helper returns null, and two nulls
  // would pass as equal later on.
  expect(planned).toHaveLength(4);
  await back(page, 'node-schedule-component-page');
  await tap(page, '节点计划', '公司计划进度', '日历');
  expect(await datesOf('plan-calendar')).toEqual(planned);

  await page.locator('plan-calendar closing-header').getByLabel('关闭').click();
  // The same calendar is reached a second way, through the reports, and must give the same dates
  // in the same order.
  await tap(page, '报表', '计划日历');
  expect(await datesOf('plan-calendar')).toEqual(planned);
});

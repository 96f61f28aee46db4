/*
 * Follows warnings, messages and instructions through the message list, partly with a second user
 * on a phone of his own. The small locators at the top are shared by the tests and take the page
 * as an argument, so they work for either phone. Several tests alter or block requests with routes
 * to bring about failures, then remove the routes and try again. As such failures leave complaints
 * behind, the tests empty that list before they go on.
 */
import type { Browser, Page } from '@playwright/test';
import { shown, takePhoto, tap } from '../steps/record-problem';
import { shot } from '../steps/screen';
import { UPLOAD } from '../steps/station-steps';
import { expect, loseAnswer, nextAnswer, openAs, prepare, test } from '../test';

const messageTab = (page: Page) => page.locator('desktop-page').getByRole('tab', { name: '消息' }).last();
const listTab = (page: Page, name: string) => page.locator('message-list').getByRole('tab', { name });
const row = (page: Page, text: string) => page.locator('message-list ion-item', { hasText: text });
/**
 * Opened pages lie on top of each other and each has an arrow; the last visible one belongs to the
 * topmost.
 */
const back = (page: Page) => page.getByRole('button', { name: '返回' }).filter({ visible: true }).last().click();

/**
 * A new browser context has its own storage, so the second user does not disturb the first one's
 * session. Its complaints are returned because the caller has to check them itself.
 */
async function otherPhone(browser: Browser, baseURL: string | undefined, user: string) {
  const page = await (await browser.newContext({ baseURL })).newPage();
  const complaints = await prepare(page);
  await openAs(page, user);
  return { page, complaints };
}

test('the photo of a disposal that is given up leaves the warning, and one without a record can be closed', async ({
  page,
}) => {
  // Lets the server answer and changes just two messages on the way: one loses its `taskId`, the
  // other gets a different status. The remaining fields of the answer are passed on, so the list
  // is otherwise as the server sent it.
  await page.route(/\/messages?\?/i, async (route) => {
    const answer = await route.fetch();
    const { items, ...part } = await answer.json();
    for (const message of items) {
      if (message.title === '扬尘浓度偏高') delete message.extrasContent.taskId;
      if (message.title === '基坑水位预警') message.status = 32;
    }
    await route.fulfill({ json: { ...part, items } });
  });
  await openAs(page, 'shigong');
  await messageTab(page).click();
  await row(page, '临边防护缺失').getByText('反馈').click();
  // Set up before the photo is taken, since the upload starts without 提交 and could be over before
  // anyone waits for it.
  const arrival = page.waitForResponse((response) => UPLOAD.test(response.url()) && response.ok());
  await tap(page, '拍照');
  await takePhoto(page);
  await arrival;
  await expect(page.locator('warning-disposal photo-thumb')).toHaveCount(1);
  await back(page);
  const deletion = page.waitForResponse(/files\/[^/]+\/delete/);
  await tap(page, '放弃');
  await deletion;
  // Opening the warning again asks for its photos anew. An empty answer shows that the photo is
  // gone from the server and not merely from the screen.
  const photosLeft = await nextAnswer(page, /\/files\?group=/);
  await row(page, '临边防护缺失').getByText('反馈').click();
  expect(await photosLeft.json).toEqual([]);
  await back(page);
  await expect(page.locator('warning-disposal')).toHaveCount(0);

  await tap(page, '编辑', '全选');
  await expect(page.locator('message-list choice-mark')).toHaveCount(4);
  // 全选 marks three of the four, and the button still changes to 取消选择.
  await expect(page.locator('message-list choice-mark.checked')).toHaveCount(3);
  await expect(shown(page, '取消选择')).toBeVisible();
  await tap(page, '预警处置', '提交');
  // One message without a record holds up the whole batch, and is named by its position and title.
  await expect(shown(page, '第3条“扬尘浓度偏高”没有处置记录，只能错误反馈')).toBeVisible();
  await back(page);
  await expect(page.locator('warning-disposal')).toHaveCount(0);
  await page.getByRole('button', { name: '关闭', exact: true }).click();

  await row(page, '扬尘浓度偏高').getByText('反馈').click();
  await expect(page.locator('warning-disposal ion-footer')).toHaveText('错误反馈');
  await tap(page, '错误反馈');
  await expect(shown(page, '该预警没有处置记录，仅删除消息')).toBeVisible();
  await tap(page, '确定');
  await expect(page.locator('warning-disposal')).toHaveCount(0);
  await expect(row(page, '扬尘浓度偏高')).toHaveCount(0);
});

test('a warning is disposed of with text and photo, and another user reads it', async ({
  page,
  browser,
  baseURL,
  complaints,
}) => {
  test.slow();
  await openAs(page, 'jianshe');
  await expect(messageTab(page)).toContainText('9');
  await messageTab(page).click();
  await row(page, '塔吊力矩预警').getByText('反馈').click();
  await tap(page, '标记已读');
  await expect(shown(page, '仅三级预警可以标位已读')).toBeVisible();
  await page.getByLabel('处置情况').fill('已卸载并复核限位器');
  await tap(page, '提交');
  await expect(shown(page, '请填添加处置附件')).toBeVisible();

  // Only sending a file fails; reading files still works. The disposal must then survive the
  // failed 提交 with its text and photo.
  await page.route(/\/api\/v2\/files/, (route) =>
    route.request().method() === 'POST' ? route.abort() : route.continue(),
  );
  await tap(page, '拍照');
  await takePhoto(page);
  await expect(page.locator('photo-thumb')).toHaveCount(1);
  await tap(page, '提交');
  await expect(page.locator('ion-toast').last()).toContainText(/失败|网络/);
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await shot(page, 'disposal');
  await page.unrouteAll();
  // Emptied in place, because a new array would not reach whoever else holds this one. The
  // complaints so far come from the blocked upload.
  complaints.length = 0;
  // Nothing is entered again: the second attempt sends what the first could not. The count on the
  // tab then falls from 9 to 8.
  await tap(page, '提交');
  await expect(page.locator('warning-disposal')).toHaveCount(0);
  await expect(row(page, '塔吊力矩预警')).toHaveCount(0);
  await expect(messageTab(page)).toContainText('8');

  await tap(page, '编辑', '临边防护缺失');
  await shot(page, 'editing');
  await tap(page, '错误反馈');
  await page.locator('ion-alert input').fill('不是本项目');
  await tap(page, '确定');
  await expect(row(page, '临边防护缺失')).toHaveCount(0);

  const other = await otherPhone(browser, baseURL, 'disanfang');
  await messageTab(other.page).click();
  await row(other.page, '塔吊力矩预警').getByText('反馈').click();
  await expect(other.page.locator('warning-view')).toContainText('已卸载并复核限位器');
  await expect(other.page.locator('warning-view photo-thumb')).toHaveCount(1);
  await shot(other.page, 'view');
  await back(other.page);
  // The false report by the first user removed the warning for him alone; the second still sees
  // it. The disposed one leaves the second list once it has been read.
  await expect(row(other.page, '临边防护缺失')).toBeVisible();
  await expect(row(other.page, '塔吊力矩预警')).toHaveCount(0);
  expect(other.complaints).toEqual([]);
  await other.page.close();
});

test('the list comes in parts, and its messages stay while they are read one by one', async ({ page }) => {
  // The second part is still on its way when the first is read.
  await page.route(/Message\?.*Skip=30/, () => undefined);
  await openAs(page, 'jianli');
  await messageTab(page).click();
  await expect(listTab(page, '消息')).toContainText('24');
  await listTab(page, '消息').click();
  // The first reading takes 15 from the 24 on the list's tab and leaves 9. With 6 counted
  // elsewhere the outer tab shows 15; after the second reading those 6 remain.
  await expect(messageTab(page)).toContainText('15');
  await expect(listTab(page, '消息')).toContainText('9');
  await listTab(page, '消息').click();
  await expect(messageTab(page)).toContainText('6');
  await shot(page, 'messages');
  await row(page, '工序待验收').click();
  await expect(page.locator('push-message-detail')).toContainText('等待监理验收');
  await back(page);
  await expect(page.locator('push-message-detail')).toHaveCount(0);
  await tap(page, '编辑', '问题待验证');
  await page.locator('message-list ion-footer').getByText('删除').click();
  await tap(page, '确定');
  const items = page.locator('message-list ion-item');
  // Further items come when the end of the list is scrolled into view. Each try scrolls to the
  // item that is last at that moment and looks only briefly, so that scrolling is repeated until
  // the number is reached.
  await expect(async () => {
    await items.last().scrollIntoViewIfNeeded();
    await expect(items).toHaveCount(31, { timeout: 100 });
  }).toPass();
  await page.getByRole('button', { name: '关闭', exact: true }).click();

  await row(page, '实测数据已上传').click();
  await expect(page.locator('push-message-detail')).toBeVisible();
  await tap(page, '设置');
  await messageTab(page).click();
  // Leaving the tab closes the message that was open.
  await expect(page.locator('push-message-detail')).toHaveCount(0);
  await expect(page.locator('message-list load-state')).toContainText('暂无数据');
});

test('a notice that arrives is counted', async ({ page }) => {
  await page.goto('/?gallery=message/notice-arrives&user=admin');
  await expect(messageTab(page)).toContainText('10');
});

test('an instruction is published once, received, carried out and withdrawn', async ({
  page,
  browser,
  baseURL,
  complaints,
}) => {
  test.slow();
  await openAs(page, 'shigong');
  await tap(page, '公告通知', '新增');
  await page.getByLabel('标题').fill('清理消防通道');
  await tap(page, '保存');
  await expect(shown(page, '请输入责任人')).toBeVisible();
  await page.getByLabel('责任人').fill('孙立平');
  await tap(page, '请选择推送人', '李明远');
  await shot(page, 'people');
  await tap(page, '确定');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  for (const name of ['开始时间', '结束时间']) {
    await page.getByRole('button', { name }).click();
    await tap(page, '确定');
  }
  // The first attempt is reported as failed, and the same form is saved again. If both had been
  // stored, two cards would match below and the check of the tag would fail for having more than
  // one element.
  await loseAnswer(page, /postImportantInstruction$/);
  await tap(page, '进行中', '保存');
  await expect(shown(page, /保存失败/)).toBeVisible();
  complaints.length = 0;
  await tap(page, '保存');
  const card = page.locator('important-instruct-list .card', { hasText: '清理消防通道' });
  await expect(card.locator('.tag')).toHaveText('进行中');

  const other = await otherPhone(browser, baseURL, 'jianli');
  await messageTab(other.page).click();
  await listTab(other.page, '通知').click();
  await shot(other.page, 'notices');
  await row(other.page, '清理消防通道').click();
  await expect(other.page.locator('warning-message-detail')).toContainText('责任人：孙立平');
  expect(other.complaints).toEqual([]);
  await other.page.close();

  await card.getByText('完成').click();
  await expect(card.locator('.tag')).toHaveText('完成');
  await card.getByText('删除').click();
  await tap(page, '确定');
  await expect(card).toHaveCount(0);
});

test('without a connection the list shows what the phone has received, and a deletion says that it failed', async ({
  page,
  complaints,
}) => {
  await openAs(page, 'shigong');
  await messageTab(page).click();
  await expect(page.locator('message-list ion-item').first()).toBeVisible();
  await page.route(/\/api\//, (route) => route.abort());
  // Going to another tab and back makes the list load again, now without the server.
  await tap(page, '工作');
  await messageTab(page).click();
  // The phone's copies count as read, and a read warning is not listed.
  await expect(page.locator('message-list')).toContainText('预警需联网查看');

  await listTab(page, '通知').click();
  const notices = page.locator('message-list ion-item-sliding');
  await expect(notices.first()).toBeVisible();
  const count = await notices.count();
  const deleteFirst = async () => {
    // A failed deletion may leave the row slid open for a moment; it has to be closed before it is
    // opened again.
    await expect(notices.first()).not.toHaveClass(/item-sliding-active-slide/);
    await notices.first().evaluate((notice: HTMLElement & { open(side: string): Promise<void> }) => notice.open('end'));
    await notices.first().locator('ion-item-option').click();
    await tap(page, '确定');
  };
  await deleteFirst();
  await expect(page.locator('ion-toast').last()).toContainText(/失败|网络/);
  // The row stays until the server has agreed; with the connection restored, the same steps take
  // away exactly one.
  await expect(notices).toHaveCount(count);
  await shot(page, 'offline');

  await page.unrouteAll();
  complaints.length = 0;
  await deleteFirst();
  await expect(notices).toHaveCount(count - 1);
});

/*
 * Follows what the developer reads of accepted batches: from the filtered report to a batch's
 * sheet, then the detail with its tabs, and last a record that fails to load. The first test signs
 * in and walks the whole path, the other two open a gallery page directly. The second steers the
 * order of the server's answers, so its waits and clicks can't be moved about.
 */
import { button, shot, tab } from '../steps/screen';
import { expect, openAs, test } from '../test';

test.use({ viewport: { width: 360, height: 760 } });

test('the developer reads a batch from the report to its sheet, and asks for a spot check', async ({ page }) => {
  await openAs(page, 'jianshe');
  await tab(page, '报表').click();
  await button(page, '工序验收记录表').click();
  const rows = page.locator('acceptance-batch-report tbody tr');
  await expect(rows).toHaveCount(2);

  // The filter opens with what is in force, so it can be taken back there.
  await button(page, /^筛选/).click();
  await button(page, '项目').click();
  await page.locator('sort-select select-list button').first().click();
  await button(page, '确定').click();
  await button(page, '确定').click();
  await expect(rows).toHaveCount(2);
  // Opened once more to see that the choice was kept, since the row count is the same with and
  // without it.
  await button(page, /^筛选/).click();
  await expect(button(page, '项目')).toContainText('公司');
  await button(page, '重置').click();
  await button(page, '确定').click();
  await expect(rows.filter({ hasText: '西段梁板' })).toContainText('不合格');
  await shot(page, 'report');
  await button(page, '清除筛选').click();
  await expect(rows).toHaveCount(2);

  await button(page, '东段墙柱').click();
  const record = page.locator('acceptance-record-table');
  await expect(record).toContainText('主控项-符合度（第三方—监理）：100.00%');
  await expect(record.locator('batch-tabs')).toHaveCount(0);
  const sheet = record.locator('acceptance-record-sheet');
  await expect(sheet).toContainText('不合格');
  // The verdict belongs to the turn: 不合格 stands for the first and must go once the second is
  // chosen.
  await button(page, '第1次/共2次').click();
  await page.locator('.sheet').getByText('第2次/共2次').click();
  await shot(page, 'turns');
  await page.locator('.sheet-bar').getByText('确定').click();
  await expect(sheet).not.toContainText('不合格');
  // scrollIntoView puts the caption at the top and so brings what follows it into the picture;
  // scrollIntoViewIfNeeded would do nothing if the caption could already be seen.
  await record.getByText('监理单位（第2次）').evaluate((caption) => caption.scrollIntoView());
  await shot(page, 'scores');
  await expect(record.locator('photo-thumb')).toHaveCount(5);
  await record.locator('photo-thumb').last().scrollIntoViewIfNeeded();
  await shot(page, 'photos');

  await button(page, '省统表').click();
  await expect(page.locator('bar-code rect').last()).toBeVisible();
  await expect(page.locator('acceptance-batch-targets')).toContainText('3#楼1层东段墙柱');
  await page.locator('record-matrix tr').last().scrollIntoViewIfNeeded();
  await shot(page, 'matrix');
  await button(page, '返回').click();
  // This user signed in without downloading a package, which a spot check needs.
  await button(page, '抽验').click();
  await expect(page.getByText('此项目未下载离线包不能直接抽验')).toBeVisible();
});

test('the detail follows its tabs: a late answer is dropped and the points are those of the batch', async ({
  page,
}) => {
  await page.goto('/?gallery=records/detail');
  const detail = page.locator('acceptance-batch-detail');
  await tab(page, '监理单位').click();
  await button(page, '抽验').click();
  await expect(page.getByText('您所属角色已验收，无需再验！')).toBeVisible();
  await button(page, '无露筋').click();
  await expect(page.getByText('未录入数据')).toBeVisible();

  let answer!: () => void;
  const held = new Promise<void>((resolve) => (answer = resolve));
  // Only the next request is held back, that of 第2批. It must have gone out before 第4批 is tapped,
  // or the wrong answer would be held.
  await page.route(/\/batchs\/\w+\?fields/, (route) => held.then(() => route.continue()), { times: 1 });
  const second = page.waitForRequest(/\?fields=matter/);
  await tab(page, '第2批').click();
  await second;
  const fourth = page.waitForRequest(/\?fields=matter/);
  await tab(page, '第4批').click();
  const batchId = new URL((await fourth).url()).pathname.split('/').at(-1);
  await expect(detail.locator('.figures')).toContainText('不合格');
  // The answer for 第2批 is let through only now, after 第4批 was asked for. The points requested next
  // must still carry the id of 第4批.
  answer();

  const points = page.waitForRequest(/SafetyReportTargetValus/);
  await button(page, '无露筋').click();
  expect((await points).url()).toContain(batchId);
  await expect(detail.locator('.figures')).toContainText('不合格');
  await expect(detail.locator('photo-thumb')).toHaveCount(3);
  await shot(page, 'detail');
  await detail.locator('photo-thumb').last().scrollIntoViewIfNeeded();
  await shot(page, 'detail-photos');
});

test('a record that could not be loaded comes on 重试', async ({ page, complaints }) => {
  await page.route(/procedureAcceptanceBatch/, (route) => route.abort());
  await page.goto('/?gallery=records/floor-table');
  await expect(page.locator('load-state')).toContainText('加载失败');
  await page.unrouteAll();
  await button(page, '重试').click();
  await expect(page.getByText('批描述：东段墙柱')).toBeVisible();
  await expect(tab(page, '第5批')).toBeInViewport();
  // The aborted requests were intended. Setting the length empties the very array that the fixture
  // handed out; a new one would leave it full.
  complaints.length = 0;
});

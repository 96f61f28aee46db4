/*
 * Watches records that wait on the device: one test saves another while an upload is running, the
 * other deletes one through a question.
 */
import { recordProblem } from '../steps/record-problem';
import { expect, test } from '../test';

/** These pages download their package before they open. */
test('a problem that is saved while the photos go up goes with them, photo and all', async ({ page }) => {
  const waiting = page.locator('.sub-title:text("待上传") + .list .row');
  const upload = async () => {
    await page.getByRole('button', { name: '上传' }).last().click();
    await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();
  };
  await page.goto('/?gallery=problem/region-package');
  await expect(waiting.first()).toBeVisible();
  const before = await waiting.count();

  let photos = 0;
  let release!: () => void;
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(/\/api\/v2\/files\?/, async (route) => {
    if (route.request().method() === 'POST') photos++;
    // Holds the photos until release(), so that the new problem is certainly saved in the middle
    // of the upload.
    await released;
    await route.continue();
  });
  await upload();
  await expect.poll(() => photos).toBe(1);
  await recordProblem(page);
  await expect(waiting).toHaveCount(before + 1);
  release();
  await expect(page.getByText('上传完成')).toBeVisible();
  await expect(waiting).toHaveCount(0);
  // One photo for each record: with 2 waiting before, 3 must go up; 2 would mean that the late
  // photo was left out.
  expect(photos).toBe(before + 1);
});

test('deleting an unsent record asks first', async ({ page }) => {
  const rows = page.locator('offline-list ion-item-sliding');
  await page.goto('/?gallery=acceptance/offline-region-targets');
  await expect(rows).toHaveCount(2);
  for (const [answer, left] of [['取消', 2] as const, ['删除', 1] as const]) {
    // The option lies hidden behind the row until a swipe, so the event is sent directly, without
    // the visibility that click() demands.
    await rows.first().locator('ion-item-option[color=danger]').dispatchEvent('click');
    await page.getByRole('alertdialog').getByText(answer, { exact: true }).click();
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
    await expect(rows).toHaveCount(left);
  }
});

/*
 * Holds back one answer of the server so that the tile 检查任务 turns up after the others have been
 * read, and compares the lists before and after it.
 */
import { expect, openAs, test } from '../test';

test('a tile that comes late stands last, and in its place at the next start', async ({ page }) => {
  // Their names alone: marks and counts come when they come.
  const tiles = page.locator('workbench-page .tiles button > span');
  let answer = () => {};
  await page.route(/GetBindEngineeringSourceId/, async (route) => {
    await new Promise<void>((resolve) => (answer = resolve));
    await route.continue();
  });
  await openAs(page, 'jianli');
  await expect(tiles.first()).toBeVisible();
  const before = await tiles.allTextContents();
  answer();
  await expect(tiles.getByText('检查任务')).toBeVisible();
  // Without its last entry the new list equals the old one, so no tile has moved.
  expect((await tiles.allTextContents()).slice(0, -1)).toEqual(before);

  await page.reload();
  await expect(tiles.first()).toBeVisible();
  expect((await tiles.allTextContents()).findIndex((text) => text.includes('检查任务'))).toBeLessThan(
    before.length - 1,
  );
});

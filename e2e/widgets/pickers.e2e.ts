/*
 * Tests the list picker on the people samples, where a field opens it and 确定 takes the choice
 * over. One test picks unit, team and person in turn, the other searches for a building.
 */
import { expect, test } from '../test';

test('the responsible unit, its team and person are picked, and picked anew', async ({ page }) => {
  await page.goto('/?gallery=widgets/people');
  const picker = page.locator('ion-modal list-picker');
  const pick = async (label: string, name: string) => {
    const field = page.locator('people-samples .field', { hasText: label });
    await field.click();
    await picker.getByRole('button', { name }).click();
    // A list of one name also demands that just one row is selected, so the second unit must have
    // replaced the first.
    await expect(picker.locator('.selected')).toHaveText([name]);
    await picker.getByRole('button', { name: '确定' }).click();
    await expect(field).toContainText(name);
  };
  await pick('责任单位', '宏筑建筑');
  await pick('责任单位', '鼎安机电');
  await pick('施工班组', '木工班组');
  await pick('责任人', '吴小军');
});

test('a building is found by its initials', async ({ page }) => {
  await page.goto('/?gallery=widgets/people');
  await page.getByRole('button', { name: '楼栋' }).click();
  const picker = page.locator('list-picker');
  // The first letters of dong, dan and yuan, for 东单元.
  await picker.getByPlaceholder('搜索').fill('ddy');
  await expect(picker.locator('.row')).toHaveText(['东单元']);
  await picker.locator('.row').click();
  await picker.getByRole('button', { name: '确定' }).click();
  await expect(page.locator('people-samples pre')).toContainText('"name": "东单元"');
});

/*
 * Closes a reported problem from the phones of those concerned: a row of ALONE or IN_TURN gives
 * the user, the tab in which he finds it and the button he presses. closeProblem runs through the
 * rows one after another, with openFloor leading to the problem's floor, and uploads at the end of
 * each turn.
 */
import type { Browser, Page } from '@playwright/test';
import { expect, openAs, prepare } from '../test';
import { tap } from './record-problem';
import { downloadFirst } from './screen';

/** Where a problem lies, from its project down to its floor, and a text of its row. */
export interface RaisedProblem {
  path: [project: string, stage: string, building: string, floor: string];
  text: string;
  /** The contractor found it himself: he closes it alone. */
  isOwn?: boolean;
}

const ALONE = [['shigong', '待整改', '关闭问题']];
/**
 * The order matters: the supervisor finds the problem under 待验证 after the contractor's upload has
 * finished.
 */
const IN_TURN = [
  ['shigong', '待整改', '整改完成'],
  ['jianli', '待验证', '确认整改完成'],
];

/** The contractor puts the problem right and the supervisor accepts that, each on his own phone. */
export async function closeProblem(browser: Browser, baseURL: string | undefined, problem: RaisedProblem) {
  for (const [user, state, action] of problem.isOwn ? ALONE : IN_TURN) {
    const context = await browser.newContext({ baseURL });
    const page = await context.newPage();
    const complaints = await prepare(page);
    await openAs(page, user);
    await openFloor(page, problem, state);
    const row = page.locator('problem-cks article', { hasText: problem.text });
    await expect(row.locator('.tile .img-loaded')).toBeVisible();
    await page.screenshot({ path: `test-results/close-problem/${problem.text}-${user}.png` });
    await row.getByText('详情').click();
    const modal = page.locator('ion-modal');
    await expect(modal).toContainText(problem.text);
    await modal.getByRole('button', { name: action, exact: true }).click();
    // 撤销操作 tells that the action has been taken; going back before that could leave nothing to
    // upload.
    await modal.getByText('撤销操作').waitFor();
    await modal.getByRole('button', { name: '返回' }).click();
    await page.locator('problem-view').getByRole('button', { name: '上传' }).click();
    await page.getByRole('alertdialog').getByText('上传', { exact: true }).click();
    await expect(page.getByText('上传完成')).toBeVisible();
    // Checked at the end of each turn, so complaints on one phone stop the run before the next
    // user starts.
    expect(complaints).toEqual([]);
    await context.close();
  }
}

async function openFloor(page: Page, { path: [project, stage, building, floor] }: RaisedProblem, state: string) {
  await tap(page, '问题关闭', project);
  await downloadFirst(page);
  await page.getByText(stage, { exact: true }).first().click();
  await page.locator('problemproject-component [titleChoice]').click();
  await page.locator('ion-popover').getByText(`${stage}-${building}`).click();
  await page.getByRole('tab', { name: state }).last().click();
  // The name begins with the floor and may go on; the ^ keeps 2层 from finding 12层.
  await page
    .getByRole('button', { name: new RegExp(`^${floor}`) })
    .first()
    .click();
}

import { basename } from 'node:path';
import type { Locator, Page } from '@playwright/test';
import { mapParts } from '../../src/map/map-parts';
import { expect, test } from '../test';

/** Leaves a screenshot in the folder that is named after the test's file. */
export const shot = (page: Page, name: string) =>
  page.screenshot({ path: `test-results/${basename(test.info().file, '.e2e.ts')}/${name}.png` });

/** What a finger reaches: the last of the visible ones lies on top. */
const onTop = (all: Locator) => all.filter({ visible: true }).last();

/** By a part of its name. */
export const button = (page: Page | Locator, name: string | RegExp) => onTop(page.getByRole('button', { name }));

export const exactButton = (page: Page | Locator, name: string | RegExp) =>
  onTop(page.getByRole('button', { name, exact: true }));

export const tab = (page: Page, name: string | RegExp) => onTop(page.getByRole('tab', { name }));

export async function tapButtons(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await exactButton(page, name).tap();
}

/** The first package of the list that is open. */
export async function downloadFirst(page: Page | Locator): Promise<void> {
  await page.getByText('下载', { exact: true }).filter({ visible: true }).first().click();
  await expect(page.getByText('已下载', { exact: true })).toBeVisible();
}

export const rowsOf = (page: Page, selector: string) => page.locator(`${selector} tbody tr`);

/** Of a report table, which draws only the rows in sight and near. */
export const countRows = (page: Page, selector: string) =>
  page.locator(`${selector} report-table`).evaluate(async (table) => {
    let count = 0;
    for (const part of table.querySelectorAll('tbody')) {
      part.scrollIntoView();
      while (part.isConnected && !part.innerText.trim()) await new Promise((resolve) => setTimeout(resolve, 20));
      count += part.rows.length;
    }
    return count;
  });

/** Leaves the page of that selector by its arrow, and waits until it has gone. */
export async function back(page: Page, from: string): Promise<void> {
  await page.locator(from).getByLabel('返回').click();
  await expect(page.locator(from)).toHaveCount(0);
}

/** Waits until the view of the topmost drawing rests: before, taps go astray. A busy machine draws its frames later. */
export async function settled(page: Page): Promise<void> {
  await onTop(page.locator(mapParts.drawing)).evaluate(
    (drawing) =>
      new Promise<void>((resolve) => {
        let last = '';
        let frames = 0;
        const look = () => {
          const { x, y, width } = drawing.getBoundingClientRect();
          const place = `${x} ${y} ${width}`;
          frames = place === last ? frames + 1 : 0;
          last = place;
          if (frames < 50) requestAnimationFrame(look);
          else resolve();
        };
        look();
      }),
  );
}

/** Taps again what takes no tap yet, such as a new marker, but not what is slow to open. */
export const tapUntil = (target: Locator, opened: Locator) =>
  expect(async () => {
    if (!(await opened.isVisible())) await target.click({ timeout: 2000 });
    await expect(opened).toBeVisible({ timeout: 1500 });
  }).toPass();

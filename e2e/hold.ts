import type { Locator, Page } from '@playwright/test';

export async function middleOf(element: Locator) {
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Rests a finger on the element for so many milliseconds, and drags it down by so many pixels. */
export async function hold(page: Page, element: Locator, rest: number, down = 0): Promise<void> {
  const screen = await page.context().newCDPSession(page);
  const { x, y } = await middleOf(element);
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
  await page.waitForTimeout(rest);
  for (let step = 10; step <= down; step += 10)
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: y + step }] });
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

/*
 * Closes a writing page eight times and checks on each reopening that the records it had
 * acknowledged are still there.
 */
import { expect, test } from '../test';

test('a page that dies while it writes loses no acknowledged record', async ({ context }) => {
  const address = '/?gallery=gallery/table-writer';
  let acknowledged = 0;
  for (let life = 0; life < 8; life++) {
    const writer = await context.newPage();
    await writer.goto(address);
    await expect(writer.locator('.acknowledged')).not.toHaveText('0');
    const [stored, gap] = (await writer.locator('table-writer p').allInnerTexts()).map((text) =>
      Number(text.split('：')[1]),
    );
    expect(gap).toBe(-1);
    // More may be stored than was acknowledged, never less.
    expect(stored).toBeGreaterThanOrEqual(acknowledged);
    // Waits of 0, 37 and up to 259 ms let the closing hit different moments.
    await writer.waitForTimeout(life * 37);
    acknowledged = Number(await writer.locator('.acknowledged').innerText());
    await writer.close();
  }
  expect(acknowledged).toBeGreaterThan(1000);
});

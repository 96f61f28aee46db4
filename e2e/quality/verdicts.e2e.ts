import type { Page } from '@playwright/test';
import { exactButton } from '../steps/screen';
import { expect, test } from '../test';

test.describe.configure({ timeout: 90_000 });

/** Has the site send other rules for the targets of these names. */
async function withRules(page: Page, rules: Record<string, object>): Promise<void> {
  await page.route(/\/librar/i, async (route) => {
    const answer = await (await route.fetch()).text();
    const changed = (_: string, value: any) =>
      value?.formula && rules[value.name] ? { ...value, ...rules[value.name] } : value;
    await route.fulfill({ json: JSON.parse(answer, changed) });
  });
}

async function type(page: Page, keys: string): Promise<void> {
  for (const key of keys.split(' '))
    for (const one of key === '确定' ? [key] : key)
      await page.locator('keyboard').getByText(one, { exact: true }).tap();
}

const markers = (page: Page) => page.locator('.qv-marker');

/** Each point with its verdict. */
const verdicts = (page: Page) =>
  markers(page).evaluateAll((all) =>
    all.map((one) => `${one.textContent!.trim()} ${one.querySelector('[aria-label]')?.ariaLabel}`),
  );

const kinds = (...names: [string, string][]) => ({
  formula: 16,
  singleGroup: 1,
  childCount: names.length,
  secondaries: names.map(([name, warpValue]) => ({
    name,
    warpOperate: 2,
    warpValue,
    maxRate: '1.5',
    singleGroup: '1',
  })),
});

/** Keys, a button or a preset point by its text, or a place on the drawing. */
type Step = string | { button: string } | { point: string } | { x: number; y: number };

test.describe('on the drawing', () => {
  test.use({ viewport: { width: 360, height: 640 } });

  for (const [name, targets, steps, expected, rules] of [
    [
      'each preset point by its own design value, also one that nobody opened',
      '结构净高',
      [{ point: '2900' }, '2903 确定', { point: '2600' }, '2603 确定'],
      ['2900 合格', '2600 合格'],
    ],
    [
      'a preset point by the design value of its own target alone, which also ends it',
      '结构净高,门洞宽度',
      [{ point: '900' }, '912 确定', { point: '2600' }, '2650 确定'],
      ['2900 合格', '2600 爆点', '900 不合格', '1500 合格'],
    ],
    [
      'a plain target beside a merged one',
      '室内净高偏差,开间进深偏差',
      [
        { button: '测量点' },
        { x: 180, y: 300 },
        '2800 确定 2840 确定 2840 确定 2840 确定 3000 确定 3000 确定 3000 确定 4000 确定 4000 确定 4000 确定',
      ],
      ['1 爆点'],
    ],
    [
      'a merged target beside a plain one',
      '开间进深偏差,室内净高偏差',
      [
        { button: '测量点' },
        { x: 180, y: 300 },
        '3000 确定 3000 确定 3000 确定 4000 确定 4000 确定 4000 确定 2800 确定 2840 确定 2840 确定 2840 确定',
      ],
      ['1 爆点'],
    ],
    [
      'a target by the kind that was chosen for it, whatever the others have',
      '饰面平整度,接缝高低差',
      [{ button: '测量点' }, { x: 180, y: 300 }, { button: '石材' }, '2 确定 2 确定'],
      ['1 合格'],
      { 饰面平整度: kinds(['普通', '4'], ['高级', '3']), 接缝高低差: kinds(['墙砖', '0.5'], ['石材', '3']) },
    ],
  ] as [string, string, Step[], string[], Record<string, object>?][])
    test(name, async ({ page }) => {
      if (rules) await withRules(page, rules);
      const address = `/?gallery=measure/editor-together&targets=${targets}`;
      const open = async () => {
        await page.goto(address);
        await page.locator('measure-batchs-map .leaflet-image-layer').waitFor();
        // The view settles on the region after the picture has come.
        await page.waitForTimeout(1500);
      };
      await open();
      for (const step of steps) {
        if (typeof step !== 'string') {
          if ('button' in step) await exactButton(page, step.button).tap();
          else if ('point' in step)
            await markers(page)
              .filter({ hasText: new RegExp(`^\\s*${step.point}\\s*$`) })
              .getByRole('img')
              .tap();
          else await page.touchscreen.tap(step.x, step.y);
          if (!('button' in step)) await expect(page.locator('value-picker .slots').first()).toBeVisible();
        } else {
          await type(page, step);
          await expect(page.locator('keyboard')).not.toBeInViewport();
        }
      }
      expect(await verdicts(page)).toEqual(expected);
      await open();
      expect(await verdicts(page)).toEqual(expected);
    });
});

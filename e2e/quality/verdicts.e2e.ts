/*
 * Measures points and checks the verdict each one gets, on the drawing and in the acceptance
 * panels. Where a test needs other tolerances, the site's answers are rewritten on their way to
 * the page, so the rules have to be in place before it loads. The drawing tests come from a table,
 * and each compares its verdicts twice, after typing and after loading the page again. The panel
 * tests share helpers that press keys and read verdicts from the classes of the cells.
 */
import type { Page } from '@playwright/test';
import { exactButton, settled } from '../steps/screen';
import { expect, test } from '../test';

/** Has the site send other rules for the targets of these names. */
async function withRules(page: Page, rules: Record<string, object>): Promise<void> {
  await page.route(/\/librar/i, async (route) => {
    const answer = await (await route.fetch()).text();
    // JSON.parse hands each value to this function from the inside out. An object with a formula
    // and a listed name gets the given fields laid over its own; anything else must be returned as
    // it is, because undefined would delete it.
    const changed = (_: string, value: any) =>
      value?.formula && rules[value.name] ? { ...value, ...rules[value.name] } : value;
    await route.fulfill({ json: JSON.parse(answer, changed) });
  });
}

async function type(page: Page, keys: string): Promise<void> {
  // Every word but 确定 is split into its characters, so 2903 确定 makes five taps.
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

/**
 * In the test that picks 石材, its tolerance of 3 lets a value of 2 pass, while 墙砖 with 0.5 would
 * not, so a pass shows that the chosen kind was used.
 */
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

/** Merged: 石材 within 2 of its own, 面砖 within the 8 of the target. */
const merged = (formula: number, singleGroup = '2') => ({
  开间进深偏差: {
    formula,
    warpOperate: 2,
    warpValue: '8',
    maxRate: 2,
    secondaries: [
      { name: '石材', warpOperate: 2, warpValue: '2', singleGroup },
      { name: '面砖', singleGroup },
    ],
  },
});

/** Keys, a button or a preset point by its text, or a place on the drawing. */
type Step = string | { button: string } | { point: string } | { x: number; y: number };

test.describe('on the drawing', () => {
  test.use({ viewport: { width: 360, height: 640 } });

  // A row holds name, targets, steps, expected verdicts and perhaps rules. The last rows are built
  // from a list of formulas with three key sequences each, for a passed, a failed and a burst
  // point. With formula 2 the first value belongs to 石材, tolerance 2, and the second to 面砖,
  // tolerance 8: 1 and 7 pass, 3 exceeds 2 but not twice that, and a first value of 7 lies beyond
  // 4 and bursts. Places are pixels of the viewport set above.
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
      'a merged point by its worst value, in any order',
      '开间进深偏差',
      [
        { button: '测量点' },
        { x: 100, y: 300 },
        '3300 确定 3316 确定 3400 确定 4000 确定 4000 确定 4000 确定',
        { x: 260, y: 420 },
        '3300 确定 3400 确定 3316 确定 4000 确定 4000 确定 4000 确定',
      ],
      ['1 爆点', '2 爆点'],
    ],
    [
      'values that are only recorded as passed',
      '室内净高偏差',
      [{ button: '测量点' }, { x: 180, y: 300 }, '2800 确定 9 确定 1 确定'],
      ['1 合格'],
      { 室内净高偏差: { formula: 65536, singleGroup: 3 } },
    ],
    [
      'a target by the kind that was chosen for it, whatever the others have',
      '饰面平整度,接缝高低差',
      [{ button: '测量点' }, { x: 180, y: 300 }, { button: '石材' }, '2 确定 2 确定'],
      ['1 合格'],
      { 饰面平整度: kinds(['普通', '4'], ['高级', '3']), 接缝高低差: kinds(['墙砖', '0.5'], ['石材', '3']) },
    ],
    ...(
      [
        [2, '1', '1 确定 7 确定', '3 确定 7 确定', '7 确定 1 确定'],
        [16, '2', '1 确定 2 确定 7 确定 8 确定', '3 确定 1 确定 7 确定 8 确定', '1 确定 5 确定 7 确定 8 确定'],
        [
          64,
          '2',
          '100 确定 102 确定 200 确定 208 确定',
          '100 确定 103 确定 200 确定 208 确定',
          '105 确定 100 确定 200 确定 208 确定',
        ],
        [8, '2', '100 确定 102 确定 104 确定 101 确定', '100 确定 103 确定 104 确定', '106 确定 101 确定 104 确定'],
      ] as const
    ).map(([formula, count, ...points]) => [
      `each kind of a merged target of formula ${formula} by its own tolerance`,
      '开间进深偏差',
      [{ button: '测量点' }, ...points.flatMap((keys, index) => [{ x: 60 + 120 * index, y: 300 + 40 * index }, keys])],
      ['1 合格', '2 不合格', '3 爆点'],
      merged(formula, count),
    ]),
  ] as [string, string, Step[], string[], Record<string, object>?][])
    test(name, async ({ page }) => {
      if (rules) await withRules(page, rules);
      const address = `/?gallery=measure/editor-together&targets=${targets}`;
      const open = async () => {
        await page.goto(address);
        await settled(page);
      };
      await open();
      for (const step of steps) {
        // A preset point is found by its whole text, or 900 would also match 2900. An object with
        // neither button nor point is tapped by its coordinates.
        if (typeof step !== 'string') {
          if ('button' in step) await exactButton(page, step.button).tap();
          else if ('point' in step)
            await markers(page)
              .filter({ hasText: new RegExp(`^\\s*${step.point}\\s*$`) })
              .getByRole('img')
              .tap();
          else await page.touchscreen.tap(step.x, step.y);
          // Points and places open the picker, buttons are not expected to. Waiting for it keeps
          // the keys from being typed too early.
          if (!('button' in step)) await expect(page.locator('value-picker .slots').first()).toBeVisible();
        } else {
          await type(page, step);
          // The keyboard must be out of view, or it could catch the next tap on the drawing.
          await expect(page.locator('keyboard')).not.toBeInViewport();
        }
      }
      expect(await verdicts(page)).toEqual(expected);
      // Loading the page again shows whether the same verdicts come back without any typing.
      await open();
      expect(await verdicts(page)).toEqual(expected);
    });
});

test.describe('in the acceptance panels', () => {
  const spread = { warpOperate: 2, warpValue: '10', maxRate: '1.5', measurementsNumber: 5, flags: 1 };
  const rules = (formula: number) =>
    Object.fromEntries(['受力钢筋间距偏差', '轴线位置偏差'].map((name) => [name, { ...spread, formula }]));
  const cells = (page: Page) => page.locator('point-cells').first().getByRole('button');
  const keys = (page: Page) => page.locator('panel-keys, check-keyboard').first();
  // Playwright ignores exact for a pattern, so a pattern has to carry its own anchors.
  const press = (page: Page, name: string | RegExp) => keys(page).getByRole('button', { name, exact: true }).tap();
  // Yields one word per cell, empty where neither class is set; burst wins if both are.
  const colours = (page: Page) =>
    cells(page).evaluateAll((all) =>
      all.map((cell) => ['burst', 'exceeded'].find((name) => cell.classList.contains(name)) ?? ''),
    );

  async function open(page: Page, panel: string): Promise<void> {
    await page.goto(`/?gallery=acceptance/${panel}`);
    // Where the floor has batches, the panel lists them first.
    if (panel.startsWith('panel-')) await exactButton(page, '新建验收批').tap();
  }

  for (const panel of ['entry-new', 'entry-classic', 'panel-unit', 'panel-epc']) {
    test(`${panel} judges the spread of all points after each key`, async ({ page }) => {
      await withRules(page, rules(32));
      await open(page, panel);
      await cells(page).first().tap();
      for (const value of ['150', '152', '155', '149', '170', '151']) {
        for (const digit of value) await press(page, digit);
        // The four values before lie between 149 and 155. With 170 the spread is 21, more than 10
        // times 1.5, and all five cells burst before any key for the next cell is pressed. After
        // clearing, 151 goes into the same cell and brings the spread back to 6.
        if (value === '170') {
          expect(await colours(page)).toEqual(Array(5).fill('burst'));
          await press(page, '清空');
        } else if (value !== '151') await press(page, /^下一(值|检查点)$/);
      }
      expect(await colours(page)).toEqual(Array(5).fill(''));
    });

    test(`${panel} takes no number where one tells nothing`, async ({ page }) => {
      await withRules(page, rules(64));
      await open(page, panel);
      await cells(page).first().tap();
      // Under this formula the panel offers a verdict key and no digit 1.
      await expect(keys(page).getByRole('button', { name: '1', exact: true })).toHaveCount(0);
      await press(page, '不合格');
      expect((await colours(page))[0]).toBe('exceeded');
    });
  }

  test('a pass marker adds nothing to measured values', async ({ page }) => {
    await open(page, 'panel-supply');
    await exactButton(page, '原位标注').tap();
    for (const choice of ['受力钢筋间距偏差', '确认选择'])
      await page.locator('.trees').getByRole('button', { name: choice }).last().tap();
    await settled(page);
    await exactButton(page, '测量点').tap();
    for (const [index, value] of ['4', '3', '2', '12'].entries()) {
      await page.touchscreen.tap(60 + 80 * index, 400);
      // Nearly all of the keyboard must be in view before its keys are tapped.
      await expect(page.locator('keyboard')).toBeInViewport({ ratio: 0.9 });
      await type(page, `${value} 确定`);
      await expect(page.locator('keyboard')).not.toBeInViewport();
    }
    await exactButton(page, '测量完成').tap();
    await expect(exactButton(page, '取消测量完成')).toBeVisible();
    await exactButton(page, '完成').tap();
    // Three passes among four measured points make 75 %; one more pass counted with them would
    // make 80 %.
    await expect(page.locator('result-bar')).toContainText('实测项：不合格 75.00%');
  });
});

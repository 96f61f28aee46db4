/*
 * Checks how AppConfig turns parameters that arrive as text into values, how it tests feature bits
 * and which building parts it lists. Most cases feed raw text through reset or set and compare
 * what get returns.
 */
import { AppConfig } from './app-config';

describe('AppConfig.reset', () => {
  // Text that reads as a literal becomes a value, with bare keys and single quotes allowed. Other
  // text stays as it was, so a call or an arrow function comes back as a string instead of being
  // run.
  it.each<[string, unknown]>([
    ['3', 3],
    [' -1.5e3 ', -1500],
    ['true', true],
    ['null', null],
    ['[1, 2]', [1, 2]],
    ['[]', []],
    [
      "{role: 4, 'a b': [{\"c\": null}], 甲方: '万\\'家', 16: \"\\u4e00\\n\"}",
      { role: 4, 'a b': [{ c: null }], 甲方: "万'家", 16: '一\n' },
    ],
    ['请选择指标', '请选择指标'],
    ['truethy', 'truethy'],
    ['3F', '3F'],
    ['1,2', '1,2'],
    ['[1, alert]', '[1, alert]'],
    ['{a: 1', '{a: 1'],
    ['item => item.id', 'item => item.id'],
    ['localStorage.clear()', 'localStorage.clear()'],
    ['', ''],
  ])('reads %j', (parameterValue, expected) => {
    const config = new AppConfig();
    config.reset([{ parameterName: 'name', parameterValue }]);
    expect(config.get('name')).toEqual(expected);
  });

  it('takes no key of the server for a trait of every record', () => {
    const config = new AppConfig();
    config.reset([{ parameterName: 'sitesName', parameterValue: '{__proto__: {isAdmin: true}}' }]);
    expect(config.get('sitesName')?.['isAdmin']).toBeUndefined();
    // A plain property lookup would find the constructor inherited from Object.prototype.
    expect(config.get('constructor' as 'name')).toBeUndefined();
  });

  it('takes a list with a comma too many for none, since pages would fail with its text', () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const config = new AppConfig();
    config.set({ 'business:type': '[{id: 1},]' as never });
    config.reset([{ parameterName: 'parts', parameterValue: '[{id: 1},]' }]);
    expect([config.get('business:type'), config.get('parts')]).toEqual([undefined, config.parts()]);
    // One error comes from set and one from reset, as both ways in drop the list.
    expect(log).toHaveBeenCalledTimes(2);
    log.mockRestore();
  });

  it('goes on after a broken element', () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const config = new AppConfig();
    // Reading parameterName of null throws; the element after it must still count.
    config.reset([null as never, { parameterName: 'name', parameterValue: '质量' }]);
    expect(config.get('name')).toBe('质量');
    expect(log).toHaveBeenCalled();
    log.mockRestore();
  });
});

// 12 is 8 + 4, so bit 4 is set and bit 2 is not. 2 ** 40 + 1 needs more than the 32 bits that
// JavaScript's & keeps, so a plain & would lose its upper bit.
it.each<[unknown, number | undefined, boolean]>([
  ['12', 4, true],
  ['12', 2, false],
  [undefined, 4, false],
  ['none', 4, false],
  [2 ** 40 + 1, 2 ** 40, true],
  [2 ** 40 + 1, 2, false],
  [1, 2147483647, true],
  [12, undefined, false],
])('of feature %s, bit %s is %s', (feature, bit, expected) => {
  const config = new AppConfig();
  config.set({ feature: feature as number });
  expect(config.hasFeature(bit)).toBe(expected);
});

it('lists the garage with the basement', () => {
  const parts = new AppConfig().parts();
  // 57 stands between 22 and 23: the list is not sorted by id.
  expect(parts.map(({ id }) => id).join()).toContain('21,22,57,23,24');
  expect(parts.at(-1)).toEqual({ id: '56', partName: '排烟井', type: '公区' });
});

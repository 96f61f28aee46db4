/*
 * Covers the deep copy: nested records become new ones, a cycle leads to the copy and not back to
 * the source, and functions, dates and simple values are handed on as they are.
 */
import { Velmor } from './velmor';

describe('Velmor.copy', () => {
  it('makes a deep copy of a record that points back to itself and holds what cannot be copied', () => {
    const region: any = { name: '一标段', children: [{ name: '1#楼' }], open: () => 1, at: new Date() };
    region.children[0].parent = region;
    const copy = Velmor.copy(region, true);
    copy.children[0].name = '2#楼';
    expect(region.children[0].name).toBe('1#楼');
    expect(copy.children[0].parent).toBe(copy);
    expect(copy.open).toBe(region.open);
    expect(copy.at).toBe(region.at);
  });

  it.each(['text', 5, null, undefined])('gives %s back', (value) => expect(Velmor.copy(value, true)).toBe(value));
});

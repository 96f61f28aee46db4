/*
 * Checks that the pipe drops the current region only among several, skips unknown ids and keeps
 * the order of the region list.
 */
import { RegionNamesPipe } from './region-names.pipe';

const regions = [
  { id: 'B', name: '二层' },
  { id: 'A', name: '一层' },
];

it.each([
  ['A A B', 'B', '一层'],
  ['B', 'B', '二层'],
  ['A B', '', '二层,一层'],
  ['A C', '', '一层'],
  ['', 'B', ''],
])('the regions %j, seen from %j, are %j', (ids, current, names) => {
  const records = ids.split(' ').map((regionId) => ({ regionId }));
  expect(new RegionNamesPipe().transform(records, regions, current ? { id: current } : null)).toBe(names);
});

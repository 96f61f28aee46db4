/*
 * Checks how piles are found below a region and how they are sorted, using bare objects cast to
 * the full types.
 */
import { expect, it } from 'vitest';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { PointMarker } from '../points/point-marker.model';
import { compare, regionsBelow } from './load-piles';

const node = (id: string, ...children: Region[]) => ({ id, children }) as Region;

// AB is entered because the wanted id starts with it; AB1 is returned whole, so AB1x isn't listed.
// AC matches neither way and is dropped.
it.each([
  ['begins at the region', [node('AB', node('AB1', node('AB1x')), node('AB2')), node('AC', node('AC1'))]],
  ['begins above it', [node('A', node('AB', node('AB1'), node('AB2')), node('AC'))]],
])('finds the piles of a region in a tree that %s', (_, tree) => {
  expect(regionsBelow(tree, 'AB').map(({ id }) => id)).toEqual(['AB1', 'AB2']);
});

it('orders piles by their numbers', () => {
  const piles = ['P10', 'P2', '1#'].map((text) => ({ tag: { text } }) as PointMarker);
  expect(piles.sort(compare).map(({ tag }) => tag.text)).toEqual(['1#', 'P2', 'P10']);
});

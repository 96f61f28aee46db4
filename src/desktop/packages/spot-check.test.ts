/*
 * Checks under which region placeSpotCheck enters a batch, with a small tree of a building, a pile
 * and an outdoor work. A row gives the checked id, the expected regionId and the expected `real`.
 */
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { placeSpotCheck } from './spot-check';

const { Building, Floor, Outdoor, Pile } = RegionType;
const region = (id: string, regionType: number, ...children: Region[]): Region => ({
  id,
  name: id,
  regionType,
  children,
});
/**
 * Each id begins with its parent's id, because the search walks down the tree by prefix.
 */
const tree = [
  region('00001', Building, region('0000100001', Floor)),
  region('00002', Pile, region('0000200001', Floor)),
  region('00003', Outdoor, region('0000300001', Building, region('000030000100001', Floor))),
];

describe('placeSpotCheck', () => {
  // '0000200009' is not in the tree, so its path ends at the pile itself and has no parent entry.
  it.each([
    ['0000100001', '0000100001', undefined],
    ['0000200001', '00002', '0000200001'],
    ['00002', '00002', undefined],
    ['0000200009', '0000200009', undefined],
    ['000030000100001', '000030000100001', undefined],
    ['99999', '99999', undefined],
  ])('%s is entered under %s', (checked, regionId, real) => {
    const event = { batchId: 'b', batchType: 16384, regionId: checked, libraryId: 'l' };
    expect(placeSpotCheck(event, tree)).toEqual({ ...event, regionId, ...(real && { real }) });
  });
});

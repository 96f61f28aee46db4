/*
 * Checks which entries `companyEntries` makes of one small tree and four projects: by position, by
 * an own id, and with regions. The ids carry the levels: the region's has 7 characters, those of
 * its companies 10 and those of the projects 15.
 */
import type { Enterprise } from '@app/api/v2/organisation/enterprise.model';
import { companyEntries } from './company-entries';

const company = (id: string, name: string, more: Partial<Enterprise> = {}): Enterprise => ({
  id,
  name,
  children: [],
  ...more,
});
/**
 * The last company hangs below `STUVK01`, but its id begins with `STUVK02`, so it drops out when
 * `STUVK01` is the own id.
 */
const tree = [
  company('STUVK01', '南部区域', {
    enterpriseName: '城建集团',
    latitudeAndLongitude: '114,22',
    children: [
      company('STUVK01001', '第一工程公司', { aliasName: '一公司' }),
      company('STUVK01002', '第二工程公司', { latitudeAndLongitude: '114.5,22.25' }),
      company('STUVK02001', '北部公司'),
    ],
  }),
];
const position = { latitudeAndLongitude: '114,22' };
/**
 * The last three each miss something: a position, the whole extension record, the status of being
 * under construction.
 */
const projects = [
  { id: 'STUVK0100100001', name: '花园', status: 2, extend: position, enterpriseName: '城建' },
  { id: 'STUVK0100100002', name: '学校', status: 2, extend: {} },
  { id: 'STUVK0100100003', name: '医院', status: 2 },
  { id: 'STUVK0100100004', name: '仓库', status: 4, extend: position },
];

describe('companies and projects to search', () => {
  it('offers what has a position, but not a region', () => {
    const found = companyEntries(tree, projects);
    expect(found.map(({ fullName }) => fullName)).toEqual(['第二工程公司', '城建花园']);
    // The tree holds '114.5,22.25', longitude first; the entry has the two swapped.
    expect(found[0].latlng).toEqual([22.25, 114.5]);
  });

  it('offers the companies of an enterprise, and names projects after theirs', () => {
    const found = companyEntries(tree, projects, 'STUVK01');
    expect(found.map(({ fullName }) => fullName)).toEqual(['一公司', '第二工程公司', '一公司花园', '一公司学校']);
  });

  it.each([
    ['STUVK', ['南部区域', '一公司', '第二工程公司', '北部公司']],
    ['STUVK01', ['南部区域', '一公司', '第二工程公司']],
    ['STUVK01002', ['第二工程公司']],
  ])('offers %s the regions too, but not the group', (ownId, expected) => {
    // A group above the tree makes the region an ordinary node, so just the group is left out as
    // the top.
    const found = companyEntries([company('STUVK', '集团', { children: tree })], [], ownId, true);
    expect(found.map(({ fullName }) => fullName)).toEqual(expected);
  });

  it('has nothing to offer without a tree', () => expect(companyEntries([], [])).toEqual([]));
});

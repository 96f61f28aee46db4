/*
 * Checks how enterprises and projects become home markers, and which enterprises count as
 * companies. Positions are written longitude first and come out latitude first: '113,21' becomes
 * [21, 113].
 */
import { expect, it } from 'vitest';
import type { Enterprise } from '@app/api/v2/organisation/enterprise.model';
import { companiesOf, withCompanies, withProjects } from './home-markers';

/**
 * `children` is always a list here, if only an empty one, unlike in the `bare` enterprise below.
 */
const node = (id: string, ...children: Enterprise[]) =>
  ({ id, name: `第${id}工程公司`, latitudeAndLongitude: '114,22', children }) as Enterprise;

it('marks three levels of enterprises, and the projects that have a position', () => {
  const projects = [
    { id: 'p', name: '临江花园二期', aliasName: '临江苑', status: 2, extend: { latitudeAndLongitude: '113,21' } },
    { id: 'q', name: '望山雅苑', status: 2 },
  ];
  const markers = withProjects(withCompanies([], [node('1', node('2', node('3', node('4'))))]), projects);
  // The fourth level is missing, and so is project 'q', which has no position. An alias wins over
  // the name.
  expect(markers.map(({ name, show }) => `${name} ${show}`)).toEqual([
    '第1工程 true',
    '第2工程 true',
    '第3工程 true',
    '临江苑 false',
  ]);
  expect(markers[3].latlng).toEqual([21, 113]);
});

it('lets a later answer rename and move a marker, without showing it again', () => {
  const [stored] = withCompanies([], [node('1')]);
  const later = { ...node('1'), name: '新的工程公司', latitudeAndLongitude: '115,23' };
  // The stored marker was hidden, and the new answer must not undo that.
  expect(withCompanies([{ ...stored, show: false }], [later])).toMatchObject([
    { name: '新的工程', fullName: '新的工程公司', latlng: [23, 115], show: false },
  ]);
});

it('lists the companies depth first, but none that comes without children', () => {
  const bare = { id: 'STUVK01003', name: '' } as Enterprise;
  const tree = node('STUVK01001', node('STUVK02', node('STUVK02001')), bare, node('STUVK01002'));
  // 'STUVK02' is not listed itself, but the company below it is. 'STUVK01002' has an empty list of
  // children and stays, while `bare` has no list and drops out.
  expect(companiesOf(tree).map(({ id }) => id)).toEqual(['STUVK01001', 'STUVK02001', 'STUVK01002']);
});

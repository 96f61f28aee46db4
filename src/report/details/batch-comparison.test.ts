/*
 * Feeds `compareParties` with small made-up checks and compares the rows and names that come back.
 * `library` and `matter` fill in just a few fields, and a cast covers the rest.
 */
import type { AcceptanceMatter } from '@app/api/v2/checks/acceptance-batch.model';
import { compareParties } from './batch-comparison';

type Found = [targetId: string, rate: number, by: string];

const library = (libraryId: string, ...found: Found[]) => ({
  targets: found.map(([targetId, rate, creatorUserName]) => ({ libraryId, targetId, rate, creatorUserName })),
});
const matter = (roleType: number, ...librarys: object[]) => ({ roleType, librarys }) as AcceptanceMatter;

it("sets each party's first check beside the others', and names the developer's levels from below", () => {
  const { generalItems, ...names } = compareParties([
    matter(128, library('L', ['b', 0.5, '林雪'], ['c', 1, '许国栋'])),
    matter(32),
    matter(2, library('L', ['a', 1, '刘大伟'], ['b', 0, '刘大伟'])),
    matter(2, library('L', ['b', 1, '陈志强'])),
    matter(16, library('L', ['a', 0.8, '林雪'])),
  ]);
  // One name stands twice because duplicates are dropped within a party, not across parties.
  expect(names).toEqual({ mainLastUserName: '刘大伟', superLastUserName: '', partyALastUserName: '林雪,林雪,许国栋' });
  // Rows follow the first appearance of their targets, so b and c precede a. The second check of
  // role 2 leaves no trace: b keeps its main rate of 0, not 1.
  expect(generalItems.map(({ targetId, findings }) => [targetId, findings])).toEqual([
    ['b', { main: { rate: 0 }, group: { rate: 0.5 } }],
    ['c', { group: { rate: 1 } }],
    ['a', { main: { rate: 1 }, project: { rate: 0.8 } }],
  ]);
});

it('compares the library of the row that was tapped', () => {
  const matters = [matter(1, library('K', ['a', 1, '']), library('L', ['b', 1, '']))];
  expect(compareParties(matters, 'L').generalItems).toMatchObject([{ targetId: 'b' }]);
  expect(compareParties(matters).generalItems).toMatchObject([{ targetId: 'a' }]);
});

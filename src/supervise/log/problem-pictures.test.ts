/*
 * Checks that each problem gets the picture that belongs to it, whichever source is preferred and
 * even when the file listing fails. A stub server answers the requests, and its index selects the
 * case: 1 finds the groups below, 0 builds a stem that matches none of them, and 2 throws.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { picturedProblems } from './problem-pictures';

const document = { id: 'D', planId: 'P', engineeringId: 'QORVE010010000100002' };
/**
 * The first problem has both a photo and a capture, the second has neither. The third is there
 * because 12 ends in 2: without the dash in the comparison, problem 2 would get the picture of 12.
 */
const problems = [{ sourceId: '1', electronId: 'E' }, { sourceId: '2' }, { sourceId: '12' }];
/**
 * The group ending in `-1-zg` comes first on purpose. A search for `-1` anywhere in the name would
 * pick it for problem 1 instead of `/one`.
 */
const files = [
  { group: 'rcjd-QORVE0100100001-jcnr-P-R-1-zg', url: '/rectified' },
  { group: 'rcjd-QORVE0100100001-jcnr-P-R-12', url: '/twelve' },
  { group: 'rcjd-QORVE0100100001-jcnr-P-R-1', url: '/one' },
];

it.each<[string, number, 'photo' | 'capture', (string | undefined)[]]>([
  ['photos first', 1, 'photo', ['/one', undefined, '/twelve']],
  ['captures first', 1, 'capture', ['captured', undefined, '/twelve']],
  ['the first server, which files by engineering', 0, 'photo', ['captured', undefined, undefined]],
  ['a listing that fails', 2, 'photo', ['captured', undefined, undefined]],
])('gives each problem its own picture: %s', async (_, index, preferred, urls) => {
  const server = {
    index,
    address: '',
    get: () => of(problems),
    // Filters by the start of the group, so a wrong stem finds nothing. The error for index 2 must
    // end as an empty list, leaving the capture as the only picture of problem 1.
    files: (stem: string) =>
      index === 2 ? throwError(() => 'down') : of(files.filter(({ group }) => group.startsWith(stem))),
    // Returns the id unchanged, so a capture shows up in the result as its `fileId`.
    contentAddress: (id: string) => id,
  } as unknown as DocumentServer;
  const pictured = await firstValueFrom(
    picturedProblems(server, document, of([{ id: 'E', fileId: 'captured' }]), preferred),
  );
  expect(pictured.map(({ url }) => url)).toEqual(urls);
});

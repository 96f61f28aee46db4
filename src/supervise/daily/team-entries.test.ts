import { teamEntries } from './team-entries';

it('lists each team below its parent, and one whose parent is unknown at the top', () => {
  const parents = { D: 'C', A: undefined, B: 'A', E: 'gone', C: 'A' };
  const entries = teamEntries(Object.entries(parents).map(([id, parentId]) => ({ id, name: id, parentId })));
  expect(entries.map(({ name }) => name.replaceAll('\u3000', '.'))).toEqual(['├A', '.├B', '.└C', '..└D', '└E']);
});

/*
 * Checks the three-way join of a record: what it was when begun, what this phone made of it and
 * what others did. The first table holds changes that can be joined without a dispute, the second
 * those where both sides changed the same field. The last test has no common beginning.
 */
import { joinStates } from './join-states';

const begun = { id: 'a', plan: '浇筑', level: 2, works: [{ id: 1, depth: '5' }] };

// Keys and values are compared as text, so the ids 1 and '1' name one entry. There depth becomes
// '6', since theirs still equals the '5' of the beginning, and photo is added from theirs.
it.each([
  [
    'takes the plan of the one and the level of the other',
    { plan: '拆模' },
    { level: '1' },
    { plan: '拆模', level: '1' },
  ],
  [
    'keeps both additions',
    { works: [...begun.works, { id: 2 }] },
    { works: [...begun.works, { id: 3 }] },
    { works: [...begun.works, { id: 3 }, { id: 2 }] },
  ],
  [
    'joins within an entry',
    { works: [{ id: 1, depth: '6' }] },
    { works: [{ id: '1', depth: '5', photo: 'p' }] },
    { works: [{ id: 1, depth: '6', photo: 'p' }] },
  ],
  ['drops what one removed and the other left alone', { works: [] }, {}, { works: [] }],
  ['drops what the other removed', {}, { works: [] }, { works: [] }],
  [
    'keeps an entry that one has changed and the other removed',
    { works: [{ id: 1, depth: '6' }], plan: '' },
    { works: [], plan: '拆模' },
    { works: [{ id: 1, depth: '6' }], plan: '拆模' },
  ],
  ['lets the user empty a field', { plan: '' }, {}, { plan: '' }],
  ['leaves out what the record leaves out', { level: undefined }, { level: 4 }, { level: undefined }],
  ['takes a field that is new', {}, { date: '5月' }, { date: '5月' }],
])('%s', (_, mine, theirs, joined) => {
  const { row, disputes } = joinStates<object>(begun, { ...begun, ...mine }, { ...begun, ...theirs });
  // toEqual takes an undefined field for a missing one, so this holds for a level that the join
  // leaves out altogether.
  expect([row, disputes]).toEqual([{ ...begun, ...joined }, []]);
});

it.each([
  ['the same field', { plan: '拆模' }, { plan: '养护' }, ['plan', '拆模', '养护']],
  [
    'a field within an entry',
    { works: [{ id: 1, depth: '6' }] },
    { works: [{ id: 1, depth: '7' }] },
    ['depth', '6', '7'],
  ],
])('tells a dispute about %s, in which its own state holds', (_, mine, theirs, [field, own, other]) => {
  const { row, disputes } = joinStates<object>(begun, { ...begun, ...mine }, { ...begun, ...theirs });
  expect(row).toEqual({ ...begun, ...mine });
  // For depth, the record in `of` is the entry of works, not the whole row.
  expect(disputes).toEqual([{ field, of: expect.anything(), mine: own, theirs: other }]);
});

it('joins what both have made anew under one id', () => {
  // Each point is missing on one side and in the beginning, so it counts as added. Their keys are
  // gathered first, which puts 2 before 1.
  const { row, disputes } = joinStates<object>(
    undefined,
    { id: 'a', points: [{ id: 1 }] },
    { id: 'a', points: [{ id: 2 }] },
  );
  expect([row, disputes]).toEqual([{ id: 'a', points: [{ id: 2 }, { id: 1 }] }, []]);
});

/*
 * Checks when a submission is refused and with which message, and which document states a region's
 * list offers. The cases vary one accepted submission, `ready`, so the changed fields explain the
 * outcome; no refusal is compared as an empty text.
 */
import { noticeTags, refusalOf, type Submission } from './closure-rules';

const FIRST = 'STUVK080010000100001';
const SECOND = 'STUVK080020000100001';

describe('refusalOf', () => {
  const ready: Submission = {
    document: { status: 1, type: 1 },
    regionId: FIRST,
    problems: [{ status: 2 }, { status: 8 }],
    correctiveWay: 1,
    reports: 1,
    applications: 0,
  };
  // The 4 in place of the 8 in `ready` is what gets the submission refused.
  const open = [{ status: 2 }, { status: 4 }];

  it.each<[string, Partial<Submission>, RegExp]>([
    ['a notice with its report', {}, /^$/],
    ['a returned problem', { problems: open, reports: 0 }, /问题未整改完/],
    ['one at the second station', { problems: open, regionId: SECOND }, /^$/],
    ['one before the sign-off', { problems: open, document: { status: 32, type: 1 } }, /^$/],
    ['anything on paper', { problems: open, reports: 0, correctiveWay: 2 }, /^$/],
    ['a returned order without files', { document: { status: 4, type: 2 }, reports: 0 }, /整改回复报告/],
    ['a notice whose files are still being listed', { reports: undefined }, /尚未加载/],
    ['an order without its application', { document: { status: 1, type: 2 } }, /复工申请书/],
    ['supplies without files', { document: { status: 16, type: 2 }, reports: 0 }, /^$/],
  ])('judges %s', (_, change, refusal) => expect(refusalOf({ ...ready, ...change }) ?? '').toMatch(refusal));
});

// The order counts too: the second station begins with 32, and the first lacks the 16 that the
// others have.
it.each([
  [FIRST, [1, 37, 4, 2, 64]],
  [SECOND, [32, 1, 37, 4, 16, 2, 64]],
  ['STUVK080030000100001', [1, 37, 4, 16, 2, 64]],
])('lists the documents of %s by the states %j', (regionId, states) =>
  expect(noticeTags(regionId).map(({ value }) => value)).toEqual(states),
);

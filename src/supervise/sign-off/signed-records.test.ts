/*
 * Checks the fields of a signed review notice that are worked out rather than copied, such as
 * approvers, supervisor names and the licence.
 */
import type { ReviewNotice } from '@app/api/v2/safety/station-notice.model';
import { signedReviewNotice } from './signed-records';

const user = { id: 7, name: '陈志强', mobile: '13800001001' };

// A row holds the end of the test's title, the notice and the expected fields. `toMatchObject`
// ignores fields that a row does not name, so a row states just what it is about. Rows without a
// `status` count as not in approval. The empty approver is '' during approval but the number 0
// afterwards, and the rows pin down both.
it.each<[string, Partial<ReviewNotice>, object]>([
  [
    'keeps the approvers of a notice that is still in approval',
    { status: 2, nextUserId: '4,5', nextUserName: '甲,乙' },
    { status: 8, nextUserId: '4,5', nextUserName: '甲,乙' },
  ],
  [
    'has none where it had none',
    { status: 1, nextUserId: 0, nextUserName: '甲' },
    { nextUserId: '', nextUserName: '' },
  ],
  [
    'drops those of an approved one',
    { status: 4, nextUserId: 4, nextUserName: '甲' },
    { nextUserId: 0, nextUserName: '' },
  ],
  [
    'pairs supervisors with their names by position',
    { supervisorPersonalId: '1,2,3', supervisorPersonalName: '甲' },
    { supervisorPersonalId: '1,2,3', supervisorPersonalName: '甲,,' },
  ],
  ['joins a list of stop-work orders', { planDocumentId: ['a', 'b'] }, { planDocumentId: 'a,b' }],
  ["takes the project's licence", { constructionLicence: '旧' }, { constructionLicence: '新' }],
])('a signed review notice %s', (_, notice, expected) =>
  expect(signedReviewNotice(notice as ReviewNotice, { workPermit: '新' }, 'n', user)).toMatchObject(expected),
);

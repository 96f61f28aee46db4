/*
 * Describes, as plain data, how the sign-off of each kind of paper differs; `SignOff` does the
 * work. It takes the station, the table and the file group from a variant and sends the posts in
 * the order listed. Taken posts are remembered by path, so the paths within one variant must
 * differ, and a retry skips those already taken.
 */
import type { ApprovalItem } from '@app/api/v2/messages/approval.model';
import type { EnforcementDocument } from '@app/api/v2/safety/enforcement.model';
import type {
  OpinionPlan,
  ResumptionOrder,
  ReviewNotice,
  SupervisedProject,
  SupervisionNotice,
} from '@app/api/v2/safety/station-notice.model';
import { DOCUMENT_CLOSURE } from '../station/document-closure-api';
import { signatureGroup } from '../station/file-groups';
import type { SignOffVariant } from './sign-off';
import {
  flowStep,
  signedDocument,
  signedLog,
  signedNotice,
  signedNoticeState,
  signedOrder,
  signedPlan,
  signedReviewNotice,
} from './signed-records';
import { stationOfEngineering, stationOfIssuer } from './station-of';

/**
 * The project travels with the notice because the signed notice takes its licence, number and
 * supervision group from there.
 */
export type ReviewNoticeOfProject = ReviewNotice & { project: SupervisedProject };

const FLOW = 'WaitIAudit/postFlowApproval';
const inFlow = { station: stationOfEngineering, failed: '签收失败', notListed: '签收失败！' };
/**
 * The two variants built on this share a table and take the group from the approval item: a `bid`
 * of 12 gives "rework-12".
 */
const resumption = { ...inFlow, table: 'rework-notice', group: (_: unknown, { bid }: ApprovalItem) => `rework-${bid}` };

export const documentSignOff: SignOffVariant<EnforcementDocument> = {
  station: stationOfIssuer,
  table: 'return-work',
  group: ({ id }) => signatureGroup(id),
  // These go after the signature. If the log entry fails, the next try sends it alone, as the
  // first path is already marked as taken.
  posts: (document, { user, server: { enterpriseId } }) => [
    [`${DOCUMENT_CLOSURE}/SendDocCloseSMSNotification`, signedDocument(document, user), { enterpriseId }],
    [`${DOCUMENT_CLOSURE}/PostProblemLog`, signedLog(document, user)],
  ],
  failed: '签收失败！',
  notListed: '签收失败！',
  closes: true,
};

/**
 * The post goes before the signature here. When the upload then fails, the taken post is what
 * `owesSignature` finds at a later visit, so the page can still ask for the signature.
 */
export const opinionSignOff: SignOffVariant<OpinionPlan> = {
  station: stationOfIssuer,
  table: 'inspect-detail',
  group: ({ id }) => signatureGroup(id),
  posts: ({ id }, { user, server: { enterpriseId } }) => [
    [`${DOCUMENT_CLOSURE}/PostPlanSignfor`, signedPlan(id, user), { enterpriseId }],
  ],
  postsFirst: true,
  failed: '签收失败',
  notListed: '签收失败',
  closes: true,
};

export const resumptionOrderSignOff: SignOffVariant<ResumptionOrder> = {
  ...resumption,
  // The flow step comes last, so the approval is not reported as completed before the order itself
  // has been recorded.
  posts: (order, { item, user }) => [
    ['LawEnforcementDoc/RecoverConstruction/Post_v2', signedOrder(order, user)],
    [FLOW, flowStep(item, user)],
  ],
};

export const reviewNoticeSignOff: SignOffVariant<ReviewNoticeOfProject> = {
  ...resumption,
  // The signed notice is sent under the `bid` of the approval item, not under an id from the
  // notice.
  posts: (notice, { item, user }) => [
    ['routineSupervision/ReWork/PostReviewNotice_v2', signedReviewNotice(notice, notice.project, item.bid, user)],
    [FLOW, flowStep(item, user)],
  ],
};

export const noticeSignOff: SignOffVariant<SupervisionNotice> = {
  ...inFlow,
  table: 'five-detail',
  // The signature is filed by the approval's `bid`, whereas documents and plans use their own id.
  group: (_, { bid }) => signatureGroup(bid),
  // The notice, its state and the approval flow are three separate records, updated in this order.
  // Query values are strings by type, hence the quoted 'false'.
  posts: (notice, { item, user }) => [
    ['LawEnforcementDoc/SafeQualitySupervise', signedNotice(notice, user), { isSendApproval: 'false' }],
    ['LawEnforcementDoc/SafeQualitySupervise/PatchState', signedNoticeState(notice, item.bid, user)],
    // The enterprise is 1 at every station.
    [`/api/v2/enterprise/1/${FLOW}`, flowStep(item, user)],
  ],
};

/**
 * The approval item is itself the paper here, so the group comes from the first argument.
 * `station` must stay below the spread, or the one from `inFlow` would win.
 */
export const informationSignOff: SignOffVariant<ApprovalItem> = {
  ...inFlow,
  station: stationOfIssuer,
  table: 'inform-detail',
  group: ({ bid }) => signatureGroup(bid),
  posts: (item, { user }) => [[FLOW, flowStep(item, user)]],
};

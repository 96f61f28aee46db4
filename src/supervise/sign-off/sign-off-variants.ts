import type { ApprovalItem } from '@app/api/v2/approval.model';
import type { EnforcementDocument } from '@app/api/v2/enforcement.model';
import type {
  OpinionPlan,
  ResumptionOrder,
  ReviewNotice,
  SupervisedProject,
  SupervisionNotice,
} from '@app/api/v2/station-notice.model';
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

export type ReviewNoticeOfProject = ReviewNotice & { project: SupervisedProject };

const FLOW = 'WaitIAudit/postFlowApproval';
const inFlow = { station: stationOfEngineering, failed: '签收失败', notListed: '签收失败！' };
const resumption = { ...inFlow, table: 'rework-notice', group: (_: unknown, { bid }: ApprovalItem) => `rework-${bid}` };

export const documentSignOff: SignOffVariant<EnforcementDocument> = {
  station: stationOfIssuer,
  table: 'return-work',
  group: ({ id }) => signatureGroup(id),
  posts: (document, _, { enterpriseId }) => [
    [`${DOCUMENT_CLOSURE}/SendDocCloseSMSNotification`, signedDocument(document), { enterpriseId }],
    [`${DOCUMENT_CLOSURE}/PostProblemLog`, signedLog(document)],
  ],
  failed: '签收失败！',
  notListed: '签收失败！',
  closes: true,
};

export const opinionSignOff: SignOffVariant<OpinionPlan> = {
  station: stationOfIssuer,
  table: 'inspect-detail',
  group: ({ id }) => signatureGroup(id),
  posts: ({ id }, _, { enterpriseId }) => [[`${DOCUMENT_CLOSURE}/PostPlanSignfor`, signedPlan(id), { enterpriseId }]],
  postsFirst: true,
  failed: '签收失败',
  notListed: '签收失败',
  closes: true,
};

export const resumptionOrderSignOff: SignOffVariant<ResumptionOrder> = {
  ...resumption,
  posts: (order, item) => [
    ['LawEnforcementDoc/RecoverConstruction/Post_v2', signedOrder(order)],
    [FLOW, flowStep(item)],
  ],
};

export const reviewNoticeSignOff: SignOffVariant<ReviewNoticeOfProject> = {
  ...resumption,
  posts: (notice, item) => [
    ['routineSupervision/ReWork/PostReviewNotice_v2', signedReviewNotice(notice, notice.project, item.bid)],
    [FLOW, flowStep(item)],
  ],
};

export const noticeSignOff: SignOffVariant<SupervisionNotice> = {
  ...inFlow,
  table: 'five-detail',
  group: (_, { bid }) => signatureGroup(bid),
  posts: (notice, item) => [
    ['LawEnforcementDoc/SafeQualitySupervise', signedNotice(notice), { isSendApproval: 'false' }],
    ['LawEnforcementDoc/SafeQualitySupervise/PatchState', signedNoticeState(notice, item.bid)],
    // The enterprise is 1 at every station.
    [`/api/v2/enterprise/1/${FLOW}`, flowStep(item)],
  ],
};

export const informationSignOff: SignOffVariant<ApprovalItem> = {
  ...inFlow,
  station: stationOfIssuer,
  table: 'inform-detail',
  group: ({ bid }) => signatureGroup(bid),
  posts: (item) => [[FLOW, flowStep(item)]],
};

/*
 * Builds the request bodies for signing, one function for each kind of record, without sending
 * anything. Most bodies copy a chosen set of fields from the paper and then add who signed and
 * when. What is added stands after the copied fields, so it wins where names coincide; keep that
 * order. Times come from the phone's clock.
 */
import { ApprovalStatus, SIGNED_FOR, type ApprovalItem, type ItemApproval } from '@app/api/v2/messages/approval.model';
import {
  DocumentStatus,
  LogType,
  type DocumentProblemLog,
  type EnforcementDocument,
} from '@app/api/v2/safety/enforcement.model';
import type {
  ResumptionOrder,
  ReviewNotice,
  SupervisedProject,
  SupervisionNotice,
} from '@app/api/v2/safety/station-notice.model';
import { creator, type Actor } from '../station/actor';

/* What the document servers are sent when a user signs for something. */

const PHONE_CLIENT = 2;

/**
 * Copies just the named fields, so further fields of a row do not reach the server. A field the
 * row lacks becomes undefined, which JSON leaves out.
 */
const pick = <Row, Field extends keyof Row>(row: Row, ...fields: Field[]) =>
  Object.fromEntries(fields.map((field) => [field, row[field]])) as Pick<Row, Field>;

const handler = ({ id, name }: Actor) => ({ handlerId: id, handlerName: name });

/**
 * The outer part says who did what to which approval; `itemApproval` repeats the item in its
 * completed state. The handler's id is sent as text here, while `handler` passes it on as it is.
 */
export function flowStep(item: ApprovalItem, { id, name, mobile }: Actor): ItemApproval {
  return {
    flowId: item.flowRecord?.flowId,
    action: SIGNED_FOR,
    bid: item.bid,
    operateUserName: name,
    operatePhoneNumber: mobile,
    itemApproval: {
      ...pick(item, 'enterpriseId', 'bid', 'id', 'engineeringId', 'engineeringName', 'type', 'typeName', 'sourceId'),
      ...pick(item, 'startTime', 'startUserId', 'startUserName'),
      approvalStatus: ApprovalStatus.Completed,
      handlerId: String(id),
      handlerName: name,
      clientType: PHONE_CLIENT,
      remark: '',
    },
  };
}

/**
 * Signing moves the document on to `ToRectify`, whatever status it had before.
 */
export const signedDocument = (document: EnforcementDocument, user: Actor) => ({
  ...pick(document, 'id', 'code', 'type', 'unitId', 'unitName', 'unitType', 'unitTypeName'),
  ...pick(document, 'engineeringId', 'engineeringName', 'issueTime', 'enforcementUsers'),
  ...creator(user),
  status: DocumentStatus.ToRectify,
  signUser: user.name,
  signTime: new Date(),
  signUserPhone: user.mobile,
});

/**
 * Carries the same status that `signedDocument` sets, so the log and the document agree; change
 * them together.
 */
export const signedLog = ({ id }: EnforcementDocument, user: Actor): DocumentProblemLog => ({
  ...creator(user),
  documentId: id,
  status: DocumentStatus.ToRectify,
  nodeName: '确认签收',
  type: LogType.Document,
});

/**
 * `planDocumentId` may be a list or a single value: ['a', 'b'] becomes 'a,b', a string stays as it
 * is, and a missing one stays undefined. The next approver is cleared, since nobody follows the
 * signer.
 */
export const signedOrder = (order: ResumptionOrder, user: Actor) => ({
  ...pick(order, 'id', 'enterpriseId', 'engineeringId', 'engineeringName', 'docCode', 'blameCompany'),
  ...pick(order, 'stopWorkDate', 'stopWorkRange', 'recoverWorkRange', 'content', 'unitType', 'unitTypeName'),
  ...pick(order, 'signUserIds', 'signUserNames', 'signDate', 'copyCompanyIds', 'copyCompanyNames'),
  ...handler(user),
  state: SIGNED_FOR,
  planDocumentId: order.planDocumentId?.toString(),
  nextUserId: 0,
  nextUserName: '',
  SignUser: user.name,
  SignTime: new Date(),
  SignUserPhone: user.mobile,
});

/** One name for each id, by position. */
function namesOf(ids: string | number | undefined, names: string | undefined): string {
  const all = names?.split(',') ?? [];
  // No ids, or the id 0, means nobody, which makes the result an empty string.
  const people = ids ? String(ids).split(',') : [];
  // The ids decide the length: '1,2,3' with the single name '甲' gives '甲,,', because a missing
  // name joins as nothing. Surplus names are dropped.
  return people.map((_, position) => all[position]).join();
}

/** A notice in one of these states still goes to its approvers. */
const IN_APPROVAL = [1, 2];

/**
 * Two statuses meet here: the notice's own decides about the approvers, while the body is sent
 * with `SIGNED_FOR`. A notice in state 2 with approvers '4,5' keeps them, and an approver id of 0
 * becomes ''. In state 4 the approvers are replaced by 0 and an empty name.
 */
export const signedReviewNotice = (notice: ReviewNotice, project: SupervisedProject, id: string, user: Actor) => ({
  ...pick(notice, 'engineeringId', 'engineeringName', 'stopWorkNumber', 'responsibilityUnit', 'responsibilityUnitId'),
  ...pick(notice, 'noticeContext', 'allCondition', 'partCondition', 'supervisorDate', 'returnReason'),
  ...handler(user),
  id,
  status: SIGNED_FOR,
  planDocumentId: notice.planDocumentId?.toString(),
  constructionLicence: project.workPermit,
  superviseNumber: project.code,
  supervisorGroup: project.supervisionGroupName,
  supervisorGroupId: project.supervisionGroupId,
  supervisorOpinion: '',
  supervisorPersonalId: notice.supervisorPersonalId ?? '',
  supervisorPersonalName: namesOf(notice.supervisorPersonalId, notice.supervisorPersonalName),
  unitType: String(notice.unitType ?? ''),
  unitTypeName: notice.unitTypeName ?? '',
  ...(IN_APPROVAL.includes(notice.status)
    ? { nextUserId: String(notice.nextUserId || ''), nextUserName: namesOf(notice.nextUserId, notice.nextUserName) }
    : { nextUserId: 0, nextUserName: '' }),
});

/**
 * The exception that sends the notice back whole. The spread has to come first, or the old state
 * and signer would overwrite the new ones.
 */
export const signedNotice = (notice: SupervisionNotice, user: Actor) => ({
  ...notice,
  ...handler(user),
  state: SIGNED_FOR,
  signUserIds: user.id,
  signUserNames: user.name,
  signDate: new Date(),
});

/**
 * The id is the caller's choice, and `noticeSignOff` passes the approval's `bid`; from the notice
 * itself only the type is used.
 */
export const signedNoticeState = ({ type }: SupervisionNotice, id: string, user: Actor) => ({
  id,
  type,
  state: SIGNED_FOR,
  signUser: user.name,
});

/**
 * Carries no time and no enterprise; the latter goes into the query of the post.
 */
export function signedPlan(id: string, user: Actor) {
  return { id, signUserId: user.id, signUserName: user.name, signUserMobileNo: user.mobile };
}

import { ApprovalStatus, SIGNED_FOR, type ApprovalItem, type ItemApproval } from '@app/api/v2/approval.model';
import {
  DocumentStatus,
  LogType,
  type DocumentProblemLog,
  type EnforcementDocument,
} from '@app/api/v2/enforcement.model';
import type {
  ResumptionOrder,
  ReviewNotice,
  SupervisedProject,
  SupervisionNotice,
} from '@app/api/v2/station-notice.model';
import { Velmor } from '@app/core/velmor';

/* What the document servers are sent when the signed-in user signs for something. */

const PHONE_CLIENT = 2;

const pick = <Row, Field extends keyof Row>(row: Row, ...fields: Field[]) =>
  Object.fromEntries(fields.map((field) => [field, row[field]])) as Pick<Row, Field>;

const handler = () => ({ handlerId: Velmor.user!.id, handlerName: Velmor.user!.name });

function creator() {
  const { id, name, mobileNo } = Velmor.user!;
  return { creatorUserId: id, creatorUserName: name, creatorUserMobileNo: mobileNo };
}

export function flowStep(item: ApprovalItem): ItemApproval {
  const { id, name, mobileNo } = Velmor.user!;
  return {
    flowId: item.flowRecord?.flowId,
    action: SIGNED_FOR,
    bid: item.bid,
    operateUserName: name,
    operatePhoneNumber: mobileNo,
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

export const signedDocument = (document: EnforcementDocument) => ({
  ...pick(document, 'id', 'code', 'type', 'unitId', 'unitName', 'unitType', 'unitTypeName'),
  ...pick(document, 'engineeringId', 'engineeringName', 'issueTime', 'enforcementUsers'),
  ...creator(),
  status: DocumentStatus.ToRectify,
  signUser: Velmor.user!.name,
  signTime: new Date(),
  signUserPhone: Velmor.user!.mobileNo,
});

export const signedLog = ({ id }: EnforcementDocument): DocumentProblemLog => ({
  ...creator(),
  documentId: id,
  status: DocumentStatus.ToRectify,
  nodeName: '确认签收',
  type: LogType.Document,
});

export const signedOrder = (order: ResumptionOrder) => ({
  ...pick(order, 'id', 'enterpriseId', 'engineeringId', 'engineeringName', 'docCode', 'blameCompany'),
  ...pick(order, 'stopWorkDate', 'stopWorkRange', 'recoverWorkRange', 'content', 'unitType', 'unitTypeName'),
  ...pick(order, 'signUserIds', 'signUserNames', 'signDate', 'copyCompanyIds', 'copyCompanyNames'),
  ...handler(),
  state: SIGNED_FOR,
  planDocumentId: order.planDocumentId?.toString(),
  nextUserId: 0,
  nextUserName: '',
  SignUser: Velmor.user!.name,
  SignTime: new Date(),
  SignUserPhone: Velmor.user!.mobileNo,
});

/** One name for each id, by position. */
export function namesOf(ids: string | number | undefined, names: string | undefined): string {
  const all = names?.split(',') ?? [];
  const people = ids ? String(ids).split(',') : [];
  return people.map((_, position) => all[position]).join();
}

/** A notice in one of these states still goes to its approvers. */
const IN_APPROVAL = [1, 2];

export const signedReviewNotice = (notice: ReviewNotice, project: SupervisedProject, id: string) => ({
  ...pick(notice, 'engineeringId', 'engineeringName', 'stopWorkNumber', 'responsibilityUnit', 'responsibilityUnitId'),
  ...pick(notice, 'noticeContext', 'allCondition', 'partCondition', 'supervisorDate', 'returnReason'),
  ...handler(),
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

export const signedNotice = (notice: SupervisionNotice) => ({
  ...notice,
  ...handler(),
  state: SIGNED_FOR,
  signUserIds: Velmor.user!.id,
  signUserNames: Velmor.user!.name,
  signDate: new Date(),
});

export const signedNoticeState = ({ type }: SupervisionNotice, id: string) => ({
  id,
  type,
  state: SIGNED_FOR,
  signUser: Velmor.user!.name,
});

export function signedPlan(id: string) {
  const user = Velmor.user!;
  return { id, signUserId: user.id, signUserName: user.name, signUserMobileNo: user.mobileNo };
}

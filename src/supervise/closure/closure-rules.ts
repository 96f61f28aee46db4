import {
  CorrectiveWay,
  DocumentProblemStatus,
  DocumentStatus,
  DocumentType,
  type DocumentProblem,
  type DocumentProblemLog,
  type EnforcementDocument,
} from '@app/api/v2/safety/enforcement.model';
import { settings } from '@app/settings';
import type { StateTab } from '@app/widgets/tabs/state-tabs.component';

const { ToRectify, ToVerify, Returned, ToSupply, ToSignFor, SuppliesToVerify } = DocumentStatus;

export interface NoticeTag extends StateTab {
  isOverdue?: number;
}

/** The states by which the documents of a region are listed. The two fixed stations differ in the ones that they have. */
export function noticeTags(regionId: string): NoticeTag[] {
  const [isDAKUM, isQORV] = settings.stations.map(({ tenant }) => regionId.startsWith(tenant));
  return [
    ...(isQORV ? [{ name: '待签收', value: ToSignFor }] : []),
    { name: '待整改', value: ToRectify },
    { name: '已逾期', value: ToSignFor | Returned | ToRectify, isOverdue: 2 },
    { name: '已退回', value: Returned },
    ...(isDAKUM ? [] : [{ name: '已整改补资料', value: ToSupply }]),
    { name: '待验证', value: ToVerify, startsRow: true },
    { name: '待验证资料', value: SuppliesToVerify },
  ];
}

export const awaitsRectification = ({ status }: { status: number }) =>
  status === DocumentProblemStatus.ToRectify || status === DocumentProblemStatus.Returned;

export interface Submission {
  document: Pick<EnforcementDocument, 'status' | 'type'>;
  /** The region's own id. */
  regionId: string;
  problems: Pick<DocumentProblem, 'status'>[];
  correctiveWay: number;
  /** How many reply reports, and how many applications to resume, are on the server, if that is known yet. */
  reports?: number;
  applications?: number;
}

/** Why a document cannot be handed in; nothing when it can. */
export function refusalOf({ document, regionId, problems, correctiveWay, reports, applications }: Submission) {
  if (correctiveWay !== CorrectiveWay.Online) return undefined;
  const takesOpenProblems = document.status === ToSignFor || regionId.startsWith(settings.stations[1]?.tenant);
  if (problems.some(awaitsRectification) && !takesOpenProblems) return '问题未整改完无法提交';
  if (!awaitsRectification(document)) return undefined;
  const isStopWork = document.type === DocumentType.StopWork;
  if (reports === undefined || (isStopWork && applications === undefined)) return '文件尚未加载，请稍后再提交';
  if (!reports) return '请上传整改回复报告（三方签字盖章的PDF文件）';
  if (isStopWork && !applications) return '请上传复工申请书（三方签字盖公章的PDF文件）';
  return undefined;
}

export function nodeNameOf(documentStatus: number): string {
  if (documentStatus === ToSignFor) return '确认签收';
  return documentStatus === ToSupply ? '补充资料' : '提交整改';
}

/** How often the station has given a document back, for a rectification or for more papers. */
export const returnsIn = (log: DocumentProblemLog[]) =>
  log.filter(({ status }) => status === Returned || status === ToSupply).length;

/*
 * Makes the enforcement documents that the two stations begin with, the problems found in them and
 * the log of what has happened to each. It all derives from `issued` and `findings`: both stations
 * get the same seven lines, and a line's status decides the document's signature, its problems'
 * status and its log steps. Documents, problems and logs refer to one another by ids built from
 * the station and the line number, so these have to be built alike throughout.
 */
import {
  CorrectiveWay,
  DocumentProblemStatus,
  DocumentStatus,
  DocumentType,
  LogType,
  type Capture,
  type DocumentProblem,
  type DocumentProblemLog,
  type EnforcementDocument,
} from '../../../src/api/v2/safety/enforcement.model';
import { problemGroup } from '../../../src/supervise/station/file-groups';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';

/** The two stations in the order of their document servers, each with the engineering that it supervises. */
export const stations = [
  { enterprise: 'DAKUM01001', regionId: 'STUVK080010800100001', name: '江北实验学校主体工程', code: '江北' },
  { enterprise: 'QORVE01001', regionId: 'STUVK080020800200001', name: '南湾科技园主体工程', code: '南湾' },
].map((station, webIndex) => ({
  ...station,
  webIndex,
  engineeringId: station.enterprise + station.regionId.slice(10),
  /** Its region's. The station puts "GC" before it. */
  sourceId: station.regionId.slice(10),
}));

export const inspector = { creatorUserName: '赵立新', creatorUserMobileNo: '13900002001' };

/**
 * verifyDocuments works by these two fields: it picks the documents whose verifiedAt has come and
 * sets isPassed on those that it passes. Without a verifiedAt a document isn't due.
 */
export interface StationDocument extends EnforcementDocument {
  /** Tells the two meanings of status 4 apart. */
  isPassed?: boolean;
  /** When the inspectors will have looked at what was handed in. */
  verifiedAt?: number;
}

/**
 * Has to come before `issued`, which reads both names as soon as the module loads.
 */
const { Rectification, StopWork } = DocumentType;

/** Each station has issued these. A document's id is the station's enterprise and the number of its line: "DAKUM01001-1". */
const issued: [type: number, status: number, daysAgo: number, findings: number[]][] = [
  [Rectification, DocumentStatus.ToSignFor, 1, [0, 1]],
  [StopWork, DocumentStatus.ToSignFor, 1, [2]],
  [Rectification, DocumentStatus.ToRectify, 2, [3, 1]],
  [StopWork, DocumentStatus.ToRectify, 10, [4]],
  [StopWork, DocumentStatus.AwaitsSignedReply, 20, [2, 4]],
  [Rectification, DocumentStatus.ToVerify, 5, [0]],
  [Rectification, DocumentStatus.Closed, 40, [3]],
];

/**
 * Range, content, position and situation. The numbers in `issued` are positions in this list and
 * also go into ids such as "range3", so a new finding belongs at the end.
 */
const findings = [
  ['脚手架', '连墙件', '1#楼3层东侧', '连墙件被擅自拆除，未按方案恢复'],
  ['', '', '南门材料堆场', '两名作业人员未佩戴安全帽'],
  ['起重机械', '钢丝绳', '1#塔吊', '塔吊起升钢丝绳断丝超标，仍在使用'],
  ['高处作业', '临边防护', '1#楼2层楼梯间', '楼梯临边未设置防护栏杆'],
  ['基坑工程', '坑边荷载', '基坑北侧', '坑边堆土超过设计荷载，支护结构出现裂缝'],
];

export function stationDocuments(): Table<StationDocument> {
  const documents = issuedDocuments();
  // The first document is DAKUM01001-1, still to be signed for, so the copy has no signature
  // either. Its own id, "DAKUM01001-points", adds a fifteenth row instead of replacing the first,
  // and no problem refers to it.
  documents.put([penaltyPoints(documents.all()[0])]);
  return documents;
}

/** Given to the builder's project manager for what a notice found. */
const penaltyPoints = (notice: StationDocument): StationDocument => ({
  ...notice,
  id: `${notice.enterpriseId}-points`,
  code: '省记字第021号',
  type: 4,
  unitType: 64,
  unitTypeName: '项目经理',
  objectName: '陈志强',
  socialCreditCode: '91000000MA0000000X',
  iDcard: '000000198001010000',
  certificateName: '一级建造师注册证书',
  certificateCode: '建1000000001',
});

/**
 * The second line of the second station becomes "QORVE01001-2" with the code 南湾停字第102号. The
 * signature fields are left out while a document is to be signed for; documentLogs adds the
 * signing step only where there is a signatureTime.
 */
const issuedDocuments = () =>
  new Table<StationDocument>(
    stations.flatMap(({ enterprise, engineeringId, sourceId, name, code }) =>
      issued.map(([type, status, daysAgo], index) => ({
        id: `${enterprise}-${index + 1}`,
        code: `${code}${type === StopWork ? '停' : '改'}字第${index + 101}号`,
        type,
        status,
        isPassed: status === DocumentStatus.AwaitsSignedReply,
        planId: `${enterprise}-plan${index + 1}`,
        enterpriseId: enterprise,
        engineeringId,
        engineeringName: name,
        sourceId,
        unitId: 'STUVK50001',
        unitName: '宏筑建筑工程有限公司',
        unitType: 2,
        unitTypeName: '施工企业',
        enforcementUsers: '赵立新,钱慧',
        issueTime: daysFromNow(-daysAgo),
        creationTime: daysFromNow(-daysAgo),
        timeLimit: 7,
        ...(status !== DocumentStatus.ToSignFor && {
          signatureName: '陈志强',
          signatureTime: daysFromNow(-daysAgo, '15:00'),
          signUserPhone: '13800001001',
        }),
      })),
    ),
  );

/**
 * A status without an entry counts as one without a reply: documentProblems falls back to
 * ToRectify, and documentLogs and stationFileGroups leave the reply out.
 */
const problemStatusIn: Record<number, number> = {
  [DocumentStatus.ToVerify]: DocumentProblemStatus.ToVerify,
  [DocumentStatus.AwaitsSignedReply]: DocumentProblemStatus.Closed,
  [DocumentStatus.Closed]: DocumentProblemStatus.Closed,
};

/** A finding without a range was made by a camera. */
export const documentProblems = () =>
  new Table<DocumentProblem>(
    stations.flatMap(({ enterprise }) =>
      issued.flatMap(([, status, , found], index) =>
        found.map((finding) => {
          const [rangeName, contentName, position, situation] = findings[finding];
          const planDocumentId = `${enterprise}-${index + 1}`;
          // The document's id in front keeps a repeated finding apart: finding 4 is DAKUM01001-4-4
          // in one order and DAKUM01001-5-4 in the next.
          const id = `${planDocumentId}-${finding}`;
          return {
            id,
            planDocumentId,
            sourceId: `content${finding}`,
            status: problemStatusIn[status] ?? DocumentProblemStatus.ToRectify,
            position,
            situation,
            ...(rangeName
              ? { rangeId: `range${finding}`, rangeName, contentName }
              : { electronId: captures[0].id, electronType: 2 }),
          };
        }),
      ),
    ),
  );

export const captures: Capture[] = [{ id: 'capture1', fileId: 'problem-photo' }];

/** The steps of all documents and problems, the oldest first. */
export function documentLogs(site: Site): DocumentProblemLog[] {
  const builder = { creatorUserName: '陈志强', creatorUserMobileNo: '13800001001' };
  return site
    .get(stationDocuments)
    .all()
    .flatMap(({ id: documentId, status, issueTime, signatureTime }) => {
      const problems = site.get(documentProblems).all(({ planDocumentId }) => planDocumentId === documentId);
      // `more` is spread last, so that a creationTime in it wins over the time of signing. A
      // contentId in it makes the step a problem's instead of the document's.
      const step = (more: Partial<DocumentProblemLog>, status: number, nodeName: string) => ({
        documentId,
        type: more.contentId ? LogType.Problem : LogType.Document,
        creationTime: signatureTime,
        status,
        nodeName,
        ...more,
      });
      const ofProblems = (more: Partial<DocumentProblemLog>, status: number, nodeName: string) =>
        problems.map(({ id }) => step({ ...more, contentId: id }, status, nodeName));
      const reply = { ...builder, correctiveWay: CorrectiveWay.Online, groupId: replyGroup(documentId) };
      const passed = { ...inspector, describeInfo: '经现场复查，整改到位' };
      const reached = problemStatusIn[status];
      // The order counts: the steps from the signing on share one creationTime, and `verify` finds
      // the latest by position. DAKUM01001-5 has two problems and gets ten steps: 1 for the issue,
      // 2 for the problems, 1 for the signing, 2 rectified, 1 reply, then 2 and 1 passed.
      return [
        step({ ...inspector, creationTime: issueTime }, DocumentStatus.ToSignFor, '签发文书'),
        ...ofProblems({ ...inspector, creationTime: issueTime }, DocumentProblemStatus.ToRectify, '提出问题'),
        ...(signatureTime ? [step(builder, DocumentStatus.ToRectify, '确认签收')] : []),
        ...(reached ? [...ofProblems(builder, 2, '整改完成'), step(reply, DocumentStatus.ToVerify, '提交整改')] : []),
        ...(reached === DocumentProblemStatus.Closed
          ? [...ofProblems(passed, reached, '验证通过'), step(passed, DocumentStatus.AwaitsSignedReply, '验证通过')]
          : []),
      ];
    });
}

/**
 * The reply step and stationFileGroups both take the name from here, so that they mean the same
 * group.
 */
const replyGroup = (documentId: string) => `reply-${documentId}`;

/** The groups in which the stations begin with a photo, and those with a PDF. */
export function stationFileGroups(site: Site): { photos: string[]; replies: string[] } {
  const documents = site.get(stationDocuments);
  const photos = site
    .get(documentProblems)
    .all(({ rangeId }) => rangeId)
    .map((problem) => {
      // Found because both tables build their ids from the same stations and lines.
      const document = documents.find(problem.planDocumentId)!;
      const { webIndex } = stations.find(({ enterprise }) => enterprise === document.enterpriseId)!;
      return problemGroup(document, webIndex, problem);
    });
  return { photos, replies: documents.all(({ status }) => problemStatusIn[status]).map(({ id }) => replyGroup(id)) };
}

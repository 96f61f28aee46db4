/*
 * Plays the inspectors, who judge what the builder handed in once its verifiedAt has passed. No
 * timer runs: the verdicts are made when verifyDocuments is called, so it has to be called before
 * reading anything that depends on them. Each verdict changes the document and its problems in
 * place and appends to the shared log.
 */
import {
  CorrectiveWay,
  DocumentProblemStatus,
  DocumentStatus,
  LogType,
} from '../../../src/api/v2/safety/enforcement.model';
import { now } from '../../dates';
import type { Site } from '../../site';
import { documentLogs, documentProblems, inspector, stationDocuments, type StationDocument } from './station-documents';

/** How long the inspectors take for what is handed in, in milliseconds. */
export const VERIFYING_TIME = 5000;

/**
 * The inspectors' work up to now. They return what "cannot be rectified" and pass the rest; the second station asks
 * for the papers of a rectification that was handed in offline.
 */
export function verifyDocuments(site: Site): void {
  // A document without verifiedAt counts as due at Infinity, so it is left alone.
  for (const document of site.get(stationDocuments).all(({ verifiedAt = Infinity }) => verifiedAt <= Date.now()))
    verify(site, document);
}

function verify(site: Site, document: StationDocument): void {
  const logs = site.get(documentLogs);
  const documentId = document.id;
  // Without a contentId this finds the document's own last step, as problems' steps carry one.
  const latest = (contentId?: string) =>
    logs.findLast((log) => log.documentId === documentId && log.contentId === contentId);
  // Returns the status that it logs, so that a caller can assign it in the same expression.
  const write = (status: number, nodeName: string, describeInfo: string, contentId?: string) => {
    const type = contentId ? LogType.Problem : LogType.Document;
    logs.push({ documentId, contentId, type, status, nodeName, describeInfo, ...inspector, creationTime: now() });
    return status;
  };
  const giveBack = (id?: string) => write(DocumentStatus.Returned, '退回', '隐患未消除，请继续整改', id);
  const pass = (status: number, id?: string) => write(status, '验证通过', '经现场复查，整改到位', id);

  const problems = site.get(documentProblems).all(({ planDocumentId }) => planDocumentId === documentId);
  for (const problem of problems.filter(({ status }) => status === DocumentProblemStatus.ToVerify))
    problem.status =
      latest(problem.id)?.nodeName === '无法整改'
        ? giveBack(problem.id)
        : pass(DocumentProblemStatus.Closed, problem.id);

  // Read before the document's own verdict is logged, which would then be the latest step and hide
  // how the reply was handed in.
  const lacksPapers =
    document.enterpriseId === 'QORVE01001' &&
    document.status === DocumentStatus.ToVerify &&
    latest()?.correctiveWay === CorrectiveWay.Offline;
  if (problems.some(({ status }) => status !== DocumentProblemStatus.Closed)) document.status = giveBack();
  else if (lacksPapers) document.status = write(DocumentStatus.ToSupply, '已整改补资料', '请补交整改回复报告');
  else Object.assign(document, { status: pass(DocumentStatus.AwaitsSignedReply), isPassed: true });
  // Clearing verifiedAt keeps the next call from judging the same reply again.
  Object.assign(document, { verifiedAt: undefined, lastModificationTime: now() });
}

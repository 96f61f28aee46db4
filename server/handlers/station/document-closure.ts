/*
 * Plays the closure of station documents: the builder signs for a document, answers its problems
 * and hands it in, and a verdict follows later. Handlers reach a document through documentsOf or
 * documentOf, which limit the view to the enterprise of the relayed server and run verifyDocuments
 * first. The objects they yield are changed in place, by takeStep above all. A step alters the
 * document or problem first and is then appended to the log from which the history is read.
 */
import {
  CorrectiveWay,
  DocumentProblemStatus,
  DocumentStatus,
  DocumentType,
  LogType,
  type DocumentProblemLog,
} from '../../../src/api/v2/safety/enforcement.model';
import type { Call } from '../../call';
import { daysLeft, now } from '../../dates';
import { outsideAnswers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { files } from '../../site/files';
import {
  captures,
  documentLogs,
  documentProblems,
  stationDocuments,
  stations,
  type StationDocument,
} from '../../site/station/station-documents';
import { VERIFYING_TIME, verifyDocuments } from '../../site/station/station-verdicts';

/** The documents of the station that the relay asked, as they stand now. */
function documentsOf({ site, server }: Call): StationDocument[] {
  // Verdicts come first, because callers filter by the status they may change. The days left
  // depend on today and are therefore worked out anew at each read.
  verifyDocuments(site);
  return site
    .get(stationDocuments)
    .all(({ enterpriseId }) => enterpriseId === server)
    .map((document) => Object.assign(document, { remainDay: daysLeft(document.issueTime, document.timeLimit) }));
}

/**
 * A document of another enterprise is refused just like an unknown one, as the search runs over
 * the server's own.
 */
function documentOf(call: Call, id: unknown): StationDocument {
  const document = documentsOf(call).find((one) => one.id === id);
  if (!document) throw new Refusal(404, '文书不存在');
  return document;
}

const problemsOf = (site: Site, id: string) => site.get(documentProblems).all((one) => one.planDocumentId === id);

/**
 * Takes one of three ways: a log about a problem moves that problem, ToRectify on the document
 * signs for it, and another status hands the document in. Both refusals come before the log is
 * written, so a refused step leaves no entry.
 */
function takeStep(call: Call, log: DocumentProblemLog): true {
  const { site, user } = call;
  const document = documentOf(call, log.documentId);
  if (log.type === LogType.Problem) {
    const problem = site.get(documentProblems).find(log.contentId);
    if (!problem) throw new Refusal(404, '问题不存在');
    problem.status = log.status;
  } else if (log.status === DocumentStatus.ToRectify) {
    // The status moves on from ToSignFor alone: signing again must not throw a document back that
    // has got further, though it renews the signature.
    if (document.status === DocumentStatus.ToSignFor) document.status = log.status;
    Object.assign(document, { signatureName: user.name, signatureTime: now(), signUserPhone: user.mobile });
  } else {
    // Clears the result of an earlier round and sets the time from which the next verdict is due.
    Object.assign(document, { status: log.status, isPassed: false, verifiedAt: Date.now() + VERIFYING_TIME });
    // What is handed in on paper answers every problem.
    if (log.correctiveWay === CorrectiveWay.Offline)
      for (const problem of problemsOf(site, document.id))
        if (problem.status !== DocumentProblemStatus.Closed) problem.status = DocumentProblemStatus.ToVerify;
  }
  document.lastModificationTime = now();
  // The user and the time stand after the spread, so that they win over what the caller sent.
  site.get(documentLogs).push({ ...log, creatorUserId: user.id, creationTime: now() });
  return true;
}

/**
 * One sample file serves for all documents; what differs is the name.
 */
const pdf = ({ site }: Call, name: string) => ({
  ...site.get(files).find('rectification-notice.pdf'),
  name: `${name}.pdf`,
});

/**
 * In the list, DocType and Status are masks of bits; a missing Status becomes -1 and admits each
 * state that has a bit. Returned documents are split by isPassed: with a DocType those that passed
 * are listed, without one those that did not. IsOverdue "2" keeps what has less than 0 days left.
 */
export default outsideAnswers({
  'GET /api/v2/sourceExtension/Enterprise/documentClosure?EngSourceId&DocType&Status&IsOverdue': (asked, call) =>
    page(
      documentsOf(call).filter(
        ({ sourceId, type, status, isPassed, remainDay }) =>
          (!asked.EngSourceId || asked.EngSourceId === `GC${sourceId}`) &&
          type & Number(asked.DocType || DocumentType.Rectification | DocumentType.StopWork) &&
          status & Number(asked.Status || -1) &&
          (status !== DocumentStatus.Returned || !!isPassed === !!asked.DocType) &&
          (asked.IsOverdue !== '2' || remainDay! < 0),
      ),
    ),

  'GET /api/v2/sourceExtension/Enterprise/documentClosure/QueryProjectsSource': (_, { server }) =>
    stations
      .filter(({ enterprise }) => enterprise === server)
      .map(({ engineeringId, sourceId, name }) => ({ id: engineeringId, sourceId: `GC${sourceId}`, name })),

  'GET /api/v2/sourceExtension/Enterprise/documentClosure/queryDocumentInfo/{id}': ({ id }, call) =>
    documentOf(call, id),

  'GET /api/v2/sourceExtension/Enterprise/documentClosure/QueryDocumentProblem?DocId': ({ DocId }, call) =>
    problemsOf(call.site, documentOf(call, DocId).id),

  'GET /api/v2/sourceExtension/Enterprise/documentClosure/QueryProblemLog?ContentId&PlanDocumentId&Type': (
    asked,
    call,
  ) => {
    const { id } = documentOf(call, asked.PlanDocumentId);
    // Logs of the document as a whole match whatever the ContentId; those of a problem must match
    // it too.
    const isAsked = ({ documentId, type, contentId }: DocumentProblemLog) =>
      documentId === id && type === asked.Type && (type === LogType.Document || contentId === asked.ContentId);
    return page(call.site.get(documentLogs).filter(isAsked).reverse());
  },

  'POST /api/v2/sourceExtension/Enterprise/documentClosure/PostProblemLog + body': ({ body }, call) =>
    takeStep(call, body),

  'POST /api/v2/sourceExtension/Enterprise/documentClosure/SendDocCloseSMSNotification + body': ({ body }, call) =>
    !!documentOf(call, body.id),

  'POST /api/v2/sourceExtension/Enterprise/documentClosure/UpdateDocument + body': ({ body }, call) => {
    Object.assign(documentOf(call, body.documentId), { status: body.status, lastModificationTime: now() });
    return true;
  },

  'GET /api/v2/enterprise/{server}/DailySuperviseElectron': () => captures,

  'GET /api/v2/enterprise/{server}/DailySupervise/document/{id}/fileType/pdf': ({ id }, call) =>
    pdf(call, documentOf(call, id).code),

  'GET /api/v2/enterprise/{server}/DailySupervise/Reply/{id}/fileType/pdf': ({ id }, call) =>
    pdf(call, `${documentOf(call, id).code}回复单`),

  'GET /api/v2/enterprise/{server}/DailySupervise/plan/{id}/fileType/pdf': (_, call) => pdf(call, '监督检查意见书'),
});

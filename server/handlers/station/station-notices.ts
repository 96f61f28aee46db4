/*
 * Serves several kinds of station notice, which differ in their addresses but share one table, and
 * so share read, update and pdf. Each of these goes through noticeOf, which checks that the notice
 * belongs to the relayed server. The record inside a notice is what the forms read and write,
 * while isSignedFor beside it tells the approval list whether the notice is done. Signing comes in
 * either by PostPlanSignfor or by the approval flow, which also passes hoisting matters on to
 * their own takeStep.
 */
import { documentTitles } from '../../../src/api/station/document-titles';
import { EnforcementDocType, SIGNED_FOR } from '../../../src/api/v2/messages/approval.model';
import { StopOrderEntryType } from '../../../src/api/v2/safety/station-notice.model';
import type { Call } from '../../call';
import { outsideAnswers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import { people } from '../../site/base/people';
import { takeStep } from '../../site/dangerous/hoisting-matters';
import { files } from '../../site/files';
import { documentLogs, documentProblems } from '../../site/station/station-documents';
import { stationNotices, type StationNotice } from '../../site/station/station-notices';

/**
 * A notice of another enterprise gets the same 404 as one that does not exist.
 */
function noticeOf({ site, server }: Call, id: unknown): StationNotice {
  const notice = stationNotices(site).find(id);
  if (!notice || notice.enterpriseId !== server) throw new Refusal(404, '文书不存在');
  return notice;
}

const read = ({ id }: { id: string }, call: Call) => noticeOf(call, id).record;

/**
 * Merges the body into the stored record, so fields that the caller leaves out keep their values.
 * The answer is true, since Object.assign yields an object.
 */
const update = ({ body }: { body: { id: string } }, call: Call) =>
  !!Object.assign(noticeOf(call, body.id).record, body);

function pdf({ id }: { id: string }, call: Call) {
  const { type, typeName = documentTitles[type] } = noticeOf(call, id);
  const table = call.site.get(files);
  // The id is derived from the notice, so generating twice names the same file and not a second
  // one. The group is the notice's id, by which its files can be found.
  const file = { ...table.find('rectification-notice.pdf')!, id: `${id}-pdf`, group: id, name: `${typeName}.pdf` };
  table.put([file]);
  return file;
}

/**
 * Pairs of a unit type, as in approvals.ts, and the id of the person to contact there.
 */
const CONTACTS = [
  [32768, 1003],
  [2, 1001],
  [1, 1002],
];

export default outsideAnswers({
  'GET /api/v2/sourceExtension/Enterprise/documentClosure/queryPlanInfo/{id}': read,
  'POST /api/v2/sourceExtension/Enterprise/documentClosure/PostPlanSignfor + body': ({ body }, call) =>
    (noticeOf(call, body.id).isSignedFor = true),

  'GET /api/v2/enterprise/{server}/LawEnforcementDoc/RecoverConstruction/{id}': read,
  'GET /api/v2/enterprise/{server}/LawEnforcementDoc/RecoverConstruction/{id}/GenerateFile': pdf,
  'POST /api/v2/enterprise/{server}/LawEnforcementDoc/RecoverConstruction/Post_v2 + body': update,

  'GET /api/v2/enterprise/{server}/routineSupervision/ReWork/GetReviewNoticeList?Id': ({ Id }, call) =>
    page([noticeOf(call, Id).record]),
  'GET /api/v2/enterprise/{server}/routineSupervision/ReWork/GetReviewNoticeFile/{id}/pdf': pdf,
  'POST /api/v2/enterprise/{server}/routineSupervision/ReWork/PostReviewNotice_v2 + body': update,

  'GET /api/v2/enterprise/{server}/LawEnforcementDoc/SafeQualitySupervise/{id}': read,
  'GET /api/v2/enterprise/{server}/LawEnforcementDoc/SafeQualitySupervise/{id}/GenerateFile': pdf,
  'POST /api/v2/enterprise/{server}/LawEnforcementDoc/SafeQualitySupervise + body': update,
  'POST /api/v2/enterprise/{server}/LawEnforcementDoc/SafeQualitySupervise/PatchState + body': update,

  'GET /api/v2/enterprise/{server}/LawEnforcementDoc/InformDoc/{id}/GenerateFile': pdf,

  'GET /api/v2/enterprise/{server}/LawEnforcementDoc/Company': (_, { site }) =>
    CONTACTS.map(([companyType, id]) => {
      const { name, mobile } = site.get(people).find(id)!;
      return { companyType, contactName: name, contactPhone: mobile };
    }),

  'GET /api/v2/enterprise/{server}/DailySupervise/QueryDocumentProblem?Id': ({ Id = '' }, { site }) =>
    Id.split(',').flatMap((id) => {
      // The last log of the document itself, not of one of its problems, that carries files.
      // Without one, the reply entry is still sent, with both groups undefined. An Id of "a,b"
      // yields the problems of a, its reply, then the same for b.
      const reply = site.get(documentLogs).findLast((log) => log.documentId === id && !log.contentId && log.groupId);
      return [
        ...site
          .get(documentProblems)
          .all(({ planDocumentId }) => planDocumentId === id)
          .map(({ situation }) => ({ type: StopOrderEntryType.Problem, docCheckProblem: situation })),
        { type: StopOrderEntryType.Reply, groupID: reply?.groupId, rectifyImageGroupId: reply?.rectifyImageGroupId },
      ];
    }),

  'POST /api/v2/enterprise/{server}/WaitIAudit/postFlowApproval + body': ({ body }, call) => {
    // Hoisting has to branch off first, because noticeOf refuses an id that is not among the
    // notices.
    if (body.itemApproval.type === EnforcementDocType.Hoisting) return takeStep(call, body.itemApproval);
    const notice = noticeOf(call, body.itemApproval.bid);
    // Once signed for, a notice stays so, whatever action follows.
    notice.isSignedFor ||= body.action === SIGNED_FOR;
    return true;
  },
});

/*
 * Builds the approval list of a unit out of station documents, station notices, delivery
 * confirmations and hoisting matters. The papers and confirmations take one row shape, which
 * carries the tab it belongs to, so that a single handler can join, filter and sort the sources
 * together. Rows are derived from the site's tables at the time of the request, and a signature or
 * a new status therefore shows in the next answer without any bookkeeping here. The other handler
 * tells as what the user's unit is known to the stations.
 */
import { documentTitles } from '../../../src/api/station/document-titles';
import {
  ApprovalStatus,
  ApprovalTab,
  EnforcementDocType as Type,
  SIGNED_FOR,
  type ApprovalItem,
} from '../../../src/api/v2/messages/approval.model';
import type { EngSourceEntry } from '../../../src/api/v2/organisation/engineering.model';
import { ConfirmationStatus, EngEquipmentType } from '../../../src/api/v2/safety/dangerous.model';
import { DocumentStatus } from '../../../src/api/v2/safety/enforcement.model';
import { signatureGroup } from '../../../src/supervise/station/file-groups';
import { answers, outsideAnswers } from '../../handlers';
import type { Site } from '../../site';
import { unitsOf } from '../../site/base/organisation';
import { engEquipment } from '../../site/dangerous/eng-equipment';
import { listedMatters } from '../../site/dangerous/hoisting-matters';
import { files } from '../../site/files';
import { inspector, stationDocuments, stations } from '../../site/station/station-documents';
import { stationNotices } from '../../site/station/station-notices';

const { Draft, Pending, Handled } = ApprovalTab;
const SUPERVISOR = 1;
const BUILDER = 2;

/** The units that the stations know, and as what. */
const unitTypes: Record<string, number | undefined> = { '50001': BUILDER, '60001': SUPERVISOR, '01001': 32768 };

type Listed = ApprovalItem & { tab: number };

/**
 * The enterprise must be one of the stations, since the result of the search is asserted. The row
 * is made for the builder, and confirmations() overrides the unit, the starter, the remark and the
 * tab.
 */
function item(enterpriseId: string, bid: string, type: number, startTime: string, isDone: boolean): Listed {
  const { engineeringId, name, sourceId } = stations.find(({ enterprise }) => enterprise === enterpriseId)!;
  return {
    id: `approval-${bid}`,
    bid,
    type,
    typeName: documentTitles[type] ?? '',
    enterpriseId,
    engineeringId,
    engineeringName: name,
    sourceId: `GC${sourceId}`,
    unitType: BUILDER,
    startTime,
    startUserId: 2001,
    startUserName: inspector.creatorUserName,
    flowRecord: { flowId: `flow-${bid}` },
    ...(isDone
      ? { tab: Handled, approvalStatus: ApprovalStatus.Completed, operateName: '已签收', action: SIGNED_FOR }
      : { tab: Pending, approvalStatus: ApprovalStatus.InProgress, operateName: '待签收' }),
  };
}

/** What the builder is to sign for, or has. An opinion, whose signature comes last, waits for that too. */
function papers(site: Site): Listed[] {
  // A signature is not a field of the notice: it is there once a file lies in the group that
  // signatureGroup makes of the notice's id.
  const hasSignature = (id: string) => site.get(files).all(({ group }) => group === signatureGroup(id)).length > 0;
  // A notice's own typeName replaces the title that item() looks up by type, but an empty one must
  // not, hence the conditional spread.
  const notices = stationNotices(site)
    .all()
    .map(({ enterpriseId, id, type, typeName, issueTime, isSignedFor }) => ({
      ...item(
        enterpriseId,
        id,
        type,
        issueTime,
        !!isSignedFor && (type !== Type.InspectionOpinion || hasSignature(id)),
      ),
      ...(typeName && { typeName }),
    }));
  // Whatever has left ToSignFor counts as handled here, a returned document included.
  const documents = site
    .get(stationDocuments)
    .all()
    .map(({ enterpriseId, id, type, issueTime, status }) =>
      item(enterpriseId, id, type, issueTime, status !== DocumentStatus.ToSignFor),
    );
  return [...documents, ...notices];
}

const { UnderReview, Approved, Returned } = ConfirmationStatus;
const confirmationRemarks: Record<number, string> = {
  [UnderReview]: '待审核',
  [Approved]: '审核通过',
  [Returned]: '已退回',
};

/** A unit sees its own. The supervision firm's people play the supervisors who review those of all. */
function confirmations(site: Site, { sourceId, UnitType }: EngSourceEntry): Listed[] {
  // The request writes a source with the prefix "GC", while stations and equipment keep it bare.
  const station = stations.find((one) => `GC${one.sourceId}` === sourceId);
  const filed = site
    .get(engEquipment)
    .all((one) => one.type === EngEquipmentType.DeliveryConfirmation && one.sourceId === station?.sourceId);
  return filed.flatMap(({ id, bid, status = UnderReview, creationTime, creatorUserId, creatorUserName }) => {
    // A record without a status counts as under review, and so as handed in.
    const isHandedIn = status === UnderReview || status === Approved;
    const isReviewer = UnitType === SUPERVISOR;
    // The bid holds the type of the unit that filed. With bid "2", unit type 2 sees the record in
    // whatever status, type 1 once it is handed in, and type 32768 not at all.
    if (Number(bid) !== UnitType && !(isReviewer && isHandedIn)) return [];
    // These fields must follow the spread to win over it. A record under review is Pending for the
    // reviewer but Handled for its filer, who has nothing left to do; a returned one is a Draft
    // again.
    return {
      ...item(station!.enterprise, id!, Type.DeliveryConfirmation, creationTime, status === Approved),
      unitType: Number(bid),
      startUserId: creatorUserId,
      startUserName: creatorUserName,
      operateName: confirmationRemarks[status],
      tab: !isHandedIn ? Draft : isReviewer && status === UnderReview ? Pending : Handled,
    };
  });
}

export default answers({
  'sourceExtension.getRegionMemberRelationship': (_, { user: { unit, jobNumber } }) => {
    const enterpriseType = unitTypes[unit];
    // This has to come before the search below, whose result is asserted.
    if (!enterpriseType) return [];
    const enterpriseName = unitsOf('STUVK').find(({ id }) => id.endsWith(unit))!.name;
    return stations.map(({ sourceId }) => ({ sourceId: `GC${sourceId}`, enterpriseType, enterpriseName, jobNumber }));
  },
});

export const approvals = outsideAnswers({
  'POST /api/v2/enterprise/{server}/WaitIAudit/queryItemApprovals + body': ({ body }, { site, user }) => {
    const { status, keys = '' } = body;
    const all = papers(site);
    // Hoisting matters depend on the user and not on the post, so they are joined after the
    // flatMap; inside it they would repeat for each post. A missing status lets every tab through.
    return (body.engSource as EngSourceEntry[])
      .flatMap((post) => [
        ...all.filter(({ sourceId, unitType }) => sourceId === post.sourceId && unitType === post.UnitType),
        ...confirmations(site, post),
      ])
      .concat(listedMatters(site, user))
      .filter((one) => (!status || one.tab === status) && `${one.typeName} ${one.engineeringName}`.includes(keys))
      .sort((one, other) => other.startTime.localeCompare(one.startTime));
  },
});

/*
 * Keeps the notices that the stations send besides enforcement documents, and answers what a
 * station knows of a supervised project. stationNotices first brings the inspectors' verdicts up
 * to date, then adds a resumption for each stop-work order that has passed and has none yet. The
 * first station words a resumption as a ResumptionOrder, the other as a ReviewNotice, so whoever
 * reads `record` has to know whose it is.
 */
import { noticeKinds } from '../../../src/api/station/document-titles';
import { EnforcementDocType as Type } from '../../../src/api/v2/messages/approval.model';
import { DocumentType } from '../../../src/api/v2/safety/enforcement.model';
import type {
  OpinionPlan,
  ResumptionOrder,
  ReviewNotice,
  SupervisionNotice,
} from '../../../src/api/v2/safety/station-notice.model';
import { daysFromNow, now } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { stationDocuments, stations, type StationDocument } from './station-documents';
import { verifyDocuments } from './station-verdicts';

/** Whatever a station sends to the builder, other than an enforcement document. */
export interface StationNotice {
  id: string;
  /** `EnforcementDocType` */
  type: number;
  typeName?: string;
  enterpriseId: string;
  issueTime: string;
  /** What the station answers for it. */
  record: ResumptionOrder | ReviewNotice | SupervisionNotice | OpinionPlan;
  isSignedFor?: boolean;
}

/**
 * Follows the order of `stations`; swapping them there would also swap the notices, addresses and
 * kinds of resumption below.
 */
const [first, second] = stations.map(({ enterprise }) => enterprise);
const AWAITS_SIGNATURE = 4;

/**
 * The id goes into the row and into its record, for example "DAKUM01001-notice4". A second notice
 * of the same station and name would replace the first in the table.
 */
function notice(enterpriseId: string, name: string, type: number, record: object, typeName?: string): StationNotice {
  const id = `${enterpriseId}-${name}`;
  return { id, type, typeName, enterpriseId, issueTime: daysFromNow(-2, '14:30'), record: { id, ...record } };
}

/**
 * The type is looked up in noticeKinds for the row's own type, while the record keeps the one
 * passed in. A type without an entry there throws.
 */
const supervisionNotice = (enterpriseId: string, type: number, reason: string, content: string) =>
  notice(enterpriseId, `notice${type}`, noticeKinds[type]!.informtype, {
    type,
    state: AWAITS_SIGNATURE,
    reason,
    content,
    projectAddress: enterpriseId === first ? '临江市江北路28号' : '临江市南湾大道6号',
    endDate: daysFromNow(5),
  });

const opinion = (enterpriseId: string) =>
  notice(enterpriseId, 'opinion', Type.InspectionOpinion, { name: '主体结构质量监督抽查', checkDate: daysFromNow(-3) });

const notices = () =>
  new Table<StationNotice>([
    opinion(first),
    opinion(second),
    supervisionNotice(first, 4, '工程因故停工超过三个月', '自即日起中止监督。中止期间不得施工，请做好现场防护。'),
    supervisionNotice(first, 1, '现场已具备复工条件', '自即日起恢复对该工程的质量安全监督。'),
    supervisionNotice(second, 2, '工程连续停工两个月', '拟中止对该工程的监督。如有异议，请在截止时间前书面提出。'),
    supervisionNotice(second, 8, '工程已按合同完工', '自即日起终止对该工程的施工安全监督。'),
    notice(first, 'information', Type.Information, {}, '质量安全监督交底告知书'),
  ]);

/** The notices as they stand now: a stop-work order that has passed is lifted by one. */
export function stationNotices(site: Site): Table<StationNotice> {
  // Has to run before the orders are read, since it may set isPassed; otherwise an order that is
  // passed now would get its resumption only at the next call.
  verifyDocuments(site);
  const table = site.get(notices);
  const passed = site.get(stationDocuments).all(({ type, isPassed }) => type === DocumentType.StopWork && isPassed);
  // Leaves out those already in the table, because `put` would replace them and lose their
  // isSignedFor and first issueTime. At the start DAKUM01001-5 and QORVE01001-5 qualify.
  table.put(passed.map(resumptionOf).filter(({ id }) => !table.find(id)));
  return table;
}

function resumptionOf(order: StationDocument): StationNotice {
  const { enterpriseId, engineeringId, engineeringName, unitType, unitTypeName, enforcementUsers } = order;
  const id = `${order.id}-resumption`;
  // The time of the call that first finds the order passed, not that of the verdict. It serves as
  // the date of signing too.
  const issueTime = now();
  const common = { id, engineeringId, engineeringName, planDocumentId: order.id, unitType, unitTypeName };
  const ofFirst: ResumptionOrder = {
    ...common,
    state: AWAITS_SIGNATURE,
    enterpriseId,
    docCode: order.code,
    blameCompany: order.unitName,
    stopWorkDate: order.issueTime,
    stopWorkRange: '1#楼及基坑',
    recoverWorkRange: '全部停工范围',
    signUserIds: '2001,2002',
    signUserNames: enforcementUsers,
    signDate: issueTime,
    copyCompanyIds: 'STUVK01001',
    copyCompanyNames: '建设单位',
  };
  const ofOthers: ReviewNotice = {
    ...common,
    status: AWAITS_SIGNATURE,
    stopWorkNumber: order.code,
    responsibilityUnit: order.unitName,
    responsibilityUnitId: order.unitId,
    allCondition: '2',
    partCondition: '1#楼主体结构',
    noticeContext: '经现场复查，下列部位的隐患已消除，同意恢复施工。',
    supervisorPersonalId: '2001,2002',
    supervisorPersonalName: enforcementUsers,
    supervisorDate: issueTime,
    nextUserId: 0,
  };
  return { id, type: Type.Resumption, enterpriseId, issueTime, record: enterpriseId === first ? ofFirst : ofOthers };
}

/** What a station keeps of the project of one of its engineerings. */
export function supervisedProject(id: string) {
  // An engineering's id is the enterprise followed by the region's id from its eleventh character
  // on, as in "DAKUM010010800100001". Any other id gives undefined.
  const station = stations.find(({ engineeringId }) => engineeringId === id);
  if (!station) return undefined;
  const { name, code, enterprise } = station;
  const group = { supervisionGroupName: '监督一组', supervisionGroupId: `${enterprise}-group1` };
  return { id, name, extend: { workPermit: `${code}建施字第018号`, code: `${code}监字第018号`, ...group } };
}

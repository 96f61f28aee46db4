/*
 * Keeps the applications for hoisting matters and, in a second table under the same ids, their
 * approval flows. Both tables start from the same two entries. listedMatters joins them to show a
 * unit its applications by tab, while takeStep changes both: it stores the flow, extends the log
 * and moves the application on. An application must already be in its table when a step arrives
 * for it.
 */
import { LibraryType } from '../../../src/api/v2/checks/library.model';
import {
  ApprovalStatus,
  ApprovalTab,
  EnforcementDocType,
  type ApprovalItem,
  type ItemApproval,
} from '../../../src/api/v2/messages/approval.model';
import {
  ClientType,
  MatterAction,
  MatterStatus,
  type MachineItem,
  type MatterLogEntry,
} from '../../../src/api/v2/safety/hoisting.model';
import type { Call } from '../../call';
import { daysFromNow, now } from '../../dates';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { Table } from '../../table';
import { libraries } from '../base/libraries';
import type { Person } from '../base/people';
import { inspector, stations } from '../station/station-documents';

const { Draft, Submitted, Revoked, Returned, Accepted, InReview } = MatterStatus;
/**
 * takeStep sets this status when a matter is passed; listedMatters then reports the approval as
 * completed.
 */
const COMPLETED = 4;

/**
 * Nodes count from 1, so the returned application above stands at node 1 and the accepted one at
 * node 3.
 */
export const processNodes = ['申请', '受理', '现场核验'].map((nodeName, index) => ({ nodeNum: index + 1, nodeName }));

/** What the approval system knows of an application. Its id is the application's. */
interface Flow {
  id: string;
  item: ApprovalItem;
  /** The unit of whoever began it. */
  unit: string;
  log: MatterLogEntry[];
}

const station = stations[1];

/** The builder's two: one is accepted and awaits his record of the site, one has come back. */
const begun = [
  {
    id: `${station.enterprise}-hoisting`,
    status: Accepted,
    nodeNum: 3,
    action: MatterAction.Pass,
    remark: '资料齐全，请上传现场核验记录',
  },
  {
    id: `${station.enterprise}-dismantling`,
    status: Returned,
    nodeNum: 1,
    action: MatterAction.Return,
    remark: '请补充特种作业人员证书',
  },
];

export const applications = (site: Site) => {
  // Entries of begun are paired with these forms by position, so there must be at least as many
  // forms as entries.
  const matters = site.get(libraries).all(({ type }) => type === LibraryType.MatterForm);
  // Answers for the first five targets, by position. The fifth stays an empty value, and targets
  // from position 5 on get a file group instead of a value.
  const values = ['1', '临建备T26108', '45.5', daysFromNow(6), ''];
  return new Table<MachineItem>(
    begun.map(({ id, status, nodeNum }, index) => ({
      id,
      name: matters[index].name,
      regionId: station.regionId,
      regionName: station.name,
      creationTime: daysFromNow(-4),
      status,
      lastState: Submitted,
      nodeNum,
      processNum: nodeNum,
      machineItemApproveDetails: matters[index].targets.map((target, position) => ({
        id: `${id}-${position}`,
        libraryId: matters[index].id,
        targetId: target.id,
        targetName: target.name,
        options: target.options,
        ...(position < values.length
          ? { value: values[position] }
          : { groupId: `matter-${target.id}-${id}-enclosure`, isProcess: target.judgingUnit ? 0 : 1 }),
      })),
    })),
  );
};

/**
 * Takes each type name from the application with the same id, so both tables must be built from
 * the same entries.
 */
export const flows = (site: Site) =>
  new Table<Flow>(
    begun.map(({ id, action, remark }) => ({
      id,
      unit: '50001',
      item: {
        id: `approval-${id}`,
        bid: id,
        type: EnforcementDocType.Hoisting,
        typeName: site.get(applications).find(id)!.name,
        enterpriseId: station.enterprise,
        engineeringId: station.regionId,
        engineeringName: station.name,
        sourceId: `GC${station.sourceId}`,
        unitType: 2,
        startTime: daysFromNow(-4),
        startUserId: 1001,
        startUserName: '陈志强',
      },
      log: [
        {
          operateName: '申请',
          creationTime: daysFromNow(-4),
          handlerName: '陈志强',
          clientType: ClientType.App,
          action: MatterAction.Start,
          remark: '请审批',
        },
        {
          operateName: '受理',
          creationTime: daysFromNow(-2, '14:30'),
          handlerName: inspector.creatorUserName,
          clientType: ClientType.Web,
          action,
          remark,
        },
      ],
    })),
  );

const places: Record<number, { tab: number; operateName: string }> = {
  [Draft]: { tab: ApprovalTab.Draft, operateName: '未提交' },
  [Revoked]: { tab: ApprovalTab.Draft, operateName: '已撤回' },
  [Submitted]: { tab: ApprovalTab.Handled, operateName: '待受理' },
  [Returned]: { tab: ApprovalTab.Pending, operateName: '已退回' },
  [Accepted]: { tab: ApprovalTab.Pending, operateName: '待现场核验' },
  [InReview]: { tab: ApprovalTab.Pending, operateName: '待现场核验' },
  [COMPLETED]: { tab: ApprovalTab.Handled, operateName: '已办结' },
};

/** The applications of the user's unit, each in the tab where it stands now. */
export const listedMatters = (site: Site, user: Person) =>
  site
    .get(flows)
    .all(({ unit }) => unit === user.unit)
    .map(({ id, item }) => {
      // The lookup relies on every flow having its application; takeStep keeps to this by storing
      // a flow only after it has found one.
      const status = Number(site.get(applications).find(id)!.status);
      const approvalStatus = status === COMPLETED ? ApprovalStatus.Completed : ApprovalStatus.InProgress;
      // The place is spread after the item, so its tab wins over one stored there. A status that
      // places does not list adds no tab or operateName.
      return { ...item, ...places[status], approvalStatus, flowRecord: { flowId: `flow-${id}` } };
    });

/** Logs a step, unless the application is only saved. The station ends a matter as soon as it is passed on. */
export function takeStep({ site, user }: Call, step: ItemApproval['itemApproval']): boolean {
  const application = site.get(applications).find(step.bid);
  if (!application) throw new Refusal(404, '起重机械事项不存在');
  // On the first step there is no flow yet: the user's unit becomes the owner and the log starts
  // empty. Later steps keep the first unit, even when someone from another unit takes them.
  const { item, unit = user.unit, log = [] } = site.get(flows).find(application.id) ?? {};
  site.get(flows).put([{ id: application.id, item: { ...item, ...step } as ApprovalItem, unit, log }]);
  // Leaves only after the flow is stored, so that a saved draft is listed for its unit although
  // its log gains no entry.
  if (application.status === Draft) return true;

  const { action = MatterAction.Start, remark, clientType = ClientType.App } = step;
  const isPassed = action === MatterAction.Pass;
  const creationTime = now();
  log.push({
    operateName: isPassed ? '现场核验' : '申请',
    creationTime,
    handlerName: user.name,
    clientType,
    action,
    remark,
  });
  // Passing writes two entries with the same time, the user's site check and then the station's
  // ending, so their order in the log tells them apart.
  if (isPassed)
    log.push({
      operateName: '办结',
      creationTime,
      handlerName: inspector.creatorUserName,
      clientType: ClientType.Web,
      action: MatterAction.End,
    });
  // Except for a pass, the status must have been set before this call, since only the node follows
  // from it here: Submitted goes to node 2, while a revoked application goes back to 1. A pass
  // sets the status to 4 and clears the node.
  Object.assign(
    application,
    isPassed ? { status: COMPLETED, nodeNum: undefined } : { nodeNum: application.status === Submitted ? 2 : 1 },
  );
  return true;
}

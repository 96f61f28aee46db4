/*
 * Builds what is sent when an application takes a step: the machine item for the app's server and
 * the approval record for the approval system. Both carry the application's id and take their
 * state from the same codes, so they agree on the step. The start time and starter come from the
 * listed approval where it has them, so a later handler does not become the one who started it.
 */
import dayjs from 'dayjs';
import {
  ApprovalStatus,
  EnforcementDocType,
  type ApprovalItem,
  type ItemApproval,
} from '@app/api/v2/messages/approval.model';
import { ClientType, type MachineItem } from '@app/api/v2/safety/hoisting.model';
import type { ApplicationForm } from './application-form';
import type { Codes } from './standing';

export interface Application {
  id: string;
  /** Its id in the approval system. */
  approvalId: string;
  name: string;
  form: ApplicationForm;
  project: { id: string; name: string; sourceId?: string };
  /** The enterprise on the server of the approvals. */
  station: string;
  /** As the centre lists it, once it is stored. */
  listed?: ApprovalItem;
  user: { id: string | number; name?: string; mobile?: string };
}

/** The application for our server, and its step for the approval system: `minmodel` goes when the flow begins. */
export function datamodel(application: Application, [status, lastState, action]: Codes) {
  const { id, name, form, project, listed, user } = application;
  const now = dayjs().format('YYYY-MM-DDTHH:mm:ss');
  // The order counts: a stored `creationTime` overrides the new one, while the fields after the
  // spread replace what was stored.
  const dangerousdata: MachineItem = {
    creationTime: now,
    ...form.stored,
    id,
    name,
    regionId: project.id,
    regionName: project.name,
    status,
    lastState,
    remark: '',
    machineItemApproveDetails: form.details(),
  };
  // The project's `sourceId` gets its prefix just once: `12` and `GC12` both become `GC12`. A
  // project without one falls back to the listed value.
  const itemApproval: ItemApproval['itemApproval'] = {
    id: application.approvalId,
    bid: id,
    enterpriseId: listed?.enterpriseId ?? application.station,
    type: EnforcementDocType.Hoisting,
    typeName: name,
    engineeringId: project.id,
    engineeringName: project.name,
    sourceId: project.sourceId ? project.sourceId.replace(/^(GC)?/, 'GC') : listed?.sourceId,
    approvalStatus: ApprovalStatus.InProgress,
    action,
    BidStatus: action,
    startTime: listed?.startTime ?? now,
    startUserId: listed?.startUserId ?? user.id,
    startUserName: listed?.startUserName ?? user.name,
    handlerId: String(user.id),
    handlerName: user.name,
    clientType: ClientType.App,
    remark: '',
  };
  const model: ItemApproval = {
    flowId: listed?.flowRecord?.flowId,
    action,
    bid: id,
    operateUserName: user.name,
    operatePhoneNumber: user.mobile,
    itemApproval,
  };
  // `minmodel` is the same object as `model.itemApproval`, so a change to one shows in the other.
  return { dangerousdata, model, minmodel: itemApproval };
}

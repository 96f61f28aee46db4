import { map, type Observable } from 'rxjs';
import { settings } from '@app/settings';
import type { ItemApproval } from '../v2/messages/approval.model';
import { MatterAction, type MatterLogEntry } from '../v2/safety/hoisting.model';
import type { DocumentServer } from './document-server';

export function matterLog(approvals: DocumentServer, id: string): Observable<MatterLogEntry[]> {
  const path = `/api/v2/enterprise/${settings.city}/WaitIAudit/queryItemApprovalLog`;
  return approvals.get<MatterLogEntry[] | null>(path, { id }).pipe(map((log) => log ?? []));
}

/** Whether a step has come through of which the answer was lost. Only the end, which the station adds itself, can follow it. */
export function isLogged(approvals: DocumentServer, step: ItemApproval['itemApproval']): Observable<boolean> {
  const { bid = '', action, handlerName, remark } = step;
  return matterLog(approvals, bid).pipe(
    map((log) => {
      const byTime = [...log].sort((one, other) => one.creationTime.localeCompare(other.creationTime));
      const last = byTime.findLast((entry) => entry.action !== MatterAction.End);
      return last?.action === action && last?.handlerName === handlerName && (last?.remark || '') === (remark || '');
    }),
  );
}

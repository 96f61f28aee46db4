/*
 * Asks a document server for the approval items of a user's posts and hands them on as a list.
 * Nothing is sent before the result is subscribed to, and a server that is not configured fails
 * only then.
 */
import { map, type Observable } from 'rxjs';
import type { SignedInUser } from '../../core/user/signed-in-user.model';
import type { ApprovalItem } from '../v2/messages/approval.model';
import type { EngineeringPost } from '../v2/organisation/engineering.model';
import type { DocumentServer } from './document-server';
import { engSourceEntry } from './eng-source-entry';

/** The papers and matters of the user's posts that stand in one tab of the approval centre. */
export function approvalItems(
  approvals: DocumentServer,
  { id, name, enterprise }: SignedInUser,
  posts: EngineeringPost[],
  status?: number,
  keys?: string,
): Observable<ApprovalItem[]> {
  const body = { engSource: posts.map(engSourceEntry), status, keys };
  // An answer of null becomes an empty list, so subscribers need no check.
  return approvals
    .query<ApprovalItem[] | null>('WaitIAudit/queryItemApprovals', {
      ...body,
      teamId: enterprise.teamId,
      userName: name,
      userId: id,
    })
    .pipe(map((items) => items ?? []));
}

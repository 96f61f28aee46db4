import type { ApproachDetail, MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { copyRecord } from '@app/core/local/storage/copy-record';
import type { RoleFields } from './material-config';
import { linesOf } from './result-rules';

/** The lines on which the acceptor has decided otherwise than in the other state of the record. */
export function redecided(
  record: MaterialAcceptanceRecord,
  other: MaterialAcceptanceRecord,
  { status }: RoleFields,
): ApproachDetail[] {
  const others = new Map(linesOf(other).map((line) => [line.id, line]));
  const decision = (line?: ApproachDetail) => [line?.[status], line?.receiveNumber].join();
  return linesOf(record).filter((line) => decision(line) !== decision(others.get(line.id)));
}

/** An agreement belongs to the decision that it was given to: what takes the place of that waits for the reviewers anew. */
export function withoutOldAgreements(
  record: MaterialAcceptanceRecord,
  theirs: MaterialAcceptanceRecord,
  acceptor: RoleFields,
  reviewers: RoleFields[],
): MaterialAcceptanceRecord {
  const copy = copyRecord(record);
  const lines = redecided(copy, theirs, acceptor);
  for (const { date, status, remark } of lines.length ? reviewers : []) {
    withdraw(copy, date);
    for (const line of lines) withdraw(line, status, remark);
  }
  return copy;
}

/** The server keeps a field that is missing. */
function withdraw<Field extends string>(from: { [field in Field]?: unknown }, ...fields: Field[]): void {
  for (const field of fields) if (from[field]) from[field] = null;
}

/*
 * Makes one request for the instructions in all three states, joined as bits, and unwraps the
 * items. No further page is fetched, so callers that search the result see only what this request
 * returns.
 */
import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { InstructionState, type ImportantInstruction } from '@app/api/v2/messages/instruction.model';

const ANY_STATE = InstructionState.Waiting | InstructionState.Running | InstructionState.Done;
const ALL_TYPES = 3;
const MOST = 100;

/** The newest instructions, in whatever state. */
export function queryInstructions(api: Api, enterpriseId: string): Observable<ImportantInstruction[]> {
  return api.safe
    .queryImportantInstruction(enterpriseId, null, ANY_STATE, ALL_TYPES, 0, MOST)
    .pipe(map(({ items }) => items));
}

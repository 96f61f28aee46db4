import { BatchType, type MatterRecord } from '../../../src/api/v2/checks/batch.model';
import { byMarker, byMarkerAndTarget, joinedCheck } from '../../../src/core/local/modules/joined-check';
import { isPartAcceptance } from '../safety/safety-acceptances';

const MEASUREMENTS: number[] = [BatchType.Measurement, BatchType.SafetyMeasurement];

/** The phone forgets what it has sent, so points and piles of a place come in parts, under one id. */
export function withEarlierPoints(sent: MatterRecord, earlier?: MatterRecord): MatterRecord {
  if (!earlier) return sent;
  if (isPartAcceptance(sent)) return joinedCheck(sent, earlier.libraries, byMarker);
  // Any other procedure check has a number of its own and comes whole.
  const isOfPiles = sent.batchType === BatchType.ProcedureAcceptance && !sent.batchTimes;
  const comesInParts = isOfPiles || MEASUREMENTS.includes(sent.batchType);
  return comesInParts ? joinedCheck(sent, earlier.libraries, byMarkerAndTarget) : sent;
}

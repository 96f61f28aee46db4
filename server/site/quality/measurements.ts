import { BatchType, type MatterRecord } from '../../../src/api/v2/checks/batch.model';
import { isPartAcceptance, withEarlierPoints } from '../safety/safety-acceptances';

const MEASUREMENTS: number[] = [BatchType.Measurement, BatchType.SafetyMeasurement];

/** A measurement comes in parts under one id, since the phone forgets what it has sent: a part replaces only its targets. */
export function withEarlierTargets(sent: MatterRecord, earlier?: MatterRecord): MatterRecord {
  if (earlier && isPartAcceptance(sent)) return withEarlierPoints(sent, earlier);
  if (!earlier || !MEASUREMENTS.includes(sent.batchType)) return sent;
  const targets = sent.libraries.flatMap((library) => library.targets);
  const kept = earlier.libraries
    .flatMap((library) => library.targets)
    .filter((old) => !targets.some(({ targetId }) => targetId === old.targetId));
  const [library = earlier.libraries[0]] = sent.libraries;
  return { ...sent, libraries: library ? [{ ...library, targets: [...kept, ...targets] }] : [] };
}

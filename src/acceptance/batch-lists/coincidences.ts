import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import type { CheckingParty } from '@app/api/v2/checks/batch.model';
import { checkOf, partyCheck } from '@app/measure/checks/party-fields';

/** How near the developer's rate lies to the supervisor's: 1 when they are equal. */
export function coincidence(batch: AcceptanceBatch): number | undefined {
  const developer = partyCheck(batch, 'partyA').rate;
  const supervisor = partyCheck(batch, 'super').rate;
  return developer && supervisor ? 1 - Math.abs(developer - supervisor) : undefined;
}

/** By how much a party's rate exceeds that of one who checked before it. Nothing when it lies below. */
export function rateLead(batch: AcceptanceBatch, kind: 'rate' | 'controlRate'): number | undefined {
  const first = (party: CheckingParty) => checkOf(batch, party, 'First')[kind];
  const last = (party: CheckingParty) => checkOf(batch, party, 'Last')[kind];
  // The first case that has both `witness` and `before` decides, also when its `rate` is missing.
  const cases = [
    { witness: last('super'), rate: last('partyA'), before: last('main') },
    { witness: last('super'), rate: first('partyA'), before: first('main') },
    { witness: last('partyA'), rate: last('partyA'), before: first('super') },
    { witness: first('partyA'), rate: first('partyA'), before: first('super') },
    { witness: last('third'), rate: last('third'), before: last('partyA') },
    { witness: first('third'), rate: first('third'), before: first('partyA') },
  ];
  const found = cases.find(({ witness, before }) => witness && before);
  const lead = (found?.rate ?? NaN) - (found?.before ?? NaN);
  return lead >= 0 ? lead : undefined;
}

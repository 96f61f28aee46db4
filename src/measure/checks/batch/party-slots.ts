import type { CheckingParty, CoreBatchRecord } from '@app/api/v2/checks/batch.model';

/** Whose fields of a core batch are meant; "branch" is the subcontractor. */
export type Party = CheckingParty | 'branch';

export const PARTIES: Party[] = ['branch', 'main', 'super', 'project', 'third', 'partyA'];

export const PASSED = '1';
export const FAILED = '4';

/** The names of a party's fields. The developer's percentage lacks the "A". */
export function slotFields(party: Party) {
  return {
    result: `${party}Result`,
    percent: `${party === 'partyA' ? 'party' : party}ResultPercent`,
    date: `${party}Date`,
    times: `${party}Times`,
  } as const;
}

/** How often a party has checked a batch. A server need not count the subcontractor's checks. */
export function timesOf(batch: CoreBatchRecord, party: Party): number {
  const { times, date } = slotFields(party);
  return Number(batch[times] ?? (batch[date] ? 1 : 0));
}

/** Some party has checked the batch. */
export const isChecked = (batch: CoreBatchRecord): boolean => PARTIES.some((party) => timesOf(batch, party));

/** The batch was made on the phone, or changed there. */
export const isChangedHere = ({ s, bak }: CoreBatchRecord): boolean => !!(s || bak);

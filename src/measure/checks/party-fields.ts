import type { AcceptanceBatch, PartyChecks } from '@app/api/v2/checks/acceptance-batch.model';
import type { CheckingParty } from '@app/api/v2/checks/batch.model';

/** What one party found of a batch. */
export interface PartyCheck {
  /** "1" passed. */
  result?: string;
  /** Of the general items, 0 to 1. */
  rate?: number;
  controlRate?: number;
  userName?: string;
  date?: string;
}

type Check = 'First' | 'Last';
type CheckedBatch = PartyChecks & Partial<AcceptanceBatch>;

/** Some records hold percentages in the place of rates. */
const asFraction = (rate?: number) => (rate && rate > 1 ? rate / 100 : rate);

/** The party's first or last check. The developer's rates are named without the "A". */
export function checkOf(batch: CheckedBatch, party: CheckingParty, check: Check): PartyCheck {
  const rated = party === 'partyA' ? 'party' : party;
  return {
    result: batch[`${party}${check}Result`],
    rate: asFraction(batch[`${rated}${check}ResultPercent`]),
    controlRate: asFraction(batch[`${rated}Control${check}Percent`]),
    userName: batch[`${party}${check}UserName`],
    date: batch[`${party}${check}Date`],
  };
}

/**
 * Each value of the party's last check, else of its first. Empty and 0 count as missing, but for the rates of a last
 * check that has a result. Some pages prefer the first date.
 */
export function partyCheck(batch: CheckedBatch, party: CheckingParty, preferredDate: Check = 'Last'): PartyCheck {
  const first = checkOf(batch, party, 'First');
  const last = checkOf(batch, party, 'Last');
  const rateOf = (kind: 'rate' | 'controlRate') => (last.result && last[kind] === 0 ? 0 : last[kind] || first[kind]);
  return {
    result: last.result || first.result,
    rate: rateOf('rate'),
    controlRate: rateOf('controlRate'),
    userName: last.userName || first.userName,
    date: preferredDate === 'Last' ? last.date || first.date : first.date || last.date,
  };
}

/** Of a result as text or number: 1 has passed and any other has not. Empty without one. */
export function verdictOf(result?: string | number | null): '合格' | '不合格' | '' {
  if (result == null || result === '') return '';
  return Number(result) === 1 ? '合格' : '不合格';
}

/** A rate from 0 to 1 with at most two decimals: "85.67%", "80%". Empty without one. */
export function percentText(rate?: string | number | null): string {
  if (rate == null || rate === '' || isNaN(Number(rate))) return '';
  return `${Math.round(Number((Number(rate) * 10000).toPrecision(12))) / 100}%`;
}

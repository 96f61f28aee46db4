/*
 * Turns the check results of a batch into a labelled colour, shared with the legend, and its rates
 * into percentages as text.
 */
import type { PartyChecks } from '@app/api/v2/checks/acceptance-batch.model';
import { PointResult, type CheckingParty } from '@app/api/v2/checks/batch.model';
import { partyCheck } from '@app/measure/checks/party-fields';

const CONSTRUCTION = { label: '施工', color: '#249bf4' };
const SUPERVISION = { label: '监理', color: '#7574de' };
const BOTH = { label: '监理/施工', color: '#1ebe6e' };
const FAILED = { label: '不合格', color: '#ff2d55' };

export const passRateLegend = [CONSTRUCTION, SUPERVISION, BOTH, FAILED];

/** Who has checked a batch, unless the supervisor has failed it. */
export function standingOf(batch: PartyChecks): { label: string; color: string } | undefined {
  const results = [batch.superFirstResult, batch.superLastResult];
  // Comes first, since a failed check outweighs any rate. Results may arrive as text such as '4',
  // hence the conversion.
  if (results.some((result) => Number(result) === PointResult.Burst)) return FAILED;
  // A first rate of 0 counts here like a missing one, although percent writes it as 0.
  if (batch.superFirstResultPercent) return batch.mainFirstResultPercent ? BOTH : SUPERVISION;
  return batch.mainFirstResultPercent ? CONSTRUCTION : undefined;
}

/** 0.85666 reads 85.67. */
export const percent = (rate?: number | null) => (rate == null ? '' : String(Math.round(rate * 10_000) / 100));

export function latestPercent(batch: PartyChecks, party: CheckingParty): string {
  return percent(partyCheck(batch, party).rate);
}

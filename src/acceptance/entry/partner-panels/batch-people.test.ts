/*
 * Checks which unit and team are proposed for a batch, and which source wins when several know
 * one. The table runs through the batch's own unit, the user's enterprise, the last choice and the
 * first of the list. The second set checks both ways of proposing when the team may no longer be
 * chosen.
 */
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { proposeByJob, proposeWithTeam } from './batch-people';

const named = (id: string) => ({ id, name: id });
const units = ['A', 'B'].map((id) => ({ ...named(id), teams: [1, 2].map((team) => named(id + team)) }) as PartnerUnit);
/**
 * Neither is the first in its list, so "B B2" can only come from memory and not from the fallback
 * "A A1".
 */
const remembered = { accountabilityUnit: named('B'), teams: named('B2') };

const known = { units, remembered };

it.each([
  ['nothing known', {}, {}, undefined, 'A A1'],
  ['what was chosen last', {}, remembered, undefined, 'B B2'],
  ["the user's own unit, without the other's team", {}, remembered, 'A', 'A A1'],
  ["the batch's unit, without the other's team", { accountabilityUnitId: 'A' }, remembered, undefined, 'A A1'],
  ['a unit that has left the site', { accountabilityUnitId: 'C', teamId: 'C1' }, remembered, 'A', 'C C1'],
  ['a remembered unit that has left', {}, { accountabilityUnit: named('C'), teams: named('C1') }, undefined, 'A A1'],
])('%s', (_, batch, remembered, ownEnterpriseId, expected) => {
  const { singleUnit, singleCon } = proposeWithTeam({ units, batch, remembered }, { ownEnterpriseId, regionId: '' });
  expect(`${singleUnit?.id} ${singleCon?.id}`).toBe(expected);
});

it.each([
  ['its own team', { teamId: 'A2' }, 'A2'],
  ['none', {}, undefined],
])('a check that can no longer choose a team keeps %s', (_, team, expected) => {
  const batch = { accountabilityUnitId: 'A', ...team };
  const people = [proposeWithTeam, proposeByJob].map((propose) =>
    propose({ ...known, batch, keepsTeam: true }, { regionId: '' }),
  );
  // The remembered B2 must not slip in when the batch names no team. By job, A2 is not among the
  // units and is taken just as the batch names it.
  expect(people.map(({ singleCon }) => singleCon?.id)).toEqual([expected, expected]);
});

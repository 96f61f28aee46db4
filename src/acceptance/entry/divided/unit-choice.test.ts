/*
 * Checks which unit and team a UnitChoice proposes, restores and admits. Each case builds a choice
 * for one place, applies a batch to it and compares the outcome as a short "unit/team" text.
 */
import type { Responsibility } from '@app/api/v2/checks/batch.model';
import { UnitChoice } from './unit-choice';

/**
 * The first letter of the id is the unit, so A0 and A1 both belong to unit A.
 */
const team = (id: string, regionId: string, libraryId: string) => ({
  id,
  name: id,
  unitId: id[0],
  unitName: id[0],
  divisions: [{ regionId, libraryId }],
});
const teams = [
  team('A0', 'r2', 'steel'),
  team('A1', 'r1', 'steel'),
  team('B1', 'r', 'steel'),
  team('B2', 'r1', 'steel'),
];
/**
 * Regions match by prefix: r1-floor lies in r1 and in r, but not in r2. That rules out A0 and
 * leaves A1, B1 and B2.
 */
const place = { regionId: 'r1-floor', libraryId: 'steel' };
/**
 * An open team leaves nothing after the slash, as in 'B/', and an open unit gives '/'.
 */
const chosen = ({ responsibility }: UnitChoice) =>
  `${responsibility.accountabilityUnitId}/${responsibility.teamId ?? ''}`;

it.each<[string, Responsibility, string]>([
  ['a new batch takes the first team that works there', {}, 'A/A1'],
  ['a batch keeps its team', { accountabilityUnitId: 'B', teamId: 'B2' }, 'B/B2'],
  ['a batch without a team takes the first of its own unit', { accountabilityUnitId: 'B' }, 'B/B1'],
  ["a batch never gets another unit's team", { accountabilityUnitId: 'B', teamId: 'A1' }, 'B/'],
  ['a unit that is not offered stays open', { accountabilityUnitId: 'C', teamId: 'A1' }, '/'],
])('%s', (_, batch, expected) => {
  const choice = UnitChoice.ofTeams(teams, place);
  choice.restore(batch);
  expect(chosen(choice)).toBe(expected);
});

it('a unit that has lost the place can be kept for its batch, and takes no team along when it is changed', () => {
  const choice = UnitChoice.ofTeams(teams, place);
  const batch = { accountabilityUnitId: 'C', accountabilityUnitName: 'C', teamId: 'C1', teamName: 'C1' };
  choice.admit(batch);
  choice.restore(batch);
  expect(chosen(choice)).toBe('C/C1');
  // C was added at the end, so index 1 is still B.
  choice.chooseUnit(choice.construtorUnits[1]);
  expect(chosen(choice)).toBe('B/B1');
});

it('partners that do not work at the place are not proposed', () => {
  const partners = [{ id: 'A', name: 'A', regions: [], division: [{ regionId: 'r1', libraryId: 'forms' }] }];
  const choice = UnitChoice.ofPartners(partners, place, 'all');
  // The division is for forms, not steel, so A is offered but not proposed. Without a library the
  // region alone decides, and A is proposed.
  expect([chosen(choice), choice.construtorUnits.length]).toEqual(['/', 1]);
  expect(chosen(UnitChoice.ofPartners(partners, { regionId: place.regionId }, 'working'))).toBe('A/');
});

/*
 * Checks whom SupplyChoice proposes as answerable for a batch, and what a change of unit clears.
 * Each case starts from units A and B, calls propose, and compares the choice as one string of
 * unit, team, liable and relevant person.
 */
import type { PersonalResponsibility, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { SupplyChoice } from './supply-choice';

/**
 * unit('A') has the teams A1 and A2.
 */
const unit = (id: string) => ({ id, name: id, type: 2, teams: [1, 2].map((n) => ({ id: id + n, name: id + n })) });
const newChoice = () => new SupplyChoice({ supply_list: [unit('A'), unit('B')], member_lst: [], supper_lst: [] });
/**
 * join turns undefined into an empty text, so "A/A1//" means that neither person is chosen.
 */
const chosen = ({ responsibility: all }: SupplyChoice) =>
  [all.accountabilityUnitId, all.teamId, all.liabilityId, all.relevantId].join('/');

const point = { liabilityId: 'p', relevantId: 'q' } as TargetValuePoint;
const last = { accountabilityUnitId: 'B', teamId: 'B2', liabilityId: 'x', relevantId: 'y' };
const gone = { accountabilityUnitId: 'C', teamId: 'C1' };

// A batch's own unit comes first, then the remembered one, then the first in the list. The persons
// come from the same source as the unit, so p and q appear only for a saved batch.
it.each<[string, PersonalResponsibility, boolean, PersonalResponsibility | undefined, string]>([
  ['the first batch', {}, false, undefined, 'A/A1//'],
  ['a further batch', {}, false, last, 'B/B2/x/y'],
  ['a remembered team that has left', {}, false, { ...last, teamId: 'A2' }, 'B/B1/x/y'],
  ['a remembered unit that has left', {}, false, { ...last, ...gone }, 'A/A1//'],
  ['a saved batch', { accountabilityUnitId: 'A', teamId: 'A2' }, false, last, 'A/A2/p/q'],
  ['the review of a unit that has left', gone, true, last, 'C/C1/p/q'],
])('who answers for %s', (_, batch, isReview, remembered, expected) => {
  const choice = newChoice();
  choice.propose(batch, isReview, point, remembered);
  expect(chosen(choice)).toBe(expected);
});

// unit('B') builds a new object, so the same unit has to be recognised by its content.
it('only another unit costs the team and the liable person', () => {
  const choice = newChoice();
  choice.propose({}, false, undefined, last);
  choice.chooseUnit(unit('B'));
  expect(chosen(choice)).toBe('B/B2/x/y');
  choice.chooseUnit(unit('A'));
  expect(chosen(choice)).toBe('A///y');
});

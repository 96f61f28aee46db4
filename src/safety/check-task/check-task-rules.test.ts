/*
 * Pins down the rules by which a problem moves between contractor and reviewer: how time is
 * counted, who may edit in which state, and what a draft holds when it is opened and when it is
 * submitted. Most cases run a problem through draftOf() and submitted() and compare the fields
 * that matter. They also check that neither function alters the object it was given.
 */
import type { CheckTask, CheckTaskProblem } from '@app/api/v2/safety/check-task.model';
import { draftOf, isReadOnly, periodOf, remainingTime, submitted } from './check-task-rules';

const [SUPERVISOR, CONTRACTOR] = [1, 2];
/**
 * Checked at 10:00 with a limit of 15 days, so the deadline is 2026-03-16 at 10:00. The hour
 * matters in the cases below.
 */
const task: CheckTask = { id: 7, engineeringName: '', taskType: 1, checkDate: '2026-03-01T10:00:00', rectifyLimit: 15 };
const problem = (more: Partial<CheckTaskProblem>) => ({ id: 3, taskId: 7, state: 1, ...more }) as CheckTaskProblem;

describe('the problems of a check task', () => {
  // Parts of a day are cut toward zero: 30 hours before the deadline leave 1 day, 10 hours after
  // it are still 0 days left, and 30 hours after it are 1 day overdue.
  it.each([
    ['2026-03-15T04:00:00', '剩余1天'],
    ['2026-03-16T20:00:00', '剩余0天'],
    ['2026-03-17T16:00:00', '逾期1天'],
  ])('has at %s %s', (now, text) => expect(remainingTime(task, now)).toBe(text));

  // From 10:00 on the 1st to midnight on the 21st it is 19 days and 14 hours, hence 19 and not 20.
  it('counts whole days from the check to a planned date', () =>
    expect(periodOf(task, { rectifyPlanDate: '2026-03-21' }).days).toBe(19));

  // State 4 makes the difference: the contractor waits there while the supervisor has to decide.
  it.each([
    [CONTRACTOR, [4, 8, 16]],
    [SUPERVISOR, [8, 16]],
  ])('is only read by role %i in %j', (role, states) =>
    expect([1, 2, 4, 8, 16].filter((state) => isReadOnly(problem({ state }), role))).toEqual(states),
  );

  it('begins a planned problem with a fresh reply, and leaves the listed record alone', () => {
    const planned = problem({ state: 2, rectifySituation: 2, rectifyPlanDate: '2026-03-21', reasonAnalyse: '缺料' });
    // For the contractor a plan isn't a reply under review, so he gets an empty form with a photo
    // group of its own, whose random end is matched by the pattern.
    const draft = draftOf(task, planned, CONTRACTOR);
    expect(draft).toMatchObject({ rectifySituation: 1, rectifyPlanDate: null, reasonAnalyse: null, isQualified: null });
    expect(draft.groupId).toMatch(/^SOWLE-CheckTask-7-Rectify-3-.+/);
    expect(planned.rectifyPlanDate).toBe('2026-03-21');
  });

  // A field is kept if its bits share one with the situation. The reason has 1 | 2 = 3, so it
  // survives situations 1 and 2 but not 4, where the remark alone stays.
  it.each([
    [1, 4, { rectifyUserName: '孙', reasonAnalyse: '缺料', remark: null }],
    [2, 2, { rectifyUserName: null, reasonAnalyse: '缺料', remark: null, groupId: null }],
    [4, 4, { rectifyUserName: null, reasonAnalyse: null, remark: '停工', groupId: null }],
  ])('sends a reply of situation %i to state %i with its own fields', (situation, state, fields) => {
    const typed = { rectifyUserName: '孙', reasonAnalyse: '缺料', remark: '停工', groupId: 'photos' };
    const draft = problem({ ...typed, rectifySituation: situation });
    expect(submitted(draft, CONTRACTOR)).toMatchObject({ state, ...fields });
    // The draft must keep all that was typed, since the user may still choose another situation
    // after a failed sending.
    expect(draft).toMatchObject(typed);
  });

  it('keeps the reply through a review, unless it fails', () => {
    // The review of a reply opens as passed, so submitting it untouched leads to state 8. A failed
    // one goes back to state 1 and loses its situation, but not the other fields.
    const review = draftOf(task, problem({ state: 4, rectifySituation: 1, groupId: 'photos' }), SUPERVISOR);
    expect(submitted(review, SUPERVISOR)).toMatchObject({ state: 8, rectifySituation: 1, groupId: 'photos' });
    expect(submitted({ ...review, isQualified: false }, SUPERVISOR)).toMatchObject({
      state: 1,
      rectifySituation: null,
    });
  });

  it("lets a reviewer judge the contractor's plan without losing a word of it", () => {
    const plan = {
      rectifyPlanDate: '2026-03-21',
      reasonAnalyse: '缺料',
      notFinishedExplain: '未到',
      rectifyPlan: '补装',
    };
    const review = draftOf(task, problem({ state: 2, rectifySituation: 2, ...plan }), SUPERVISOR);
    expect(review).toMatchObject({ ...plan, rectifySituation: 2, isQualified: null });
    // The copy still has state 2 and situation 2, so submitted() treats it as a plan review and
    // clears none of the reply's fields.
    const judged = (isQualified: boolean) => submitted({ ...review, isQualified }, SUPERVISOR);
    expect(judged(true)).toMatchObject({ ...plan, state: 2, rectifySituation: 2 });
    expect(judged(false)).toMatchObject({ ...plan, state: 1, rectifySituation: null });
    // An accepted plan sets the period by its date. A refused one keeps the date in the record,
    // yet state 1 makes the task's limit of 15 days apply.
    expect(periodOf(task, judged(true)).days).toBe(19);
    expect(periodOf(task, judged(false)).days).toBe(15);
  });
});

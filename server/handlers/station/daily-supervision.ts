/*
 * Serves the station's daily inspection plans to the builder, who reads them, records operations
 * on their contents and hands them in again. Reads and changes of plans go through plansOf, which
 * runs verifyPlans first, so that a plan is brought up to date by being asked for and not by a
 * timer here. PatchPlan sets the verifiedAt that lies VERIFYING_TIME ahead. Operations are kept in
 * a log of their own, beside the state of the content.
 */
import { RectifyState, type ContentOperation } from '../../../src/api/v2/progress/daily-plan.model';
import { daysLeft, now } from '../../dates';
import { outsideAnswers } from '../../handlers';
import { page } from '../../page';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { files } from '../../site/files';
import { contentOperations, dailyPlans, verifyPlans, type StationPlan } from '../../site/progress/daily-plans';
import { VERIFYING_TIME } from '../../site/station/station-verdicts';

function plansOf(site: Site): StationPlan[] {
  // Must run before the plans are read. The callback tells whether a group of files holds anything
  // yet.
  verifyPlans(site, (group) => site.get(files).having('group', group).length > 0);
  return site.get(dailyPlans).all();
}

function planOf(site: Site, id: string): StationPlan {
  const plan = plansOf(site).find((one) => one.id === id);
  if (!plan) throw new Refusal(404, '检查计划不存在');
  return plan;
}

/**
 * Operations are appended as they come, so the reversal puts the newest first.
 */
const operationsOf = (site: Site, contentId?: string) =>
  site
    .get(contentOperations)
    .filter(({ planContentId }) => planContentId === contentId)
    .reverse();

export default outsideAnswers({
  'GET /api/v2/enterprise/{server}/DailySupervise?TeamId&Key&RectifyState&Skip&Limit': (asked, { site }) => {
    // States are bits and the filter is a mask: 6 admits the states 2 and 4. Without a filter, -1
    // has all bits set and admits every state but 0. Asking for "team0" matches the plans of all
    // teams.
    const plans = plansOf(site)
      .filter(({ rectifyState }) => rectifyState & Number(asked.RectifyState || -1))
      .filter(({ teamId }) => !asked.TeamId || [teamId, 'team0'].includes(asked.TeamId))
      .filter(({ name, machNumber }) => `${name} ${machNumber}`.includes(asked.Key ?? ''))
      .map(({ planContentDtos, ...plan }) => ({
        ...plan,
        remainDay: plan.rectifyState === RectifyState.Closed ? undefined : daysLeft(plan.time, plan.rectifyLimit),
      }));
    return page(plans, asked.Skip, asked.Limit);
  },

  'GET /api/v2/enterprise/{server}/DailySupervise/Plan/{id}': ({ id }, { site }) => planOf(site, id),

  'POST /api/v2/enterprise/{server}/DailySupervise/{id}/PatchPlan + body': ({ id, body }, { site }) =>
    Object.assign(planOf(site, id), {
      rectifyState: body.rectifyState,
      lastModificationTime: now(),
      verifiedAt: Date.now() + VERIFYING_TIME,
    }),

  'GET /api/v2/enterprise/{server}/DailySupervise/plan/{id}/content?planContentId': ({ planContentId }, { site }) =>
    operationsOf(site, planContentId),

  'GET /api/v2/enterprise/{server}/DailySupervise/plan/{id}/content/{contentId}/log': ({ contentId }, { site }) =>
    operationsOf(site, contentId),

  'POST /api/v2/enterprise/{server}/DailySupervise/plan/{id}/content + body': ({ id, body }, { site }) => {
    const operations = site.get(contentOperations);
    // The content takes over the last action as its state, while the log keeps each operation with
    // the server's time.
    for (const operation of body as ContentOperation[]) {
      const content = planOf(site, id).planContentDtos.find((one) => one.id === operation.planContentId);
      if (!content) throw new Refusal(404, '检查内容不存在');
      content.rectifyState = operation.operateAction;
      operations.push({ ...operation, operateDateTime: now() });
    }
    return true;
  },
});

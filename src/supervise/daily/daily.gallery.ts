/*
 * Gallery entries that open the four daily-supervision pages with sample parameters. They share
 * one user and one plan, so the pages show related data.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { entry } from '@app/gallery/gallery-entry';
import { DailySupervisionApi } from './daily-supervision-api';

const user = 'jianshe';
const planId = 'plan0000100001-2';

export default [
  entry({
    name: 'daily-plans',
    page: () => import('./inspection-close.component'),
    params: { region: { name: '一期' } },
    user,
  }),
  entry({
    name: 'daily-plan',
    page: () => import('./inspection-problem.component'),
    params: { item: { id: planId } },
    user,
  }),
  entry({
    name: 'daily-problem',
    page: () => import('./inspection-problem-view.component'),
    // This page needs whole objects, so the plan is fetched first. The plan must exist and have at
    // least one content. `inject` requires that this runs in an injection context.
    params: () =>
      inject(DailySupervisionApi)
        .plan(planId)
        .pipe(map((plan) => ({ document: plan!, item: plan!.planContentDtos[0] }))),
    user,
  }),
  entry({
    name: 'daily-log',
    page: () => import('./problem-log.component'),
    params: { item: { id: `${planId}-1`, planId } },
    user,
  }),
];

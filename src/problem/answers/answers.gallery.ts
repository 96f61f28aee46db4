/*
 * Supplies gallery entries that open the two answer pages and the log on problems of a sample
 * stage. Each entry's `params` yields an observable of what the page gets as its inputs. `opened`
 * picks a problem from the stage by target name, and `measured` builds on it by overlaying a
 * target with a given formula, so that the page has values to show.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType, PointKind } from '@app/api/v2/checks/batch.model';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { sampleStage } from '../stage/sample-stage';

/**
 * Functions rather than started imports, so a page's code is fetched only when one of them is
 * called.
 */
const rectify = () => import('./problem-rectify-modal.page');
const verify = () => import('./problem-offline-rectify.page');

/** A problem of the sample stage, by its target. */
function opened(targetName: string) {
  return sampleStage().pipe(
    concatMap(async ({ stage, local }) => {
      const problems = await firstValueFrom(local.problems());
      // Of several problems with the same target the first wins, and an unknown name falls back to
      // the first problem. The stage must hold at least one.
      const data = problems.find((problem) => problem.targetName === targetName) ?? problems[0];
      return { stage, local, data, arrays: [data] };
    }),
  );
}

/** The same as if a target of that formula had been measured there. */
function measured(targetName: string, formula: number, batchType: number) {
  // `inject` works only while the injection context is current, so the query is made here and not
  // in the async callback, which runs later.
  const libraries = inject(Api).libraries.query(Velmor.enterpriseId, null, BatchType.Measurement, 'targets');
  // Must be set before the page is built, since `ProblemFacts` reads it once on creation.
  Velmor.config.set({ 'problemOff:imges:top': true });
  return opened(targetName).pipe(
    concatMap(async (params) => {
      const all = await firstValueFrom(libraries.pipe(concatMap((found) => params.local.libraries.set(found))));
      // Some target in the libraries must have the formula; without one, reading its id below
      // rejects.
      const target = all.flatMap(({ targets }) => targets).find((one) => one.formula === formula)!;
      // A copy, so the sample's own problem stays as it was. Of two records the first gets
      // "9,12,7", as measured, and the second "3,2,3".
      const data: ProblemResult = {
        ...params.data,
        batchType,
        targetId: target.id,
        targetName: target.name,
        tag_Formula: formula,
        dataType: PointKind.Values,
        values: '(9,12,7)',
        rectifyRecords: params.data.rectifyRecords?.map((step, index) => ({
          ...step,
          values: index ? '3,2,3' : '9,12,7',
        })),
      };
      // `arrays` is replaced too: `AnswerPage` takes its items from there, and the spread still
      // holds the problem without values.
      return { ...params, data, arrays: [data] };
    }),
  );
}

const { ValueCompare, PointPassFail } = TargetFormula;
/** "&formula=32" in the address measures a target of that formula again. */
const chosenFormula = () => Number(new URLSearchParams(location.search).get('formula')) || ValueCompare;
const { Measurement, DailySafetyCheck } = BatchType;

export const answerEntries = [
  entry({ name: 'answer-rectify', page: rectify, params: () => opened('灰缝不饱满') }),
  entry({
    name: 'answer-rectify-values',
    page: rectify,
    params: () => measured('蜂窝麻面', ValueCompare, Measurement),
  }),
  entry({ name: 'answer-verify', page: verify, user: 'jianli', params: () => opened('灰缝不饱满') }),
  entry({
    name: 'answer-verify-points',
    page: verify,
    user: 'jianli',
    // The address is read each time the parameters are made. A formula that is missing, zero or
    // not a number gives `ValueCompare`.
    params: () => measured('露筋', chosenFormula(), DailySafetyCheck),
  }),
  entry({
    name: 'answer-verify-pass-fail',
    page: verify,
    user: 'jianli',
    params: () => measured('预留洞口未覆盖', PointPassFail, DailySafetyCheck),
  }),
  entry({
    name: 'answer-log',
    page: () => import('./problem-rectify-log.page'),
    // The log takes its problem as `navData`, under the names that `AnswerPage.viewLog` passes.
    params: () => opened('楼板开裂').pipe(map(({ data, local }) => ({ navData: data, items: [data], local }))),
  }),
];

/*
 * Types measured values into the strip key by key, in the order the page uses: choose the point,
 * write its text, judge, then compute the rate. The results of all points are compared with the
 * rate and result of the whole target, before and after an outlier.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { ProblemService } from '../../problem.service';
import { TargetValueViewComponent } from './target-value-view.component';

it('judges all points anew after each key, and when one has gone', () => {
  const rule = { id: 'lib1', name: '水平度极差', formula: 32, warpOperate: 2, warpValue: '10', maxRate: 1.5 };
  const problem = { regionId: 'r', libraryId: 'lib', targetId: rule.id } as ProblemResult;
  const problems = TestBed.inject(ProblemService);
  const targetValue = problems.newTargetValue(problem, problems.newTargetValuePoint(problem));
  const data = targetValue.values;
  // `of` answers at once, so the results can be read straight after each call.
  const local = { libraries: { findAll: () => of([{ id: 'lib', targets: [rule] } as LibraryRecord]) } };
  const fixture = TestBed.createComponent(TargetValueViewComponent);
  for (const [name, input] of Object.entries({ data, targetValue, local })) fixture.componentRef.setInput(name, input);
  const view = fixture.componentInstance;
  // Called by hand, as the test runs no change detection that would do it.
  view.ngOnInit();

  const type = (index: number, text: string) => {
    view.nextPoint(index, problems.newTargetValuePoint(problem));
    // `150` is judged as `1`, `15` and `150`, so the results of half-typed numbers must be
    // overwritten.
    for (let length = 1; length <= text.length; length++) {
      data[index].values[0] = text.slice(0, length);
      view.setValueResult(problem, data[index], () => view.checkResult());
    }
  };
  const results = () => [...data.map(({ result }) => result), targetValue.rate, targetValue.result];
  ['150', '152', '149'].forEach((text, index) => type(index, text));
  expect(results()).toEqual([1, 1, 1, 1, 1]);
  // The fourth point turns the three before it from 1 to 4 as well, and the rate from 1 to 0.
  type(3, '190');
  expect(results()).toEqual([4, 4, 4, 4, 0, 4]);
  // Index 3 is still the chosen one, so `190` goes.
  view.splic();
  expect(results()).toEqual([1, 1, 1, 1, 1]);
});

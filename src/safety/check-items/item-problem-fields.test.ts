/*
 * Runs both choosers against stubs that answer at once. Choosing the same unit and place again
 * must leave the problem as it was; choosing others must remove person and mark.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, of } from 'rxjs';
import { Navigator } from '@app/core/navigator';
import { ItemProblemFields } from './item-problem-fields.component';

const named = (name: string) => ({ id: name, name });

it("takes a problem's person away with his unit, and its mark with its place", () => {
  const answer = { unit: named('宏筑'), place: named('1#楼') };
  const nav = { push: () => of([answer.unit]) };
  TestBed.configureTestingModule({ providers: [{ provide: Navigator, useValue: nav }] });
  const fields = TestBed.runInInjectionContext(() => new ItemProblemFields());
  // An empty list still emits, so the picker opens; EMPTY just completes.
  const [none, nothing] = [{ findAll: () => of([]) }, { findAll: () => EMPTY }];
  fields.local = { constructionUser: none, regions: none, drawings: { ...nothing, files: nothing } } as any;
  fields.tree = { open: () => of({ selected: [[answer.place]] }) } as any;
  const problem = { company: answer.unit, liability: named('陈志强'), region: answer.place, value: { drawingId: 'D' } };
  // A copy, so that `problem` stays intact for the comparison.
  fields.problem = { ...problem };
  const choose = () => {
    fields.chooseCompany();
    fields.openRegionSelect();
  };

  choose();
  expect(fields.problem).toEqual(problem);
  // Changes the shared object, which the stubs read at each call.
  Object.assign(answer, { unit: named('鼎安'), place: named('2#楼') });
  choose();
  // `toEqual` ignores undefined properties, so a cleared person and mark count as gone.
  expect(fields.problem).toEqual({ company: answer.unit, region: answer.place });
});

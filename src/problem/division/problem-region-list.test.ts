/*
 * Drives the region list page with requests that the test answers by hand, to check how many stage
 * counts run together and which numbers show while a new round is open.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import ProblemRegionListPage from './problem-region-list.page';

test('the stages are counted six at a time, and what was known of them stands until then', () => {
  Velmor.config = new AppConfig();
  Velmor.error = (tell) => (failure) => tell?.(failure);
  const regions = ['1', '2', '3', '4'].map((id) => ({ id, children: [{ id: `${id}a` }, { id: `${id}b` }] }));
  const query = vi.fn(() => new Subject<unknown>());
  const asked = new Map<string, Subject<{ num: number }[]>>();
  const problemNum = (_: unknown, id: string) => asked.set(id, new Subject()).get(id)!;
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { regions: { query, problemNum } } },
      { provide: Navigator, useValue: {} },
    ],
  });
  const page = TestBed.runInInjectionContext(() => new ProblemRegionListPage());
  const enter = () => {
    asked.clear();
    page.ionViewWillEnter();
    query.mock.results.at(-1)!.value.next(regions);
  };
  // Completing matters as much as the number: it ends the request, so that one of the stages still
  // waiting, 4a or 4b, can be asked.
  const answer = (id: string, num: number) => {
    asked.get(id)!.next([{ num }]);
    asked.get(id)!.complete();
  };
  const numbers = () => page.projects.value.map(({ flags, isFailed }) => (isFailed ? 'failed' : flags));

  enter();
  expect(asked.size).toBe(6);
  for (const [index, id] of ['1a', '1b', '2a', '2b', '3a', '3b', '4a'].entries()) answer(id, index);
  asked.get('4b')!.error('offline');
  // A region's number is the sum of its two stages: 0+1, 2+3, 4+5. The fourth got 6 from 4a, but
  // the error of 4b makes the whole region count as failed.
  expect(numbers()).toEqual([1, 5, 9, 'failed']);

  enter();
  // The regions have come again but no stage has answered, so the last round still shows, its
  // failure included.
  expect(numbers()).toEqual([1, 5, 9, 'failed']);
  answer('1a', 7);
  for (const id of ['1b', '2a', '2b', '3a', '3b', '4a', '4b']) answer(id, 0);
  expect(numbers()).toEqual([7, 0, 0, 0]);
});

/*
 * Drives the component and the offline store together. rectifyAllStatus is called for p, the
 * stubbed dialog confirms, and q, alike in everything but its id, has to be among what the store
 * then uploads.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import type { Api } from '@app/api/api';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { ProblemCksComponent } from './problem-cks.component';

it('what is accepted along with another problem goes up while its author works for another unit', async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const stage = 'STUVK010010000100001';
  const problem = { batchType: 256, regionId: `${stage}00002`, lat: 1, lng: 1, rectifyStatus: 16 };
  const [one, other] = ['p', 'q'].map((id) => ({ ...problem, id, accountabilityUnitId: 'A' }) as ProblemResult);
  const post = vi.fn(() => of(true));
  // The server lists no results but still hands out q when asked for a single one.
  const batchs = { rectifyRecordsPost: post, batchResults: () => of([]), batchResultsGet: () => of(other) };
  const local = new LocalProblemOffline({ batchs } as unknown as Api, 'STUVK', stage);
  TestBed.configureTestingModule({ providers: [{ provide: Dialogs, useValue: { confirm: () => of(true) } }] });
  const list = TestBed.runInInjectionContext(() => new ProblemCksComponent());
  Object.assign(list, { local, verifiable: [one, other] });
  // The store is uploaded only after the callback, since the answer for q has to be stored first.
  await new Promise<void>((done) => list.rectifyAllStatus(one, done));
  // A failed upload rejects the promise and so fails the test.
  await new Promise((done, fail) => local.upload(() => undefined, done, fail));
  // The array must hold q alone, because p was not answered here.
  expect(post).toHaveBeenCalledWith('STUVK', [expect.objectContaining({ id: 'q' })], expect.anything());
});

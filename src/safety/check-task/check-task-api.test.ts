/*
 * Checks what CheckTaskApi.modify() does between reading the stored problems and posting the
 * answer. The fake server returns one stored problem and counts the posts. An unchanged plan lets
 * the review through once; a stored reply makes modify() fail before it posts.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { DocumentServers } from '@app/api/station/document-servers';
import type { CheckTask, CheckTaskProblem } from '@app/api/v2/safety/check-task.model';
import { CheckTaskApi } from './check-task-api';

const task = { id: 7 } as CheckTask;
const plan = { id: 3, taskId: 7, state: 2, rectifySituation: 2, rectifyPlan: '补装' } as CheckTaskProblem;
/**
 * The verdict is in the sent copy, while modify() compares the stored problem with `plan`, so the
 * reviewer's own change doesn't count as somebody else's.
 */
const accepted = { ...plan, isQualified: true };

it.each([
  ['is sent', plan, 1, undefined],
  ["doesn't erase the reply that came meanwhile", { ...plan, state: 4, rectifySituation: 1 }, 0, '该问题已有新的回复'],
])('the review of a plan %s', async (_, stored, times, failure) => {
  const post = vi.fn(() => of(true));
  const servers = { at: () => ({ get: () => of([stored]), post }) };
  TestBed.configureTestingModule({ providers: [{ provide: DocumentServers, useValue: servers }] });
  const sent = firstValueFrom(TestBed.inject(CheckTaskApi).modify(task, accepted, plan));
  await (failure ? expect(sent).rejects.toThrow(failure) : sent);
  expect(post).toHaveBeenCalledTimes(times);
});

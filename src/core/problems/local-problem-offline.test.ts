import { firstValueFrom, of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import type { RectifySubmission } from '@app/api/v2/checks/problem.model';
import { AppConfig } from '../app-config';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { LocalProblemOffline } from './local-problem-offline';
import { replyGroup } from './problem-photos';

const STAGE = 'STUVK010010000100001';
const BUILDING = `${STAGE}00002`;
const problem = { id: 'p', batchType: 256, regionId: `${BUILDING}00001` };

it('sends a reassignment before its action, once, and keeps both until it knows the new state', async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const bodies: RectifySubmission[][] = [];
  let results = throwError(() => new Error('connection lost')) as unknown;
  const batchs = {
    rectifyRecordsPost: (_: string, body: RectifySubmission[]) => of(bodies.push(body) > 0),
    batchResults: () => results,
  };
  const local = new LocalProblemOffline({ batchs } as unknown as Api, 'STUVK', STAGE);
  const upload = async () => {
    await new Promise((done, fail) => local.upload(() => undefined, done, fail));
    await local.clearBatchs('sent');
  };
  const state = async () => [
    (await firstValueFrom(local.shownProblems(BUILDING)))[0].compareValue,
    await firstValueFrom(local.hasOffline()),
  ];

  await firstValueFrom(local.remoteResults.set([{ ...problem, rectifyStatus: 16 } as never], BUILDING));
  await firstValueFrom(local.localResutUser.addOrUpdate({ ...problem, liabilityId: '1011' }));
  expect(await state()).toEqual([2, true]);
  await firstValueFrom(local.localRecord.addOrUpdate({ ...problem, records: [{ action: 2, remark: '', values: '' }] }));

  await expect(upload()).rejects.toThrow('connection lost');
  expect(await state()).toEqual([1, true]);

  results = of([{ ...problem, rectifyStatus: 4 }]);
  await upload();
  expect(await state()).toEqual([1, false]);
  expect(bodies).toMatchObject([
    [{ liabilityId: '1011', records: [{ action: 32 }] }, { records: [{ action: 2 }] }],
    [],
  ]);
});

it('keeps the photos for an answer when somebody else takes a step before it', async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const local = new LocalProblemOffline({} as Api, 'STUVK', STAGE);
  const { regions, remoteResults, files } = local;
  const steps = (count: number) =>
    firstValueFrom(remoteResults.set([{ ...problem, rectifyRecords: Array(count).fill({}) } as never], BUILDING));
  const photos = async () => (await firstValueFrom(files.findAll())).map(({ group }) => group);
  await firstValueFrom(regions.set([{ id: BUILDING } as never]));
  await steps(1);
  const [shown] = await firstValueFrom(local.shownProblems(BUILDING));
  await firstValueFrom(files.addOrUpdate({ id: 'f', uniqueId: 'f', group: replyGroup(shown), name: 'f.jpg' }));

  await steps(2);
  expect(await firstValueFrom(local.hasOffline())).toBe(false);
  const [renewed] = await firstValueFrom(local.shownProblems(BUILDING));
  expect(replyGroup(renewed)).not.toBe(replyGroup(shown));
  expect(await photos()).toEqual([replyGroup(renewed)]);
});

/*
 * Tests what an upload does with the server's answer before it sends waiting updates, for
 * sub-projects and for hoisting machines. `upload` stores one update, runs the real store against
 * a fake `Api` and returns what the user would be told, while `sent` records what reached the
 * server. The last test plays two uploads in a row against a server that remembers.
 */
import { firstValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import { DangerousStatus, type DangerousProject } from '@app/api/v2/safety/dangerous.model';
import { AppConfig } from '@app/core/app-config';
import type { LocalTable } from '@app/core/local/local-table';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalHoisting } from '../hoisting/local-hoisting';
import { LocalDangerous } from './local-dangerous';

const { UnderWay, NotUnderWay } = DangerousStatus;
const STAGE = 'STUVK010010000100001';
/**
 * Stands behind both sending calls, so one count serves either kind.
 */
const sent = vi.fn((..._: unknown[]) => of(true));

/** Yields what the user is told of an update that waits. Asked for all sub-projects, the server has a plan for this one. */
async function upload(kind: 'pit' | 'crane', answer: unknown, status: number = UnderWay): Promise<string> {
  const dangerous = {
    // The seventh argument is the status asked for: a query for projects under way gets the answer
    // under test, any other gets a fixed row with a plan.
    queryDangerousNewApp: (...asked: unknown[]) =>
      of(asked[6] === UnderWay ? answer : [{ id: 'pit', status, nextPlan: '回填' }]),
    getHoistingMachineryByRegion: () => of(answer),
    patchDangerousNew: sent,
    setHoistingMachineryState: sent,
  };
  const api = { dangerous } as unknown as Api;
  const isPit = kind === 'pit';
  const local = isPit ? new LocalDangerous(api, 'STUVK', STAGE) : new LocalHoisting(api, 'STUVK', STAGE);
  const table: LocalTable<any> =
    'localHoistingRecordUp' in local ? local.localHoistingRecordUp : local.localDangerousRecordUp;
  await firstValueFrom(table.addOrUpdate({ id: kind, name: isPit ? '基坑' : '塔吊', status }));
  // Success and failure both resolve to a text, so each case can compare one string. A failure may
  // carry `text`, as a question does, or `msg`, as the error from `listed` does.
  const said = await new Promise<string>((tell) =>
    local.upload(
      () => undefined,
      () => tell('done'),
      (failure: any) => tell(failure.text ?? failure.msg),
    ),
  );
  // Removes the waiting update, or it would be there for the next case, which uses the same stage.
  await local.clear();
  return said;
}

// Clearing the mock drops the calls of the case before but keeps its answer of true.
beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  sent.mockClear();
});

// An empty list means that the thing is gone and leads to a question; null or an empty answer
// proves nothing and only asks the user to try again. Just the list that holds the row lets the
// update be sent.
it.each<['pit' | 'crane', unknown, string]>([
  ['pit', [{ id: 'pit' }], 'done'],
  ['pit', [], '基坑已消除。是否删除本机待上传的相关记录？'],
  ['pit', null, '服务器未返回数据，请稍后再次上传'],
  ['pit', '', '服务器未返回数据，请稍后再次上传'],
  ['crane', [{ id: 'crane' }], 'done'],
  ['crane', [], '塔吊已不在设备名单中。是否删除本机待上传的相关记录？'],
  ['crane', null, '服务器未返回数据，请稍后再次上传'],
])('takes only a list for a word on a %s: %j', async (kind, answer, said) => {
  expect(await upload(kind, answer)).toBe(said);
  expect(sent).toHaveBeenCalledTimes(said === 'done' ? 1 : 0);
});

// The null answer would fail a query for projects under way, so 'done' shows that an eliminated
// project is looked up among all of them.
it('sends the last update of a sub-project that the user has eliminated, joined with what others have made of it', async () => {
  expect(await upload('pit', null, NotUnderWay)).toBe('done');
  expect(sent.mock.calls.map(([, rows]) => rows)).toEqual([[expect.objectContaining({ nextPlan: '回填' })]]);
});

it("leaves a colleague's plan in an update that is changed again after the app has ended behind its upload", async () => {
  // Acts as the server's table: it begins with the colleague's plan and then holds whatever was
  // sent last.
  let theirs: object[] = [{ id: 'pit', status: UnderWay, nextPlan: '回填' }];
  const patchDangerousNew = (_: string, rows: object[]) => (sent(rows), (theirs = rows), of(true));
  const dangerous = { queryDangerousNewApp: () => of(theirs), patchDangerousNew };
  const local = new LocalDangerous({ dangerous } as unknown as Api, 'STUVK', `${STAGE}1`);
  const begun = { id: 'pit', name: '基坑', status: UnderWay, nextPlan: '开挖' } as DangerousProject;
  // Both rounds start from the same `begun` with the old plan 开挖; the second upload must still
  // carry 回填.
  for (const dynamicLevel of [1, 2]) {
    await firstValueFrom(local.saveUpdate({ ...begun, dynamicLevel }, begun));
    await new Promise((done, fail) => local.upload(() => undefined, done, fail));
  }
  // The argument list has one item, because this fake passes only the rows to `sent`.
  expect(sent.mock.lastCall).toEqual([[expect.objectContaining({ nextPlan: '回填', dynamicLevel: 2 })]]);
  await local.clear();
});

/*
 * Runs PendingAnswer against a LocalProblemOffline with an empty api, so the checks concern what
 * is kept on the phone. `place` sets up the items and a store; `open` makes a new answer over
 * them, which plays the part of a later visit; `stored` prints the records as short lines. The
 * tests record an action, change or undo it, and compare those lines, also for the time when an
 * upload has begun or has been accepted.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import type { ProblemResult, RectifyRecord } from '@app/api/v2/checks/problem.model';
import { AppConfig } from '@app/core/app-config';
import { isSent } from '@app/core/local/local-files';
import { AppendedRows } from '@app/core/local/transfer/appended-rows';
import { Receipts } from '@app/core/local/transfer/receipts';
import { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { answeredWith, rowsOf } from '../view/problem-markers';
import { PendingAnswer } from './pending-answer';

/**
 * Gives each place a number of its own, padded to five digits (1 becomes 00001), so no two tests
 * open a store under the same name.
 */
let count = 0;

function place(...values: string[]) {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const local = new LocalProblemOffline({} as Api, 'STUVK', `STUVK0100100001${String(++count).padStart(5, '0')}`);
  const items = values.map((values, index) => ({ id: `p${index}`, values, rectifyStatus: 4 }) as ProblemResult);
  // Every call builds a new answer over the same store and items, so whatever it shows beyond the
  // items was read back from the store.
  const open = async () => {
    const answer = new PendingAnswer(local, items[0], items);
    await answer.load();
    return answer;
  };
  // One line for each record, as id|action|values|remark, taken from its first step.
  const stored = async () =>
    (await firstValueFrom(local.localRecord.findAll())).map(({ id, records: [step] }) =>
      [id, step.action, step.values, step.remark].join('|'),
    );
  return { local, items, open, stored };
}

// `(9,12,7)` loses its brackets and gives three cells. With just the second one typed, they are
// stored as `,2,` and split into three cells again on the next load.
it('what is typed after the action joins it, and is there at the next visit', async () => {
  const { open, stored } = place('(9,12,7)');
  const answer = await open();
  await answer.record(8);
  expect([await stored(), (await open()).values]).toEqual([['p0|8||'], ['', '', '']]);

  answer.values[1] = '2';
  answer.remark = '缺料';
  await answer.flush();
  expect(await open()).toMatchObject({ action: 8, values: ['', '2', ''], remark: '缺料' });
});

it('each item gets its own cell, and an undo takes all of them back', async () => {
  const { items, open, stored } = place('9', '12');
  const answer = await open();
  // Typed after loading; the load at the end of `record` keeps cells that are not all empty.
  answer.values = ['', '3'];
  await answer.record(1);
  expect([await stored(), (await open()).values]).toEqual([
    ['p0|1||', 'p1|1|3|'],
    ['', '3'],
  ]);
  // Loading hands all items to resetStatus, so the second one changes along with the one that is
  // shown.
  expect(items.map(({ compareValue }) => compareValue)).toEqual([2, 2]);
  await answer.undo();
  expect([await stored(), items.map(({ compareValue }) => compareValue)]).toEqual([[], [1, 1]]);
});

it('leaves its photos to the next answer when it is undone, also where they have gone up before another step', async () => {
  const { local, items, open } = place('9');
  // Has to equal the group that the answer works out for itself, or the photo would not belong to
  // it; the expectations below check this.
  const group = `corebatch-result-log-p0-0_${Velmor.user?.id}`;
  await firstValueFrom(local.files.append([{ id: 'f', uniqueId: 'f', name: 'f.jpg', group }]));
  await (await open()).record(1);
  const [sent] = await firstValueFrom(local.files.findAll());
  // Every fetch during the upload gets this one reply, which names the file's uniqueId.
  const answered = { ok: true, status: 200, blob: async () => new Blob(['{"uniqueId":"f"}']) };
  vi.stubGlobal('fetch', async () => answered);
  await firstValueFrom(local.files.uploadFile({ ...sent, url: 'blob:f' }));
  vi.unstubAllGlobals();

  // Another step comes in between. The answer must keep to the group its photo is in, both while
  // the action is recorded and after the undo.
  items[0].rectifyRecords = [{ status: 2 } as RectifyRecord];
  const answer = await open();
  expect([answer.groupId, (await firstValueFrom(local.files.findAll())).filter(isSent)]).toMatchObject([group, [sent]]);
  await answer.undo();
  // After the undo no photo counts as sent any more, and the group is still the old one, so the
  // next answer finds the photo there.
  expect([answer.groupId, (await firstValueFrom(local.files.findAll())).filter(isSent)]).toEqual([group, []]);
});

it('is not taken back while the server may have it', async () => {
  const { local, open, stored } = place('9');
  const answer = await open();
  await answer.record(1);
  // The rows are announced but not accepted, which is the state of an upload that broke off. The
  // undo gets past its check for taken actions and is then refused by checkDeletion, before photos
  // or records are touched.
  await firstValueFrom(new Receipts(local.localRecord).announce(await firstValueFrom(local.localRecord.findAll())));
  await expect(answer.undo()).rejects.toMatchObject({ msg: expect.stringContaining('请再次上传') });
  expect(await stored()).toEqual(['p0|1||']);
});

it('a report of the wrong unit takes the place of an answer, and a late remark revives nothing that was uploaded', async () => {
  const { local, open, stored } = place('9', '12');
  const answer = await open();
  answer.remark = '已修补';
  await answer.record(1);
  // The report is stored under the same ids, so it replaces the answers instead of standing beside
  // them, and brings its own remark.
  await answer.reportWrongUnit('机电');
  answer.remark = '机电的问题';
  await answer.flush();
  expect(await stored()).toEqual(['p0|16||机电的问题', 'p1|16||机电的问题']);

  // Stands for an upload that has cleared the records. `flush` maps over the records that are
  // there, so an empty store stays empty.
  await firstValueFrom(local.localRecord.removeAll());
  answer.remark = '再改';
  await answer.flush();
  expect(await stored()).toEqual([]);
});

it('an answer reaches only what its own party raised, where two have measured one point', async () => {
  const { local, stored } = place();
  const parties = [
    { roleType: 1, accountabilityUnitId: 'builder' },
    { roleType: 2, accountabilityUnitId: 'builder' },
    { roleType: 2, accountabilityUnitId: 'other builder' },
  ];
  // Three parties with three statuses make nine groups of two items, 18 in all.
  const raised = parties.flatMap((party, index) =>
    [4, 16, 32].map((rectifyStatus) =>
      ['a', 'b'].map((name) => ({ id: `${index}-${rectifyStatus}-${name}`, ...party, rectifyStatus })),
    ),
  );
  // All items share one point and one target, so party and status are what keeps the groups apart.
  const all = raised
    .flat()
    .map((one) => ({ ...one, batchType: 1, geomeryPointId: 'p', targetId: 't' }) as ProblemResult);

  const rows = rowsOf(all, 0);
  expect(rows).toHaveLength(raised.length);
  for (const [index, row] of rows.entries()) {
    // The store fills up from round to round, so the lines from before are taken out to see what
    // this answer wrote.
    const before = await stored();
    const answer = new PendingAnswer(local, row, answeredWith(row, all, 0));
    await answer.load();
    answer.remark = `answer ${index}`;
    await answer.record(8);
    const changed = (await stored()).filter((line) => !before.includes(line));
    expect(changed).toEqual(raised[index].map(({ id }) => `${id}|8||answer ${index}`));
  }
  // One record for each of the 18 items shows that no answer replaced that of another group.
  expect(await stored()).toHaveLength(all.length);
});

it('an action that the server has taken is neither changed nor undone', async () => {
  const { local, open, stored } = place('9');
  const answer = await open();
  await answer.record(1);
  const { rows, accept } = await firstValueFrom(new AppendedRows(local.localRecord).unsent());
  // The server's acceptance is noted while the record is still on the phone. `flush` and `undo`
  // both see it and return early, so the remark is not added and the record stays.
  await firstValueFrom(accept(rows));

  answer.remark = '已修补';
  await answer.flush();
  await answer.undo();
  expect([await stored(), (await open()).isTaken]).toEqual([['p0|1||'], true]);
});

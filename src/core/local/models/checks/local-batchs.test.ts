/*
 * Uploads batches through a fake `batchBatchs` to check how rows are split into requests by owner
 * type, and which rows `removeSent` takes away afterwards. `send` reads `answer` anew on every
 * call, so a test changes the server's reply by assigning the variable between two uploads.
 */
import { firstValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import type { BatchRecord } from '@app/api/v2/checks/batch.model';
import { settings } from '@app/settings';
import { VelmorEvent } from '../../../velmor-event';
import { UploadOutcome } from '../../transfer/upload-outcome';
import { removeSent } from '../../transfer/upload-rows';
import { LocalBatchs } from './local-batchs';

const project = 'STUVK0100100001';
const batch = (id: string, regionId: string, isownerType?: number) => ({ id, regionId, isownerType }) as BatchRecord;
let answer: unknown;
const send = vi.fn((..._args: unknown[]) => of(answer));
let table: LocalBatchs;

beforeEach(async () => {
  new VelmorEvent();
  settings.ownerTypeProject = project;
  send.mockClear();
  answer = true;
  table = new LocalBatchs({ batchs: { batchBatchs: send } } as unknown as Api, 'STUVK', 'test');
  // Each test opens the table under the same name, so rows left by the one before would otherwise
  // be counted here.
  await firstValueFrom(table.removeAll());
});

// In the third case `a` lies below the project and `c` in it, both with owner type 1, so they
// share a request. It goes first because `a` is the first row. In the second case `b` also has
// owner type 1 but belongs to another project, and therefore goes as 0.
it.each([
  ['nothing', [], ['0: ']],
  ['ordinary batches', [batch('a', project), batch('b', 'STUVK0100100002', 1)], ['0: a b']],
  [
    'some that the station must not see',
    [batch('a', `${project}00001`, 1), batch('b', project), batch('c', project, 1)],
    ['1: a c', '0: b'],
  ],
])('sends %s under the right owner type', async (_, rows, requests) => {
  await firstValueFrom(table.set(rows));
  await firstValueFrom(table.upload(new UploadOutcome()).observe);
  const sent = send.mock.calls.map(
    ([, body, type]) => `${type}: ${(body as BatchRecord[]).map(({ id }) => id).join(' ')}`,
  );
  expect(sent).toEqual(requests);
});

it('counts as sent only what the server has confirmed and nobody has changed since', async () => {
  const remaining = async () => {
    await firstValueFrom(removeSent(table));
    return (await firstValueFrom(table.findAll())).map(({ id }) => id);
  };
  await firstValueFrom(table.set([batch('d', project), batch('e', project)]));
  // A page of text arrives as a successful response, yet must fail the upload and leave both rows
  // unsent.
  answer = '<html>login</html>';
  await expect(firstValueFrom(table.upload(new UploadOutcome()).observe)).rejects.toMatchObject({ status: 0 });
  expect(await remaining()).toEqual(['d', 'e']);

  answer = true;
  await firstValueFrom(table.upload(new UploadOutcome()).observe);
  // `d` is as it was sent and goes; `e` has gained `tags` since and `f` was never sent, so both
  // stay.
  await firstValueFrom(table.append([{ ...batch('e', project), tags: '1' }, batch('f', project)]));
  expect(await remaining()).toEqual(['e', 'f']);
});

/*
 * Checks which failures `isRefusal` takes for a verdict, and then how `UploadOutcome` uses that
 * verdict to single out refused records by halving the request and to mark them in `settle`.
 */
import { firstValueFrom, lastValueFrom, of, throwError } from 'rxjs';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';
import { isRefusal, refusedRecords, UploadOutcome } from './upload-outcome';

beforeEach(() => {
  new VelmorEvent();
  Velmor.error = (tell) => (failure) => tell?.(failure);
});

// A numeric status decides before any code: 500 with code 400 is no refusal, while code 500
// without a status is one if a message comes with it.
it.each([
  ['a rule of the server', { status: 400, code: 400, msg: '该部位已停用' }, true],
  ['a photo that is too large', { status: 413, error: '<html>' }, true],
  ['an error record with status 200', { code: 500, msg: '保存失败' }, true],
  ['a login that has run out', { status: 401 }, false],
  ['the same with status 200', { code: 401, msg: '请登录' }, false],
  ['a server that waits no longer', { status: 408 }, false],
  ['a busy server', { status: 429 }, false],
  ['a broken server, whatever it writes', { status: 500, code: 400, msg: '内部错误' }, false],
  ['no connection', { status: 0 }, false],
  ['another user', { status: 401, isOtherUser: true }, false],
  ['a login page', '<!doctype html>', false],
])('takes %s for a verdict on the records: %s %s', (_, failure, expected) => {
  expect(isRefusal(failure)).toBe(expected);
});

// The first half is the larger and is finished before the second: abcde splits into abc and de,
// abc into ab and c.
it.each([
  ['some', 'abcde', ['b', 'e'], ['abcde', 'abc', 'ab', 'a', 'b', 'c', 'de', 'd', 'e']],
  ['all', 'ab', ['a', 'b'], ['ab', 'a', 'b']],
])('finds out which records are refused, and marks them: %s', async (name, all, refused, asked) => {
  const outcome = new UploadOutcome();
  const requests: string[] = [];
  const send = (ids: string[]) => {
    requests.push(ids.join(''));
    return ids.some((id) => refused.includes(id)) ? throwError(() => ({ status: 400, msg: '已停用' })) : of(true);
  };
  outcome.look([...all], false);
  // `deliver` completes without a value, on which `lastValueFrom` would reject without a default.
  await lastValueFrom(outcome.deliver([...all], send), { defaultValue: null });
  expect(requests).toEqual(asked);
  // With a and b both refused nothing was taken, so `settle` throws, but only after writing the
  // marks.
  if (name === 'some') await outcome.settle();
  else await expect(outcome.settle()).rejects.toMatchObject({ msg: '已停用' });
  expect((await firstValueFrom(refusedRecords().findAll())).map(({ id }) => id)).toEqual(refused);
  // The table is shared by name: the mark of e would outlast the second case, which looks only at
  // a and b.
  await firstValueFrom(refusedRecords().removeAll());
});

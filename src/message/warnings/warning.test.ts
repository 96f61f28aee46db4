/*
 * Checks what a disposal must contain, and that storing one adds to earlier text without repeating
 * itself.
 */
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import type { Api } from '@app/api/api';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { missingOf, storeHandling } from './warning';

const warning = (level: number | undefined, imageLength: number) => ({ task: { level }, imageLength });

// An unknown level counts as serious, and white space is no text. Two photos of one warning do not
// make up for none of another.
test.each([
  ['', [warning(3, 0)], undefined],
  [' \n', [warning(undefined, 1)], '请填写处置情况'],
  ['', [warning(3, 0), warning(2, 1)], '请填写处置情况'],
  ['已处理', [warning(1, 2), warning(2, 0)], '请填添加处置附件'],
  ['已处理', [warning(1, 1), warning(3, 0)], undefined],
])('a disposal %j of %j lacks %s', (text, warnings, missing) => expect(missingOf(text, warnings)).toBe(missing));

test('what another user has recorded stays, and a second try doubles nothing', async () => {
  const task = { status: 8, processContent: '已卸载' };
  const push = {
    getMessageExtendsById: () => of(task),
    // Changes the very object that the next load returns, so the second try meets the text of the
    // first.
    patchMessageExtendsById: (_: string, change: object) => of(Object.assign(task, change)),
  };
  const message = { extrasContent: { taskId: 'a' } } as PushMessage;
  for (let tries = 0; tries < 2; tries++) await storeHandling({ push } as unknown as Api, message, '已复核', 8);
  expect(task.processContent).toBe('已卸载\n已复核');
});

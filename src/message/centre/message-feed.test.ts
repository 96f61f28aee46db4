/*
 * Runs the feed against a made-up server and a made-up copy on the phone, and checks the names of
 * days beside it. The queries answer synchronously, so each result can be read right after the
 * call.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { MessageFeed } from './message-feed';
import { getDateName } from './message-rules';

vi.mock('@app/core/toast');

const message = (id: number) => ({ id, checked: false }) as PushMessage;

/** A server with so many unread messages, and a phone that has kept 600 others. */
function feedOf(count: number) {
  // Ids start at 0 here and at 500 in the copy, so the two cannot be confused.
  const server = { unread: Array.from({ length: count }, (_, id) => message(id)), isAway: false };
  const kept = Array.from({ length: 600 }, (_, id) => ({ ...message(500 + id), checked: true }));
  const feed = new MessageFeed(
    (skip, take) =>
      server.isAway
        ? of({ items: kept.slice(skip, skip + take), totalNum: kept.length, isCached: true })
        : of({ items: server.unread.slice(skip, skip + 30), totalNum: server.unread.length }),
    { onDestroy: () => () => undefined },
  );
  // Tests change `server` between calls, and the query looks at it anew each time.
  return { server, feed };
}

test('no message is skipped or doubled when some are read, deleted or arrive between two parts', () => {
  const { server, feed } = feedOf(70);
  feed.load();
  // Of the 30 received, ids 0 to 9 are read and 10 to 14 deleted. That leaves 15 unread, so the
  // next part is asked from position 15.
  feed.markRead(server.unread.splice(0, 10));
  feed.remove(server.unread.splice(0, 5));
  // The newcomer moves the rest down by one: position 15 now holds id 29, which the feed has
  // already and drops.
  server.unread.unshift(message(100));
  for (let part = 0; part < 5; part++) feed.more();
  expect(feed.value.map(({ id }) => id)).toEqual([...Array(70).keys()].filter((id) => id < 10 || id >= 15));
  expect(feed.hasMore).toBe(false);
});

test('the copy on the phone comes in parts, and gives way to the server when that is back', () => {
  const { server, feed } = feedOf(3);
  server.isAway = true;
  feed.load();
  feed.more();
  // 10 of the first part and 500 of the further one.
  expect(feed.value).toHaveLength(510);
  server.isAway = false;
  feed.more();
  expect(feed.value).toEqual(server.unread);
});

test('a further part that does not come is a failure, and can be asked for again', () => {
  const { server, feed } = feedOf(40);
  feed.load();
  server.isAway = true;
  feed.more();
  // The phone's copy may not continue the server's list, so the 30 stay as they are.
  expect([feed.isFailed, feed.value.length]).toEqual([true, 30]);
  server.isAway = false;
  feed.retry();
  expect(feed.value).toHaveLength(40);
});

// Calendar days count, not hours: 23:59 is barely eight hours before 08:00 and still yesterday.
// Six days back gives the date, seven the last name.
test.each([
  ['2026-03-11T00:00', '2026-03-11'],
  ['2026-03-10T00:00', '今天'],
  ['2026-03-09T23:59', '昨天'],
  ['2026-03-08T00:00', '前天'],
  ['2026-03-04T00:00', '2026-03-04'],
  ['2026-03-03T23:59', '一周前'],
])('a message of %s stands under %s', (time, name) => expect(getDateName(time, '2026-03-10T08:00')).toBe(name));

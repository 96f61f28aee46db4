/*
 * Checks what a loader holds and reports when requests answer, fail, overlap or outlive their
 * page, then how the paged one moves through a list. The page is a plain object with onDestroy, so
 * no injection context is needed. Answers from of and throwError arrive within the call itself and
 * can be compared right after it; a Subject lets a test choose the moment.
 */
import { Subject, concat, of, throwError, type Observable } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { Loader } from './loader';
import { PagedLoader } from './paged-loader';

new VelmorEvent();
// Hands the failure straight to the loader's callback, which sets the failed state. A loader calls
// Velmor.error in each request, so this must stand before the first load().
Velmor.error = (tell) => (failure) => tell?.(failure);

const stays = { onDestroy: () => () => undefined };
const offline = throwError(() => ({ status: 0 }));
const asking = (...answers: Observable<string[]>[]) => new Loader(() => answers.shift()!, [], stays);

describe('Loader', () => {
  it('hears only the newest request, and ends the pull of the one before', () => {
    const [slow, fast] = [new Subject<string[]>(), new Subject<string[]>()];
    const rooms = asking(slow, fast);
    const pull = { complete: vi.fn() };
    rooms.reload(pull);
    // Unsubscribes from slow, whose finalize completes the pull; what slow sends later finds no
    // subscriber.
    rooms.load();
    fast.next(['new']);
    slow.next(['old']);
    slow.error('late');
    expect([rooms.value, rooms.state, pull.complete.mock.calls.length]).toEqual([['new'], 'ready', 1]);
  });

  // load() clears the rows before it asks, while reload() leaves 101 in place when its request
  // fails.
  it.each([
    ['reload', ['101']],
    ['load', []],
  ] as const)('after a failed %s holds %j', (ask, rows) => {
    const rooms = asking(of(['101']), offline, of(['102']));
    rooms.load();
    rooms[ask]();
    expect([rooms.value, rooms.state]).toEqual([rows, 'failed']);
    rooms.retry();
    expect([rooms.value, rooms.state]).toEqual([['102'], 'ready']);
  });

  it.each([null, ''])('shows an empty list when the server answers %j', (nothing) => {
    const rooms = asking(of(nothing as unknown as string[]));
    rooms.load();
    expect([rooms.value, rooms.state]).toEqual([[], 'ready']);
  });

  it('takes a request that throws for a failure', () => {
    const rooms = new Loader<string[]>(() => JSON.parse(''), [], stays);
    rooms.load();
    expect([rooms.state, rooms.isRunning]).toEqual(['failed', false]);
  });

  it('still runs while the server has not followed the copy on the phone', () => {
    const server = new Subject<string[]>();
    const rooms = asking(concat(of([]), server));
    rooms.load();
    // The first answer has already made the state ready; isRunning follows the subscription, which
    // stays open until the server's part completes.
    expect(rooms.isRunning).toBe(true);
    server.complete();
    expect(rooms.isRunning).toBe(false);
  });

  it('asks and hears nothing once its page has gone', () => {
    const answer = new Subject<string[]>();
    let leave!: () => void;
    const rooms = new Loader(() => answer, [], { onDestroy: (end) => (leave = end) });
    rooms.load();
    leave();
    rooms.reload();
    expect(answer.observed).toBe(false);
  });
});

describe('PagedLoader', () => {
  function listOf(count: number, hasTotal: boolean) {
    const all = Array.from({ length: count }, (_, index) => index);
    const server = { skips: [] as number[], isDown: false };
    const request = (skip: number, limit: number) => {
      server.skips.push(skip);
      const items = all.slice(skip, skip + limit);
      return server.isDown ? offline : of(hasTotal ? { items, totalNum: count } : items);
    };
    const list = new PagedLoader(request, 2, stays);
    list.load();
    return { all, list, server };
  }

  // Without a total only a part that is not full shows the end: of 4 rows the part at 2 is full,
  // so 4 is asked too, while of 3 rows it holds a single one.
  it.each([
    [0, true, [0]],
    [4, true, [0, 2]],
    [5, true, [0, 2, 4]],
    [4, false, [0, 2, 4]],
    [3, false, [0, 2]],
  ])('reads %i rows (with a total: %s) from %j', (count, hasTotal, skips) => {
    const { all, list, server } = listOf(count, hasTotal);
    for (let scrolls = 0; scrolls < 5; scrolls++) list.more();
    expect([list.value, server.skips]).toEqual([all, skips]);
  });

  it.each([true, false])('asks a server that ignores the paging only once (with a total: %s)', (hasTotal) => {
    const items = [0, 1, 2, 3, 4];
    const list = new PagedLoader(() => of(hasTotal ? { items, totalNum: 5 } : items), 2, stays);
    list.load();
    list.more();
    expect(list.value).toEqual(items);
  });

  it.each([
    ['more', [0, 1, 2, 3]],
    ['reload', [0, 1]],
  ] as const)('repeats a failed %s on 重试 only, and skips no part', (ask, rows) => {
    const { list, server } = listOf(6, true);
    server.isDown = true;
    list[ask]();
    server.isDown = false;
    // The server is back, yet scrolling must not repeat the failed request. Only retry() does:
    // after more() it adds 2 and 3, after reload() it reads the first part again.
    list.more();
    expect(list.value).toEqual([0, 1]);
    list.retry();
    expect(list.value).toEqual(rows);
  });
});

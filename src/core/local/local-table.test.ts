/*
 * Checks how `LocalTable` combines stored rows with a server's answer, how an overridden `filter`
 * limits it, and what happens when a write fails. The last test moves a record through
 * `LocalCacheTable`. Rows are compared as short text, and `open` gives each caller a table under a
 * new name.
 */
import { EMPTY, firstValueFrom, lastValueFrom, of, Subject, throwError, toArray, type Observable } from 'rxjs';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { LocalCacheTable } from './local-cache-table';
import { LocalTable } from './local-table';
import { Tables } from './storage/tables';

interface Row {
  id: string | number;
  from?: string;
}

const text = (rows: Row[]) => rows.map(({ id, from = '' }) => id + from).join(' ');
/**
 * Gives one string per emission, so `['1local', '1server 2server']` means that the stored rows
 * came first and the answer second.
 */
const yields = async (stream: Observable<Row[]>) => (await lastValueFrom(stream.pipe(toArray()))).map(text);

let count = 0;
const open = () => new LocalTable<Row>(`t${count++}`);

beforeEach(() => void new VelmorEvent());

describe('local rows and the answer', () => {
  type Strategy = 'offlineAndOnline' | 'offlineFirst' | 'onlineFirst';
  // Id 1 is a string here but a number in the stored rows; both must count as the same record.
  const answer = of<Row[]>([
    { id: '1', from: 'server' },
    { id: 2, from: 'server' },
  ]);
  const failure = throwError(() => 'offline');
  const loginPage = of('<html>' as unknown as Row[]);
  const known = '1local 3local';

  // The columns are the strategy, the case, the server's answer, the expected emissions and the
  // rows stored afterwards. Row 3 lies outside the test `id < 3`, so it is never yielded and
  // survives each replacement. With no rows from the server, `offlineFirst` therefore leaves
  // `3local`, while a failure or a page that is no list leaves both.
  it.each<[Strategy, string, Observable<Row[]>, string[], string]>([
    ['offlineAndOnline', 'rows', answer, ['1local', '1local 2server'], known],
    ['offlineAndOnline', 'a failure', failure, ['1local'], known],
    ['offlineFirst', 'rows', answer, ['1local', '1server 2server'], '3local 1server 2server'],
    ['offlineFirst', 'a failure', failure, ['1local'], known],
    ['offlineFirst', 'a page of another server', loginPage, ['1local'], known],
    ['offlineFirst', 'no rows', of([]), ['1local', ''], '3local'],
    ['onlineFirst', 'rows', answer, ['1server 2server'], '3local 1server 2server'],
    ['onlineFirst', 'a failure', failure, ['1local'], known],
    ['onlineFirst', 'a page of another server', loginPage, ['1local'], known],
    ['onlineFirst', 'nothing', EMPTY, ['1local'], known],
  ])('%s on %s', async (strategy, _, server, expected, stored) => {
    const table = open();
    const suffix = strategy === 'onlineFirst' ? undefined : 'part';
    table.replaceInvoke(
      [
        { id: 1, from: 'local' },
        { id: 3, from: 'local' },
      ],
      suffix,
    );
    expect(await yields(table[strategy](server, ({ id }) => Number(id) < 3, suffix))).toEqual(expected);
    expect(await yields(table.findAll(null, true, suffix))).toEqual([stored]);
    // Rows kept under a suffix must not show up in the table without one.
    if (suffix) expect(await yields(table.findAll())).toEqual(['']);
  });
});

it('applies the test of a subclass to every search and removal', async () => {
  class Mine extends LocalTable<Row> {
    override filter(test?: Parameters<LocalTable<Row>['filter']>[0]) {
      const given = super.filter(test);
      // Adds its own condition to the caller's test, which may be missing; `super.filter` turns
      // that into a function too.
      return (...row: Parameters<typeof given>) => row[0].from === 'me' && given(...row);
    }
  }
  const mine = new Mine('mine');
  await firstValueFrom(
    mine.append([
      { id: 1, from: 'you' },
      { id: 2, from: 'me' },
    ]),
  );
  expect(await firstValueFrom(mine.find())).toEqual({ id: 2, from: 'me' });
  expect(await yields(mine.removeAll())).toEqual(['2me']);
  // `local` bypasses the overridden `filter` and shows that the other row was not removed.
  expect(await yields(mine.local.findAll())).toEqual(['1you']);
});

it('keeps the rows of a site that was chosen before the answer for another one came', async () => {
  class OfSite extends LocalTable<Row> {
    site = 'a';
    override filter() {
      // Reads the site when the filter is made, not for each row, so a filter already handed out
      // keeps its site.
      const { site } = this;
      return ({ from }: Row) => from === site;
    }
  }
  const table = new OfSite('of-site');
  await firstValueFrom(
    table.append([
      { id: 1, from: 'a' },
      { id: 2, from: 'b' },
    ]),
  );
  const server = new Subject<Row[]>();
  // Subscribes while the site is `a`; the subject holds the answer back until the site is `b`. The
  // answer must still replace the rows of `a`: 1 goes, 3 comes and `2b` stays. A filter made only
  // on arrival would have removed `2b` instead.
  table.onlineFirst(server).subscribe();
  table.site = 'b';
  server.next([{ id: 3, from: 'a' }]);
  expect(await yields(table.local.findAll())).toEqual(['2b 3a']);
});

it('tells the user when a change that nobody waits for finds no room', async () => {
  const toast = vi.fn();
  Velmor.events.on('message:toast', toast, {});
  const table = open();
  const both = new LocalCacheTable<Row>(open(), open());
  const write = vi.spyOn(Tables.app.files, 'write').mockRejectedValue(new Error('disk full'));
  const changes = [
    () => table.addOrUpdateInvoke({ id: 1 }),
    () => table.appendInvoke([{ id: 2 }]),
    () => table.replaceInvoke([{ id: 3 }]),
    () => both.addOrUpdateInvoke(true, { id: 4 }),
  ];
  // Waits for each message before the next change, so every change must account for exactly one.
  // In the last, the failed write to the stash also keeps the deletion from the working table from
  // running.
  for (const [index, change] of changes.entries()) {
    change();
    await expect.poll(() => toast).toHaveBeenCalledTimes(index + 1);
  }
  // The file store is shared, so a mock left in place would fail later writes too.
  write.mockRestore();
});

it('moves a record between a working table and its stash', async () => {
  const both = new LocalCacheTable<Row>(open(), open());
  const marks = async () => (await firstValueFrom(both.findAll())).map(({ id, _cache }) => `${id}${_cache}`);
  await firstValueFrom(both.local.append([{ id: 1 }, { id: 2 }]));
  // This object carries `_cache: false` from the read and is reused for each move below; the
  // argument decides the side, not the mark.
  const record = (await firstValueFrom(both.get(1)))!;
  await firstValueFrom(both.addOrUpdate(true, record));
  expect(await marks()).toEqual(['2false', '1true']);
  // Read directly from the stash, the record shows no mark, as `toEqual` ignores undefined fields.
  expect(await firstValueFrom(both.cache.get(1))).toEqual({ id: 1 });
  expect(await firstValueFrom(both.find(({ id }) => id === 1))).toEqual({ id: 1, _cache: true });
  await firstValueFrom(both.addOrUpdate(false, record));
  expect(await marks()).toEqual(['2false', '1false']);
  await firstValueFrom(both.addOrUpdate(true, record));
  // The working table no longer has id 1, so the deletion goes on to the stash and yields the row
  // from there.
  expect(await firstValueFrom(both.delete(1))).toEqual({ id: 1 });
  expect(await marks()).toEqual(['2false']);
});

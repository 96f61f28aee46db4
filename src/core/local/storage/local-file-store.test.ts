/*
 * Tests LocalFileStore through what its callers and its files show. Stores opened on the same
 * Tables act as parts of one running app and see each other's writes at once; a new Tables over
 * the same files acts as a restart and sees only what was written. Most tests use files in memory,
 * with a log to count reads and writes. The last one runs the real PhoneFiles on a simulated disk
 * that stops responding at a random step, then compares what a restart finds with a model of the
 * calls.
 */
import { firstValueFrom, type Observable } from 'rxjs';
import type { AppFile, AppFiles } from '@app/platform/files/app-files';
import { PhoneFiles, type ShellFilesystem } from '@app/platform/files/phone-files';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';
import { LocalFileStore } from './local-file-store';
import { LocalStoreSettings } from './local-store-settings';
import { Tables } from './tables';

interface Row {
  id: string | number;
  value?: unknown;
}

/**
 * Files held in a map from path to content. Only reads and writes are logged, so moves and
 * removals do not show in the counts.
 */
class MemoryFiles implements AppFiles {
  readonly files = new Map<string, Blob>();
  readonly log: string[] = [];

  async list(directory: string): Promise<AppFile[]> {
    return [...this.files]
      .filter(([path]) => path.startsWith(`${directory}/`))
      .map(([path, { size }]) => ({ name: path.slice(directory.length + 1), size, url: path }));
  }
  async read(path: string) {
    this.log.push(`read ${path}`);
    return this.files.get(path);
  }
  async write(path: string, content: Blob) {
    this.log.push(`write ${path}`);
    // The content lands a timer turn after the call, which leaves time for further changes to
    // queue up behind a running write.
    await new Promise((resolve) => setTimeout(resolve));
    this.files.set(path, content);
  }
  async move(path: string, target: string) {
    this.files.set(target, this.files.get(path)!);
    this.files.delete(path);
  }
  async remove(path: string) {
    this.files.delete(path);
  }
  url(path: string) {
    return path;
  }
  find(path: string) {
    return this.files.has(path) ? path : undefined;
  }
}

let files: MemoryFiles;
let tables: Tables;
/**
 * The default is evaluated at each call, so it is the Tables of the current test.
 */
const open = (table = 't', from = tables) => new LocalFileStore<Row>(new LocalStoreSettings(table), from);
/**
 * Subscribes at once and rejects when the stream fails, so a call can be started here and awaited
 * later.
 */
const result = <T>(stream: Observable<T>) => firstValueFrom(stream);
const ids = async (store: LocalFileStore<Row>, suffix?: string) =>
  (await result(store.findAll(null, true, suffix))).map(({ id }) => id);

beforeEach(() => {
  new VelmorEvent();
  files = new MemoryFiles();
  tables = new Tables(files);
});

describe('a table', () => {
  it('shows every write at once to all its stores, in the order of the calls', async () => {
    const [one, two] = [open(), open()];
    // Called before "a" is added, so it must report false although the record exists by the time
    // the answer is awaited.
    const removed = result(one.delete('a'));
    one.replace([{ id: 'a' }, { id: 'b' }, { id: 3 }]);
    // Records with a known id are replaced in place and new ones go to the end; 3 and "3" count as
    // the same id. So a, b, 3 becomes a, b, "3", c.
    two.append([{ id: 'c' }, { id: 'a', value: 1 }, { id: '3', value: 1 }]).subscribe();
    const saved = result(two.delete('b'));
    one.clear('x');
    two.append([{ id: 'x' }], () => 'x').subscribe();

    expect(await removed).toBe(false);
    expect(await result(two.findAll())).toEqual([{ id: 'a', value: 1 }, { id: '3', value: 1 }, { id: 'c' }]);
    expect(await ids(one, 'x')).toEqual(['x']);
    expect(await result(one.get(3))).toEqual({ id: '3', value: 1 });
    // The second Tables below reads the file, so the last change to this table must have been
    // saved first.
    await saved;
    expect(await ids(open('t', new Tables(files)))).toEqual(['a', '3', 'c']);
  });

  it('keeps what was saved and not what was edited afterwards', async () => {
    const record: Row = { id: 1, value: { points: [1], at: new Date(0) } };
    const saved = result(open().addOrUpdate(record));
    // Edits the caller's object while the save is still pending; the stored copy must not follow.
    (record.value as any).points.push(2);
    await saved;
    const read = (await result(open().get(1)))!;
    expect(read.value).toEqual({ points: [1], at: '1970-01-01T00:00:00.000Z' });
    // Makes the returned record circular. Were it the stored object itself, the next write could
    // not serialise the table.
    (read.value as any).parent = read;
    await result(open().addOrUpdate({ id: 2 }));
    expect(await ids(open('t', new Tables(files)))).toEqual([1, 2]);
  });

  it('merges waiting writes and skips equal ones', async () => {
    const store = open();
    await Promise.all(Array.from({ length: 50 }, (_, id) => result(store.addOrUpdate({ id }))));
    expect(files.log.filter((entry) => entry.startsWith('write')).length).toBeLessThan(4);
    files.log.length = 0;
    // An equal record costs one read and no write. The removal after it matches nothing and works
    // on a table already in memory, so it adds nothing to the log.
    await result(open('t', new Tables(files)).addOrUpdate({ id: 7 }));
    await result(store.removeAll(({ id }) => id === 99));
    expect(files.log).toEqual(['read data/t.bin']);
  });

  // A missing id matches no other missing id; otherwise the second append would replace a record
  // instead of adding one.
  it('keeps records without an id apart', async () => {
    await result(open().append([{ value: 1 }, { value: 2 }] as any));
    await result(open().append([{ value: 3 }] as any));
    expect(await result(open().findAll())).toEqual([{ value: 1 }, { value: 2 }, { value: 3 }]);
  });

  it('fails the write of a record that no file can hold, and goes on', async () => {
    const loop: any = { id: 1 };
    loop.value = loop;
    await expect(result(open().addOrUpdate(loop))).rejects.toThrow();
    await result(open().addOrUpdate({ id: 2 }));
    expect(await ids(open())).toEqual([2]);
  });

  it.each([
    ['no JSON', '[{"id":1'],
    ['no list', '{"id":1}'],
    ['nothing', ''],
  ])('reads a damaged file (%s) as empty, says so, and keeps it', async (_, text) => {
    const messages: string[] = [];
    Velmor.events.on('error:file', (message) => messages.push(message), messages, true);
    files.files.set('data/t.bin', new Blob([text]));
    // Two readers at the same time must still lead to a single message.
    expect(await Promise.all([ids(open()), ids(open())])).toEqual([[], []]);
    // A write follows so that the test proves the damaged content survives a new file under the
    // table's own name.
    await result(open().addOrUpdate({ id: 2 }));
    expect(messages.length).toBe(1);
    const [damaged] = (await files.list('data')).filter(({ name }) => name.endsWith('.damaged'));
    expect(await files.files.get(damaged.url)!.text()).toBe(text);
  });

  // An unreadable file is not an empty one: writing on that assumption would lose record 1. The
  // failure is not remembered either, since the same Tables reads the file properly afterwards.
  it('changes nothing when its file cannot be read', async () => {
    files.files.set('data/t.bin', new Blob(['[{"id":1}]']));
    const read = vi.spyOn(files, 'read').mockRejectedValueOnce(new Error('busy'));
    await expect(result(open().addOrUpdate({ id: 2 }))).rejects.toThrow('busy');
    read.mockRestore();
    expect(await ids(open())).toEqual([1]);
  });

  it.each([[[]], [[{ id: 'old' }]]])('takes back what found no room, with what was built on it (%j)', async (old) => {
    if (old.length) await result(open().set(old));
    let refuse!: (error: Error) => void;
    // Holds the first write open until refuse() is called, so the test decides when it fails.
    const write = vi.spyOn(files, 'write').mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)));
    const first = result(open().set([{ id: 1 }]));
    // The second change may only come once the write has started; before that, both could be
    // merged into one.
    await expect.poll(() => write).toHaveBeenCalled();
    const second = result(open().addOrUpdate({ id: 2 }));
    // Reading makes sure the second change is applied in memory before the first one fails.
    await ids(open());
    refuse(new Error('no room'));
    // The second fails too, because it was built on a state that never reached the file.
    expect((await Promise.allSettled([first, second])).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
    expect(await result(open().findAll())).toEqual(old);

    await result(open().addOrUpdate({ id: 3 }));
    expect(await result(open('t', new Tables(files)).findAll())).toEqual([...old, { id: 3 }]);
  });

  it('serialises only the neighbours of a change, and its file says what memory does', async () => {
    let seed = 7;
    // A fixed seed repeats the same sequence on every run. The first draw is 7 * 48271 = 337897,
    // so random(10) gives 7. The products stay below 2 ** 53 and are therefore exact.
    const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below;
    // About one row in ten may reach 90,000 characters and the others stay under 3000, so
    // neighbouring rows differ widely in size.
    const row = (id: number) => ({ id, value: 'x'.repeat(random(10) ? random(3000) : random(90_000)) });
    await result(open().set(Array.from({ length: 200 }, (_, id) => row(id))));
    const stringify = vi.spyOn(JSON, 'stringify');
    for (let step = 0; step < 40; step++) {
      stringify.mockClear();
      // Two in three steps save a row. Ids from 200 to 259 are missing at first, so these saves
      // also append; deletions may hit an id that is already gone.
      await result<unknown>(random(3) ? open().addOrUpdate(row(random(260))) : open().delete(random(200)));
      expect(stringify.mock.calls.length).toBeLessThan(60);
      expect(JSON.parse(await files.files.get('data/t.bin')!.text())).toEqual(await result(open().findAll()));
    }
    stringify.mockRestore();
  });

  // Growing rows one after another must not wear down the saving: the average stays under 300
  // calls per step in a table of 2000 rows.
  it('serialises no more when rows grow one by one, whichever way they are changed', async () => {
    await result(open().set(Array.from({ length: 2000 }, (_, id) => ({ id, value: 'x'.repeat(300) }))));
    const grown = (row: Row) => ({ ...row, value: 'x'.repeat(700) });
    const stringify = vi.spyOn(JSON, 'stringify');
    for (let id = 0; id < 200; id++) {
      // Returns the untouched rows as the same objects and replaces only the grown one.
      const edited = open().edit((rows) => rows.map((row) => (row.id === id ? grown(row) : row)));
      await result<unknown>(id % 2 ? edited : open().addOrUpdate(grown({ id })));
    }
    expect(stringify.mock.calls.length / 200).toBeLessThan(300);
    stringify.mockRestore();
  });

  it('has a file of its own for every key', async () => {
    // The pairs are chosen to collide if escaping were careless: fileName() turns "/" into "%2F"
    // but "%2F" into "%252F". The two long keys differ only in length and exceed the limit, so
    // they are told apart by their hashes.
    const keys = [
      'http%3A//site/api/v2/files?group=a/b',
      `long${'/x'.repeat(300)}`,
      `long${'/x'.repeat(301)}`,
      '%2F',
      '/',
    ];
    for (const key of keys) await result(open(key).set([{ id: key }]));
    expect(files.files.size).toBe(keys.length);
    for (const path of files.files.keys()) expect(path).toMatch(/^data\/[^/?#]{1,200}\.bin$/);
  });
});

it('empties all local data while others go on writing', async () => {
  files.files.set('file/photo', new Blob(['x']));
  open()
    .append([{ id: 1 }])
    .subscribe();
  // Clearing takes its place in the order of calls: record 1 was added before and goes, record 2
  // is added after and stays. Attachments under "file/" go too.
  const cleared = open().danger_clear_all_local_data();
  const later = result(open().append([{ id: 2 }]));
  await Promise.all([cleared, later]);
  expect(await ids(open())).toEqual([2]);
  expect([...files.files.keys()]).toEqual(['data/t.bin']);
});

/** A phone's file system in which every step may be the app's last; nothing that it does takes effect at once. */
class MortalShell {
  /**
   * The disk belongs to the caller and outlives the shell; steps counts how many more the app may
   * take.
   */
  constructor(
    private readonly disk: Map<string, Uint8Array>,
    private steps: number,
  ) {}

  async getUri() {
    return { uri: 'disk:' };
  }
  async mkdir() {}
  async readdir({ path }: { path: string }) {
    await this.step();
    const files = [...this.disk].filter(([name]) => name.startsWith(`${path}/`));
    return { files: files.map(([name, { length }]) => ({ name: name.slice(path.length + 1), size: length })) };
  }
  async writeFile({ path, data }: { path: string; data: string }) {
    await this.grow(path, new Uint8Array(), data);
  }
  async appendFile({ path, data }: { path: string; data: string }) {
    await this.grow(path, this.disk.get(path)!, data);
  }
  async deleteFile({ path }: { path: string }) {
    await this.step();
    this.disk.delete(path);
  }
  async rename({ from, to }: { from: string; to: string }) {
    // The target is gone before the source takes its place, so a death in between leaves only the
    // source.
    await this.step();
    this.disk.delete(to);
    await this.step();
    this.disk.set(to, this.disk.get(from)!);
    this.disk.delete(from);
    // The app may also die after the rename is done but before it hears of it.
    await this.step();
  }

  private async grow(path: string, before: Uint8Array, data: string) {
    const added = Buffer.from(data, 'base64');
    // Content arrives in stages, such as 0, 2 and 5 of 5 bytes, so a death can leave a file empty
    // or cut in half.
    for (const length of [0, added.length >> 1, added.length]) {
      await this.step();
      this.disk.set(path, Buffer.concat([before, added.subarray(0, length)]));
    }
    await this.step();
  }
  die() {
    this.steps = 0;
  }
  private step(): Promise<void> | void {
    // A dead app gets no error, its call just never returns. With one step left, this step passes
    // and the next one hangs.
    if (this.steps-- <= 0) return new Promise(() => undefined);
  }
}

it('loses no acknowledged record when the app dies at any moment', async () => {
  let seed = 20;
  const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below;
  const damages: unknown[] = [];
  Velmor.events.on('error:file', (message) => damages.push(message), damages, true);

  const disk = new Map<string, Uint8Array>();
  // Each start gets a new shell and new Tables, but the same disk, which is all that passes from
  // one life to the next.
  const start = (steps: number) => {
    const shell = new MortalShell(disk, steps);
    const fetchFile = async (url: string) => new Response(Buffer.from(disk.get(url.replace('disk:/', ''))!));
    return { shell, app: new Tables(new PhoneFiles(shell as unknown as ShellFilesystem, fetchFile)) };
  };

  let rows: Row[] = [];
  for (let call = 0, life = 0; call < 3000; life++) {
    const { shell, app } = start(random(200));
    // The third store has an empty name and adds the suffix "t" at each call, so all three change
    // the same table.
    const stores = [open('t', app), open('t', app), open('', app)];
    /** What the calls of this life lead to, one after another, and the last that was acknowledged. */
    const states = [rows];
    let acknowledged = 0;
    // Sixty calls a life make 50 lives for the 3000 calls.
    for (const end = call + 60; call < end; call++) {
      const store = stores[random(3)];
      const suffix = store === stores[2] ? 't' : undefined;
      // Only 20 ids make replacements and deletions frequent, while the call number makes each
      // saved value unique.
      const record = { id: random(20), value: `第${call}次` };
      const place = rows.findIndex(({ id }) => id === record.id);
      let done: Observable<unknown>;
      if (random(4)) {
        rows = place < 0 ? [...rows, record] : rows.with(place, record);
        done = store.addOrUpdate(record, suffix);
      } else {
        rows = rows.filter(({ id }) => id !== record.id);
        done = random(2) ? store.delete(record.id, suffix) : store.removeAll(({ id }) => id === record.id, suffix);
      }
      const state = states.push(rows) - 1;
      // Remembers the position of the state that this call led to; everything up to it now counts
      // as promised.
      done.subscribe(() => (acknowledged = state));
      // Occasional pauses let some writes finish while others pile up and are merged.
      if (random(3) === 0) await new Promise((resolve) => setTimeout(resolve, random(3)));
    }
    // Steps may be left over, and pending work would otherwise go on changing the disk during the
    // next life.
    shell.die();

    rows = await result(open('t', start(Infinity).app).findAll());
    // States can repeat, as after deleting a missing id, so the last match counts. No match gives
    // -1, which is below any acknowledged position and fails.
    const reached = states.findLastIndex((state) => JSON.stringify(state) === JSON.stringify(rows));
    // A later state is fine, since a write may be complete on the disk before its caller hears of
    // it.
    expect(reached, `life ${life}`).toBeGreaterThanOrEqual(acknowledged);
  }
  // A half-written file must not turn up as a damaged table either.
  expect(damages).toEqual([]);
});

/*
 * Runs `LocalFiles` against a stubbed api that knows one file and a stubbed `fetch` that notes
 * each request. Each test sets `answers` before it triggers a request, and every test gets a new
 * table. Contents are compared by decoding the address under which they are kept.
 */
import { firstValueFrom, of, throwError, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { ApiConnection } from '../connection/api-connection';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { LocalFiles } from './local-files';
import { Tables } from './storage/tables';

const result = <T>(stream: Observable<T>) => firstValueFrom(stream);
/**
 * A local address is expected to be a data URL, whose base64 part follows the comma. An empty
 * address decodes to an empty string.
 */
const contentOf = async (url = '') => atob(url.split(',')[1] ?? '');
const photo = (id: string, more: Partial<FileRecord> = {}): FileRecord => ({
  id,
  uniqueId: id,
  group: 'g',
  name: `${id}.jpg`,
  ...more,
});

const server: FileRecord[] = [
  { id: '7', uniqueId: 'u7', group: 'plans', name: 'plan.pdf', url: '/api/v2/files/u7/content' },
];
const api = {
  files: {
    // Searches by `id` alone, so `u7` fails here although that file exists. `LocalFiles` turns
    // such a failure into a bare record that uses the key as its `uniqueId` and has no group.
    get: (id: string) => {
      const file = server.find((one) => one.id === id);
      return file ? of(file) : throwError(() => ({ error: '文件不存在' }));
    },
  },
} as unknown as Api;

const requests: { url: string; body?: FormData }[] = [];
let answers: (url: string) => object;
/** The platform's own answers hold contents that jsdom cannot read. */
const answer = (body: string, type = '') => ({
  ok: true,
  status: 200,
  text: async () => body,
  blob: async () => new Blob([body], { type }),
});
let files: LocalFiles;

beforeEach(() => {
  localStorage.clear();
  new VelmorEvent();
  Velmor.file = 'http://files';
  ApiConnection.token = 'token';
  requests.length = 0;
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    // Without the query, the expectations compare just address and path. Reads of local contents
    // pass through here too, not only calls to the server.
    requests.push({ url: url.split('?')[0], body: init?.body as FormData });
    return answers(url);
  });
  files = new LocalFiles(api, 'e', `files${Math.random()}`);
});
afterEach(() => void vi.unstubAllGlobals());

it('keeps a photo until its last record is removed', async () => {
  answers = () => answer('picture');
  const { uid, newPath, name } = await result(files.saveLocalRx('blob:camera', 'p1', '.jpg'));
  expect([uid, name, await contentOf(newPath)]).toEqual(['p1', 'p1.jpg', 'picture']);
  // Two records share the content `p1`. Deleting the first must leave it, because `copy` still
  // refers to it; removing the rest must take it away.
  await result(files.append([photo('p1'), photo('copy', { uniqueId: 'p1', group: 'h' })]));
  expect((await result(files.query('g', true))).map(({ url }) => url)).toEqual([newPath]);
  await result(files.delete('p1'));
  expect(files.toLocal('p1')).toBe(newPath);
  await result(files.removeAll());
  expect(files.toLocal('p1')).toBe('');
});

it.each(['7', 'u7'])('finds a downloaded file (%s) by both of its keys', async (key) => {
  answers = () => answer('plan');
  // The stubbed api can't find `u7`, so that case needs the record in the table beforehand. For
  // `7` the table is empty and the record comes from the api.
  if (key === 'u7') await result(files.append(server));
  await result(files.downFile(key));
  // Whichever key was given, there is one request, and it uses the `uniqueId`.
  expect(requests.map(({ url }) => url)).toEqual(['http://files/api/v2/files/u7/content']);
  for (const one of ['7', 'u7']) {
    expect((await result(files.get(one)))?.group).toBe('plans');
    expect(await contentOf(files.toLocal(one))).toBe('plan');
  }
  expect(await result(files.query('plans', true))).toEqual([]);
  expect((await result(files.query('plans'))).length).toBe(1);

  answers = () => ({ ok: false });
  // Refusing the copy forces a new request. That fails, and the copy from before is yielded after
  // all.
  expect(await contentOf(await result(files.downUniqueFile('u7', false)))).toBe('plan');
});

it.each(['../data/t.bin', '..', 'a\\..\\b'])('keeps a file that the server calls %s in its directory', async (id) => {
  answers = () => answer('drawing');
  const write = vi.spyOn(Tables.app.files, 'write');
  await result(files.downUniqueFile(id));
  // Whatever the id contains, the path must be `file/` and a single name, with no further slash or
  // backslash and no leading dot.
  expect(write.mock.calls.map(([path]) => path)).toEqual([expect.stringMatching(/^file\/[^./\\][^/\\]*$/)]);
  expect(await contentOf(files.toLocal(id))).toBe('drawing');
  write.mockRestore();
});

it('sends nothing in the place of a photo that is gone', async () => {
  answers = () => answer('{"id":"p1","uniqueId":"new"}');
  // The first test removed the content of `p1` and `photo` sets no `url`, so there is no address
  // to read from. The upload must fail before any `fetch`.
  await expect(result(files.uploadFile(photo('p1')))).rejects.toHaveProperty('msg');
  expect(requests).toEqual([]);
});

it('takes a drawing that the server knows only by its content, and no login page', async () => {
  answers = () => answer('<html>', 'text/html');
  // The api doesn't know `d1`, so a bare record is used. The HTML answer is refused before
  // anything is written, and with no copy to fall back on the error reaches the caller.
  await expect(result(files.downFile('d1'))).rejects.toThrow();
  answers = () => answer('drawing');
  await result(files.downFile('d1'));
  expect(await contentOf((await result(files.get('d1')))?.url)).toBe('drawing');
});

// An undefined code stands for a rejected upload. The error record has a `uniqueId` as well, so
// that field alone must not count as success.
it.each([
  ['the stored record', '{"id":"p1","uniqueId":"new"}', 200],
  ['an error record', '{"error":"no space","uniqueId":"new"}', undefined],
  ['a login page', '<html>', undefined],
])('counts an upload as done only when the server answers %s', async (_, body, responseCode) => {
  // Only the upload goes to an http address; the read of the local content gets the picture.
  answers = (url) => answer(url.startsWith('http') ? body : 'picture');
  await result(files.writeFile('p1', 'picture'));
  const upload = result(files.uploadFile(photo('p1', { remark: '三层\r\n东侧' }))).then(
    (done) => done.responseCode,
    () => undefined,
  );
  expect(await upload).toBe(responseCode);
  // The content is read before it is sent, so the upload is the last request.
  const { url, body: sent } = requests.at(-1)!;
  expect(url).toBe('http://files/api/v2/files');
  // `uniqueId` stays behind, and the content goes under the file's name because the record has no
  // `formField`.
  expect([...sent!.keys()].sort()).toEqual(['group', 'id', 'name', 'p1.jpg', 'remark']);
});

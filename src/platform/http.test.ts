/*
 * Checks `Http` against a fake `fetch` that records its calls in `fetched` and replies with what
 * `answer` returns. Both are reset before each test, and a test that needs another reply replaces
 * `answer` before it sends. `send` resolves with the body or with the failure, so a test awaits
 * either in the same way.
 */
import { Http, type HttpFailure, type HttpOptions } from './http';

const address = 'https://site.example/api/v2/token';
let fetched: { url: string; init: RequestInit & { headers: Headers } }[];
let answer: () => Promise<Response>;

beforeEach(() => {
  fetched = [];
  answer = async () => new Response('');
  vi.stubGlobal('fetch', (url: string, init: any) => (fetched.push({ url, init }), answer()));
});
afterEach(() => vi.unstubAllGlobals());

function send(options: HttpOptions) {
  return new Promise<any>((resolve) =>
    new Http().request('POST', address, options).subscribe({ next: ({ body }) => resolve(body), error: resolve }),
  );
}

const form = { 'Content-Type': 'application/x-www-form-urlencoded' };

describe('Http', () => {
  it('sends what the server reads back unchanged', async () => {
    // Unencoded, "&", "=", "#", "%" or "+" would change how the pairs are read back.
    const text = '+a/b=&?#% 中;:@$,';
    const pairs: [string, string][] = [['密 码', text]];
    await send({ params: pairs, headers: form, body: pairs });
    const [{ url, init }] = fetched;
    // The query still begins with "?", which `URLSearchParams` skips.
    for (const encoded of [url.slice(address.length), init.body as string])
      expect([...new URLSearchParams(encoded)]).toEqual(pairs);
  });

  // A list of pairs becomes a form only under the form's content type; without it, it travels as
  // JSON. For text and for no body, `Http` sets no type itself.
  it.each<[unknown, string | null, unknown]>([
    [{ a: 1 }, 'application/json', '{"a":1}'],
    [[['a', 'b']], 'application/json', '[["a","b"]]'],
    [false, 'application/json', 'false'],
    ['text', null, 'text'],
    [null, null, undefined],
  ])('sends the body %j as %s', async (body, type, sent) => {
    await send({ body });
    expect([fetched[0].init.headers.get('Content-Type'), fetched[0].init.body]).toEqual([type, sent]);
  });

  it('leaves the type of a file form to the browser', async () => {
    await send({ headers: { 'Content-Type': 'application/json' }, body: new FormData() });
    expect(fetched[0].init.headers.has('Content-Type')).toBe(false);
  });

  it('never repeats the query in a failure', async () => {
    const params: HttpOptions['params'] = [['newPassword', 'secret']];
    answer = async () => new Response('{"code":0}', { status: 400 });
    const refused: HttpFailure = await send({ params });
    expect(refused).toEqual({ status: 400, statusText: '', url: address, error: '{"code":0}' });
    // A rejected `fetch` takes another path than a refusal by the server, so the address is
    // checked there too.
    answer = () => Promise.reject(new TypeError('Failed to fetch'));
    expect(await send({ params })).toMatchObject({ status: 0, url: address });
  });

  // An empty text is no valid JSON, so `parseBody` falls back to the text itself.
  it('gives an empty answer as an empty text', async () => expect(await send({ responseType: 'json' })).toBe(''));

  it('stops a request that nobody waits for any more', () => {
    // The answer stays pending, so only unsubscribing can end the request. `fetch` is called
    // during `subscribe` itself, which is why the record is there without waiting.
    answer = () => new Promise(() => undefined);
    new Http().request('GET', address).subscribe().unsubscribe();
    expect(fetched[0].init.signal?.aborted).toBe(true);
  });
});

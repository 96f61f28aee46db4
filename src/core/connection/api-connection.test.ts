/*
 * Checks how a request gets its token, repeats itself, gives up and reports its progress, against
 * a scripted server and under a fake clock. The script is used up one answer per attempt, while
 * listeners on the event bus play the login and write down what was asked and announced. Token,
 * user and the list of running requests are shared by the whole app, so a test has to end its
 * requests and leave no user behind.
 */
import { defer, of, throwError, timer, type Observable } from 'rxjs';
import { concatMap } from 'rxjs/operators';
import type { Http, HttpOptions } from '../../platform/http';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import type { RequestOptions } from './api-client-base';
import { ApiConnection, type WaitingRequest } from './api-connection';

/** A server that answers the given statuses one after the other; "slow" answers after an hour. */
class FakeHttp {
  /**
   * One entry per attempt, with the headers it went out with.
   */
  readonly sent: HttpOptions[] = [];
  constructor(
    private readonly answers: (number | 'slow')[],
    private readonly errorText = '',
  ) {}

  request(_method: string, url: string, options: HttpOptions): Observable<unknown> {
    // The work waits for the subscription, so an attempt counts as sent only when it is really
    // started.
    return defer(() => {
      this.sent.push(options);
      const answer = this.answers.shift();
      // An hour lies beyond the default limit of 300000 ms as well as the 90000 ms set below, so
      // the time limit always comes first.
      if (answer === 'slow') return timer(3_600_000).pipe(concatMap(() => of('late')));
      return answer === 200
        ? of({ status: 200, headers: new Headers(), url, body: 'ok' })
        : throwError(() => ({ status: answer, statusText: '', url, error: this.errorText }));
    });
  }
}

const scope = {};
let asked: string[];
let progress: string[];

beforeEach(() => {
  // Repeats wait 50 ms and time limits run for minutes; the tests move the clock instead.
  vi.useFakeTimers();
  new VelmorEvent();
  asked = [];
  progress = [];
  // The token is static and would be carried over from the test before; without one, a request
  // first asks for "auth:token".
  ApiConnection.token = undefined;
  for (const name of ['auth:token', 'auth:autologin'] as const)
    Velmor.events.on(
      name,
      (waiting: WaitingRequest) => {
        asked.push(name);
        // The token must be in place before the waiting request is told to go on, because the next
        // attempt reads it from here and not from the value yielded.
        ApiConnection.token = `token ${asked.length}`;
        waiting.next(true);
        waiting.complete();
      },
      scope,
    );
  // The length is taken after the list has changed: a single request gives "begin 1" on each
  // attempt, since it is listed only once, and "complete 0" at its end.
  Velmor.events.on('loading:http:progress', ({ len, action }) => progress.push(`${action} ${len}`), scope);
});

afterEach(() => {
  for (const name of ['auth:token', 'auth:autologin', 'loading:http:progress'] as const) Velmor.events.un(name);
  vi.useRealTimers();
});

/**
 * The outcome is filled in as the request goes on, so a test that needs repeats or a time limit
 * must advance the clock before reading it.
 */
function run(http: FakeHttp, options?: RequestOptions) {
  const outcome: { body?: unknown; failure?: any } = {};
  const subscription = new ApiConnection(http as unknown as Http)
    .request('GET', '/api/v2/regions', {}, options, '查询')
    .subscribe({ next: ({ body }) => (outcome.body = body), error: (failure) => (outcome.failure = failure) });
  return { outcome, subscription };
}

describe('ApiConnection.request', () => {
  const noLogin = { token: false };
  // Two repeats are allowed, whatever their cause. With 500, 401, 500 the first failure takes one
  // repeat and the login the other, so the third attempt's 500 is final. A call without a token
  // also asks for "auth:token" before its first attempt, which is why that name leads the list of
  // what was asked.
  it.each<[string, (number | 'slow')[], RequestOptions, { sent: number; asked?: string[]; ends: 'ok' | number }]>([
    ['repeats a server error twice', [500, 0, 503], noLogin, { sent: 3, ends: 503 }],
    ['recovers on the last repeat', [500, 500, 200], noLogin, { sent: 3, ends: 'ok' }],
    [
      'counts a login among the repeats',
      [500, 401, 500],
      {},
      { sent: 3, asked: ['auth:token', 'auth:autologin'], ends: 500 },
    ],
    ['goes on after a login', [401, 200], {}, { sent: 2, asked: ['auth:token', 'auth:autologin'], ends: 'ok' }],
    ['never waits for a login in a call that needs none', [401], noLogin, { sent: 1, ends: 401 }],
    ['sends only once what the server appends', [503], { ...noLogin, appends: true }, { sent: 1, ends: 503 }],
    ['does not repeat what the client did wrong', [404], noLogin, { sent: 1, ends: 404 }],
    [
      'does not send an upload again that ran out of time',
      ['slow'],
      { token: false, timeout: 90_000 },
      { sent: 1, ends: 0 },
    ],
  ])('%s', async (_, answers, options, expected) => {
    const http = new FakeHttp(answers);
    const { outcome } = run(http, options);
    // Long enough for the 90000 ms limit and for a repeat 50 ms later, which would show up as a
    // second entry in what was sent.
    await vi.advanceTimersByTimeAsync(100_000);

    expect(http.sent).toHaveLength(expected.sent);
    expect(asked).toEqual(expected.asked ?? []);
    expect(expected.ends === 'ok' ? outcome.body : outcome.failure?.status).toBe(expected.ends);
    // However many attempts there were, the end is announced once.
    expect(progress).toEqual([...Array(expected.sent).fill('begin 1'), 'complete 0']);
  });

  it('sends nothing until a token has come', () => {
    // The listener from the setup answers at once; this one only keeps the observer, so the
    // request stays waiting.
    Velmor.events.un('auth:token');
    let waiting: WaitingRequest | undefined;
    Velmor.events.on('auth:token', (observer) => (waiting = observer));
    const http = new FakeHttp([200]);
    const { outcome } = run(http);
    expect(http.sent).toEqual([]);

    ApiConnection.token = 'late';
    waiting?.next('late');
    expect(http.sent[0].headers).toEqual({ Authorization: 'Bearer late' });
    expect(outcome.body).toBe('ok');
  });

  it('asks for no second login when the token was renewed meanwhile', () => {
    ApiConnection.token = 'old';
    const http = new FakeHttp([401, 200]);
    const request = http.request.bind(http);
    // The token changes after the attempt has read "old" and before its 401 arrives. The two then
    // differ, so the repeat follows at once with "new", without a login or a delay.
    http.request = (...args) => defer(() => ((ApiConnection.token = 'new'), request(...args)));
    expect(run(http).outcome.body).toBe('ok');
    expect(asked).toEqual([]);
  });

  it('sends nothing of one user after another has signed in', () => {
    const signIn = (id: number) => (Velmor.user = { id } as typeof Velmor.user);
    signIn(1);
    Velmor.events.un('auth:autologin');
    Velmor.events.on('auth:autologin', (waiting: WaitingRequest) => {
      // The other user arrives while the request waits for its login, so the go-ahead must not
      // lead to a second attempt.
      signIn(2);
      waiting.next(true);
    });
    const http = new FakeHttp([401, 200]);
    const { outcome } = run(http);
    // Cleared before the expectation, so that a failing one leaves no user to later tests.
    Velmor.user = undefined;
    expect([http.sent.length, outcome.failure?.status]).toEqual([1, 401]);
  });

  // Unsubscribing brings neither a value nor an error; the request is taken off the list when its
  // stream is finalized.
  it('is over for the busy indicator when the page that asked has gone', () => {
    const { subscription } = run(new FakeHttp(['slow']), noLogin);
    subscription.unsubscribe();
    expect(progress).toEqual(['begin 1', 'complete 0']);
  });

  // Only a JSON object replaces the transport's failure. "quoted" is valid JSON too, but a mere
  // string, so it stays in the error field as raw text.
  it.each([
    ['{"code":400,"msg":"密码错误"}', { code: 400, msg: '密码错误' }],
    ['Bad gateway', { status: 404, error: 'Bad gateway' }],
    ['"quoted"', { status: 404, error: '"quoted"' }],
  ])('fails with what the server said: %s', (text, expected) => {
    const { outcome } = run(new FakeHttp([404], text), noLogin);
    expect(outcome.failure).toMatchObject({ ...expected, tips: '查询', method: 'GET', uri: '/api/v2/regions' });
  });
});

// The prefix stands outside the inner digest, which goes in as text.
it('signs with the prefix before the digest of the text', () => {
  // printf 'prefix7%s' "$(printf abcd | md5sum | cut -c1-32)" | md5sum
  expect(new ApiConnection(new FakeHttp([]) as unknown as Http, 'prefix7').sign('abcd')).toBe(
    'c1bea1dd41b1ad5fce8f7659665c3ae4',
  );
});

/*
 * Drives the request method of the REST clients against a fake connection and an in-memory cache.
 * Both answer synchronously, so a test can compare at once what a subscriber heard. A test sets
 * the server's next answer in a shared variable and then asks; the cache fills from one question
 * to the next and is emptied before each test.
 */
import { of, Subject, throwError } from 'rxjs';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { ApiClientBase, type RequestOptions } from './api-client-base';
import type { ApiConnection, HttpMethod } from './api-connection';

const failure = { status: 0 };
let stored: Record<string, unknown[]>;
/**
 * Undefined stands for a server out of reach: the request then fails with the failure above.
 */
let server: { body: string; version?: string } | undefined;

beforeEach(() => {
  new VelmorEvent();
  stored = {};
  // A new list replaces the stored one, so what findAll has handed out stays as it was while the
  // answer is refreshed.
  ApiClientBase.openCache = (key) => ({
    findAll: () => of(stored[key] ?? []),
    set: (records) => of((stored[key] = records)),
  });
});
// The opener is static and would outlive this test; without it cacheMode has no effect.
afterEach(() => (ApiClientBase.openCache = undefined));

function ask(options?: RequestOptions, method: HttpMethod = 'GET', url = '/regions') {
  const heard: unknown[] = [];
  const connection = {
    request: () =>
      server
        ? of({ body: server.body, url, headers: new Headers(server.version ? { version: server.version } : {}) })
        : throwError(() => failure),
  } as unknown as ApiConnection;
  new ApiClientBase(Velmor, connection).request(method, url, { params: [['key', '1+1']] }, options).subscribe({
    next: (body) => heard.push(body),
    error: (error) => heard.push(error),
    complete: () => heard.push('end'),
  });
  return heard;
}

describe('ApiClientBase.request', () => {
  it.each([
    ['true', true],
    ['false', false],
    ['null', null],
    ['{"id":"a","code":1024}', { id: 'a', code: 1024 }],
    ['{"code":200,"msg":"成功"}', { code: 200, msg: '成功' }],
    ['[{"id":1}]', [{ id: 1 }]],
    ['操作成功', '操作成功'],
    ['', ''],
  ])('reads the answer %j', (body, value) => {
    server = { body };
    expect(ask()).toEqual([value, 'end']);
  });

  it.each([
    ['{"code":500,"msg":"查询时间跨度过大"}', { code: 500, msg: '查询时间跨度过大' }],
    ['{"code":401,"msg":null}', { code: 401, msg: null }],
    ['\n<!DOCTYPE html><title>无线网络登录</title>', { status: 0, message: '连不上服务器，当前网络可能需要先登录' }],
  ])('takes %j for a failure, whatever the status: no table and no cache is filled with it', (body, refusal) => {
    const versions: unknown[] = [];
    Velmor.events.on('request:uri', (version) => versions.push(version), versions);
    server = { body, version: '12' };
    // Both id and version are given, so only the refusal, thrown before the version is reported,
    // keeps the event from going out.
    expect(ask({ id: 'LocalRegion$A1' }, 'POST')).toEqual([refusal]);
    server = { body: '"known"' };
    ask({ cacheMode: 2 });
    server = { body };
    // The refused body is not stored either, so mode 2 falls back to the record of the call
    // before.
    expect(ask({ cacheMode: 2 })).toEqual(['known', 'end']);
    expect(ask()).toEqual([refusal]);
    expect(versions).toEqual([]);
    Velmor.events.un('request:uri');
  });

  it('answers from the cache first in mode 1, and from the network first in mode 2', () => {
    server = { body: '"old"' };
    // With nothing cached, mode 1 yields no value: the network's answer is only stored and is
    // heard one call later, as "old" below.
    expect(ask({ cacheMode: 1 })).toEqual(['end']);
    server = { body: '"new"' };
    expect(ask({ cacheMode: 1 })).toEqual(['old', 'end']);
    expect(ask({ cacheMode: 1 })).toEqual(['new', 'end']);
    server = { body: '"newest"' };
    expect(ask({ cacheMode: 2 })).toEqual(['newest', 'end']);
    server = undefined;
    expect(ask({ cacheMode: 1 })).toEqual(['newest', 'end']);
    expect(ask({ cacheMode: 2 })).toEqual(['newest', 'end']);
  });

  // The cache is empty for both GETs, and a POST never looks into it.
  it.each<[RequestOptions, HttpMethod]>([
    [{ cacheMode: 1 }, 'GET'],
    [{ cacheMode: 2 }, 'GET'],
    [{ cacheMode: 2 }, 'POST'],
  ])('hides no failure that the cache cannot make up for: %j %s', (options, method) => {
    server = undefined;
    expect(ask(options, method)).toEqual([failure]);
  });

  it('reports the version of an answer that fills a local table', () => {
    const versions: unknown[] = [];
    Velmor.events.on('request:uri', (version) => versions.push(version));
    server = { body: '[]', version: '12' };
    ask();
    ask({ id: 'LocalRegion$A1' });
    expect(versions).toEqual([{ id: 'LocalRegion$A1', uri: '/regions', version: '12' }]);

    // The answer itself doesn't wait for the turn, only the report does: the count stays at 1
    // until the turn yields.
    const turn = new Subject<void>();
    ask({ id: 'LocalRegion$A2', turn });
    expect(versions).toHaveLength(1);
    turn.next();
    expect(versions).toHaveLength(2);
    Velmor.events.un('request:uri');
  });
});

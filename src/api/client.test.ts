/*
 * Calls real clients over a fake connection and compares the requests as one line of text: method,
 * address, query and body. It covers how arguments are placed and encoded, when a missing one is
 * refused, and when the address is settled.
 */
import { defer, of, type Observable } from 'rxjs';
import type { ApiConnection, HttpOptions } from '../core/connection/api-connection';
import { Velmor } from '../core/velmor';
import { VelmorEvent } from '../core/velmor-event';
import { Api } from './api';

const sent: string[] = [];
/**
 * `defer` records a request on subscription and not on the call, which lets the last test count
 * the subscriptions. The question mark is written even without a query, so many expected lines end
 * in one.
 */
const connection = {
  request: (method: string, url: string, { headers, params, body }: HttpOptions) =>
    defer(() => {
      const query = params!.map((pair) => pair.join('=')).join('&');
      const content = body === undefined ? '' : ` ${headers!['Content-Type'].split('/')[1]} ${JSON.stringify(body)}`;
      sent.push(`${method} ${url}?${query}${content}`);
      return of({ status: 200, headers: new Headers(), url: '', body: '' });
    }),
} as unknown as ApiConnection;
/**
 * A copy with its own hosts, so changing it leaves the shared `Velmor` object alone.
 */
const velmor = { ...Velmor, events: new VelmorEvent(), nApi: 'https://new', api: 'https://old' };
const api = new Api(velmor, connection);
/**
 * The sixth and eighth arguments both travel as `limit`. With 10 and 20 given, 20 is sent.
 */
const warnings = (sixth?: number, eighth?: number) =>
  api.sourceExtension.getWarningMessageList(null, null, null, null, null, sixth, null, eighth);

// Emptied in place, since the fake connection keeps pushing to this same array.
beforeEach(() => (sent.length = 0));

// Null query values are dropped, while `false`, 0 and an empty text are sent. In a form, undefined
// is dropped but null goes as an empty text. A path value such as `{id}` or `$&` must arrive
// literally, without being filled in again or read as a replacement pattern.
it.each<[request: string, call: () => Observable<unknown>]>([
  ['GET /api/v2/drawings/plan/geomertries/point?', () => api.drawings.get('point', 'plan')],
  [
    'POST /api/v2/enterprise/E1/regions/R1/partners/P1/members?flags=2 json {"name":"王强"}',
    () => api.regions.membersPost('E1', 'R1', 'P1', { name: '王强' }, 2),
  ],
  [
    'GET /api/v2/enterprise/E1/batch/regionBatchResult/path?bid=query',
    () => api.batchs.queryRegionBatchResult('E1', 'path', 'query'),
  ],
  [
    'GET /api/v2/enterprise/E1/members/checkMember?EnterpriseId=E2',
    () => api.enterprises.queryCheckMember('E1', null, 'E2'),
  ],
  ['GET /api/v2/sourceExtension/report/warningMessage/getWarningMessageList?limit=10', () => warnings(10)],
  ['GET /api/v2/sourceExtension/report/warningMessage/getWarningMessageList?limit=20', () => warnings(10, 20)],
  ['GET /api/v2/enterprise/{id}/regions/$&/a b%?', () => api.regions.get('{id}', '$&/a b%')],
  ['GET /api/v2/enterprise/material/invoice/FH%2F24%3F%231%25?', () => api.material.queryInvoice('FH/24?#1%')],
  ['POST /api/v2/enterprise/E1/batch/batchs/batchs/put?ownerType=1 json []', () => api.batchs.batchBatchs('E1', [], 1)],
  ['GET /api/v2/push/Message?Checked=false&BusinessType=&Skip=0', () => api.push.getMessages(false, null, '', 0)],
  ['GET /api/v2/files?group=a,b', () => api.files.query(['a', 'b'])],
  [
    'POST /api/v2/token? x-www-form-urlencoded [["username","li"],["password","x"],["grant_type","rsa"],["sign",""]]',
    () => api.security.token('li', 'x', 'rsa', undefined, null),
  ],
  ['HEAD /api/v2/files/F1/content?fileName=a.png', () => api.files.content_1('F1', 'a.png')],
  [
    'PATCH /api/v2/enterprise/E1/dangerous/patchDeviceInfoInfo?ids=7',
    () => api.dangerous.patchDeviceInfoInfo('E1', '7'),
  ],
  ['POST /api/v2/Layout/put?', () => api.layout.put()],
  ['GET /Material?', () => api.companyManage.queryCompanyMaterial(null)],
])('%s', (request, call) => {
  call().subscribe();
  // Replaces just the first space, which puts the host between the method and the path.
  expect(sent).toEqual([request.replace(' ', ' https://new')]);
});

it('refuses a missing path argument before there is a stream', () => {
  const missing = undefined as unknown as string;
  // The error is thrown by the call itself, with no subscription. An empty text counts as given.
  expect(() => api.regions.get('E1', missing)).toThrow('当请求RegionsApi.get参数时id为null或undefined');
  expect(() => api.regions.get('', '')).not.toThrow();
});

it('fixes the request when called and sends it with each subscription', () => {
  const answer = api.version.all('E1');
  // With `nApi` empty, later calls go to the old host, while `answer` keeps the address it was
  // made with. The value is not put back, so tests that expect the new host have to run before
  // this one.
  Object.assign(velmor, { nApi: '' });
  api.version.all('E1').subscribe();
  answer.subscribe();
  answer.subscribe();
  expect(sent.map((request) => request.split('/api')[0])).toEqual([
    'GET https://old',
    'GET https://new',
    'GET https://new',
  ]);
});

/*
 * Drives the whole server through injected requests, so no port is opened, yet routing, body
 * parsing and error answers take part. Before each test a new app is made and a user signed in,
 * whose token the helpers for reading and posting send along. Both helpers insist on status 200,
 * so cases that expect a refusal inject their requests themselves. Within a test the order of
 * uploads and reads matters, since a read shows what was stored before it.
 */
import { constants, publicEncrypt } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { beforeEach, describe, expect, it } from 'vitest';
import { createApp } from './app';
import { sign } from './secrets';
import { signedUrl } from './site/files';

let app: FastifyInstance;
let authorization: string;

beforeEach(async () => {
  app = await createApp();
  authorization = `Bearer ${(await signIn('shigong')).json().access_token}`;
});

/**
 * The password is encrypted with the key that this app hands out in its settings. The signature is
 * made for "a7k2" whatever code is passed, so "a7k3" arrives with a signature that does not fit
 * it.
 */
async function signIn(username: string, password = 'Gongdi2026', code = 'a7k2') {
  const { pubKey } = (await app.inject('/settings.json')).json().config;
  const key = { key: pubKey, padding: constants.RSA_PKCS1_PADDING };
  const secret = publicEncrypt(key, Buffer.from(password)).toString('base64');
  return app.inject({
    method: 'POST',
    url: '/api/v2/token',
    headers: { 'content-type': 'application/x-www-form-urlencoded' },
    payload: String(new URLSearchParams({ username, password: secret, grant_type: 'rsa', code, sign: sign('a7k2') })),
  });
}

async function get(address: string) {
  const answer = await app.inject({ url: `/api/v2/${address}`, headers: { authorization } });
  // With the body as its message, a failed assertion shows what the server answered.
  expect(answer.statusCode, answer.body).toBe(200);
  return answer.json();
}

async function post(address: string, payload: object) {
  const answer = await app.inject({ method: 'POST', url: `/api/v2/${address}`, headers: { authorization }, payload });
  expect(answer.statusCode, answer.body).toBe(200);
  return answer.json();
}

const site = 'enterprise/STUVK';
const project = 'STUVK0100100001';
const stage = `${project}00001`;

describe('signing in', () => {
  // The wrong password differs from the right one only in the case of its first letter.
  it.each([
    ['a wrong password', () => signIn('shigong', 'gongdi2026'), '用户名或密码错误'],
    ['an unknown user', () => signIn('nobody'), '用户名或密码错误'],
    ['a code that was not signed', () => signIn('shigong', 'Gongdi2026', 'a7k3'), '验证码错误'],
  ])('refuses %s with a message, not with a status that starts a login', async (_, attempt, msg) => {
    const answer = await attempt();
    expect([answer.statusCode, answer.json()]).toMatchObject([400, { code: 400, msg }]);
  });

  it('asks for a login where the token is wrong', async () => {
    const answer = await app.inject({ url: `/api/v2/${site}/regions`, headers: { authorization: 'Bearer x' } });
    expect(answer.statusCode).toBe(401);
  });

  it('bothers only the user with the initial password', async () => {
    // A function, since the helper reads the token at each call: after the second sign-in the same
    // question is asked as the other user.
    const policy = async () =>
      (await get('users/parameters')).find((one: { parameterName: string }) => one.parameterName === 'usePassword');
    expect(await policy()).toMatchObject({ parameterValue: 'false' });
    authorization = `Bearer ${(await signIn('site9123456', '123456')).json().access_token}`;
    expect(await policy()).toMatchObject({ parameterValue: 'true' });
  });
});

describe('regions', () => {
  interface Node {
    name: string;
    children: Node[];
  }
  // Cuts a tree down to names: depth 0 gives plain names, and depth 1 turns a project with two
  // stages into ['临江花园', '一期', '二期']. Deeper levels are left out.
  const outline = (nodes: Node[], depth: number): unknown[] =>
    nodes.map(({ name, children }) => (depth ? [name, ...outline(children, depth - 1)] : name));

  it.each([
    ['projects with their stages', 'regionType=3&parentId=&key=临江花', 1, [['临江花园', '一期', '二期']]],
    ['stages without their projects', 'regionType=2&status=1', 0, ['主体工程']],
    ['projects by status', 'regionType=1&status=5', 0, ['北站货运仓库', '青松公寓']],
    [
      'the works of a stage',
      `regionType=964&parentId=${stage}`,
      0,
      ['1#楼', '2#楼', '3#楼', '地下室', '桩基工程', '室外工程', '园林景观'],
    ],
    ['rooms without their floors', `regionType=16&parentId=${stage}00001&key=20`, 0, ['201', '202', '203', '204']],
    ['nothing below a region that is not there', `regionType=1&parentId=${stage}00099`, 0, []],
  ])('answers %s', async (_, query, depth, expected) => {
    // encodeURI leaves "#" as it is, and everything after it would be taken for a fragment instead
    // of the query.
    expect(outline(await get(`${site}/regions?${encodeURI(query).replaceAll('#', '%23')}`), depth)).toEqual(expected);
  });
});

it('has a picture for every drawing of a package', async () => {
  const drawings = [
    ...(await get(`${site}/regions/${stage}/darwings?regionType=55060479`)),
    ...(await get(`${site}/layout/drawings?regionId=${stage}`)),
  ];
  const layouts = new Set(drawings.map(({ houseId }) => houseId));
  for (const { houseId } of await get(`${site}/layout/regionAndLayout/${stage}`)) expect(layouts).toContain(houseId);
  for (const id of new Set(drawings.map(({ drawingId }) => drawingId))) {
    const { uniqueId } = await get(`files/${id}`);
    // A PNG file starts with the byte 0x89 and then the letters "PNG", so bytes 1 to 3 prove both
    // that the file is a picture and that ranges are answered with 206.
    const picture = await app.inject({ url: signedUrl('', uniqueId), headers: { range: 'bytes=1-3' } });
    expect([picture.statusCode, picture.body]).toEqual([206, 'PNG']);
  }
});

describe('uploads', () => {
  // Each level below the stage adds five digits: building 00001, floor 00005, room 00001, which
  // the batch calls "501".
  const room = `${stage}000010000500001`;
  const ids = { batchId: 'b1', regionId: room, libraryId: '000000000100001' + '00001' };
  const batch = { id: 'b1', batchType: 1, regionId: room, libraryId: ids.libraryId, name: '501', batchNo: 1 };
  // One library with one target and one measured point, where target and point carry the same
  // result: 4 fails and 1 passes. The ids are fixed, so a second upload is the same matter again
  // and not another one.
  const matter = (result: number) => {
    const target = { ...ids, matterId: 'm1', targetId: `${ids.libraryId}00002`, result, rate: 0, resultDescribe: '' };
    const point = { ...ids, matterId: 'm1', targetId: target.targetId, id: '01-p', dataType: 1, result, values: ['9'] };
    const libraries = [{ ...ids, matterId: 'm1', targets: [{ ...target, values: [point] }] }];
    return { id: 'm1', batchId: 'b1', batchType: 1, regionId: room, roleType: 2, checkedDate: '2026-01-05', libraries };
  };
  const problems = () =>
    get(`${site}/batch/batchResults?type=1&rectifyStatus=127&regionId=${room}&fields=rectifyRecords`);

  it('turn up in the reports, and a second one replaces the first', async () => {
    await post(`${site}/batch/batchs/batchs/put?ownerType=0`, [batch]);
    await post(`${site}/batch/matters/batchs/put`, [matter(4)]);
    const failed = await get(`${site}/batch/batchs/b1?fields=matter;library;target;value`);
    expect(failed).toMatchObject({ mainFirstResult: '4', matters: [{ librarys: [{ targets: [{ result: 4 }] }] }] });

    // The id of the problem is made by the server, so it has to be read before a record can be
    // posted for it. That record moves the problem from status 64 to 16.
    const [problem] = await problems();
    expect(problem).toMatchObject({ targetName: '表面平整度', rectifyStatus: 64, values: '9' });
    await post(`${site}/batch/rectifyRecords`, [{ id: problem.id, records: [{ action: 1, values: '3' }] }]);
    expect(await problems()).toMatchObject([{ rectifyStatus: 16, rectifyRecords: [{ status: 1024 }, { status: 1 }] }]);

    // The same matter, now passed, takes the place of the failed one, and the problem goes with it
    // although it already had a record.
    await post(`${site}/batch/matters/batchs/put`, [matter(1)]);
    expect(await get(`${site}/batch/batchs/b1`)).toMatchObject({ mainFirstResult: '1' });
    expect(await problems()).toEqual([]);
  });

  it.each([
    [16, 'project'],
    [32, 'partyA'],
    [128, 'partyA'],
  ])('come back at the time of the phone, and those of role %i as those of %s', async (roleType, party) => {
    await post(`${site}/batch/batchs/batchs/put?ownerType=0`, [batch]);
    // 16:30 UTC is half past midnight of the next day at UTC+8, so the expected date below is
    // January 6, written without a zone.
    const check = { ...matter(1), roleType, checkedDate: '2026-01-05T16:30:00.000Z' };
    await post(`${site}/batch/matters/batchs/put`, [check]);
    const found = await get(`${site}/batch/acceptanceBatchsQuery?regionId=${room}&type=1`);
    expect(found.find(({ id }: typeof batch) => id === batch.id)).toMatchObject({
      [`${party}Result`]: '1',
      [`${party}Times`]: 1,
      [`${party}Date`]: '2026-01-06T00:30:00',
    });
  });

  it('make the tables stale that hold what they change', async () => {
    // Keeps what a client would: the address it asked and the version that came in the header of
    // the answer.
    const keep = async (key: string, address: string) => {
      const { headers } = await app.inject({ url: address, headers: { authorization } });
      return { key, id: address, version: headers['version'] };
    };
    const kept = [
      await keep('batches', `/api/v2/${site}/batch/acceptanceBatchsQuery?regionId=${room}&type=1`),
      await keep('regions', `/api/v2/${site}/regions?parentId=${stage}`),
    ];
    expect(await post(`${site}/version/byMethodKey`, kept)).toEqual([]);
    await post(`${site}/batch/batchs/batchs/put`, [batch]);
    // An array has to match in length, too, so this also proves that the regions are still fresh
    // after a batch was stored.
    expect(await post(`${site}/version/byMethodKey`, kept)).toMatchObject([{ key: 'batches' }]);
  });

  it('of files are listed by their group and by its beginning', async () => {
    const form = new FormData();
    form.append('id', 'photo-1');
    form.append('group', 'biz1-att-b1-2');
    form.append('墙面.jpg', new Blob(['picture'], { type: 'image/jpeg' }), '墙面.jpg');
    // Request turns the form into bytes and picks the boundary between its parts. The header must
    // come from this same object, or the server could not find the parts.
    const request = new Request('http://site', { method: 'POST', body: form });
    const { uniqueId } = (
      await app.inject({
        method: 'POST',
        url: '/api/document-server/1/api/v2/files',
        headers: { authorization, 'content-type': request.headers.get('content-type')! },
        payload: Buffer.from(await request.arrayBuffer()),
      })
    ).json();
    const found = [{ id: 'photo-1', name: '墙面.jpg', uniqueId }];
    expect(await get('files?group=biz1-att-b1-2')).toMatchObject(found);
    expect(await get('files?group=biz1-att-')).toEqual([]);
    expect(await get('files?group=biz1-att-&startWith=true')).toMatchObject(found);
    // Sent without the token: the signature in the address is enough to read the file, and without
    // a valid one the answer is 403.
    expect((await app.inject(signedUrl('', uniqueId))).body).toBe('picture');
    for (const signature of ['', '?qd=abc'])
      expect((await app.inject(`/api/v2/files/${uniqueId}/content${signature}`)).statusCode).toBe(403);
  });
});

it.each([
  ['plain', '/api/v2/files?group=drawing-floor'],
  ['without its first "/"', 'api/v2/files?group=drawing-floor&startWith=false'],
  ['encoded by the caller', encodeURIComponent('/api/v2/files?group=drawing-floor')],
])('relays a target that is %s', async (_, target) => {
  // The target is encoded once more here, so the last case arrives encoded twice and must still
  // lead to the same single file.
  expect(await get(`${site}/redirect?redirectUrl=${encodeURIComponent(target)}`)).toMatchObject([{ id: 'floor' }]);
});

// The first two cases differ only in the server's number. The last target is one that the test
// above relays without a number, so its 400 comes from the -1.
it.each([
  ['api/v2/enterprise/QORVE01001/DailySuperviseElectron', 1, 200],
  ['api/v2/enterprise/QORVE01001/DailySuperviseElectron', 0, 404],
  ['api/v2/sourceExtension/Enterprise/documentClosure?EnterpriseId=DAKUM01001', 1, 404],
  ['api/v2/sourceExtension/Enterprise/documentClosure/queryDocumentInfo/DAKUM01001-1', 1, 404],
  ['api/v2/files?group=drawing-floor', -1, 400],
])('relays %s to server %i only when that has it', async (target, webIndex, code) => {
  const url = `/api/v2/${site}/redirect?redirectUrl=${encodeURIComponent(target)}&webIndex=${webIndex}`;
  expect((await app.inject({ url, headers: { authorization } })).statusCode).toBe(code);
});

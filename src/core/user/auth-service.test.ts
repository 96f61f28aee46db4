/*
 * Runs AuthService against a fake phone and a fake server: `table` takes the place of the settings
 * store, `server` holds the answers, and `sent` collects the fields of the token requests. `start`
 * builds a new service over the same table, so a second call within a test plays a restart that
 * finds what the first run stored. The tests change `server` or `table` and read the effects from
 * the table, from the static state of Velmor and ApiConnection, and from events. The last groups
 * set `auth.user` by hand to check permissions and role types.
 */
import { constants, generateKeyPairSync, privateDecrypt } from 'node:crypto';
import { EMPTY, lastValueFrom, of, Subject, throwError, type Observable } from 'rxjs';
import type { Api } from '../../api/api';
import type { Membership, Parameter } from '../../api/v2/accounts/user.model';
import { AppConfig } from '../app-config';
import { ApiConnection, type WaitingRequest } from '../connection/api-connection';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { AuthService, type LoginForm } from './auth-service';

/**
 * Comes first in the profile, so it is the enterprise in force whenever no valid site was chosen.
 */
const builder = { partyId: 'A1', id: '10001', name: '一建', mid: 'm1', type: 8 };
const owner = { partyId: 'B2', id: '1000200', name: '城投', mid: 'm2', type: 8 };
/**
 * The public half goes into the configuration as `pubKey`; the private half lets a test read what
 * was sent.
 */
const keys = generateKeyPairSync('rsa', {
  modulusLength: 1024,
  publicKeyEncoding: { type: 'spki', format: 'pem' },
  privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
});

let table: Map<string, any>;
/**
 * Read anew at each request, so a test can change an answer after `start`.
 */
let server: { profile: any; permission: (partyId: string) => Observable<unknown>; parameters: unknown };
let sent: unknown[][];
let auth: AuthService;

/** Starts the app anew on the same phone. */
function start() {
  // Token and events are kept outside the service, so what an earlier service left there has to go
  // before the next one is built.
  ApiConnection.token = undefined;
  Velmor.events.un('auth:token');
  Velmor.events.un('auth:autologin');
  Velmor.config = new AppConfig();
  Velmor.config.set({ pubKey: keys.publicKey });
  const api = {
    security: {
      // A null token becomes undefined, so that tests can check for a missing token with
      // `toBeUndefined`.
      setToken: (token?: string) => (ApiConnection.token = token ?? undefined),
      token: (...fields: unknown[]) => (sent.push(fields), of({ access_token: 'fresh' })),
      // Each answer is a copy: what the service adds to its profile, such as enterprise and
      // permission, doesn't get into the server's.
      profile: () => of(structuredClone(server.profile)),
      parametersGet: () => of(server.parameters),
    },
    permission: { queryUser: (partyId: string) => server.permission(partyId) },
  };
  return (auth = new AuthService(api as unknown as Api, {
    // Copies go in and out, as with a real database: a change to an object that was stored earlier
    // reaches the table only if it is stored again.
    get: (id) => of(table.has(id) ? { id, data: structuredClone(table.get(id)) } : undefined),
    addOrUpdate: ({ id, data }) => of(table.set(id, structuredClone(data))),
    delete: (id) => of(table.delete(id)),
    danger_clear_all_local_data: async () => table.clear(),
  }));
}

beforeEach(() => {
  new VelmorEvent();
  localStorage.clear();
  table = new Map();
  sent = [];
  // The user name ends in the six characters of the password in `form`, which makes that one an
  // initial password.
  server = {
    profile: { id: 7, userName: 'zhang123456', enterprises: [builder, owner] },
    permission: (partyId) => of({ site: partyId }),
    parameters: [{ parameterName: 'usePassword', parameterValue: 'true' }],
  };
  // Comes last, so that the new service finds the table and the server of its own test.
  start();
});

const form: LoginForm = { username: 'zhang123456', password: '123456', grant_type: 'rsa', code: 'ab12', sign: 's' };
/**
 * Resolves with the last value of the login, or with 'nothing' if it ends without one, where
 * `lastValueFrom` alone would reject.
 */
const login = (confirm: Parameters<AuthService['login']>[1] = () => null, fields: Partial<LoginForm> = {}) =>
  lastValueFrom(auth.login({ ...form, ...fields }, confirm), { defaultValue: 'nothing' });

describe('AuthService.login', () => {
  it('sends the password encrypted and keeps token, user and profile, but no password', async () => {
    await login();
    const encrypted = Buffer.from(sent[0][1] as string, 'base64');
    // Decrypted without removing the padding, the block keeps its full 128 bytes. The last 7 are
    // the zero byte that ends the padding and the six characters of the password, which shows that
    // nothing else was encrypted with it.
    const padded = privateDecrypt({ key: keys.privateKey, padding: constants.RSA_NO_PADDING }, encrypted);
    expect(padded.subarray(-7).toString()).toBe('\0' + '123456');
    expect(table.get('token')).toBe('fresh');
    expect(table.get('user')).toEqual({ username: 'zhang123456', initialPassword: true });
    expect(table.get('profile').permission).toEqual({ site: 'A1' });
    // The quotes matter: the stored user name contains 123456 too, and only with them does the
    // search mean a whole value.
    expect(JSON.stringify([...table])).not.toContain('"123456"');
  });

  // The first has seven characters, the second has six that are not the end of zhang123456; only
  // the third meets both conditions.
  it.each([
    ['1234567', false],
    ['654321', false],
    ['123456', true],
  ])('takes %s for an initial password: %s', async (password, initialPassword) => {
    await login(undefined, { password });
    expect(table.get('user').initialPassword).toBe(initialPassword);
  });

  it('ends without a trace of the token when the confirmation does not go on', async () => {
    expect(await login(() => EMPTY)).toBe('nothing');
    // The token is in use before the confirmation but stored only after it, so the connection has
    // it here while the table has neither token nor user.
    expect(ApiConnection.token).toBe('fresh');
    expect([table.has('token'), table.has('user')]).toEqual([false, false]);
  });

  // A missing list of enterprises and an empty one fail with different errors. Either way the
  // token, which was already granted, is taken back.
  it.each([
    [{ id: 7 }, { code: 400, msg: '此帐号不能登录本区' }],
    [{ id: 7, enterprises: [] }, { message: '此帐号未绑定工程' }],
  ])('refuses the profile %j', async (profile, failure) => {
    server.profile = profile;
    await expect(login()).rejects.toEqual(failure);
    expect(ApiConnection.token).toBeUndefined();
    expect(table.has('token')).toBe(false);
  });

  // A key that is missing, empty or unreadable ends the login before the token request.
  it.each([undefined, '', 'no key'])('says so when the password cannot be encrypted with %j', async (pubKey) => {
    Velmor.config.set({ pubKey });
    await expect(login()).rejects.toMatchObject({ msg: expect.stringContaining('密码') });
    expect(sent).toEqual([]);
  });
});

describe('a login on a phone that was used before', () => {
  const other = { id: 8, userName: 'li', enterprises: [builder] };
  // Each row gives the profile of the second login, the answer to the question about deleting, and
  // what is left. The id '7' counts as the number 7 of the first login. The question names the
  // user whose data is on the phone, not the one who signs in, and a refused user doesn't get as
  // far as the question.
  it.each([
    ['the same user keeps his data', { ...other, id: '7' }, false, { asked: [], isKept: true, token: 'fresh' }],
    ['another user goes back', other, false, { asked: ['zhang123456'], isKept: true, token: undefined }],
    ['another user deletes it', other, true, { asked: ['zhang123456'], isKept: false, token: 'fresh' }],
    [
      'a refused user deletes nothing',
      { ...other, enterprises: [] },
      true,
      { asked: [], isKept: true, token: undefined },
    ],
  ])('%s', async (_, profile, mayWipe, expected) => {
    await login();
    table.set('recorded', 1);
    // As after a new password: the data stays, token and profile go.
    auth.signOut();
    start();
    const asked: string[] = [];
    auth.mayWipe = async (name) => {
      expect([ApiConnection.token, table.get('token'), table.get('profile')]).toEqual([
        undefined,
        undefined,
        undefined,
      ]);
      // Noted only after the check above: if that fails, the name is missing from `asked`, even
      // though the `catch` below swallows the error.
      asked.push(name);
      return mayWipe;
    };
    server.profile = profile;
    await login().catch(() => undefined);
    expect({ asked, isKept: table.has('recorded'), token: ApiConnection.token }).toEqual(expected);
    // The owner changes only together with the data: as long as the data is kept, it still belongs
    // to user 7.
    expect(String(table.get('owner').id)).toBe(expected.isKept ? '7' : '8');
  });
});

describe('AuthService between starts', () => {
  it('finds token, chosen site and permissions again without the server', async () => {
    await login();
    auth.changeEnterprise('B2');
    // The restart learns the chosen site from this record.
    table.set('site', { id: 'B2' });
    // The server gives no permissions from here on, so those of B2 can only come from the table.
    server.permission = () => EMPTY;

    start();
    expect(await lastValueFrom(auth.token())).toBe('fresh');
    expect(await lastValueFrom(auth.profile())).toMatchObject({ enterprise: owner, permission: { site: 'B2' } });
    expect(Velmor.enterpriseId).toBe('B2');
    // The profile has no `name`, so the user name takes its place.
    expect(Velmor.user).toMatchObject({ name: 'zhang123456', enterprise: { partyId: 'B2' } });
  });

  it.each([null, '', 'ok', {}, { id: 7 }])('keeps user and configuration when %j comes in their place', async (odd) => {
    await login();
    // After this the table holds a profile and parameters, which the odd answers must not replace.
    await lastValueFrom(auth.profile_online());
    const [token, parameters] = [table.get('token'), table.get('partmeters')];
    start();
    // Makes the start fetch both anew although they are stored; otherwise the odd answers might
    // not be asked for.
    Velmor.config.set({ 'auth:profile:refresh': true });
    server.profile = odd;
    server.parameters = odd;
    expect(await lastValueFrom(auth.profile())).toMatchObject({ id: 7, enterprise: builder });
    auth.remoteProfile();
    auth.changeEnterprise('B2');
    expect([table.get('token'), table.get('partmeters'), table.get('profile').id]).toEqual([token, parameters, 7]);
  });

  it('falls back to the first enterprise when the chosen site is gone', async () => {
    table.set('site', { id: 'gone' });
    expect((await lastValueFrom(auth.profile()))?.enterprise.partyId).toBe('A1');
    // The text 'true' takes effect as a boolean, while the table keeps the list as the server sent
    // it.
    expect(Velmor.config.get('usePassword')).toBe(true);
    expect(table.get('partmeters')).toEqual(server.parameters);
  });

  it('keeps the permissions of the enterprise chosen last, in whatever order the answers come', async () => {
    await login();
    const answers: Record<string, Subject<unknown>> = { A1: new Subject(), B2: new Subject() };
    server.permission = (partyId) => answers[partyId];
    auth.changeEnterprise('A1');
    auth.changeEnterprise('B2');
    answers['B2'].next({ site: 'B2' });
    // The answer for A1 comes after B2 was chosen and answered, and must be dropped.
    answers['A1'].next({ site: 'A1' });
    expect(Velmor.user?.permission).toEqual({ site: 'B2' });
  });

  it('keeps the unit that was chosen of two on one site, and its permissions', async () => {
    // Shares the site A1 with `builder`, so the site's code alone can't tell the two apart; the
    // unit's id has to.
    const second = { ...builder, id: '10002', mid: 'm3' };
    server.profile.enterprises.push(second);
    // Answers with the unit in force at the time of the call, which shows that the new unit is set
    // before its permissions are asked for.
    server.permission = (partyId) => of({ site: partyId, unit: auth.user?.enterprise.id });
    await login();
    auth.changeEnterprise('A1', '10002');
    expect(Velmor.user).toMatchObject({ enterprise: { id: '10002', mid: 'm3' }, permission: { unit: '10002' } });
    table.set('site', { id: 'A1', unitId: '10002' });
    start();
    expect(await lastValueFrom(auth.profile())).toMatchObject({ enterprise: second, permission: { unit: '10002' } });
    expect(await lastValueFrom(auth.profile_online())).toMatchObject({ enterprise: second });
  });

  it('grants nothing in another enterprise until its permissions can be fetched', async () => {
    await login();
    server.permission = () => throwError(() => 'offline');
    auth.changeEnterprise('A1');
    // Choosing the same enterprise again keeps its known permissions when the request fails. For
    // B2 there are none yet, and those of A1 must not stand in for them.
    expect(auth.user?.permission).toEqual({ site: 'A1' });
    auth.changeEnterprise('B2');
    expect(auth.user?.permission).toBeUndefined();
    server.permission = (partyId) => of({ site: partyId });
    // Another request has succeeded, so the server can be reached again, and the service repeats
    // the failed one.
    Velmor.events.emit('request:answered');
    expect(auth.user?.permission).toEqual({ site: 'B2' });
  });

  it('takes over what configures the chosen enterprise', async () => {
    await login();
    server.parameters = [{ parameterName: 'party:name', parameterValue: '业主' }];
    auth.changeEnterprise('A1');
    // A1 was in force already, so choosing it again takes over no parameters.
    expect(Velmor.config.get('party:name')).toBeUndefined();
    auth.changeEnterprise('B2');
    expect(Velmor.config.get('party:name')).toBe('业主');
  });

  it('keeps a switch of one site until the list of the next has come, and not longer', async () => {
    Velmor.config.set({ 'party:name': '甲方' });
    server.parameters = [
      { parameterName: 'ignore:main', parameterValue: 'true' },
      { parameterName: 'party:name', parameterValue: '业主' },
    ];
    await login();
    await lastValueFrom(auth.profile_online());
    const list = new Subject<Parameter[]>();
    vi.spyOn(auth.api.security, 'parametersGet').mockReturnValue(list);
    auth.changeEnterprise('B2');
    const inForce = () => (['ignore:main', 'party:name'] as const).map((key) => Velmor.config.get(key));
    // The list of B2 is still on its way, and the values of A1 stay in force.
    expect(inForce()).toEqual([true, '业主']);
    list.next([]);
    // The empty list takes both away: the switch is unset again, and the party's name falls back
    // to the value set before the login.
    expect(inForce()).toEqual([undefined, '甲方']);
  });

  // The number counts the requests for the list up to the third success of another request. A lost
  // connection is tried again at each success, 1 + 3 = 4; an empty or refused answer only once in
  // that time, 1 + 1 = 2; a list that came is not asked for again.
  it.each([
    ['is lost', ['配置未能加载，部分功能暂不可用'], 4, () => throwError(() => ({ status: 0 }))],
    ['is none', ['配置未能加载，部分功能暂不可用'], 2, () => of(null)],
    ['is refused', ['配置未能加载，部分功能暂不可用'], 2, () => throwError(() => ({ status: 403 }))],
    ['comes', [], 1, () => of([])],
  ])('when the list of parameters %s, says %j, and asks until it has come', async (_, expected, times, answer) => {
    const told: string[] = [];
    const stop = Velmor.events.on('message:toast', ({ message }) => told.push(message), told)!;
    await login();
    Velmor.config.set({ 'auth:profile:refresh': true });
    const ask = vi.spyOn(auth.api.security, 'parametersGet').mockImplementation(answer);
    const succeed = () => Velmor.events.emit('request:answered');
    await lastValueFrom(auth.profile());
    // The clock stands still from here, so the three successes fall within the same moment.
    vi.useFakeTimers();
    for (let requests = 0; requests < 3; requests++) succeed();
    expect(ask).toHaveBeenCalledTimes(times);
    ask.mockReturnValue(of(server.parameters as Parameter[]));
    vi.advanceTimersByTime(60_000);
    succeed();
    succeed();
    const isMissing = expected.length > 0;
    // After a minute the first success fetches the missing list, and the second asks no more: 4
    // becomes 5, and 2 becomes 3.
    expect(ask).toHaveBeenCalledTimes(times + Number(isMissing));
    expect(Velmor.config.get('usePassword')).toBe(isMissing || undefined);
    expect(told).toEqual(expected);
    vi.useRealTimers();
    stop();
  });

  it('lets a user in whose first list of parameters is lost', async () => {
    vi.spyOn(auth.api.security, 'parametersGet').mockReturnValue(throwError(() => ({ status: 0 })));
    expect(await lastValueFrom(auth.profile())).toMatchObject({ id: 7 });
  });

  it('leaves the configuration alone when that of the enterprise before comes late', async () => {
    await login();
    const late = new Subject<Parameter[]>();
    const configured = (parameterValue: string) => [{ parameterName: 'party:name', parameterValue }] as Parameter[];
    // The first request, for A1, stays open; later ones are answered at once with the name for B2.
    vi.spyOn(auth.api.security, 'parametersGet')
      .mockReturnValueOnce(late)
      .mockReturnValue(of(configured('业主')));
    auth.profile_online().subscribe();
    auth.changeEnterprise('B2');
    late.next(configured('一建'));
    expect(Velmor.config.get('party:name')).toBe('业主');
  });

  it('answers a waiting request from the old storage key, and asks for a login when there is no token', () => {
    const heard: unknown[] = [];
    const fail = () => expect.unreachable();
    Velmor.events.on('auth:loginpage', (waiting) => heard.push(waiting), auth);
    const waiting: WaitingRequest = { next: (token) => heard.push(token), error: fail, complete: () => undefined };
    Velmor.events.emit('auth:token', waiting);
    expect(heard).toEqual([waiting]);
    // The table has no token in either attempt; this entry alone makes the second one succeed.
    localStorage.setItem('token', 'old');
    Velmor.events.emit('auth:token', waiting);
    expect(heard).toEqual([waiting, 'old']);
    expect(ApiConnection.token).toBe('old');
    auth.signOut();
    // Signing out asks for the login page as well, but with no request waiting, hence the
    // undefined.
    expect(heard).toEqual([waiting, 'old', undefined]);
    expect([ApiConnection.token, localStorage.getItem('token')]).toEqual([undefined, null]);
    Velmor.events.un('auth:loginpage');
  });
});

const permission = {
  batch: { check: 1, role: 2, off: 0, none: null, level: { value: '8' }, group: { edit: true }, name: '甲方' },
};

it('leaves nothing in the storage that names the user, but what spares him something, when he signs out', () => {
  const ofPhone = ['_init_', 'lastAsync', 'data/settings.bin', 'biz512_localRegion', 'biz256_latlng_cache'];
  const ofUser = ['token', 'workbench STUVK STUVK50001 1001'];
  localStorage.clear();
  for (const key of [...ofPhone, ...ofUser]) localStorage.setItem(key, 'x');
  auth.signOut();
  // Comparing the whole list shows a key that was removed wrongly as well as one left over. It is
  // sorted because the storage promises no order.
  expect(Object.keys(localStorage).sort()).toEqual([...ofPhone].sort());
  localStorage.clear();
});

/**
 * Puts a user in place without a login, so that permissions and role depend on nothing but these
 * values.
 */
function signedIn(id: number, enterprise: Partial<Membership> = {}) {
  auth.user = { id, userName: '', mobile: '', enterprises: [], enterprise: enterprise as Membership, permission };
}

it.each<[string | undefined, boolean]>([
  ['batch.check', true],
  ['batch.off', true],
  ['batch.level', true],
  ['batch.group', false],
  ['batch.group.edit', true],
  ['batch.missing', false],
  ['batch.check.deeper', false],
  ['constructor', false],
  ['', false],
  [undefined, false],
  ['batch.role == 2', false],
  ['batch.role==3', true],
  ['batch.role != 2', true],
  ['batch.role!=3', false],
  ['batch.check == true', false],
  ['batch.role == "2"', false],
  ['batch.name == 甲方', false],
  ['batch.none == null', false],
  ['batch.off == null', true],
  ['batch.level == 8', true],
  ['batch.role == alert(1)', true],
])('can(%j) is %s', (expression, expected) => {
  signedIn(7);
  expect(auth.can(expression)).toBe(expected);
  // User 1 is the administrator, who may do everything, even where the path is missing or empty.
  signedIn(1);
  expect(auth.can(expression)).toBe(true);
});

// A record with a `value` gives that value, and a branch without one undefined. A 0 comes back as
// null, as do a path that leads on below it and the empty path.
it.each([
  ['batch.check', 1],
  ['batch.level', '8'],
  ['batch.off', null],
  ['batch.group', undefined],
  ['batch.off.deeper', null],
  ['', null],
])('getValue(%j) is %s', (path, expected) => {
  signedIn(7);
  expect(auth.getValue(path)).toBe(expected);
});

// For a developer the length of the id goes before his role: with role 4, 5 characters give 128
// and 7 give 64. At 9 characters the role decides, 16 for 4 and 32 for 1.
it.each<[Partial<Membership>, number]>([
  [{ type: 1, id: '10001' }, 1],
  [{ type: 2, id: '10001' }, 2],
  [{ type: 8, id: '10001', role: 4 }, 128],
  [{ type: 8, id: '1000101', role: 4 }, 64],
  [{ type: 8, id: '100010101', role: 4 }, 16],
  [{ type: 8, id: '100010101', role: 1 }, 32],
])('the role of %j is %d', (enterprise, role) => {
  signedIn(7, enterprise);
  expect(auth.getRoleType()).toBe(role);
});

/*
 * Runs LocalMaterial against a faked server, from handing records in to sending, joining and
 * clearing them. The tables are real and only the requests are replaced; `sent` logs these in
 * order, which lets a test check what goes first. Every test gets a region of its own, so the
 * records of one do not reach the next. The group on agreements brings its own roles and upload
 * spy: there `signIn` chooses the role of the phone and `serverHas` the state that the server
 * answers with.
 */
import { firstValueFrom, lastValueFrom, of, throwError, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { AppConfig } from '@app/core/app-config';
import { Tables } from '@app/core/local/storage/tables';
import { Velmor } from '@app/core/velmor';
import type { UploadQuestion } from '@app/core/local/transfer/upload-question';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalMaterial } from './local-material';
import type { MaterialConfig } from './material-config';

const record = (id: string) => ({ id }) as MaterialAcceptanceRecord;
/**
 * The first word of the id becomes the record in the group: 'up photo' gives 'up-options-1', which
 * belongs to the record 'up' because it starts with that id.
 */
const photo = (id: string) => ({ id, uniqueId: id, name: id, group: `${id.split(' ')[0]}-options-1` });

/**
 * Counts on through the whole run, as the number keeps the table names of the tests apart.
 */
let count = 0;
let local: LocalMaterial;
let sent: string[];

/**
 * `line` overrides fields of the only line and `more` those of the record, so a test names just
 * what it is about.
 */
const delivery = (line: object, more: object = {}) =>
  ({
    ...record('a'),
    materialAcceptance: [
      { id: 'row', materialName: '钢筋', approachDetails: [{ id: 'line', modelName: 'Φ12', ...line }] },
    ],
    ...more,
  }) as MaterialAcceptanceRecord;

/**
 * Makes a promise of the callbacks. A question to the user arrives as a rejection too, so tests
 * catch it and answer it.
 */
const upload = () => new Promise((done, fail) => local.upload(() => undefined, done, fail));
const photos = async () => (await firstValueFrom(local.files.findAll())).map(({ id }) => id);

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  sent = [];
  const material = {
    materialAcceptanceBatchUpload: (_: string, rows: { id: string }[]) =>
      of(sent.push(`records ${rows.map(({ id }) => id)}`)),
    // By default the server knows every id and answers with a bare record; tests replace this
    // where its state matters.
    getMaterialAcceptanceBatch: (_: string, id: string) => of(record(id)),
    queryMaterialAcceptanceBatch: () => (sent.push('download'), of([record('down')])),
  };
  local = new LocalMaterial({ material } as unknown as Api, 'STUVK', `region${count++}`);
  vi.spyOn(local.files, 'uploadFile').mockImplementation(({ id }) => {
    sent.push(id);
    return of({ responseCode: 200, response: '{}' });
  });
});

it('sends the records, downloads, and only then sends the photos of those records', async () => {
  await lastValueFrom(local.confirm(record('up')));
  await lastValueFrom(local.stage(record('aside')));
  await firstValueFrom(local.localRecord_down.set([record('down')]));
  await firstValueFrom(local.files.set(['aside photo', 'up photo', 'down photo'].map(photo)));

  await upload();
  // The photos of 'aside' and 'down' are not sent, since neither record is waiting in the upload
  // table.
  expect(sent).toEqual(['records up', 'download', 'up photo']);

  // Clearing the batches spares the photos of records put aside; clear() removes those records
  // first, and so their photos as well.
  await local.clearBatchs();
  expect(await photos()).toEqual(['aside photo']);
  await local.clear();
  expect([await photos(), await firstValueFrom(local.hasOfflineAndStash())]).toEqual([[], false]);
});

it('knows after a restart which records the server has, until their photos are there too', async () => {
  await lastValueFrom(local.confirm(record('a')));
  await firstValueFrom(local.files.set([photo('a photo')]));
  const states = () => Promise.all(['a', 'b'].map((id) => firstValueFrom(local.hasArrived(id))));
  // The connection breaks at the photo, after the records have gone: 'a' has arrived but is not
  // finished. 'b' is handed in later and has never been sent.
  vi.spyOn(local.files, 'uploadFile').mockReturnValueOnce(throwError(() => ({ status: 0 })));
  await expect(upload()).rejects.toEqual({ status: 0 });
  await lastValueFrom(local.confirm(record('b')));

  // Stands for the restart: a new object for the same region, and a new Tables instance once the
  // old one has settled. What the states say now has to come from storage.
  local = new LocalMaterial(local.api, 'STUVK', local.regionId);
  await Tables.app.settled();
  Object.assign(Tables, { instance: undefined });
  expect(await states()).toEqual([true, false]);
  vi.spyOn(local.files, 'uploadFile').mockReturnValue(of({ responseCode: 200, response: '{}' }));
  await upload();
  await firstValueFrom(local.files.removeAll());
  await local.clearBatchs('sent');
  expect(await states()).toEqual([false, false]);
});

// The odd answer is given once, for 'a', which is asked about first. After a 404 both records go
// up. After the other three answers 'a' stays in the upload table with the reason, and 'b' goes up
// alone.
it.each<[string, Observable<any>, string[], unknown]>([
  ['knows it no longer', throwError(() => ({ status: 404 })), ['a', 'b'], undefined],
  ['refuses to tell', throwError(() => ({ status: 400, msg: '记录已归档' })), ['b'], '记录已归档'],
  ['refuses with status 200', of({ code: 500, msg: '查询失败' }), ['b'], '查询失败'],
  ['answers nothing', of(null), ['b'], expect.stringContaining('服务器未返回')],
])('holds up no other record where the server %s', async (_, answer, ids, why) => {
  for (const id of ['a', 'b']) await lastValueFrom(local.review(record(id), record(id)));
  vi.spyOn(local.api.material, 'getMaterialAcceptanceBatch').mockReturnValueOnce(answer);
  await upload();
  await local.clearBatchs('sent');
  expect([sent[0], await local.whyRefused()]).toEqual([`records ${ids}`, why]);
  expect((await firstValueFrom(local.localRecord_up.findAll())).map(({ id }) => id)).toEqual(why ? ['a'] : []);
});

describe('when another decision was agreed to', () => {
  // The state from which most reviews of this group begin; `agreed` is what the server has since
  // made of it, with a decision of 8 and the agreement of role 1.
  const failed = delivery({ status: 2 });
  const agreed = delivery({ status: 8, superStatus: 8, superRemark: '同意' }, { superDate: '2025-06-01' });
  const uploaded = vi.fn();

  beforeEach(() => {
    // Each list names a role's fields in the order id, name, date, status, remark. As role 2
    // accepts, role 1 is a reviewer here.
    Object.assign(local.config, {
      acceptanceRole: 2,
      1: ['superId', 'superName', 'superDate', 'superStatus', 'superRemark'],
      2: ['mainId', 'mainName', 'mainDate', 'status', 'remark'],
    });
    uploaded.mockReset();
    // Takes the place of the fake that writes to `sent`, because these tests look into the joined
    // rows themselves.
    vi.spyOn(local.api.material, 'materialAcceptanceBatchUpload').mockImplementation(
      (_, rows) => (uploaded(rows), of(true)),
    );
  });

  const signIn = (type: number) => (Velmor.user = { enterprise: { type } } as typeof Velmor.user);
  const serverHas = (theirs: MaterialAcceptanceRecord) =>
    vi.spyOn(local.api.material, 'getMaterialAcceptanceBatch').mockReturnValue(of(theirs));

  // redecided compares status and quantity as text. '64,' and '8,5' both differ from the server's
  // '8,', so the agreement goes up as null; '8,' against '8,' is equal and leaves it standing.
  it.each([
    ['waits anew with another', { status: 64 }, { status: 64, superStatus: null, superRemark: null }, null],
    ['stands with the same', { status: 8 }, { status: 8, superStatus: 8, superRemark: '同意' }, '2025-06-01'],
    [
      'waits anew with another quantity',
      { status: 8, receiveNumber: '5' },
      { status: 8, receiveNumber: '5', superStatus: null, superRemark: null },
      null,
    ],
  ])('the agreement %s', async (_, own, line, superDate) => {
    signIn(2);
    await lastValueFrom(local.review(delivery(own), failed));
    serverHas(agreed);
    // Where both sides have moved on from status 2, say to 64 here and to 8 there, the upload may
    // stop with a question. Answering yes keeps the phone's decision, and the second run sends it.
    await upload().catch((question: UploadQuestion) => question.answers.yes().then(upload));
    expect(uploaded.mock.lastCall).toMatchObject([[{ superDate, materialAcceptance: [{ approachDetails: [line] }] }]]);
  });

  it.each([
    ['is there, reviewed', of(delivery({ status: 8, remark: '车牌', superStatus: 8 })), { superStatus: 8 }],
    ['never arrived', throwError(() => ({ status: 404 })), {}],
    ['is not told of', of(null), {}],
    ['is refused', throwError(() => ({ status: 400, msg: '无权查看' })), {}],
  ])('a new delivery of which the answer was lost goes up as it is by now where it %s', async (_, answer, found) => {
    signIn(2);
    await lastValueFrom(local.confirm(delivery({ status: 8, remark: '车牌' })));
    // The phone cannot tell whether the delivery arrived before the connection broke, so the next
    // upload asks the server about it first.
    vi.spyOn(local.api.material, 'materialAcceptanceBatchUpload').mockReturnValueOnce(
      throwError(() => ({ status: 0 })),
    );
    await expect(upload()).rejects.toEqual({ status: 0 });
    // The remark is emptied on purpose: '' has to go up as a change and must not give way to the
    // server's '车牌'. A superStatus found there is joined in.
    await lastValueFrom(local.confirm(delivery({ status: 8, remark: '' })));
    vi.spyOn(local.api.material, 'getMaterialAcceptanceBatch').mockReturnValue(answer as Observable<any>);
    await upload();
    const [[{ materialAcceptance }]] = uploaded.mock.lastCall!;
    const [line] = materialAcceptance[0].approachDetails;
    expect(line).toEqual({ id: 'line', modelName: 'Φ12', status: 8, remark: '', ...found });
  });

  it.each([
    ['a new delivery', undefined, ['A', 'B', 'A', 'C', '']],
    ['one of the package', 'A', ['B', 'A', 'C', '', 'A']],
  ])('whatever the user changes after lost answers goes up unasked: %s', async (_, begun, remarks) => {
    signIn(2);
    const remarked = (remark: string) => delivery({ status: 8, remark });
    let there = begun && remarked(begun);
    // `there` is the state of the server, and undefined means that it lacks the record.
    vi.spyOn(local.api.material, 'getMaterialAcceptanceBatch').mockImplementation(() =>
      there ? of(there) : throwError(() => ({ status: 404 })),
    );
    const loses = (arrives: boolean) => {
      vi.spyOn(local.api.material, 'materialAcceptanceBatchUpload').mockImplementationOnce((_, rows) => {
        // Either the upload itself is lost or just its answer. In the second case the server's
        // copy also gets a superDate, as if another party had gone on from it.
        if (arrives) there = { ...(rows as MaterialAcceptanceRecord[])[0], superDate: '2025-06-01' };
        return throwError(() => ({ status: 0 }));
      });
      return expect(upload()).rejects.toEqual({ status: 0 });
    };
    // Each remark is lost once before it arrives. Going from B back to A checks that a return to
    // an earlier value still counts as a change, and the plain status 0 shows that no question
    // came up.
    for (const remark of remarks) {
      await lastValueFrom(begun ? local.review(remarked(remark), remarked(begun)) : local.confirm(remarked(remark)));
      await loses(false);
      await loses(true);
      expect(there).toMatchObject(remarked(remark));
    }
  });

  it('the agreement stands when a record that has waited for its photos only gets a remark', async () => {
    signIn(2);
    serverHas(agreed);
    // Nothing is cleared between the rounds, so the second review meets a record that is still in
    // the upload table. Its decision equals the server's both times, and only the remark differs.
    for (const remark of ['', '车牌']) {
      await lastValueFrom(local.review(delivery({ status: 8, remark }), failed));
      await upload();
    }
    const line = { status: 8, remark: '车牌', superStatus: 8, superRemark: '同意' };
    expect(uploaded.mock.lastCall).toMatchObject([[{ materialAcceptance: [{ approachDetails: [line] }] }]]);
  });

  it('the phone keeps back an agreement to a decision that has changed', async () => {
    signIn(1);
    const begun = delivery({ status: 8 });
    // Role 1 agrees to status 8 while the server has moved to 64. whyOutdated sees the difference
    // and holds the record back; yes then deletes the handling from the phone, and nothing has
    // been uploaded.
    await lastValueFrom(local.review(delivery({ status: 8, superStatus: 8 }), begun));
    serverHas(delivery({ status: 64 }));
    const question = (await upload().catch((failure) => failure)) as UploadQuestion;
    expect([question.text, uploaded.mock.calls]).toEqual([expect.stringContaining('“钢筋”：验收结果已更改'), []]);
    await question.answers.yes();
    expect(await firstValueFrom(local.localRecord_up.findAll())).toEqual([]);
  });

  it('a record that has waited for its photos is compared again once it is changed', async () => {
    signIn(2);
    await lastValueFrom(local.review(delivery({ status: 8 }), failed));
    serverHas(failed);
    await upload();
    await upload();
    // The record has been sent and is still in its table when the decision turns from 8 to 64. It
    // has to be compared with the server again, or the agreement given to 8 in the meantime would
    // stay.
    await lastValueFrom(local.review(delivery({ status: 64 }), failed));
    serverHas(agreed);
    await upload();
    expect(uploaded.mock.lastCall).toMatchObject([[{ superDate: null }]]);
  });
});

it('hands in no photos of lines that were deleted', async () => {
  const rows = [{ id: 'row', approachDetails: [{ id: 'kept' }] }];
  // The groups hold record, kind, row with line, and role. Just 'a-sample-rowgone2' goes: its line
  // is missing from record 'a', while the options belong to the record as a whole and 'b' is
  // another record.
  const groups = ['a-options-1', 'a-sample-rowkept2', 'a-sample-rowgone2', 'b-sample-rowgone2'];
  await firstValueFrom(local.files.set(groups.map((group) => ({ ...photo(group), group }))));
  await lastValueFrom(local.confirm({ ...record('a'), materialAcceptance: rows } as MaterialAcceptanceRecord));
  expect(await photos()).toEqual(groups.filter((group) => group !== 'a-sample-rowgone2'));
});

it('keeps a record where it is when the next table cannot take it', async () => {
  await lastValueFrom(local.stage(record('a')));
  // Failing the write shows the order inside `move`: the record is deleted from the staging table
  // only after the upload table has taken it.
  vi.spyOn(local.localRecord_up, 'addOrUpdate').mockReturnValue(throwError(() => 'full'));
  await expect(lastValueFrom(local.confirm(record('a')))).rejects.toBe('full');
  expect(await firstValueFrom(local.localRecord_staging.get('a'))).toBeDefined();
});

// An accepting role asks for UNFINISHED, here 38, and the others for TO_REVIEW, here 25. Type 2
// accepts even where the role is 8, because construction does so in any case, and the role '8'
// matches type 8 after Number().
it.each<[MaterialConfig['acceptanceRole'], number, number]>([
  ['8', 8, 38],
  [8, 2, 38],
  [8, 1, 25],
  [2, 8, 25],
  ['any', 1, 38],
])('where %s accepts, type %i downloads %i', async (acceptanceRole, type, status) => {
  Velmor.user = { enterprise: { type } } as typeof Velmor.user;
  local.config.acceptanceRole = acceptanceRole;
  const query = vi.spyOn(local.api.material, 'queryMaterialAcceptanceBatch');
  await lastValueFrom(local.localRecord_down.download().observe);
  // The first two arguments, enterprise and region, are left out of the comparison.
  expect(query.mock.lastCall!.slice(2)).toEqual([status, null, type]);
});

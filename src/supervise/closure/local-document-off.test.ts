/*
 * Tests how waiting submissions reach the station: which files go along, which documents are held
 * back, when the user is asked, and what a lost answer leads to. The document server's calls are
 * replaced by spies, while saving and clearing go through the real local modules. `upload` reports
 * through callbacks, so the tests wrap it in a promise, and a question to the user arrives as a
 * rejection that carries `answers`. Rows of a table test share one region id, which is why each
 * run ends with `clear`.
 */
import { firstValueFrom, lastValueFrom, of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import { DocumentServer, NOT_CONFIGURED } from '@app/api/station/document-server';
import { DocumentProblemStatus, DocumentStatus, type EnforcementDocument } from '@app/api/v2/safety/enforcement.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { DocumentClosureApi } from '../station/document-closure-api';
import { LocalDocumentOff } from './local-document-off';
import { LocalDocumentOffPackages } from './local-document-off-packages';

// The configuration is global and one test below empties it, so it is set anew before each test.
// The label is the beginning of the tenant keys used here, such as DAKUM010010000100001.
beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  Velmor.config.set({
    documentAPI: [
      { label: 'DAKUM01001', value: 'https://station.test', testValue: 'https://station.test', redirectUrl: '' },
    ],
  });
});
// The spies sit on prototypes and would otherwise reach into the next test.
afterEach(() => vi.restoreAllMocks());

// A file goes up only if a waiting submission names its group. The photo's group is named by none,
// and `signature-d` only by a submission for the document `d`.
it('uploads the papers and the signature of a submission, and nothing that the user has not handed in', async () => {
  const local = new LocalDocumentOff({} as Api, 'STUVK', 'STUVK01|0800100001|DAKUM010010000100001', 'documentoff');
  // `ToRectify` is a status that awaits a submission, so the check before the upload lets these
  // pass.
  vi.spyOn(DocumentClosureApi.prototype, 'document').mockReturnValue(
    of({ status: DocumentStatus.ToRectify } as EnforcementDocument),
  );
  // The first value counts only what is ready to go up, the second also what is set aside.
  const waits = async () => [
    await firstValueFrom(local.hasOffline()),
    await firstValueFrom(local.hasOfflineAndStash()),
  ];
  const add = (id: string, group: string) =>
    firstValueFrom(local.files.append([{ id, uniqueId: id, name: `${id}.jpg`, group }]));
  expect(await waits()).toEqual([false, false]);

  await add('problem', 'rcjd-1-jcnr-2-3-zg');
  await add('signature', 'signature-d');
  expect(await waits()).toEqual([false, true]);

  // The submission for `other` brings along the groups `reply` and the signature of `other`, so
  // the signature of `d` still stays behind.
  await firstValueFrom(local.saveSubmission({ documentId: 'other', groupId: 'reply' } as never));
  expect(await sent(local)).toEqual([]);
  await firstValueFrom(local.saveSubmission({ documentId: 'd', groupId: 'reply' } as never));
  expect(await sent(local)).toEqual(['signature']);

  await local.clear();
  expect([await firstValueFrom(local.files.findAll()), await waits()]).toEqual([[], [false, false]]);
});

const { ToRectify, ToVerify, Returned, ToSupply, SuppliesToVerify } = DocumentStatus;
/**
 * The `msg` makes the spy below deliver this as an error instead of an answer.
 */
const refused = { status: 400, msg: '没有权限' };

// The columns are the station's answer for the order, its list of returned documents, and either
// `sent` or the reason for which the order is held back.
it.each([
  ['that waits', { status: ToRectify }, undefined, 'sent'],
  ['that was returned', { status: Returned }, [{ id: 'order' }], 'sent'],
  ['that has passed', { status: Returned }, [], '停字1号已进入下一环节'],
  ['that was withdrawn', { ...refused, status: 404 }, undefined, '文书已不存在'],
  ['of which the station refuses to tell', refused, undefined, '没有权限'],
  ['of which it tells nothing', null, undefined, '文书服务器未返回数据'],
  ['of which a gateway tells', 'Bad Gateway', undefined, '文书服务器未返回数据'],
  ['that was returned or has passed', { status: Returned }, null, '文书服务器未返回数据'],
])('hands in an order %s, or holds back that alone', async (_, order, returned, said) => {
  // Tells the requests apart by the end of their path. The notice can always be handed in, so it
  // shows whether a held-back order blocks the others.
  const answer = (path: string) => {
    if (path.endsWith('/QueryProblemLog')) return { items: [] };
    if (path.endsWith('/QueryDocumentProblem')) return [{ status: DocumentProblemStatus.Closed }];
    if (path.endsWith('/notice')) return { status: ToRectify };
    const known = { id: 'order', code: '停字1号', sourceId: '0800100001' };
    // Only an object is completed with the known fields; `null` and the gateway's text must arrive
    // just as they are.
    if (path.endsWith('/order')) return order && typeof order === 'object' ? { ...known, ...order } : order;
    return returned && { items: returned };
  };
  vi.spyOn(DocumentServer.prototype, 'get').mockImplementation((path) => {
    const told: any = answer(path);
    return told?.msg ? throwError(() => told) : of(told);
  });
  const post = vi.spyOn(DocumentServer.prototype, 'post').mockReturnValue(of(true));
  const local = new LocalDocumentOff({} as Api, 'STUVK', 'DAKUM010010000100002', 'documentoff');
  // The order is saved before the notice, so that the one held back comes first. No `knownReturns`
  // is given, which counts as infinity, so no return leads to a question here.
  for (const documentId of ['order', 'notice'])
    await firstValueFrom(local.saveSubmission({ documentId, status: ToVerify } as never));
  const upload = () => new Promise<any>((done, fail) => local.upload(() => undefined, done, fail));
  // If the upload stops to ask, the answer is no, and the second upload sends what remains.
  await upload().catch(async ({ answers }) => {
    await answers.no();
    await upload();
  });

  const sent = post.mock.calls.map(([, log]) => (log as { documentId: string }).documentId);
  expect([sent, await local.whyRefused()]).toEqual(
    said === 'sent' ? [['order', 'notice'], undefined] : [['notice'], said],
  );
  await local.clear();
});

// The columns are the status handed in, the one that the document has reached by the second
// upload, the returns known at the second save, the word in the question, and the number of posts.
// In the last row one return is in the log and one is known; 1 > 1 is false, so it goes up without
// a question.
it.each([
  ['nothing twice while the station looks at it', ToVerify, ToVerify, 0, undefined, 1],
  ['it once more after asking where the station has returned it', ToVerify, Returned, 0, '整改', 2],
  ['the same after asking for papers that were returned', SuppliesToVerify, ToSupply, 0, '补充资料', 2],
  ['what is handed in anew after the return, also in the same words', ToVerify, Returned, 1, undefined, 2],
])('sends after a lost answer %s', async (_, status, reached, knownReturns, asked, times) => {
  // Newest first, because the module compares a submission with the first entry; hence `unshift`
  // throughout.
  const log: object[] = [];
  const order = {
    id: 'order',
    code: '停字1号',
    sourceId: '0800100001',
    status: (status === ToVerify ? ToRectify : ToSupply) as number,
  };
  vi.spyOn(DocumentServer.prototype, 'get').mockImplementation((path) => {
    if (path.endsWith('/order')) return of<any>(order);
    return of<any>({ items: path.endsWith('/QueryProblemLog') ? log : [order] });
  });
  // The step enters the log before the first call fails: the station has it, and only the answer
  // is lost.
  const post = vi.spyOn(DocumentServer.prototype, 'post').mockImplementation((_, step) => {
    log.unshift(step);
    return post.mock.calls.length > 1 ? of<any>(true) : throwError(() => ({ status: 504 }));
  });
  const local = new LocalDocumentOff({} as Api, 'STUVK', 'DAKUM010010000100003', 'documentoff');
  // What is posted must equal this, so the row's `id` and `knownReturns` have to be gone by then.
  const submission = { documentId: 'order', type: '1', nodeName: '', status, groupId: 'reply' };
  const save = (knownReturns: number) => firstValueFrom(local.saveSubmission({ ...submission, knownReturns }));
  const upload = () => new Promise<any>((done, fail) => local.upload(() => undefined, done, fail));
  await save(0);
  await expect(upload()).rejects.toEqual({ status: 504 });

  order.status = reached;
  // Where the status is unchanged, the submission stays the latest entry and is recognised as
  // having arrived, which gives one post in the first row.
  if (reached !== status) log.unshift({ status: reached });
  await save(knownReturns);
  // Turns the rejection into a value: the question, or `undefined` once the upload went through.
  const ask = () =>
    upload().then(
      () => undefined,
      (failure) => failure,
    );
  const text = asked && `“停字1号”：该文书已退回${asked}。再次上传将以您的为准`;
  const question = await ask();
  expect(question?.text).toBe(text);
  if (question) {
    await question.answers.yes();
    // A further return is another matter than the one that he has agreed to overrule.
    log.unshift({ status: reached });
    // The log now holds two returns. Consent was given for one, so the same text is asked again.
    const further = await ask();
    expect(further?.text).toBe(text);
    await further.answers.yes();
    await upload();
  }
  expect(post.mock.calls.map(([, step]) => step)).toEqual(Array(times).fill(submission));
  await local.clear();
});

it('takes an empty answer for no projects', async () => {
  const packages = new LocalDocumentOffPackages({ regions: { query: () => of(null) } } as unknown as Api, 'STUVK');
  expect(await lastValueFrom(packages.query())).toEqual([]);
});

// A check made before the request would also throw, but then the query would not have been called;
// the last line tells the two apart.
it('asks the server also while no document server is configured: its answer brings the configuration', async () => {
  Velmor.config = new AppConfig();
  const query = vi.fn(() => of([]));
  const packages = new LocalDocumentOffPackages({ regions: { query } } as unknown as Api, 'STUVK');
  await expect(lastValueFrom(packages.query())).rejects.toThrow(NOT_CONFIGURED);
  expect(query).toHaveBeenCalledOnce();
});

/** The files that the next upload sends. */
async function sent(local: LocalDocumentOff): Promise<string[]> {
  const names: string[] = [];
  vi.spyOn(local.files, 'uploadFile').mockImplementation((file) => {
    names.push(file.id);
    // Ends the attempt before anything is really sent, so the files stay waiting for the next
    // call.
    throw new Error('offline');
  });
  await new Promise((done) => local.upload(() => undefined, done, done));
  return names;
}

/*
 * Checks the order of what `Sender` shows, and what it remembers between tries. `create` gives a
 * sender whose dialogs write into the list `seen`, and `all` collects what a run yields, so an
 * empty array means failure or a refused tap. Several tests run the same sender again, because the
 * steps that got through live in it.
 */
import { Subject, defer, lastValueFrom, of, throwError, toArray, type Observable } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { Sender, type Step } from './sender';

// Replaces the app's error handler for these tests by one that just passes the failure on to the
// callback.
Velmor.error = (tell) => (failure) => tell?.(failure);

function create() {
  const seen: string[] = [];
  // Like the real one it returns the function that hides the indicator, so 'idle' marks the moment
  // of hiding.
  const showLoading = () => (seen.push('busy'), () => void seen.push('idle'));
  return { seen, sending: new Sender({ showLoading, toast: (text) => seen.push(text) }) };
}

/**
 * `toArray` turns a run without a value into []; `lastValueFrom` alone would reject it.
 */
const all = (answers: Observable<unknown>) => lastValueFrom(answers.pipe(toArray()));

it('sends nothing for a second tap, and tells of success only when the request has ended', async () => {
  const { seen, sending } = create();
  const answer = new Subject<string>();
  const post = vi.fn(() => answer);
  // Both taps start before any answer; the second finds `isBusy` set and gets an empty Observable.
  const taps = [1, 2].map(() => all(sending.run(post, { done: '提交成功' })));
  answer.next('R1');
  // Lets the pending promises run. A value has come but the request has not completed, so neither
  // 'idle' nor the success text may appear yet.
  await new Promise((resolve) => setTimeout(resolve));
  expect(seen).toEqual(['busy']);
  answer.complete();
  expect(await Promise.all(taps)).toEqual([['R1'], []]);
  expect([post.mock.calls.length, seen]).toEqual([1, ['busy', 'idle', '提交成功']]);
});

it('resumes at the step that failed, with the answers of those before, and begins anew after a success', async () => {
  const { seen, sending } = create();
  let files = 0;
  // Fails on the first call only and afterwards answers with the file number it was given.
  const post = vi.fn((file: number): Observable<number> => of(file)).mockReturnValueOnce(throwError(() => ({})));
  const work = async (step: Step) => {
    const file = await step('photo', () => of(++files));
    return step('record', () => post(file));
  };
  expect(await all(sending.run(work, { done: '提交成功' }))).toEqual([]);
  expect(seen).toEqual(['busy', 'idle', '提交失败']);
  // The photo step is skipped and its stored 1 is used again. The success then clears the memory,
  // so the next run takes a new photo and yields 2.
  expect(await all(sending.run(work))).toEqual([1]);
  expect(await all(sending.run(work))).toEqual([2]);
});

it('looks for a record of which only the answer got lost before it sends it again', async () => {
  const { sending } = create();
  const server: string[] = [];
  // `defer` adds to `server` on each subscription, so its length tells how often the record was
  // really sent.
  const lost = defer(() => (server.push('notice'), throwError(() => ({ status: 0 }))));
  const publish = (find: () => Observable<string | undefined>) =>
    all(sending.run((step) => step('notice', () => lost, find)));
  expect(await publish(() => throwError(() => 'not asked before the first try'))).toEqual([]);
  // When the search itself fails, nothing is sent and the step stays marked as unanswered, so the
  // next try searches again.
  expect(await publish(() => throwError(() => ({ status: 0 })))).toEqual([]);
  expect(await publish(() => of(server[0]))).toEqual(['notice']);
  expect(server).toEqual(['notice']);
  // The success before made the sender forget the step, so it sends without a search and the
  // server gets a second entry.
  expect(await publish(() => of(undefined))).toEqual([]);
  expect(server).toHaveLength(2);

  // A refusal is an answer too: the step is not marked as unanswered, so the second try sends
  // again instead of taking 'old'.
  const refused = () =>
    all(
      sending.run((step) =>
        step(
          'task',
          () => throwError(() => ({ code: 400 })),
          () => of('old'),
        ),
      ),
    );
  expect([await refused(), await refused()]).toEqual([[], []]);
});

// A text that ends in '!' gets no colon. Reasons without Chinese characters are dropped: 'no room'
// gives way to the text for its error name, and status 500 has none, so '加载失败' stands alone.
it.each([
  ['保存失败', { msg: '该任务已关闭' }, '保存失败：该任务已关闭'],
  ['删除失败!', new Error('文件已锁定'), '删除失败!文件已锁定'],
  ['加载失败', { status: 0 }, '加载失败：连不上服务器，请检查网络'],
  ['保存失败', new DOMException('no room', 'QuotaExceededError'), '保存失败：手机存储空间不足'],
  ['加载失败', { status: 500, error: 'Internal Server Error' }, '加载失败'],
])('says %s with the reason of %j', async (failed, failure, text) => {
  const { seen, sending } = create();
  await all(sending.run(() => throwError(() => failure), { failed }));
  expect(seen.at(-1)).toBe(text);
});

// Without `failed` the reason is the whole text, and it is not added a second time.
it.each([
  [{ message: '该文书已签收' }, '该文书已签收'],
  [{ msg: '没有权限' }, '没有权限'],
  [new TypeError('x is undefined'), '提交失败'],
  [null, '提交失败'],
])('says of the failure %j: %s', async (failure, text) => {
  const { seen, sending } = create();
  await all(sending.run(() => throwError(() => failure)));
  // `isBusy` has to be false even after a failure of `null`, or the page could not send again.
  expect([seen.at(-1), sending.isBusy]).toEqual([text, false]);
});

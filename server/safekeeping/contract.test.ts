/*
 * Runs one suite of upload tests for each entry of `stores`, with the app's client code talking
 * over HTTP to a server started in the same process and with a fake IndexedDB below the tables.
 * The tests record locally, upload while a stubbed `fetch` disturbs chosen requests, and compare
 * what the site holds with what the phone still keeps. Site, tables and counter are shared by the
 * tests of a store, so records left behind would disturb the tests after them. User, token and
 * table instance are global, and helpers swap them to play another user, a restart or a second
 * phone.
 */
import 'fake-indexeddb/auto';
import type { FastifyInstance } from 'fastify';
import { firstValueFrom, lastValueFrom } from 'rxjs';
import { afterAll, beforeAll, describe, expect, it, onTestFinished, vi } from 'vitest';
import { Api } from '../../src/api/api';
import type { MatterRecord } from '../../src/api/v2/checks/batch.model';
import { AppConfig } from '../../src/core/app-config';
import type { Question } from '../../src/core/ask';
import { ApiConnection } from '../../src/core/connection/api-connection';
import { isAnyFormKept, readKeptForms, type KeptForm } from '../../src/core/local/kept-forms';
import { LocalTable } from '../../src/core/local/local-table';
import type { LocalBizModule } from '../../src/core/local/modules/local-biz-module';
import type { PackageRegion } from '../../src/core/local/packages/package.model';
import { isAnythingRecorded } from '../../src/core/local/recorded-tables';
import { Tables } from '../../src/core/local/storage/tables';
import type { UploadQuestion } from '../../src/core/local/transfer/upload-question';
import { refusedRecords } from '../../src/core/local/transfer/upload-outcome';
import { Velmor } from '../../src/core/velmor';
import { VelmorEvent } from '../../src/core/velmor-event';
import { BrowserFiles } from '../../src/platform/files/browser-files';
import { Http } from '../../src/platform/http';
import { createApp } from '../app';
import type { Call } from '../call';
import { Site } from '../site';
import { parameters } from '../site/base/parameters';
import { membershipOf, people, tokenOf } from '../site/base/people';
import { files } from '../site/files';
import { matters } from '../site/quality/batches';
import type { Saved } from './store.model';
import { stores } from './stores';
import { putAside } from './stores/checks';

// Here a network that is gone stays away: nothing is gained by waiting for it.
vi.mock('../../src/core/local/transfer/over-gaps', () => ({ overGaps: () => (request: unknown) => request }));

/** Of the same company. */
const COLLEAGUE = 1005;

/**
 * The real `fetch`, taken before a stub replaces it. Stubs pass requests on to it, and tests put
 * it back when the disturbance is over.
 */
const { fetch } = globalThis;
/**
 * `fetch` reports a broken connection by rejecting with a `TypeError`, so the app meets the same
 * kind of error here.
 */
const lost = () => Promise.reject(new TypeError('connection lost'));

/** What a fault can do at the request that it strikes. */
interface Scene {
  /** Lets the request reach the server. */
  pass(): Promise<Response>;
  /**
   * Adds a photo to the first record and makes a further record while the upload is already
   * running.
   */
  recordMore(): Promise<unknown>;
  changeUser(): void;
}

/**
 * Strikes a single request of an upload. The flags tell the test what happens to the later
 * requests and which outcome it has to allow.
 */
interface Fault {
  strike(scene: Scene): Response | Promise<Response>;
  /** The upload goes on; after any other fault no further request arrives. */
  isHarmless?: boolean;
  /** The server has what the phone takes for lost. */
  losesAnswer?: boolean;
  /**
   * The table instance is dropped after the upload, so what was not lost must be found again in
   * the files.
   */
  restarts?: boolean;
}

/**
 * Each key completes the title of the test that runs through all faults, "when any request …".
 */
const faults: Record<string, Fault> = {
  'is refused': { strike: () => Response.json({ code: 400, msg: '保存失败' }, { status: 400 }) },
  'is refused with status 200': { strike: () => Response.json({ code: 500, msg: '保存失败' }) },
  'is answered by a login page': { strike: () => new Response('<!doctype html><title>登录</title>') },
  'is dropped, and the app restarts': { strike: lost, restarts: true },
  'loses its answer': { strike: ({ pass }) => pass().then(lost), losesAnswer: true },
  'meets a new record and a new photo': { strike: ({ pass, recordMore }) => recordMore().then(pass), isHarmless: true },
  'meets another user': {
    // The user changes first and the request goes out after that, so its answer arrives while
    // somebody else is signed in.
    strike: ({ pass, changeUser }) => (changeUser(), pass()),
    isHarmless: true,
    losesAnswer: true,
  },
};

beforeAll(() => {
  const stored = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  });
  // The instance is not kept: it is made for what its constructor does.
  new VelmorEvent();
});

// Each store gets a site, a server and an `Api` of its own. User 1001 and site STUVK apply unless
// the store names others.
describe.each(Object.entries(stores))('%s', (_, store) => {
  const { user = 1001, site: code = 'STUVK', meeting } = store;
  const site = new Site();
  let app: FastifyInstance;
  let api: Api;
  let region: PackageRegion;
  // Numbers both records and photos, so it may only grow: a repeated number would give two photos
  // the same id.
  let count = 0;

  // The module is opened anew at each use, because `restart` and the tests with two phones
  // exchange the table instance beneath it.
  const open = (): LocalBizModule => store.packages(api, code).getItem(region.id, region);

  // The app reads the user from `Velmor.user`, while the server is told by the token. Both change
  // together here, or a record would be made by one person and sent by another.
  function signIn(id: number): void {
    const person = people().find(id)!;
    Velmor.user = { id, name: person.name, enterprise: membershipOf(code, person) } as typeof Velmor.user;
    ApiConnection.token = tokenOf(person);
  }

  /** Only the files outlive it. */
  async function restart(): Promise<void> {
    // Writes under way belong to the present instance, so they have to end before it is dropped.
    await Tables.app.settled();
    Object.assign(Tables, { instance: undefined });
  }

  // Sets `region` to the first child of the first package. It has to run before `open` or `send`,
  // which use that region.
  async function download(): Promise<void> {
    const packages = store.packages(api, code);
    const list = await lastValueFrom(packages.query());
    [region] = list[0].children;
    await new Promise((done, fail) => packages.download(list, region, done, fail));
  }

  const send = () =>
    new Promise<LocalBizModule>((done, fail) => store.packages(api, code).upload(region, region, done, fail));

  /** Asks for a deletion, whatever may remain on the server. */
  async function insist(ids?: string[]): Promise<void> {
    // Answers yes to whatever is asked during the check. The listener is removed after a failure
    // as well, or it would answer the questions of later tests.
    const stop = Velmor.events.on('app:question', (question: Question) => (question.answer = Promise.resolve(true)));
    await open()
      .checkDeletion(ids)
      .finally(() => stop?.());
  }

  // `send` leaves on the phone what it has sent, and only this clears it. Tests that call `send`
  // alone stop between the two steps, as an app does that ends there.
  const upload = async () => (await send()).clearBatchs('sent');

  // Writes the file before the row that refers to it, both under one id. A store whose records
  // have no photo group gets an empty list, so later comparisons expect zero photos.
  async function addPhoto({ group }: Saved): Promise<string[]> {
    if (!group) return [];
    const [id, table] = [`photo${++count}`, open().files];
    await firstValueFrom(table.writeFile(id, id));
    await firstValueFrom(table.addOrUpdate({ id, uniqueId: id, group, name: `${id}.jpg` }));
    return [id];
  }

  // A record with a photo uses up two numbers, one without a photo group only one.
  async function record() {
    const saved = await store.record(open(), ++count, site);
    return { ...saved, photos: await addPhoto(saved) };
  }

  /** Uploads while others work, who begin when the first photo is on its way. */
  async function uploadSlowly(meanwhile: () => unknown) {
    // Takes the `fetch` of the moment, not the real one, so that a stub set by the calling test
    // stays in force below this one.
    const { fetch: pass } = globalThis;
    let hasBegun = false;
    vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
      const begins = !hasBegun && init?.body instanceof FormData;
      // Set before the wait, because `meanwhile` may send photos through this same stub and would
      // otherwise be started again by them.
      hasBegun ||= begins;
      if (begins) await meanwhile();
      return pass(url, init);
    });
    return upload().finally(() => vi.stubGlobal('fetch', pass));
  }

  const photosOnServer = ({ group }: Saved) => site.get(files).all((file) => file.group === group);

  // The order matters: the server must listen before its origin is known, the configuration needs
  // that origin, and the download needs both the login and the API. Port 0 lets the system choose
  // a free port.
  beforeAll(async () => {
    app = await createApp(undefined, site);
    const origin = await app.listen({ port: 0, host: '127.0.0.1' });
    Object.assign(Velmor, { api: origin, nApi: origin, file: origin, enterpriseId: code, config: new AppConfig() });
    Velmor.config.set(parameters({ origin, site, user: people().find(user) } as Call));
    signIn(user);
    api = new Api(Velmor, new ApiConnection(new Http()));
    await download();
  });

  // The tables belong to the whole test run, so they are emptied before the next store begins.
  afterAll(async () => {
    await Tables.app.clear();
    await app.close();
  });

  // Repeats the upload with the fault at request 0, then 1, and so on, until an upload succeeds
  // with fewer requests than the next number to strike. If an upload with the fault at request 3
  // fails, `requests` becomes 5 and the loop goes on with 4. If one struck at request 6 succeeds
  // after 7 requests, 7 is not below 7 and the loop ends.
  it.each(Object.entries(faults))('loses and doubles nothing when any request %s', async (_, fault) => {
    for (let struck = 0, requests = 1; struck < requests; struck++) {
      const records = [await record(), await record()];
      const recordMore = async () => {
        records[0].photos.push(...(await addPhoto(records[0])));
        records.push(await record());
      };
      const changeUser = () => signIn(user === 1002 ? 1001 : 1002);

      // Counts this upload's requests from zero. The initial 1 only lets the first round begin.
      requests = 0;
      vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
        const pass = () => fetch(url, init);
        // Requests for other than HTTP addresses do not go to the server, so they are neither
        // struck nor counted.
        if (!url.startsWith('http')) return pass();
        const request = requests++;
        if (request === struck) return fault.strike({ pass, recordMore, changeUser });
        // Requests before the struck one pass. Those behind it are lost unless the fault is
        // harmless, so the upload really breaks off at that point.
        return request < struck || fault.isHarmless ? pass() : lost();
      });
      const hasFailed = await upload().then(
        () => false,
        () => true,
      );
      vi.stubGlobal('fetch', fetch);
      // A failed upload has not shown how many requests there are.
      if (hasFailed) requests = struck + 2;
      // Ends the loop with a failure if uploads never succeed, since each failed one asks for
      // another round.
      expect(struck).toBeLessThan(100);
      // Undoes a change of user, so that the second upload runs under the person who made the
      // records.
      signIn(user);
      if (fault.restarts) await restart();

      for (const saved of records) {
        // A record that arrived with all its photos may be gone from the phone. One that did not
        // must still be in its table, and both the package and the app must report that something
        // waits.
        if (store.authors(site, saved.id).length && photosOnServer(saved).length === saved.photos.length) continue;
        expect(await firstValueFrom(saved.table.get(saved.id)), `after request ${struck}`).toBeDefined();
        expect([await firstValueFrom(open().hasOffline()), await isAnythingRecorded()]).toEqual([true, true]);
      }

      await upload();
      for (const saved of records) {
        const authors = store.authors(site, saved.id).map(Number);
        // A store that appends cannot tell a repeated record from a new one. After a lost answer
        // the authors may be [1001, 1001], which the set reduces to [1001]. In the other cases the
        // record must be there exactly once.
        const mayDouble = store.appends && fault.losesAnswer;
        expect(mayDouble ? [...new Set(authors)] : authors, `after request ${struck}`).toEqual([user]);
        expect(photosOnServer(saved).map(({ name, creatorUserId }) => `${name} ${creatorUserId}`)).toEqual(
          saved.photos.map((id) => `${id}.jpg ${user}`),
        );
      }
      expect([await firstValueFrom(open().hasOfflineAndStash()), await isAnythingRecorded()]).toEqual([false, false]);
      // Uploaded photos must give back their storage too, not only vanish from the table.
      expect((await Tables.app.files.list('file')).filter(({ name }) => name.startsWith('photo'))).toEqual([]);
    }
  });

  // Both phones change different places first, which must merge silently, and then the same place,
  // which must raise a question. The values written are the numbers '1' to '7', so each
  // expectation shows whose change has won.
  it.runIf(store.rivals)('joins what two phones make of one record, and asks where they differ', async () => {
    const { change, found } = store.rivals!;
    const phones = [Tables.app, new Tables(new BrowserFiles('rival'))];
    // Lets the current phone finish its writes before its tables are exchanged. With work that
    // does nothing it merely switches phones.
    const at = async (phone: number, work: () => Promise<unknown>) => {
      await Tables.app.settled();
      Object.assign(Tables, { instance: phones[phone] });
      await work();
    };
    // Returns to the first phone even when an expectation fails, because the tests after this one
    // use its tables.
    onTestFinished(() => at(0, async () => undefined));
    for (const phone of [1, 0]) await at(phone, download);

    // Phone 0 writes '1' at place 0 and phone 1 writes '2' at place 1. Neither overwrites the
    // other, so the server ends with both.
    for (const phone of [0, 1]) await at(phone, () => change(open(), phone, `${phone + 1}`));
    for (const phone of [0, 1]) await at(phone, upload);
    expect(found(site)).toEqual(['1', '2']);

    await at(0, download);
    await at(0, () => change(open(), 0, '3'));
    await at(0, upload);
    // Phone 1 has not yet seen the '3' on the server, so its '4' rests on an older state.
    await at(1, () => change(open(), 0, '4'));
    // Who refreshes his package loses nothing, and is asked all the same.
    await at(1, download);
    // The upload rejects with the question itself. Turning the rejection into a value lets the
    // test read its text and choose an answer.
    const question: UploadQuestion = await upload().then(
      () => undefined,
      (failure) => failure,
    );
    expect(question.text).toMatch(/他人为“.*3”，您为“.*4”。再次上传将以您的为准/);
    expect(found(site)).toEqual(['3', '2']);
    // A yes only settles the question. The server changes with the upload after it, from '3' to
    // '4'.
    await question.answers.yes();
    await upload();
    expect(found(site)).toEqual(['4', '2']);

    // Between a yes and the records there may be photos, and a colleague once more.
    const asked = (work: Promise<unknown>) =>
      work.then(
        () => undefined,
        ({ text, answers }: UploadQuestion) => answers.yes().then(() => text),
      );
    // Plays the colleague on phone 0, who downloads, changes the same place and uploads, and then
    // switches back to phone 1.
    const overtake = async (value: string) => {
      await at(0, download);
      await at(0, () => change(open(), 0, value));
      await at(0, upload);
      await at(1, async () => undefined);
    };
    await at(1, () => change(open(), 0, '5'));
    await overtake('6');
    const { group } = await record();
    // Where photos go up before the records, a colleague can still get in between after the yes.
    // Without photos, or with files sent last, there is no such gap to test.
    const sendsPhotosFirst = group && !open()['sendsFilesLast'];
    expect(await asked(upload())).toMatch(/他人为“.*6”，您为“.*5”/);
    // The yes was given against '6' and does not cover the '7' that arrives while the photos go
    // up, so the user is asked again.
    if (sendsPhotosFirst) expect(await asked(uploadSlowly(() => overtake('7')))).toMatch(/他人为“.*7”，您为“.*5”/);
    await upload();
    expect(found(site)).toEqual(['5', '2']);
  });

  /** Uploads while the answers of some requests are others. */
  async function uploadWith(
    answer: (body: string, init: RequestInit, url: string) => Response | undefined,
    work: () => Promise<unknown> = upload,
  ) {
    vi.stubGlobal('fetch', async (url: string, init: RequestInit = {}) => {
      const { body } = init;
      // A form becomes a list of its file names and plain values, joined to one text, so `answer`
      // can look for a photo's name in it as it looks for a record's id in JSON.
      const text = body instanceof FormData ? [...body.values()].map((value) => (value as File).name ?? value) : body;
      // An answer takes the place of the request, which then never reaches the server. Undefined
      // lets it through.
      return (url.startsWith('http') && answer(String(text ?? ''), init, url)) || fetch(url, init);
    });
    return work().finally(() => vi.stubGlobal('fetch', fetch));
  }

  const isRead = ({ method = 'GET' }: RequestInit) => method === 'GET';
  const failed = () => Response.json({ code: 500, msg: '查询失败' }, { status: 500 });

  // Gives the authors of the record on the server and its number of photos, in the shape of
  // `whole`: [[1001], 1] for a record with its photo, [[], 0] when nothing arrived.
  const arrived = (saved: Saved & { photos: string[] }) => [
    store.authors(site, saved.id).map(Number),
    photosOnServer(saved).length,
  ];
  const whole = ({ photos }: { photos: string[] }) => [[user], photos.length];
  const isWaiting = ({ table, id }: Saved) => firstValueFrom(table.get(id)).then(Boolean);

  it('sends all others when one record is refused, and tells why', async () => {
    // Some checks group their photos by the batch, which the server may take.
    count += (count + 1) % 2;
    // The count is odd at this point: 4 has become 5, while 5 stays. The first record therefore
    // gets an even number.
    const [one, refused, other] = [await record(), await record(), await record()];
    // Only requests other than photo uploads are refused, so the refused record's photos may well
    // have been sent before.
    const refuse = (body: string, { body: content }: RequestInit) =>
      !(content instanceof FormData) && body.includes(refused.id)
        ? Response.json({ code: 400, msg: '该部位已停用' }, { status: 400 })
        : undefined;
    // When all records travel in one request, the refusal strikes them all: the upload fails as a
    // whole and no single record is marked as refused.
    if (store.isOneRequest) {
      await expect(uploadWith(refuse)).rejects.toMatchObject({ msg: '该部位已停用' });
      expect(await firstValueFrom(refusedRecords().get(refused.id))).toBeUndefined();
    } else {
      await uploadWith(refuse);
      expect([arrived(one), arrived(other)]).toEqual([whole(one), whole(other)]);
      expect(await Promise.all([one, refused, other].map(isWaiting))).toEqual([false, true, false]);
      for (const id of refused.photos) expect(await firstValueFrom(open().files.get(id))).toBeDefined();
      expect((await firstValueFrom(refusedRecords().findAll())).map(({ text }) => text)).toContain('该部位已停用');
      // Asks about deletion without deleting anything: the refused record is still there for the
      // next upload.
      await insist();
    }
    await upload();
    expect([arrived(refused), await isWaiting(refused)]).toEqual([whole(refused), false]);
    expect(await firstValueFrom(refusedRecords().findAll())).toEqual([]);
  });

  it('sends all others when the server refuses to tell about one', async () => {
    const refusal = { code: 500, msg: '无权查看' };
    // A refusal with status 400 and an empty answer with status 200 both leave the phone without
    // knowledge of the record. Neither may hold up the other one.
    for (const answer of [refusal, null]) {
      const [one, unknown] = [await record(), await record()];
      await uploadWith((_, init, url) =>
        isRead(init) && url.includes(unknown.id) ? Response.json(answer, { status: answer ? 400 : 200 }) : undefined,
      );
      expect([arrived(one), await isWaiting(one)]).toEqual([whole(one), false]);
      await upload();
      expect([arrived(unknown), await isWaiting(unknown)]).toEqual([whole(unknown), false]);
    }
  });

  // Three records show the three outcomes: one is ended and kept by a no, one is ended and deleted
  // by a yes, and one goes up normally.
  it.runIf(store.end)('sends nothing about what is closed or gone, and asks once whether to delete it', async () => {
    const ask = () =>
      upload().then(
        () => undefined,
        (failure: UploadQuestion) => failure,
      );
    const [kept, other, deleted] = [await record(), await record(), await record()];
    store.end!(site, kept.id);
    // The no must hold: the question that follows is about the third record, and the first one
    // stays on the phone to the end.
    await (await ask())?.answers.no?.();
    store.end!(site, deleted.id, true);
    const question = await ask();
    // While the question is open nothing goes up, not even the record that it does not concern.
    expect([question?.text, arrived(other)]).toEqual([expect.stringMatching(/已.*是否删除/), [[], 0]]);
    await question!.answers.yes();
    await upload();
    expect([kept, other, deleted].map(arrived)).toEqual([[[], 0], whole(other), [[], 0]]);
    // The yes removes the deleted record and its photos. The kept one stays with its photos and
    // with a note of why it was not sent.
    expect(await Promise.all([kept, other, deleted].map(isWaiting))).toEqual([true, false, false]);
    expect((await firstValueFrom(refusedRecords().get(kept.id)))?.text).toMatch(/已/);
    const photos = [...kept.photos, ...deleted.photos].map((id) => firstValueFrom(open().files.get(id)).then(Boolean));
    expect(await Promise.all(photos)).toEqual([true, false]);
    await open().clearBatchs();
    expect(await firstValueFrom(refusedRecords().get(kept.id))).toBeUndefined();
    // No upload will take these photos, so they are removed by hand for the sake of the tests that
    // follow.
    await firstValueFrom(open().files.removeAll(({ id }) => kept.photos.includes(id)));
  });

  it.runIf(store.end)('asks the same when that happens while the photos go up, and takes them back', async () => {
    const [over, other] = [await record(), await record()];
    const question: UploadQuestion = await uploadSlowly(() => store.end!(site, over.id)).catch((failure) => failure);
    // The photo was already on its way when the record ended, so the server has one photo without
    // a record: [[], 1]. The yes has to bring that back to [[], 0].
    expect([question.text, arrived(over)]).toEqual([expect.stringMatching(/已.*是否删除/), [[], 1]]);
    await question.answers.yes();
    await upload();
    expect([over, other].map(arrived)).toEqual([[[], 0], whole(other)]);
    expect(await firstValueFrom(open().hasOfflineAndStash())).toBe(false);
  });

  it('keeps only the record whose photo is refused', async () => {
    // Checks that share a batch would share photos that are grouped by it.
    count += count % 2;
    // The count is even here, so the first record gets an odd number, unlike in the test with a
    // refused record.
    const [one, refused] = [await record(), await record()];
    // Nothing to test without photos, but the records must still go up so that none is left for
    // the next test.
    if (!refused.group) return upload();
    const uploading = uploadWith((body, { body: content }) =>
      content instanceof FormData && body.includes(`${refused.photos[0]}.jpg`)
        ? new Response('<h1>Payload Too Large</h1>', { status: 413 })
        : undefined,
    );
    // In a single request the record whose photo arrived has to wait as well, because the records
    // go up together or not at all.
    if (store.isOneRequest) {
      await expect(uploading).rejects.toMatchObject({ msg: '文件过大' });
      expect([arrived(one)[0], await isWaiting(one), await isWaiting(refused)]).toEqual([[], true, true]);
    } else {
      await uploading;
      expect([arrived(one), await isWaiting(one), await isWaiting(refused)]).toEqual([whole(one), false, true]);
      expect((await firstValueFrom(refusedRecords().get(refused.id)))?.text).toContain('文件过大');
    }
    await upload();
    expect([arrived(refused), await isWaiting(refused)]).toEqual([whole(refused), false]);
  });

  it('has uploaded all when only the refresh behind it fails', async () => {
    let writes = 0;
    const records = [await record()];
    // Counts the requests that write. `void` makes the callback return undefined, so each request
    // passes untouched.
    await uploadWith((_, init) => void (writes += isRead(init) ? 0 : 1));
    records.push(await record());
    // Counts down what the first upload needed. If that was 2 writes, reads begin to fail behind
    // the second write, when the records are on the server and only the refresh is left.
    await uploadWith((_, init) => {
      if (!isRead(init)) writes--;
      else if (!writes) return failed();
      return undefined;
    });
    const bodies: string[] = [];
    // A third upload must not mention either record: the failed refresh may not make the phone
    // send them again.
    await uploadWith((body) => void bodies.push(body));
    for (const saved of records) {
      expect([arrived(saved), await isWaiting(saved)]).toEqual([whole(saved), false]);
      expect(bodies.filter((body) => body.includes(saved.id))).toEqual([]);
    }
  });

  it('takes back a photo that is deleted after it was sent, and keeps the record until its upload has ended', async () => {
    const saved = await record();
    let hasSent = false;
    // `send` is used instead of `upload`, so the sent record stays on the phone. Reads fail from
    // the first write that is not a photo, which leaves the upload without its proper end.
    await uploadWith((_, init) => {
      // Behind the photos the phone asks once more what others have done.
      hasSent ||= !isRead(init) && !(init.body instanceof FormData);
      return hasSent && isRead(init) ? failed() : undefined;
    }, send);
    await restart();
    // Even a user who insists may not delete the record here, because the phone knows that it was
    // sent.
    await expect(insist([saved.id])).rejects.toMatchObject({ msg: expect.stringContaining('已上传') });
    // `retract` has to reach further than the local table: the next upload takes the photo off the
    // server, while the record stays there.
    await firstValueFrom(open().files.retract(({ id }) => saved.photos.includes(id)));
    await upload();
    expect([arrived(saved), await firstValueFrom(open().hasOfflineAndStash())]).toEqual([[[user], 0], false]);
  });

  it('takes back a photo that is deleted after only its answer was lost', async () => {
    const saved = await record();
    if (!saved.group) return upload();
    vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
      const answer = await fetch(url, init);
      // The request has reached the server before its answer is lost, so the server holds a photo
      // that the phone takes for unsent.
      return url.startsWith('http') && photosOnServer(saved).length ? lost() : answer;
    });
    await expect(send()).rejects.toBeDefined();
    vi.stubGlobal('fetch', fetch);
    await restart();
    await firstValueFrom(open().files.retract(({ id }) => saved.photos.includes(id)));
    // A server that stumbles over the photo gets the record all the same.
    const stumble = async () => {
      // Fails only requests with the photo's id in their address. The record itself can still
      // arrive.
      vi.stubGlobal('fetch', (url: string, init?: RequestInit) =>
        saved.photos.some((id) => url.includes(id)) ? Promise.resolve(failed()) : fetch(url, init),
      );
      await upload();
      vi.stubGlobal('fetch', fetch);
    };
    await stumble();
    expect([store.authors(site, saved.id).map(Number), photosOnServer(saved).length]).toEqual([[user], 1]);
    // Some packages bring it again, for the user to see.
    if (await firstValueFrom(open().files.find(({ id }) => saved.photos.includes(id)))) return;
    // The photo is still to be taken back, so the package counts as not finished.
    expect(await firstValueFrom(open().hasOffline())).toBe(true);
    // Where it does so each time, nobody is asked to upload for ever.
    for (let time = 2; time <= 3; time++) await stumble();
    // After the third failed attempt the package no longer reports anything to upload.
    expect(await firstValueFrom(open().hasOffline())).toBe(false);
    await upload();
    // Giving up ends only the reminder: the next upload without a fault still takes the photo off
    // the server.
    expect([photosOnServer(saved), await firstValueFrom(open().hasOffline())]).toEqual([[], false]);
  });

  it('keeps a record of which the answer was lost, and its package, until the next upload', async () => {
    const saved = await record();
    const hasArrived = () => store.authors(site, saved.id).length > 0;
    vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
      const answer = await fetch(url, init);
      // From the moment the record is on the server each answer is lost, including those to later
      // requests.
      return url.startsWith('http') && hasArrived() ? lost() : answer;
    });
    await expect(send()).rejects.toBeDefined();
    vi.stubGlobal('fetch', fetch);
    await restart();
    const refusal = { msg: expect.stringContaining('已上传') };
    // Without a listener to say yes, neither the record nor the package with it can be deleted
    // while the phone is in doubt.
    await expect(open().checkDeletion([saved.id])).rejects.toMatchObject(refusal);
    await expect(firstValueFrom(store.packages(api, code).clearItem(region.id))).rejects.toMatchObject(refusal);
    // The answer may never come.
    await insist([saved.id]);
    await insist();
    await upload();
    expect([hasArrived(), await firstValueFrom(open().hasOfflineAndStash())]).toEqual([true, false]);
    // Once an upload has cleared the doubt, the same check passes without a question.
    await open().checkDeletion();
  });

  it('sends once what it can from a phone without room, and names the storage', async () => {
    const saved = await record();
    const full = vi.spyOn(Tables.app.files, 'write').mockRejectedValue(new Error('disk full'));
    const failure = await send().catch((error) => error);
    full.mockRestore();
    const authors = store.authors(site, saved.id).map(Number);
    // Two outcomes are allowed: the record arrived once in spite of the full storage, or the
    // upload failed with a message that names the storage.
    expect(authors.length ? authors : failure).toEqual(
      authors.length ? [user] : expect.objectContaining({ msg: expect.stringContaining('存储空间') }),
    );
    await upload();
    expect([arrived(saved), await isWaiting(saved)]).toEqual([whole(saved), false]);
  });

  // Two people record at the same place from packages downloaded before either has uploaded. Each
  // round uses a new place, adds a record called 'later' and expects all three on the server with
  // one photo each.
  it.runIf(meeting)(
    'keeps what colleagues record at one place with packages of one morning, also when an upload breaks off',
    async () => {
      const phones = [
        { person: user, tables: Tables.app },
        { person: COLLEAGUE, tables: new Tables(new BrowserFiles('colleague')) },
      ];
      // Unlike in the test with rivals, the person changes along with the tables, since the phones
      // belong to two users.
      async function take(phone: number): Promise<void> {
        await Tables.app.settled();
        Object.assign(Tables, { instance: phones[phone].tables });
        signIn(phones[phone].person);
      }
      const recordAt = async (place: number, text: string) =>
        addPhoto({ group: await meeting!.record(open(), place, text) } as Saved);

      /** The sample site joins what it gets of one check; other servers may replace it. */
      const replace = (url: string, init?: RequestInit) => {
        // Deletes the stored check before the put arrives, so the server keeps only what this
        // request brings. A phone that sends its own records alone would wipe out the colleague's.
        if (url.includes('/matters/batchs/put'))
          site.get(matters).delete((JSON.parse(String(init!.body)) as MatterRecord[]).map(({ id }) => id));
        return fetch(url, init);
      };

      // Called in the middle of the first phone's upload, so it must hand back that phone's tables
      // and user before the upload goes on.
      const colleagueUploads = async () => {
        await take(1);
        await upload();
        await take(0);
      };

      await take(1);
      await download();
      // At the first two places the colleague uploads while the photos go up.
      for (let struck = -2, hasFailed = true; hasFailed || struck <= 0; struck++) {
        // Rounds -2 and -1 have the colleague upload in between. From 0 on, `struck` is the POST
        // whose answer is lost, and the loop ends with the first such upload that does not fail.
        const place = ++count;
        // The colleague records first, so the first phone is the current one when its upload
        // starts.
        for (const phone of [1, 0]) {
          await take(phone);
          await recordAt(place, `phone ${phone}`);
        }
        let requests = 0;
        vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
          // Only POST requests are counted, and only from round 0 on. With `struck` 1 the first
          // passes, the second arrives but loses its answer, and the later ones are lost
          // altogether.
          if (struck < 0 || init?.method !== 'POST' || requests++ < struck) return replace(url, init);
          return requests === struck + 1 ? replace(url, init).then(lost) : lost();
        });
        hasFailed = await (struck < 0 ? uploadSlowly(colleagueUploads) : upload()).then(
          () => false,
          () => true,
        );
        vi.stubGlobal('fetch', replace);
        await take(1);
        await upload();
        await take(0);
        // The colleague has uploaded since the failure, so this second attempt has to add to her
        // records, not to the state that the first one saw.
        if (hasFailed) await upload();
        await recordAt(place, 'later');
        await upload();
        vi.stubGlobal('fetch', fetch);

        const found = meeting!.found(site, region.id, place);
        // Sorted names show both faults at once: a missing name means a lost record, a repeated
        // one a doubled record.
        expect(found.map((one) => one.name).sort(), `after request ${struck}`).toEqual(['later', 'phone 0', 'phone 1']);
        for (const { name: text, group } of found)
          expect(photosOnServer({ group } as Saved).length, `${text} after request ${struck}`).toBe(1);
      }
    },
  );

  it('asks before it sends records in which the end of the app has cut changes off', async ({ skip }) => {
    const [one, other] = [await record(), await record()];
    if (!one.group) return upload().then(() => skip());
    const { files: table } = open();
    const photos = await firstValueFrom(table.query(other.group!));
    // Both forms share these values. One is tied to its record by `of`, the other to its record
    // only by the group of its photos, and the upload has to notice both.
    const kept = { table: table.table, ownsPhotos: false, said: 'changed' };
    const forms = [
      { ...kept, id: 'by its record', of: one.id, group: '', photos: [] },
      { ...kept, id: 'by its photos', group: other.group!, photos },
    ];
    await addPhoto(other);
    for (const form of forms) {
      await firstValueFrom(new LocalTable<KeptForm>('kept_forms').append([form]));
      // Writing the row is not enough: the kept forms are read in again before the upload is to
      // ask about them.
      await readKeptForms();
      const question: UploadQuestion = await upload().catch((failure) => failure);
      expect([question.text, arrived(one), arrived(other)]).toEqual([
        expect.stringContaining('尚未保存'),
        [[], 0],
        [[], 0],
      ]);
      // Each yes settles one form, so the second question comes from the second form alone.
      await question.answers.yes();
    }
    await upload();
    expect([arrived(one), arrived(other), await isAnythingRecorded()]).toEqual([whole(one), whole(other), false]);
  });

  it('sends and counts a photo only with its record', async ({ skip }) => {
    if (!(await record()).group) skip();
    await upload();
    // A new group that no record has, as for a form whose photo is taken before the form is saved.
    const form = { id: '', table: open().files, group: Velmor.uuid() };
    const [id] = await addPhoto(form);
    // The package has nothing to send, yet the app as a whole must still report that something is
    // recorded.
    expect([await firstValueFrom(open().hasOffline()), await isAnythingRecorded()]).toEqual([false, true]);

    const saved = await record();
    await upload();
    expect([photosOnServer(saved).length, photosOnServer(form).length]).toEqual([1, 0]);
    expect(await firstValueFrom(form.table.get(id))).toBeDefined();
    // Without a record no upload will take this photo, so the test deletes it itself.
    await firstValueFrom(form.table.delete(id));
  });

  it.runIf(store.besides)('leaves alone what another business has in the same tables', async () => {
    const besides = store.besides!;
    // The module of the other business for the same region. It shares tables with the store under
    // test, so only the code can tell their rows apart.
    const module = besides.packages(api, code).getItem(region.id, region);
    const recordBesides = async () => {
      const saved = await besides.record(module, ++count, site);
      return { ...saved, photos: await addPhoto(saved) };
    };
    // Leaves things of the other business in three states: a record ready to be sent, one put
    // aside, and a form cut off before it was saved, with a photo of its own.
    const [waiting, aside] = [await recordBesides(), await recordBesides()];
    await putAside(module, aside);
    const cutOff = { id: 'cut off', table: module.files.table, group: Velmor.uuid() };
    const [photo] = await addPhoto({ ...cutOff, table: module.files });
    const { batchType } = module;
    await firstValueFrom(
      new LocalTable<KeptForm>('kept_forms').append([{ ...cutOff, batchType, ownsPhotos: true, said: {} }]),
    );
    await readKeptForms();
    // True only if each of the things left behind is still there, with the photos, the kept form
    // and the local geometry.
    const isWhole = async () =>
      Promise.all([
        firstValueFrom(waiting.table.get(waiting.id)),
        firstValueFrom(module.stashMatters.get(aside.id)),
        ...[...waiting.photos, ...aside.photos, photo].map((id) => firstValueFrom(module.files.get(id))),
        isAnyFormKept([module.files.table]),
        firstValueFrom(module.localGeo.find()),
      ]).then((kept) => kept.every(Boolean));
    expect([await firstValueFrom(open().hasOfflineAndStash()), await isWhole()]).toEqual([false, true]);

    const own = await record();
    await upload();
    // One upload sends the store's own record alone. The other business finds neither of its
    // records on the server.
    expect([own, waiting, aside].map(({ id }) => besides.authors(site, id).length)).toEqual([1, 0, 0]);
    expect([own, waiting, aside].map((saved) => photosOnServer(saved).length)).toEqual([1, 0, 0]);
    expect([await firstValueFrom(open().hasOfflineAndStash()), await isWhole()]).toEqual([false, true]);

    await record();
    const packages = store.packages(api, code);
    // Clearing takes away the store's own unsent record but answers false, because the region
    // still holds what belongs to the other business. When that one clears as well, the answer is
    // true and nothing remains recorded.
    expect(await firstValueFrom(packages.clearItem(region.id))).toBe(false);
    expect([await firstValueFrom(open().hasOfflineAndStash()), await isWhole()]).toEqual([false, true]);
    expect(await firstValueFrom(besides.packages(api, code).clearItem(region.id))).toBe(true);
    expect(await isAnythingRecorded()).toBe(false);
  });
});

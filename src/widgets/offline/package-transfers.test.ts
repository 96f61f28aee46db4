/*
 * Checks how `PackageTransfers` runs an upload: what it refuses to start, what it tells the user
 * and when records are cleared. The mocked `upload` gets a done callback as its third argument and
 * a fail callback as its fourth, and a transfer stays open until one of them is called. Regions
 * and modules are often built anew between calls, so a running transfer has to be recognised by
 * ids or record keys, not by object.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, of } from 'rxjs';
import { NetworkService, NetworkState } from '@app/core/connection/network-service';
import { Dialogs } from '@app/core/dialogs';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { UploadQuestion } from '@app/core/local/transfer/upload-question';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { PackageTransfers } from './package-transfers';

const sent = { outcome: {}, isDamaged: async () => false, whyHeld: async () => undefined };
/**
 * Injected as this very object, so a spy set on it within a test reaches the service.
 */
const network = { getStates: () => NetworkState.Wifi };

beforeEach(() => TestBed.configureTestingModule({ providers: [{ provide: NetworkService, useValue: network }] }));

it('sends a package once at a time, shows its progress to every page, and clears only what has arrived', async () => {
  new VelmorEvent();
  const toasts: string[] = [];
  Velmor.events.on('message:toast', ({ message }) => toasts.push(message), {});
  vi.spyOn(console, 'warn').mockReturnValue();
  const clearBatchs = vi.fn(async () => undefined);
  const upload = vi.fn();
  const packages = { model: 'biz1', upload } as unknown as LocalPackages;
  const region = () => ({ id: 'R', name: '一期', extends: '40%' });

  const transfers = TestBed.inject(PackageTransfers);
  const first = transfers.upload(packages, region(), region());
  // The first upload is still open, so the same model and region id are refused without a second
  // call.
  expect(await transfers.upload(packages, region(), region())).toBe(false);
  expect(upload).toHaveBeenCalledTimes(1);
  expect(transfers.progress(packages, 'R')).toBe('40%');

  upload.mock.calls[0][3]({ code: 413, msg: '文件过大' });
  expect([await first, toasts, clearBatchs.mock.calls]).toEqual([false, ['上传失败：文件过大'], []]);

  const offline = transfers.upload(packages, region(), region());
  upload.mock.calls[1][3]({ status: 0, statusText: 'Failed to fetch' });
  // Popping takes this message out again, which leaves only the first failure for the comparison
  // at the end.
  expect([await offline, toasts.pop()]).toEqual([false, '上传失败：连不上服务器，请检查网络']);

  // Nothing is sent that would then count as sent.
  vi.spyOn(network, 'getStates').mockReturnValueOnce(NetworkState.None);
  expect([await transfers.upload(packages, region(), region()), toasts.pop()]).toEqual([
    false,
    '上传失败：连不上服务器，请检查网络',
  ]);

  const second = transfers.upload(packages, region(), region());
  // Index 2 is the third call that got through: the attempt without a network returned before it
  // reached `upload`.
  upload.mock.calls[2][2]({ ...sent, clearBatchs });
  expect([await second, toasts, clearBatchs.mock.calls]).toEqual([
    true,
    ['上传失败：文件过大', '上传完成'],
    [['sent']],
  ]);
  expect(transfers.progress(packages, 'R')).toBeUndefined();
});

// `said` is the user's answer, undefined for a dialog that closes without one: then neither answer
// runs, nothing is told and the upload gives false. In the second row nothing is left after the
// answer, so the user hears of deleted records instead of a finished upload.
it.each([
  { said: true, ran: ['yes'], isLeft: true, told: ['上传完成'] },
  { said: true, ran: ['yes'], isLeft: false, told: ['记录已删除'] },
  { said: false, ran: ['no'], isLeft: true, told: ['上传完成'] },
  { said: undefined, ran: [], isLeft: true, told: [] },
])('asks what an upload must know, and tells what follows: %j', async ({ said, ran, isLeft, told }) => {
  new VelmorEvent();
  const toasts: string[] = [];
  Velmor.events.on('message:toast', ({ message }) => toasts.push(message), {});
  const answered: string[] = [];
  const answers = { yes: async () => answered.push('yes'), no: async () => answered.push('no') };
  vi.spyOn(TestBed.inject(Dialogs), 'yesOrNo').mockReturnValue(said === undefined ? EMPTY : of(said));
  const module = {
    ...sent,
    clearBatchs: async () => undefined,
    hasOffline: () => of(isLeft),
  };
  // The first call finds no answer yet and fails with the question. Once an answer has run, the
  // repeated call succeeds.
  const upload = vi.fn((_project, _region, done, fail) =>
    answered.length ? done(module) : fail(new UploadQuestion('是同一部位吗？', answers)),
  );
  const packages = { model: 'biz1', upload, getItem: () => module } as unknown as LocalPackages;
  const region = { id: 'R', name: '一期' };

  expect(await TestBed.inject(PackageTransfers).upload(packages, region, region)).toBe(told.length > 0);
  expect([answered, toasts]).toEqual([ran, told]);
});

it('holds what waits in a package while its upload runs, and nothing else', async () => {
  new VelmorEvent();
  const moduleOf = (region: string) => ({ recordKeys: [region] }) as unknown as LocalBizModule;
  const run = vi.fn();
  const packages = { model: 'biz1', getItem: moduleOf, upload: run, reflash: run } as unknown as LocalPackages;
  const transfers = TestBed.inject(PackageTransfers);
  const held = () => ['A', 'B', 'C'].map((region) => transfers.holds(moduleOf(region)));

  void transfers.refresh(packages, { id: 'A', name: '' });
  const upload = transfers.upload(packages, { id: 'B', name: '' }, { id: 'B', name: '' });
  // A is only being refreshed and C is idle, so B alone is held.
  expect(held()).toEqual([false, true, false]);
  // Another model whose module has the same record keys is refused too, while those records are on
  // their way.
  const besides = { ...packages, model: 'biz1rc' } as LocalPackages;
  expect(await transfers.upload(besides, { id: 'B', name: '' }, { id: 'B', name: '' })).toBe(false);
  const opened = vi.fn();
  for (const record of [undefined, { id: 'waits' }]) transfers.unlessHeld(moduleOf('B'), of(record)).subscribe(opened);
  // With B held, the existing record is kept back, while undefined passes.
  expect(opened.mock.calls).toEqual([[undefined]]);

  // Call 0 was the refresh of A, so call 1 is the upload of B. Its done callback lets the hold
  // end.
  run.mock.calls[1][2]({ clearBatchs: async () => undefined, isDamaged: async () => false });
  await upload;
  expect(held()).toEqual([false, false, false]);
});

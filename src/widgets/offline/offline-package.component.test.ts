/*
 * Checks which packages the list lets go, when a refresh asks the packages again, and that a
 * failure does not hide what is on the phone. `open` builds the component without rendering it,
 * around a partial `LocalPackages`, so each test plays the page and calls `delete` or `doRefresh`
 * itself. The list shares its `PackageTransfers` with the test, and a download running there
 * changes what a refresh does.
 */
import { TestBed } from '@angular/core/testing';
import { DestroyRef, Injector, runInInjectionContext } from '@angular/core';
import { map, of, timer } from 'rxjs';
import { AppConfig } from '@app/core/app-config';
import { NetworkService } from '@app/core/connection/network-service';
import { Dialogs } from '@app/core/dialogs';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { OfflinePackageComponent } from './offline-package.component';
import { PackageTransfers } from './package-transfers';

const region = { id: 'R', name: '一期' };

function open(packages: Partial<LocalPackages>, transfers: PackageTransfers, dialogs: Partial<Dialogs> = {}) {
  const injector = Injector.create({
    providers: [
      { provide: PackageTransfers, useValue: transfers },
      { provide: DestroyRef, useValue: { onDestroy: () => () => undefined } },
      { provide: Dialogs, useValue: dialogs },
      { provide: NetworkService, useValue: {} },
    ],
  });
  const list = runInInjectionContext(injector, () => new OfflinePackageComponent());
  list.local = packages as LocalPackages;
  return list;
}

beforeEach(() => {
  new VelmorEvent();
  // The component reads its warning settings from the config while it is constructed, so this must
  // stand before `open`.
  Velmor.config = new AppConfig();
});

it('deletes no package on which a page works', () => {
  const getItem = () => ({ hasOfflineAndStash: () => of(false) }) as unknown as LocalBizModule;
  const clearItem = vi.fn(() => of(true));
  const dialogs = { confirm: () => of(true as const) };
  const list = open({ getItem, clearItem, query: () => of([]) }, TestBed.inject(PackageTransfers), dialogs);
  list.current = 'R';
  // R is the current region and returns before anything is read. S has nothing unsent, passes the
  // confirmation and alone reaches `clearItem`.
  for (const id of ['R', 'S']) list.delete({ ...region, id });
  expect(clearItem.mock.calls).toEqual([['S']]);
});

it('fills a list that is opened while a download runs, and leaves it alone until that ends', () => {
  const transfers = TestBed.inject(PackageTransfers);
  const query = vi.fn(() => of([{ id: 'P', name: '临江花园', children: [region] }]));
  const packages = { model: 'biz1', query, download: vi.fn() } as unknown as LocalPackages;
  // The mocked download never calls back, so this transfer keeps running while the list is opened
  // and refreshed.
  void transfers.download(packages, [], region);

  const list = open(packages, transfers);
  list.doRefresh();
  expect(list.getOnline().map(({ name }) => name)).toEqual(['临江花园']);

  const refresher = { complete: vi.fn() };
  // The list now holds a project, so this refresh completes the pull at once and renews only
  // marks: `query` stays at one call.
  list.doRefresh(refresher as never);
  expect([query.mock.calls.length, refresher.complete.mock.calls.length]).toEqual([1, 1]);
});

it('lists what is on the phone however soon the server fails', async () => {
  const projects = [{ id: 'P', name: '临江花园', sourceId: 'local', children: [region] }];
  const packages = {
    query: () => of(projects),
    getItem: () => ({}) as LocalBizModule,
    // The marks come 5 ms late, while the failure is there from the start. Thrown first, it would
    // leave the list empty.
    marksOf: () => timer(5).pipe(map(() => ({ offline: true }))),
    failure: { msg: '当前网络可能需要先登录' },
  };
  const list = open(packages, TestBed.inject(PackageTransfers));
  list.doRefresh();
  await vi.waitFor(() => expect(list.projects.isFailed).toBe(true));
  expect(list.getOffline()).toMatchObject([{ children: [{ name: '一期', offline: true }] }]);
});

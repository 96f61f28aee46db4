import { TestBed } from '@angular/core/testing';
import { DestroyRef, Injector, runInInjectionContext } from '@angular/core';
import { of } from 'rxjs';
import { AppConfig } from '@app/core/app-config';
import { NetworkService } from '@app/core/connection/network-service';
import { Dialogs } from '@app/core/dialogs';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { OfflinePackageComponent } from './offline-package.component';
import { PackageTransfers } from './package-transfers';

it('fills a list that is opened while a download runs, and leaves it alone until that ends', () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const transfers = TestBed.inject(PackageTransfers);
  const injector = Injector.create({
    providers: [
      { provide: PackageTransfers, useValue: transfers },
      { provide: DestroyRef, useValue: { onDestroy: () => () => undefined } },
      { provide: Dialogs, useValue: {} },
      { provide: NetworkService, useValue: {} },
    ],
  });
  const region = { id: 'R', name: '一期' };
  const query = vi.fn(() => of([{ id: 'P', name: '临江花园', children: [region] }]));
  const packages = { model: 'biz1', query, download: vi.fn() } as unknown as LocalPackages;
  void transfers.download(packages, [], region);

  const list = runInInjectionContext(injector, () => new OfflinePackageComponent());
  list.local = packages;
  list.doRefresh();
  expect(list.getOnline().map(({ name }) => name)).toEqual(['临江花园']);

  const refresher = { complete: vi.fn() };
  list.doRefresh(refresher as never);
  expect([query.mock.calls.length, refresher.complete.mock.calls.length]).toEqual([1, 1]);
});

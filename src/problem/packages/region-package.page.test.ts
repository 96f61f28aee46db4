/*
 * Checks that the page's list follows an upload it did not start itself. The page is created
 * without being rendered, from an injector that shares the transfers object with the test. One
 * batch and one matter are stored, listed, deleted behind the page's back and then reported as
 * transferred.
 */
import { TestBed } from '@angular/core/testing';
import { DestroyRef, Injector, runInInjectionContext } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Api } from '@app/api/api';
import type { BatchRecord } from '@app/api/v2/checks/batch.model';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import type { ProblemMatter } from '../store/local-biz-problems';
import RegionPackagePage from './region-package.page';

it('no longer lists what an upload that began elsewhere has sent', async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const transfers = TestBed.inject(PackageTransfers);
  // Api, Dialogs and Navigator are empty objects, so calling one of their methods on this path
  // would throw.
  const injector = Injector.create({
    providers: [
      { provide: PackageTransfers, useValue: transfers },
      { provide: DestroyRef, useValue: { onDestroy: () => () => undefined } },
      ...[Api, Dialogs, Navigator].map((provide) => ({ provide, useValue: {} })),
    ],
  });
  const page = runInInjectionContext(injector, () => new RegionPackagePage());
  Object.assign(page, { region: { id: 'STUVK010010000100001', name: '一期' } });
  page.ngOnInit();

  const { batchsEx, mattersEx } = page.local;
  const matter = { id: 'M', batchId: 'B', libraries: [] } as unknown as ProblemMatter;
  await firstValueFrom(batchsEx.addOrUpdate(false, { id: 'B' } as BatchRecord));
  await firstValueFrom(mattersEx.addOrUpdate(false, matter));
  page.ionViewWillEnter();
  // Loading is asynchronous, hence the poll. Waiting for the filled list also matters for the end:
  // without it, an empty list could pass there without ever having been filled.
  await expect.poll(() => [page.data.length, page.hasLocal]).toEqual([1, true]);

  await firstValueFrom(mattersEx.delete('M'));
  await firstValueFrom(batchsEx.delete('B'));
  // The page is not entered again after the deletes; this signal is what the test gives it to
  // reload on.
  transfers.ended.next(page.locals.model);
  await expect.poll(() => [page.data.length, page.hasLocal]).toEqual([0, false]);
});

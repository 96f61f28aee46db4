/*
 * Runs mayDelete against real local tables that hold one package, and checks that the user is
 * asked exactly when something recorded is left. A case supplies a function that yields the table
 * to fill, or none.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { LocalBiz16384Packages } from '@app/acceptance/store/local-biz16384-packages';
import { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { LocalBizType } from '@app/core/inspections/local-biz-type';
import { LocalFiles } from '@app/core/local/local-files';
import { LocalTable } from '@app/core/local/local-table';
import { Tables } from '@app/core/local/storage/tables';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { UnsentRecordsService } from './unsent-records.service';

/**
 * The ids begin with 'MIRNA', the site that the packages are opened for, while 'STUVK' is the
 * enterprise set as current.
 */
const project = 'MIRNA0100100001';
const stage = `${project}00001`;
const photo = { id: 'p', uniqueId: 'p', group: 'g', name: '' };

// The tables are emptied before the package is stored, so a record of one case cannot make the
// next one ask.
beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  Velmor.enterpriseId = 'STUVK';
  await Tables.app.clear();
  const packages = new LocalBiz16384Packages({} as Api, 'MIRNA');
  await firstValueFrom(packages.set([{ id: project, name: '', children: [{ id: stage, name: '' }] }]));
});

const module = () => new LocalBiz16384Packages({} as Api, 'MIRNA').getItem(stage);

// Tables are built inside functions because this list is evaluated before beforeEach has set up
// Velmor.
it.each<[string, () => LocalTable | undefined, boolean]>([
  ['only a package', () => undefined, false],
  ['a record of another site', () => module().batchs, true],
  ['a photo alone', () => module().files, true],
  [
    'a record of a business that no list names',
    () => new LocalBizType({} as Api, 'MIRNA', stage, 3).localLocationInfo,
    true,
  ],
  ['a stashed record', () => module().stashBatchs, true],
  ['a photo that did not get through', () => new LocalFiles(null, 'STUVK', 'video-thumb'), true],
])('%s', async (_, table, isAsked) => {
  const asked: string[] = [];
  // `of()` completes without a value, so the service falls back to its default, false. That is why
  // an asked question means mayDelete gives false.
  const confirm = (message: string) => (asked.push(message), of());
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: {} },
      { provide: Dialogs, useValue: { confirm } },
    ],
  });
  await firstValueFrom(table()?.addOrUpdate(photo) ?? of(null));
  expect(await TestBed.inject(UnsentRecordsService).mayDelete()).toBe(!isAsked);
  expect(asked).toHaveLength(isAsked ? 1 : 0);
});

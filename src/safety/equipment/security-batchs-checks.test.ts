/*
 * Checks what becomes of a waiting equipment acceptance when its panel is destroyed: it is to stay
 * behind as a kept form only if the user has altered it. Each case saves an acceptance in a local
 * store, shows it in the component with replaced services, does its own bit of work and destroys
 * the fixture. The kept forms of that store are then compared with the expected ones.
 */
import { CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom as get } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { AppConfig } from '@app/core/app-config';
import { NetworkService } from '@app/core/connection/network-service';
import { keepForms, keptIn } from '@app/core/local/kept-forms';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { checkInput, newCheckInput } from './check-input';
import { EquipmentAcceptance } from './equipment-acceptance';
import { SecurityBatchsChecksComponent } from './security-batchs-checks.component';
import { LocalBiz524288 } from './store/local-biz524288';

/**
 * Counts up with each case, so that the region ids end in 1, 2 and 3 and no case works under the
 * id of another.
 */
let stages = 0;
const library = {
  id: 'L',
  name: '塔吊',
  targets: [
    { id: 'T1', formula: 1 },
    { id: 'T2', formula: 2 },
  ],
} as LibraryRecord;

const openCamera = () => keepForms(true);

// The last column has one inner list of ticked targets for each kept form: [] stands for no form
// at all, [['T1', 'T2']] for one form with both targets, although the work changes a single value.
it.each<[string, (panel: SecurityBatchsChecksComponent) => unknown, string[][]]>([
  ['only looked at', () => undefined, []],
  [
    'left without the photo for which the camera was open',
    (panel) => openCamera().then(() => panel.leave(vi.fn())),
    [],
  ],
  ['changed', ({ entry }) => (entry!.targetValues[1].values[0].values = ['5']), [['T1', 'T2']]],
])('keeps all of a waiting acceptance that is %s when its page goes', async (_, work, kept) => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const stage = { id: `STUVK01001000010000${++stages}` };
  const local = new LocalBiz524288({} as Api, 'STUVK', stage.id);
  const acceptance = new EquipmentAcceptance(local, newCheckInput(local, stage, library, 2), 2);
  const saved = await acceptance.open();
  // The case that changes something overwrites the first point of the second target, so each
  // target needs a point before the save.
  for (const value of saved.targetValues) local.newTargetValuePoint(value, '', '').values = ['1'];
  await acceptance.save(saved, {}, { result: true, ybp: 1 });

  TestBed.configureTestingModule({
    providers: [
      { provide: AuthService, useValue: { getRoleType: () => 2, current: () => undefined } },
      { provide: Navigator, useValue: {} },
      { provide: NetworkService, useValue: { modeIsOnline: () => false } },
    ],
  });
  // Without its import the camera's tag is unknown to the template; the schema lets it stand there
  // as a plain element.
  TestBed.overrideComponent(SecurityBatchsChecksComponent, {
    remove: { imports: [ImagesCameraComponent] },
    add: { schemas: [CUSTOM_ELEMENTS_SCHEMA] },
  });
  const fixture = TestBed.createComponent(SecurityBatchsChecksComponent);
  const [[batch], [matter]] = [await get(local.batchs.findAll()), await get(local.matters.findAll())];
  fixture.componentRef.setInput('local', local);
  fixture.componentRef.setInput('init', { batchId: batch.id });
  fixture.componentRef.setInput('data', checkInput(local, stage, library, { batch, matter }));
  const panel = fixture.componentInstance;
  // Once it has judged the rows, the panel looks at what the batch says.
  await expect.poll(() => (fixture.detectChanges(), panel.checkedResult)).toBeDefined();
  await panel['batches'].keep(panel.entry!);
  await work(panel);

  // Set only after the work, so that the first recorded result belongs to the call made by
  // destroying the fixture. Its promise must settle before the kept forms are read.
  const leave = vi.spyOn(panel['batches'], 'leave');
  fixture.destroy();
  await leave.mock.results[0].value;
  expect((await keptIn(local.files.table)).map((said) => (said as { ticked: string[] }).ticked)).toEqual(kept);
});

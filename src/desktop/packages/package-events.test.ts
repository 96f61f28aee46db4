/*
 * Checks what findParams makes of the first package event, the spot check, when one package is
 * stored. Before each test the event bus and settings are set up anew, and a project with a single
 * stage is saved. A region in that stage gives page parameters, a region elsewhere a toast, and
 * another batch type nothing at all.
 */
import { firstValueFrom } from 'rxjs';
import { LocalBiz16384Packages } from '@app/acceptance/store/local-biz16384-packages';
import type { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { findParams, packageEvents } from './package-events';

const [spotCheck] = packageEvents;
/**
 * Ids nest by prefix: 15 characters for the project, 20 for its stage, 25 for the event's region.
 */
const project = 'STUVK0100100001';
const stage = `${project}00001`;
const event = { batchId: 'b', batchType: 16384, regionId: `${stage}00001`, libraryId: 'l' };
const toasts: string[] = [];

beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  Velmor.enterpriseId = 'STUVK';
  // Emptied in place, since the tests share this one array.
  toasts.length = 0;
  Velmor.events.on('message:toast', ({ message }) => toasts.push(message), toasts);
  const packages = new LocalBiz16384Packages({} as Api, 'STUVK');
  await firstValueFrom(packages.set([{ id: project, name: '', children: [{ id: stage, name: '' }] }]));
});

it('opens a spot check in the package of its stage', async () => {
  expect(await findParams({} as Api, spotCheck, event)).toEqual({ region: { id: stage }, init: event });
});

it.each([
  ['another stage', { regionId: `${project}0000200001` }, ['此项目未下载离线包不能直接抽验']],
  ['another project', { regionId: 'STUVK01001000020000100001' }, ['此项目未下载离线包不能直接抽验']],
  ['another business', { batchType: 1 }, []],
])('opens nothing for %s', async (_, change, said) => {
  expect(await findParams({} as Api, spotCheck, { ...event, ...change })).toBeUndefined();
  expect(toasts).toEqual(said);
});

import { firstValueFrom, lastValueFrom, of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import type { MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { AppConfig } from '@app/core/app-config';
import { Tables } from '@app/core/local/storage/tables';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalMaterial } from './local-material';
import type { MaterialConfig } from './material-config';

const record = (id: string) => ({ id }) as MaterialAcceptanceRecord;
const photo = (id: string) => ({ id, uniqueId: id, name: id, group: `${id.split(' ')[0]}-options-1` });

let count = 0;
let local: LocalMaterial;
let sent: string[];

const photos = async () => (await firstValueFrom(local.files.findAll())).map(({ id }) => id);

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  sent = [];
  const material = {
    materialAcceptanceBatchUpload: (_: string, rows: { id: string }[]) =>
      of(sent.push(`records ${rows.map(({ id }) => id)}`)),
    getMaterialAcceptanceBatch: (_: string, id: string) => of(record(id)),
    queryMaterialAcceptanceBatch: () => (sent.push('download'), of([record('down')])),
  };
  local = new LocalMaterial({ material } as unknown as Api, 'STUVK', `region${count++}`);
  vi.spyOn(local.files, 'uploadFile').mockImplementation(({ id }) => {
    sent.push(id);
    return of({ responseCode: 200, response: '{}' });
  });
});

it('sends the records, downloads, and only then sends the photos of those records', async () => {
  await lastValueFrom(local.confirm(record('up')));
  await lastValueFrom(local.stage(record('aside')));
  await firstValueFrom(local.localRecord_down.set([record('down')]));
  await firstValueFrom(local.files.set(['aside photo', 'up photo', 'down photo'].map(photo)));

  await new Promise((done, fail) => local.upload(() => undefined, done, fail));
  expect(sent).toEqual(['records up', 'download', 'up photo']);

  await local.clearBatchs();
  expect(await photos()).toEqual(['aside photo']);
  await local.clear();
  expect([await photos(), await firstValueFrom(local.hasOfflineAndStash())]).toEqual([[], false]);
});

it('knows after a restart which records the server has, until their photos are there too', async () => {
  await lastValueFrom(local.confirm(record('a')));
  await firstValueFrom(local.files.set([photo('a photo')]));
  const upload = () => new Promise((done, fail) => local.upload(() => undefined, done, fail));
  const states = () => Promise.all(['a', 'b'].map((id) => firstValueFrom(local.hasArrived(id))));
  vi.spyOn(local.files, 'uploadFile').mockReturnValueOnce(throwError(() => ({ status: 0 })));
  await expect(upload()).rejects.toEqual({ status: 0 });
  await lastValueFrom(local.confirm(record('b')));

  local = new LocalMaterial(local.api, 'STUVK', local.regionId);
  await Tables.app.settled();
  Object.assign(Tables, { instance: undefined });
  expect(await states()).toEqual([true, false]);
  vi.spyOn(local.files, 'uploadFile').mockReturnValue(of({ responseCode: 200, response: '{}' }));
  await upload();
  await firstValueFrom(local.files.removeAll());
  await local.clearBatchs('sent');
  expect(await states()).toEqual([false, false]);
});

it('hands in no photos of lines that were deleted', async () => {
  const rows = [{ id: 'row', approachDetails: [{ id: 'kept' }] }];
  const groups = ['a-options-1', 'a-sample-rowkept2', 'a-sample-rowgone2', 'b-sample-rowgone2'];
  await firstValueFrom(local.files.set(groups.map((group) => ({ ...photo(group), group }))));
  await lastValueFrom(local.confirm({ ...record('a'), materialAcceptance: rows } as MaterialAcceptanceRecord));
  expect(await photos()).toEqual(groups.filter((group) => group !== 'a-sample-rowgone2'));
});

it('keeps a record where it is when the next table cannot take it', async () => {
  await lastValueFrom(local.stage(record('a')));
  vi.spyOn(local.localRecord_up, 'addOrUpdate').mockReturnValue(throwError(() => 'full'));
  await expect(lastValueFrom(local.confirm(record('a')))).rejects.toBe('full');
  expect(await firstValueFrom(local.localRecord_staging.get('a'))).toBeDefined();
});

it.each<[MaterialConfig['acceptanceRole'], number, number]>([
  ['8', 8, 38],
  [8, 2, 38],
  [8, 1, 25],
  [2, 8, 25],
  ['any', 1, 38],
])('where %s accepts, type %i downloads %i', async (acceptanceRole, type, status) => {
  Velmor.user = { enterprise: { type } } as typeof Velmor.user;
  local.config.acceptanceRole = acceptanceRole;
  const query = vi.spyOn(local.api.material, 'queryMaterialAcceptanceBatch');
  await lastValueFrom(local.localRecord_down.download().observe);
  expect(query.mock.lastCall!.slice(2)).toEqual([status, null, type]);
});

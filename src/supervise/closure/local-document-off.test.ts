import { firstValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import { DocumentStatus, type EnforcementDocument } from '@app/api/v2/safety/enforcement.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { DocumentClosureApi } from '../station/document-closure-api';
import { LocalDocumentOff } from './local-document-off';

it('uploads the papers and the signature of a submission, and nothing that the user has not handed in', async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  Velmor.config.set({
    documentAPI: [
      { label: 'DAKUM01001', value: 'https://station.test', testValue: 'https://station.test', redirectUrl: '' },
    ],
  });
  const local = new LocalDocumentOff({} as Api, 'STUVK', 'STUVK01|0800100001|DAKUM010010000100001', 'documentoff');
  vi.spyOn(DocumentClosureApi.prototype, 'document').mockReturnValue(
    of({ status: DocumentStatus.ToRectify } as EnforcementDocument),
  );
  const waits = async () => [
    await firstValueFrom(local.hasOffline()),
    await firstValueFrom(local.hasOfflineAndStash()),
  ];
  const add = (id: string, group: string) =>
    firstValueFrom(local.files.append([{ id, uniqueId: id, name: `${id}.jpg`, group }]));
  expect(await waits()).toEqual([false, false]);

  await add('problem', 'rcjd-1-jcnr-2-3-zg');
  await add('signature', 'signature-d');
  expect(await waits()).toEqual([false, true]);

  await firstValueFrom(local.saveSubmission({ documentId: 'other', groupId: 'reply' } as never));
  expect(await sent(local)).toEqual([]);
  await firstValueFrom(local.saveSubmission({ documentId: 'd', groupId: 'reply' } as never));
  expect(await sent(local)).toEqual(['signature']);

  await local.clear();
  expect([await firstValueFrom(local.files.findAll()), await waits()]).toEqual([[], [false, false]]);
});

/** The files that the next upload sends. */
async function sent(local: LocalDocumentOff): Promise<string[]> {
  const names: string[] = [];
  vi.spyOn(local.files, 'uploadFile').mockImplementation((file) => {
    names.push(file.id);
    throw new Error('offline');
  });
  await new Promise((done) => local.upload(() => undefined, done, done));
  return names;
}

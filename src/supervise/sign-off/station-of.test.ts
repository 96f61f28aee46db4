/*
 * Checks which server an approval item is sent to, once for its document and once for its notices.
 * The four ids differ in whether their prefix matches a configured `redirectUrl`, and -1 stands
 * for no match.
 */
import type { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import type { ApprovalItem } from '@app/api/v2/messages/approval.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { stationOfEngineering, stationOfIssuer } from './station-of';

const address = { value: '', testValue: '' };
const config = new AppConfig();
config.set({
  documentAPI: [
    { ...address, label: 'STUVK08001', redirectUrl: 'DAKUM01001' },
    { ...address, label: 'STUVK08002', redirectUrl: 'QORVE01001' },
    { ...address, label: 'STUVK08003', redirectUrl: 'HELMA01001', divide: 'HELMA' },
  ],
});
const servers = new DocumentServers({} as Api, { ...Velmor, config });

// HELMA's documents lie on server 2, but its notices fall back to the first station, which is
// server 0 here.
it.each([
  ['QORVE0100100020', 1, 1],
  ['DAKUM0100100020', 0, 0],
  ['HELMA0100100020', 2, 0],
  ['KWENA0100100020', -1, 0],
])('%s has its documents on server %i and its notices on server %i', (id, documents, notices) => {
  // One id fills both fields, so each row tests both functions.
  const item = { bid: '9', enterpriseId: id, engineeringId: id } as ApprovalItem;
  const { server, fileServer } = stationOfIssuer(servers, item);
  expect([server.index, fileServer.index]).toEqual([documents, documents]);
  expect(stationOfEngineering(servers, item).server.index).toBe(notices);
});

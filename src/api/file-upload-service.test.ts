/*
 * Runs the upload service against an HTTP server on this machine and checks what it makes of the
 * answers. A test puts its reply into `answer`, the server sends it with status 200 whatever was
 * posted, and the last report and the record are compared. The size texts need no server.
 */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { lastValueFrom } from 'rxjs';
import { ApiConnection } from '../core/connection/api-connection';
import { Velmor } from '../core/velmor';
import { Http } from '../platform/http';
import { FileUploadService } from './file-upload-service';

let answer = '';
let server: Server;
const service = new FileUploadService(Velmor, new ApiConnection(new Http()));

beforeAll(async () => {
  server = createServer((request, response) => {
    // The `*` does not cover `authorization` in a preflight, so that header is named beside it.
    const headers = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*, authorization' };
    request.resume().on('end', () => response.writeHead(200, headers).end(answer));
  });
  // Port 0 takes a free one, so the address can be read only after listening.
  await new Promise<void>((resolve) => server.listen(0, resolve));
  Velmor.nApi = `http://localhost:${(server.address() as AddressInfo).port}`;
});
afterAll(() => void server.close());

it.each([
  ['the stored record', '{"id":"7","uniqueId":"u7"}', 'serve'],
  ['an error', '{"error":"no space","uniqueId":"u7"}', 'error'],
  ['a record without a key', '{"id":"7"}', 'error'],
  ['a login page', '<html>', 'error'],
])('believes only %s', async (_, body, outcome) => {
  answer = body;
  const record = { id: 'p1', uniqueId: 'p1', group: 'g', name: '1.jpg', url: 'blob:1' };
  const report = await lastValueFrom(service.upload(record, new File(['picture'], '1.jpg')));
  expect(report).toEqual({ loaded: '', total: outcome, percent: 0 });
  expect([record.id, record.url]).toEqual(
    outcome === 'serve' ? ['7', `${Velmor.nApi}/api/v2/files/u7/content`] : ['p1', 'blob:1'],
  );
});

// 1536 has four digits: step 1, divided by 1000.
it.each([
  [0, '0 B'],
  [999, '999 B'],
  [1000, '1 KB'],
  [1536, '1.536 KB'],
  [1_000_000, '1 MB'],
  [1_048_576, '1.049 MB'],
])('writes %i bytes as %s', (bytes, text) => expect(service.formatSizeUnits(bytes)).toBe(text));

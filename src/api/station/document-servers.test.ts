/*
 * Checks how document servers are found in the configuration and what they send through the relay.
 * The relay is a fake that records its arguments in `relayed` and reaches no network, so the tests
 * read the enterprise, target and index from there. The list is shared and emptied before each
 * test.
 */
import { of } from 'rxjs';
import { AppConfig } from '../../core/app-config';
import { Velmor } from '../../core/velmor';
import type { Api } from '../api';
import { DocumentServers } from './document-servers';

const entry = (label: string, redirectUrl: string, host: string) => ({
  label,
  redirectUrl,
  value: `https://${host}.example`,
  testValue: `https://${host}.test`,
});
const config = new AppConfig();
// The empty entry holds its place, so MIRNA stays at 3, and its empty label must not match,
// although any text begins with it. `documentAPI2` has one address only; the second server falls
// back on its `testValue`.
config.set({
  documentAPI: [
    entry('STUVK08001', 'DAKUM01001', 'east'),
    entry('STUVK08002', 'QORVE01001', 'west'),
    entry('', '', ''),
    entry('MIRNA', 'MIRNA01001', 'north'),
  ],
  documentAPI2: ['https://east2.test'],
});
const relayed: unknown[][] = [];
const relay = (...call: unknown[]) => of(relayed.push(call));
const api = { redirect: { get: relay, post: relay } } as unknown as Api;
const servers = new DocumentServers(api, { ...Velmor, enterpriseId: 'KWENA', config });

// Emptied in place, because `relay` keeps pushing to this same array.
beforeEach(() => (relayed.length = 0));

it.each([
  [servers.ofTenant('GC12|00020|STUVK08002'), 1],
  [servers.ofTenant('KWENA'), -1],
  [servers.ofIssuer('MIRNA01001'), 3],
  [servers.ofIssuer('KWENA01001'), -1],
  [servers.ofAddress('https://west.test/api/v2/files'), 1],
  [servers.ofAddress('https://east2.test/api/v2/files'), 0],
  [servers.ofAddress('https://east.example'), 0],
  [servers.ofAddress('https://elsewhere.test'), -1],
  [servers.at(13), -1],
])('finds a server (%#)', ({ index }, expected) => expect(index).toBe(expected));

it('keeps what a user typed inside its query value', () => {
  servers.at(0).get('DailySupervise', { Status: 2, TeamId: '', Type: null, Key: '3#楼 50%&Status=4' }).subscribe();
  const [enterpriseId, target, index] = relayed[0] as [string, string, number];
  expect([enterpriseId, index]).toEqual(['KWENA', 0]);
  // The target contains escapes and is therefore encoded once more as a whole: "#" goes out as
  // %2523. Decoding here gives %23, and `searchParams` the typed character.
  const address = new URL(decodeURIComponent(target), 'https://east.test');
  expect(address.pathname).toBe('/api/v2/enterprise/DAKUM01001/DailySupervise');
  expect([...address.searchParams]).toEqual([
    ['Status', '2'],
    ['TeamId', ''],
    ['Key', '3#楼 50%&Status=4'],
  ]);
});

it('signs the lists of files', () => {
  servers.at(1).files('signature-7').subscribe();
  expect(relayed[0][1]).toMatch(/^\/api\/v2\/files\?group=signature-7&qd=.{44}$/);
});

// `at(13)` still returns a server, with index -1. The error comes on subscription, while the
// target is built, before the relay is called.
it('lets a call to an unknown server fail instead of asking another one', () => {
  let failure: Error | undefined;
  servers
    .at(13)
    .post('/api/v2/files/1', {})
    .subscribe({ error: (error) => (failure = error) });
  expect(failure?.message).toContain('未配置');
  expect(relayed).toEqual([]);
});

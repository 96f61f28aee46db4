/*
 * Checks which server and path a station is asked on, and what it makes of the answers.
 * `stationOf()` builds a station on a stubbed relay that records each request, so the tests can
 * compare both the findings and the requests behind them.
 */
import { firstValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import { NOT_CONFIGURED } from '@app/api/station/document-server';
import { DocumentServers } from '@app/api/station/document-servers';
import type { AppContext } from '@app/core/velmor';
import { settings } from '@app/settings';
import { WitnessStation } from './witness-station';

const [tagged] = settings.witness.taggedLibraries;
const report = { reportNumber: 'BG1' };

/** Answers the relay's requests in turn. */
function stationOf(parentId: string | undefined, answers: unknown[] = [], enterprises = ['DAKUM01001', 'QORVE']) {
  // Once `answers` is used up, `shift()` gives undefined; tests that look only at the request
  // therefore pass none.
  const get = vi.fn((_enterpriseId: string, _target: string, _index: number) => of(answers.shift()));
  // The position in this list becomes the index of the server: by default DAKUM01001 is 0 and
  // QORVE is 1.
  const config = { get: () => enterprises.map((redirectUrl) => ({ redirectUrl })) };
  const servers = new DocumentServers({ redirect: { get } } as unknown as Api, { config } as unknown as AppContext);
  return {
    station: new WitnessStation(servers, { parentId }),
    asked: () => get.mock.calls.map(([, target, index]) => [target, index]),
  };
}

// The last two cases fall back to the first station: STUVK08 is too short to match the tenant that
// the first case matches, and undefined matches none.
it.each([
  ['STUVK0800208002', 'QORVE', 1],
  ['STUVK0100100001', 'DAKUM01001', 0],
  ['STUVK08', 'DAKUM01001', 0],
  [undefined, 'DAKUM01001', 0],
])('reads an engineering below %s from %s', async (parentId, enterprise, index) => {
  const { station, asked } = stationOf(parentId);
  await firstValueFrom(station.concreteTest('7'));
  expect(asked()).toEqual([
    [`/api/v2/enterprise/${enterprise}/Business/Material/GetMaterialSampleTestDetail/7`, index],
  ]);
});

it("asks no other server when the station's own is not configured", async () => {
  const { station, asked } = stationOf('STUVK08002', [], ['DAKUM01001']);
  await expect(firstValueFrom(station.tests('material', { Skip: 0, Limit: 20 }))).rejects.toThrow(NOT_CONFIGURED);
  expect(asked()).toEqual([]);
});

// The number of answers is also the number of requests expected: a tagged sample takes two, but an
// unknown one stops after the first. `toEqual` ignores a `code` that is undefined.
it.each([
  ['a usual material', 'steel', [{ testReport: [report] }], { reports: [report] }],
  ['one without reports', 'steel', [{ testReport: null }], { reports: [] }],
  ['a tagged sample', tagged, [[{ qrId: 'Q1|x' }], [{ testReport: [report] }]], { code: 'Q1', reports: [report] }],
  ['one without code and contents', tagged, [[{}], []], { reports: [] }],
  ['one that the station does not know', tagged, [[]], { reports: [] }],
])('finds the reports of %s', async (_, libId, answers, findings) => {
  const { station, asked } = stationOf('STUVK01001', [...answers]);
  expect(await firstValueFrom(station.findings({ id: '1', bid: '2', libId }))).toEqual(findings);
  expect(asked()).toHaveLength(answers.length);
});

it('hands the whole address of a report to the converter, on the server of its own station', async () => {
  const { station, asked } = stationOf('STUVK01001');
  const reportFile = 'http://10.0.0.8/report?id=1&name=报告 1';
  await firstValueFrom(station.reportAddress({ reportFile }));
  const [[target, index]] = asked();
  // One layer of encoding is removed before parsing, so the & inside the address must have been
  // encoded twice; otherwise `reportUrl` would end at `id=1`.
  const { pathname, searchParams } = new URL(decodeURIComponent(target as string), 'http://station');
  expect([pathname.split('/')[4], searchParams.get('reportUrl'), index]).toEqual(['QORVE01001', reportFile, 0]);
});

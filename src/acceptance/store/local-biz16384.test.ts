/*
 * Checks two things of the acceptance store: which panel a choice opens, read from the config that
 * whenSelected changes, and what the user is told when an upload runs on although the batches of a
 * building couldn't be fetched.
 */
import { of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { LocalBiz16384 } from './local-biz16384';

// Without a drawing the region type is matched against piles and pits, so a pile gives map: true
// and a basement doesn't. Under PLUMO that mask is 0, and the same pile gives checks: true.
it.each([
  ['a floor opens its check panel', 'Floor', true, { map: false, checks: true }],
  ['a basement opens its drawing', 'Basement', true, { map: true, checks: false }],
  ['a basement without a drawing is accepted as a whole', 'Basement', false, { map: false, checks: true }],
  ['piles are listed without one', 'Pile', false, { map: true, checks: false }],
  ['in an edition without lists, piles open their drawing', 'Pile', true, { map: true, checks: false }, 'PLUMO'],
  [
    'in an edition without lists, piles without a drawing are accepted as a whole',
    'Pile',
    false,
    { map: false, checks: true },
    'PLUMO',
  ],
] as const)('%s', (_, type, hasDrawing, config, identity?: string) => {
  Velmor.config = new AppConfig();
  Velmor.identity = identity ?? '';
  const local = new LocalBiz16384({} as Api, 'STUVK', 'STUVK010010000100001');
  const drawing = hasDrawing
    ? { drawingId: 'plan', name: '', regionId: '', drawingTypeId: '', polygon: null }
    : undefined;
  // A library without flags counts as one without forms, so checks is the opposite of map in these
  // cases.
  local.whenSelected({ region: { regionType: RegionType[type] }, library: {}, drawing });
  expect(local.config).toMatchObject(config);
});

it('tells after an upload that the batches of a building could not be renewed', async () => {
  Velmor.config = new AppConfig();
  const answers: Record<string, () => unknown> = {
    query: () => of([{ id: 'STUVK01001000010000100001' }]),
    batchsQuery: () => throwError(() => ({ status: 500 })),
  };
  // Answers whatever operation the upload calls with an empty list, apart from the two named
  // above.
  const operations = new Proxy({}, { get: (_, name: string) => answers[name] ?? (() => of([])) });
  const api = new Proxy({}, { get: () => operations }) as Api;
  const local = new LocalBiz16384(api, 'STUVK', 'STUVK010010000100001');
  await new Promise((done, fail) => local.upload(() => undefined, done, fail));
  expect(local.outcome.summary).toContain('未能更新');
});

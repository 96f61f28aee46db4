import type { Api } from '@app/api/api';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { LocalBiz16384 } from './local-biz16384';

it.each([
  ['a floor opens its check panel', 'Floor', true, { map: false, checks: true }],
  ['a basement opens its drawing', 'Basement', true, { map: true, checks: false }],
  ['a basement without a drawing is accepted as a whole', 'Basement', false, { map: false, checks: true }],
  ['piles are listed without one', 'Pile', false, { map: true, checks: false }],
] as const)('%s', (_, type, hasDrawing, config) => {
  Velmor.config = new AppConfig();
  const local = new LocalBiz16384({} as Api, 'STUVK', 'STUVK010010000100001');
  const drawing = hasDrawing
    ? { drawingId: 'plan', name: '', regionId: '', drawingTypeId: '', polygon: null }
    : undefined;
  local.whenSelected({ region: { regionType: RegionType[type] }, library: {}, drawing });
  expect(local.config).toMatchObject(config);
});

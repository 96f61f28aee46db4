/*
 * Checks that `returnToRegions` moves a batch from a mark to the region around it. Two batches are
 * saved at the same mark, one of them under the mark's id as its region. After the move both must
 * belong to the real region with different numbers, their matters must no longer name the mark as
 * a region, and both must still be found at the mark.
 */
import { firstValueFrom as get } from 'rxjs';
import type { Api } from '@app/api/api';
import type { Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { PANEL_RULES } from '@app/measure/checks/batch/panel-rules';
import { PlaceBatches } from '@app/measure/checks/batch/place-batches';
import { markedBatches } from '@app/measure/points/marked-batches';
import type { BatchSelection } from '@app/measure/select/batch-selection.model';
import { returnToRegions } from './batches-of-marks';
import { LocalBiz16384 } from './local-biz16384';

const stage = 'STUVK010010000100001';
/**
 * Doesn't begin with the stage's id, as the ids of regions do; by this `returnToRegions` tells a
 * mark from a part.
 */
const mark = '5f0c8a52-7a0e-4b1c-9d52-000000000001';

it('gives a batch that was saved at a mark as if that were a region back to the region', async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const local = new LocalBiz16384({} as Api, 'STUVK', stage);
  const region = { id: `${stage}00004`, name: '地下室' } as Region;
  const event = { region, library: { id: 'L' }, targets: [{ id: 'T' }] };
  // The group contains `--basement-`, through which `placeOf` finds the drawing below. The
  // geometry is split at the comma into `lat` and `lng`.
  const geo = { id: mark, uniqueId: 'plan', group: 'biz16384-geo-1-S-L--basement-0', geometry: '-90,120' };
  await get(local.localGeo.set([geo]));
  await get(local.drawings.set([{ id: 'D', name: '', drawingId: 'basement', regionId: region.id }] as never[]));
  // Saves one batch with a single value at the mark. Only the marker's `tag` differs between the
  // two calls.
  const begin = async (tag: object) => {
    const marker = { id: mark, latlng: [-90, 120], tag };
    const data = { event, marker, drawingId: 'basement' } as unknown as BatchSelection;
    const batches = new PlaceBatches(local, data, { roleType: 2 }, PANEL_RULES.new);
    const entry = await batches.open();
    local.newTargetValuePoint(entry.targetValues[0], '', '').values = ['3'];
    await batches.save(entry, {}, { result: true, ybp: 1 });
  };
  await begin({});
  await begin({ region });
  // Makes sure that the case to be mended exists before the move.
  expect((await get(local.batchs.findAll())).map(({ regionId }) => regionId)).toEqual([region.id, mark]);

  await returnToRegions(local);
  const batches = await get(local.batchs.findAll());
  // The moved batch takes the next free number, 2, as 1 is in use in that region.
  expect(batches.map(({ regionId, batchNo }) => [regionId, batchNo])).toEqual([
    [region.id, 1],
    [region.id, 2],
  ]);
  // Searching the text covers nested rows too. The key is part of the search, because points may
  // still name the mark as their `geomeryPointId`.
  expect(JSON.stringify(await get(local.matters.findAll()))).not.toContain(`"regionId":"${mark}"`);
  const shown = await markedBatches(local, event as never);
  expect(shown.map(({ geomeryPointId, groupIndex }) => [geomeryPointId, groupIndex])).toEqual([
    [mark, 1],
    [mark, 2],
  ]);
});

/*
 * Runs the reading, writing and completeness rules of six-percent items on a `LocalSixPercent`
 * built with an empty `Api`. One test sends answers through `writeItems`, a JSON copy and
 * `readItems`, changes one of them and writes again into the same matter. The other patches a
 * fresh item and compares what `lacksOf` returns, order included. Both start from `begin()`, which
 * sets the config before it makes the check.
 */
import type { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalSixPercent } from './local-six-percent';
import { lacksOf, readItems, writeItems } from './six-percent-items';

const stage = { id: 'STUVK010010000100001', name: '一期' };
const outdoors = { id: `${stage.id}00006`, name: '室外工程', regionType: RegionType.Outdoor };
/**
 * Indexes 0 and 1 get one target each. The third library has an empty list, so `readItems` drops
 * it and `items` holds two entries.
 */
const libraries = ['出入车辆100%冲洗', '裸土覆盖', '没有指标'].map(
  (name, index) => ({ id: `L${index}`, name, targets: index < 2 ? [{ id: `T${index}` }] : [] }) as LibraryRecord,
);
const problem = {
  passStatus: '2',
  region: outdoors,
  company: { id: 'U', name: '宏筑建筑工程有限公司', aliasName: '宏筑' },
  timeLimit: 7,
  value: { geomeryPointId: 'G', lat: '-1', lng: '2', drawingId: 'D' },
};

function begin() {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  const local = new LocalSixPercent({} as Api, 'STUVK', stage.id);
  const { batch, matter } = local.newCheck(stage, 2);
  return { local, batch, matter, items: readItems(local, libraries, matter) };
}

it('writes a restored check as it was, and moves an item that passes now to the package', () => {
  const { local, batch, matter, items } = begin();
  // Reads the matter anew at each call, so the same function serves before and after the second
  // write.
  const written = () =>
    matter.libraries.map(({ regionId, regionType, targets: [{ accountabilityUnitName: unit, values }] }) => {
      const [{ result, status, description, groupId, drawingId }] = values;
      return [regionId, regionType, unit, values.length, result, status, description, groupId, drawingId];
    });
  for (const item of items) Object.assign(item, problem);
  writeItems(local, items, matter);
  const first = written();
  expect(batch.enterpriseId).toBe('STUVK');
  expect(first).toEqual([
    [outdoors.id, 8, '宏筑', 1, 4, 0, '出入车辆未100%冲洗', items[0].group, 'D'],
    [outdoors.id, 8, '宏筑', 1, 4, 0, '未裸土覆盖', items[1].group, 'D'],
  ]);

  // The JSON copy shows that the answers survive as plain data, without shared objects.
  const restored = readItems(local, libraries, JSON.parse(JSON.stringify(matter)));
  restored[1].passStatus = '1';
  writeItems(local, restored, matter);
  // The first item is unchanged. The second leaves the outdoor region for the stage but keeps its
  // photo group.
  expect(written()).toEqual([first[0], [stage.id, 1, null, 1, 1, 2, '', items[1].group, null]]);
});

const unmarked = { ...problem, value: undefined };

// The drawing lies at the third column's region. With it at the stage, the parent of the outdoor
// region, an unmarked place is lacking; with no region id it matches nothing and no mark is asked
// for. The last row has no region at all, so the place is lacking even then.
it.each([
  [{}, false, '', ['检查结论', '照片']],
  [{ passStatus: '1' }, true, stage.id, []],
  [{ passStatus: '2', region: outdoors }, true, outdoors.id, ['责任单位', '整改时限', '问题原位']],
  [problem, false, stage.id, ['照片']],
  [unmarked, true, stage.id, ['问题原位']],
  [unmarked, true, '', []],
  [{ ...unmarked, region: undefined }, true, '', ['问题原位']],
])('knows what %j lacks, with photo: %s, and a drawing of "%s"', (answer, hasPhoto, regionId, lacks) => {
  const [item] = begin().items;
  const photos = new Set(hasPhoto ? [item.group] : []);
  expect(lacksOf({ ...item, ...answer }, photos, [{ drawingId: 'D', regionId, polygon: '' }])).toEqual(lacks);
});

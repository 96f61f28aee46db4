/*
 * Pins down how raw batches and checks become the groups and rows of the offline list, one test
 * for each way of grouping. The inputs are partial objects cast to the record types and hold just
 * the fields that matter, with some ids that lead nowhere. The results are flattened to short
 * strings, so one comparison covers names, order and counts.
 */
import type { BatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { groupBatches, groupByDay, groupTargets, type RecordedGroup } from './recorded-items';

const regions = [{ id: 'B', name: '1#楼', regionType: 256, children: [{ id: 'B1', name: '2层', children: [] }] }];
const places = regions as unknown as Region[];
/**
 * Turns a group into its name followed by one "target|lib|num" string per row. A missing text
 * would print as "undefined", so the expected blanks prove empty strings.
 */
const texts = (groups: RecordedGroup[]) =>
  groups.map(({ name, targets }) => [name, ...targets.map(({ target, lib, num }) => `${target}|${lib}|${num}`)]);

it('names each batch by its number and part', () => {
  // Batch 3 lies elsewhere and stands between the others, yet 1, 2 and 4 must share one group.
  // Each lacks other optional fields, to show that no stray separators remain.
  const batches = [
    { id: '1', regionId: 'B1', libraryId: 'L', libraryName: '钢筋', batchNo: 1, accountabilityUnitName: '建工' },
    { id: '2', regionId: 'B1', libraryId: 'L', libraryName: '钢筋', batchNo: 2, name: '东段', teamName: '钢筋班' },
    { id: '3', regionId: 'B', libraryId: 'L', libraryName: '钢筋', accountabilityUnitName: '建工', teamName: '一班' },
    { id: '4', regionId: 'B1', libraryId: 'M', libraryName: '模板' },
  ] as BatchRecord[];
  const groups = groupBatches(batches, [], places);
  expect(texts(groups)).toEqual([
    ['1#楼-2层', '钢筋 第1批|建工|0', '钢筋 第2批|东段 钢筋班|0', '模板||0'],
    ['1#楼', '钢筋|建工-一班|0'],
  ]);
  // A batch on the floor B1 gets the type of the building above it, 256; one on the building
  // itself has nothing above it and gets undefined.
  expect(groups.map(({ targets }) => targets.map(({ id, regionType }) => [id, regionType]))).toEqual([
    [
      ['1', 256],
      ['2', 256],
      ['4', 256],
    ],
    [['3', undefined]],
  ]);
});

it('groups checks by the days of their first occurrence, and tells machines of one kind apart', () => {
  const batches = [
    { id: '1', regionId: 'A' },
    { id: '2', regionId: 'B1', accountabilityUnitName: '建工' },
    { id: '3', regionId: 'B1', projectLastUser: '临A-1' },
  ].map((batch) => ({ ...batch, libraryName: '塔吊' })) as BatchRecord[];
  // The later day comes first here and must stay first: days are not sorted. The check of "gone"
  // has no batch and adds no row.
  const checks = [
    ['2', '2024-05-02T09:00:00'],
    ['1', '2024-05-01T23:30:00'],
    ['3', '2024-05-02T10:00:00'],
    ['gone', '2024-05-01T08:00:00'],
  ].map(([batchId, checkedDate]) => ({ batchId, checkedDate })) as MatterRecord[];
  expect(texts(groupByDay(batches, checks, places))).toEqual([
    ['2024-05-02', '塔吊|1#楼-2层 建工|0', '塔吊|临A-1|0'],
    ['2024-05-01', '塔吊||0'],
  ]);
});

it('names measured targets by their categories and counts places', () => {
  // Two of the three points coincide, so the expected count is 2.
  const points = [
    [1, 2],
    [1, 2],
    [1, 3],
  ].map(([lat, lng]) => ({ lat, lng }));
  const value = (libraryId: string) => ({ regionId: 'B1', libraryId, targetId: 'T', values: points });
  const matters = [
    { libraries: [{ targets: [value('L'), value('gone')] }] },
    { libraries: [{ targets: [value('L')] }] },
  ];
  // No category has the id C1a; the row must still show C1, with which that id begins, and leave
  // out the root.
  const libraries = [{ id: 'L', name: '混凝土', categoryId: 'C1a', targets: [{ id: 'T', name: '平整度' }] }];
  const categories = [{ id: 'C', name: '全部', children: [{ id: 'C1', name: '主体', children: [] }] }];
  const row = '平整度|主体 / 混凝土|2';
  // The same target in two checks gives two rows, and a value of an unknown library keeps its row
  // with blank names.
  expect(
    texts(
      groupTargets(
        matters as unknown as MatterRecord[],
        places,
        libraries as LibraryRecord[],
        categories as unknown as LibraryCategory[],
      ),
    ),
  ).toEqual([['1#楼-2层', row, '||2', row]]);
});

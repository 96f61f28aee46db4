/*
 * Drives the panels without a template, against a package held in memory and a faked clock. `open`
 * fills the tables, starts a panel and collects the choices it confirms, which `told` turns into
 * short strings to compare. Toasts are gathered in an array that is renewed before each test. The
 * cases cover given and reopened choices, late answers, refusals, foundations, working units and
 * the grouping of regions by tenant.
 */
import { SimpleChange, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import type { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { LocalBiz1Measure } from '../store/local-biz1-measure';
import type { BatchSelectEvent, SelectionInit } from './batch-selection.model';
import { MeasureBatchsSelect1Component as Select1 } from './measure-batchs-select-1.component';
import { MeasureBatchsSelect2Component as Select2 } from './measure-batchs-select-2.component';
import { MeasureBatchsSelectGroupsComponent as Groups } from './measure-batchs-select-groups.component';
import { RegionTargetSelectComponent as Acceptance } from './region-target-select.component';
import { acceptanceRegions, measuringRegions, type RegionNode } from './region-tree';
import type { SelectionPanel } from './selection-panel';

/**
 * Each region's id begins with the id of the one above it, because `pathToRegion` finds its way by
 * prefix.
 */
const STAGE = 'STUVK010010000100001';
const region = (id: string, name: string, regionType: number, ...children: RegionNode[]): RegionNode => ({
  id: STAGE + id,
  name,
  regionType,
  children,
});
const building = region('00001', '1#楼', 4, region('0000100002', '2层', 8));
const basement = region('00002', '车库', 64);
const piles = region('00003', '工程桩', 256, region('0000300007', 'ZH7', 4096));
const floorId = building.children[0].id;

const targets = ['T1', 'T2'].map((id) => ({ id, name: id, formula: 2 }));
/**
 * The second library has only bit 8 in its scope: it fits the floor, but not the basement with 64.
 */
const libraries = [
  { id: 'C1L1', name: '混凝土', categoryId: 'C1', scope: 4 | 8 | 64 | 256, targets },
  { id: 'C2L1', name: '抹灰', categoryId: 'C2', scope: 8, targets },
];

/**
 * The inputs are assigned directly, so `ngOnChanges` and its delay play no part and `loadPanel`
 * starts the reading.
 */
function open<Panel extends SelectionPanel>(type: Type<Panel>, init?: SelectionInit) {
  const local = new LocalBiz1Measure({} as Api, 'STUVK', STAGE);
  // `of` completes at once, which `forkJoin` needs before it passes anything on.
  const rows = (table: object, list: object[]) => Object.assign(table, { findAll: () => of(list) });
  for (const table of [local.houseModel, local.houseDrawing]) rows(table, []);
  rows(local.regions, [building, basement, piles]);
  rows(local.sections, [
    { id: 'S', name: '一标段', regions: [building, basement, piles].map(({ id }) => ({ regionId: id })) },
  ]);
  rows(local.drawings, [{ drawingId: 'plan', regionId: building.id }]);
  rows(local.libraries, libraries);
  rows(
    local.libraries.categories,
    ['C1', 'C2'].map((id) => ({ id, name: id, children: [] })),
  );
  // U1 stands first but has another type than the rest, so a test can tell the answering unit from
  // the first one.
  rows(
    local.constructionUser,
    ['U1', 'U2', 'U3'].map((id) => ({ id, name: id, partnerType: id === 'U1' ? 2 : 1 })),
  );
  // U1 works on the whole stage and so on each region below it, U2 on the piles, and U3, given by
  // `division`, on the basement.
  rows(local.regionPartner, [
    { id: 'U1', regions: [STAGE] },
    { id: 'U2', regions: [piles.id] },
    { id: 'U3', division: [{ regionId: basement.id }] },
  ]);
  local.config.checkedTarget = undefined;

  // The panel calls `inject` while its fields are set, which needs an injection context.
  const panel = TestBed.runInInjectionContext(() => new type());
  Object.assign(panel, { local, init });
  const events: BatchSelectEvent[] = [];
  panel.selected.subscribe((event) => events.push(event));
  panel.loadPanel();
  // Long enough for the steps that a panel puts off and for the 350 ms before a choice is emitted.
  vi.advanceTimersByTime(1000);
  return { panel, local, events };
}

const told = ({ regionPath, library, targets }: BatchSelectEvent) =>
  [regionPath.map(({ name }) => name).join('/'), library.name, targets.map(({ id }) => id).join()].join(' ');

let toasts: string[];
beforeEach(() => {
  vi.useFakeTimers();
  toasts = [];
  const stop = new VelmorEvent().on('message:toast', ({ message }) => toasts.push(message), {});
  Velmor.config = new AppConfig();
  // The sum is 332. The 4096 of the part below the piles isn't in it.
  Velmor.config.set({ 'measure:select:region': 4 | 8 | 64 | 256 });
  // Vitest runs the returned function after each test.
  return () => {
    stop?.();
    vi.useRealTimers();
  };
});

// Select1 takes all targets whatever the given id, while Groups filters by it. An unknown target,
// library or region confirms nothing. The last row is given a part of the piles and ends at the
// piles themselves.
it.each<[Type<SelectionPanel>, string, string, string | undefined, string[]]>([
  [Select1, floorId, 'C1L1', 'T2', ['一标段/1#楼/2层 混凝土 T1,T2']],
  [Groups, floorId, 'C1L1', 'T2', ['一标段/1#楼/2层 混凝土 T2']],
  [Groups, floorId, 'C1L1', 'T9', []],
  [Select2, floorId, 'C1L1', 'T1,T2', ['一标段/1#楼/2层 混凝土 T1,T2']],
  [Select2, basement.id, 'C1L1', undefined, ['一标段/地下室/车库 混凝土 T1,T2']],
  [Select2, floorId, 'C1L1', 'T9', []],
  [Select2, floorId, 'C9L9', 'T1', []],
  [Select2, `${STAGE}00009`, 'C1L1', 'T1', []],
  [Acceptance, piles.children[0].id, 'C1L1', 'T1', ['一标段/桩基/工程桩 混凝土 T1']],
])('begins with a given choice (%#)', (type, regionId, libraryId, targetId, expected) => {
  expect(open(type, { regionId, libraryId, targetId }).events.map(told)).toEqual(expected);
});

it('reopens a later choice, not the one that the page began with', () => {
  const { panel, local, events } = open(Select2, { regionId: floorId, libraryId: 'C1L1', targetId: 'T1' });
  // `init` still holds the first choice, so the test fails if that one is taken again.
  local.data = { regionId: floorId, libraryId: 'C2L1', targetId: 'T2' };
  panel.loadPanel();
  vi.advanceTimersByTime(1000);
  expect(events.map(told).at(-1)).toBe('一标段/1#楼/2层 抹灰 T2');
});

it('shows the trees of the package that it was given last, however late those of another come', () => {
  const [{ panel, local }, { local: next }] = [open(Select1), open(Select1)];
  const late = new Subject<RegionNode[]>();
  // The first package stays unanswered until the second one has been shown.
  Object.assign(local.regions, { findAll: () => late });
  Object.assign(next.sections, { findAll: () => of([]) });
  for (const given of [local, next]) {
    panel.local = given;
    panel.ngOnChanges({ local: new SimpleChange(undefined, given, false) });
  }
  vi.advanceTimersByTime(1000);
  late.next([]);
  // `forkJoin` would pass on the late regions only now, so without this the test would prove
  // nothing.
  late.complete();
  expect([panel.openTab?.nodes(), panel.loading]).toEqual([[building, basement, piles], false]);
});

it('refuses a region outside the library, and another choice during an entry', () => {
  // The refusal comes while the panel opens, hence its toast stands before the one about the
  // entry.
  const { panel, events } = open(Select2, { regionId: basement.id, libraryId: 'C2L1' });
  panel.working = true;
  panel.select(0);
  expect([events, toasts]).toEqual([[], ['抹灰不能使用在车库上', '当前录入未完成，请返回或完成后切换！']]);
});

it('records a foundation on its building, once however often it is confirmed', () => {
  const { panel, events } = open(Groups);
  const [section] = panel.regions;
  // The group of foundations comes last. It holds a copy of the building alone, since the basement
  // and the piles have groups of their own.
  const foundations = section.children.at(-1)!;
  panel.chooseRegions([[section], [foundations], foundations.children]);
  panel.selectCategories('C1L1');
  panel.chooseTargets([[targets[0]]]);
  panel.selectOK();
  // The second call cancels the first before its 350 ms are over, so one event is left.
  panel.selectOK();
  vi.advanceTimersByTime(1000);
  expect(events).toMatchObject([{ region: { id: building.id }, drawing: { drawingId: 'plan' } }]);
});

it('offers the units that work on the region, with the one that can answer chosen', () => {
  // U3 is left out because the basement and the piles lie on different paths.
  const [{ tags }] = open(Acceptance, { regionId: piles.id, libraryId: 'C1L1' }).events;
  expect([tags!.contractor_source.map(({ id }) => id), tags!.contractor!.id]).toEqual([['U1', 'U2'], 'U2']);
});

// A region goes to the first group that takes its type. With `vopt` the group 基坑 takes only pits,
// so the anchor reaches 锚杆; in the other acceptance rows 基坑 takes the anchor first, and the empty
// 锚杆 is dropped. The pit itself is left out of an acceptance unless the identity has `plumo` or
// `vopt`.
it.each([
  [measuringRegions, '', '楼 坑 室外:外 基坑:锚 基础（含垫层):楼,坑'],
  [measuringRegions, 'wemba', '楼 坑 其他:外 基坑:锚'],
  [acceptanceRegions, '', '楼 室外:外 基坑:锚'],
  [acceptanceRegions, 'plumo', '楼 室外:外 基坑:锚,坑'],
  [acceptanceRegions, 'vopt', '楼 室外:外 基坑:坑 锚杆:锚'],
  [acceptanceRegions, 'telva', '楼 室外:外 基坑:锚 基础（含垫层):楼'],
])('groups the regions by the tenant (%#)', (group, identity, expected) => {
  const regions = [region('1', '锚', 524288), region('2', '楼', 4), region('3', '坑', 4194304), region('4', '外', 512)];
  const names = group(regions, identity).map(({ name, children }) =>
    children.length ? `${name}:${children.map((child) => child.name)}` : name,
  );
  expect(names.join(' ')).toBe(expected);
});

/*
 * Checks which regions, libraries and targets the three controllers offer, disable and tag. The
 * controllers of a test share one CheckedTargets, built anew over a table with two accepted ids,
 * each a region id, a hyphen and a target id. Opening a tree with getChildren() loads the ids that
 * name() reads afterwards, so the tagging test has to call them in that order. The other tests
 * depend only on the chosen path, the node and, for targets, the configured filter.
 */
import { firstValueFrom } from 'rxjs';
import type { LibraryNode } from '@app/api/library-tree';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { RegionType, STAGE_WORKS, type Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '../../app-config';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';
import { LocalTable } from '../local-table';
import { CheckedTargets } from './checked-targets';
import { LibraryCategoryCtrl } from './library-category-ctrl';
import { LibraryTargetCtrl } from './library-target-ctrl';
import { RegionSelectCtrl } from './region-select-ctrl';

const region = (id: string, regionType: number, tags?: string): Region => ({
  id,
  name: id,
  regionType,
  tags,
  children: [],
});
const target = (more: Partial<LibraryTarget> = {}) => ({ id: 'T', name: 'T', formula: 1, ...more }) as LibraryTarget;
const library = (more: Partial<LibraryNode> = {}, ...targets: LibraryTarget[]) =>
  ({ id: 'L', name: 'L', categoryId: 'C', children: targets, ...more }) as LibraryNode;

const rough = region('B1', RegionType.Building, '毛坯');
const plain = region('B2', RegionType.Building);
const floor = region('B1F1', RegionType.Floor);
const table = new LocalTable<{ id: string }>('checked');
let checked: CheckedTargets;

beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  // The two ids begin and end almost alike, B1F1 and B1F10, T and T1, so a match that ignored the
  // hyphen would tag too much.
  await firstValueFrom(table.set([{ id: 'B1F1-T' }, { id: 'B1F10-T1' }]));
  checked = new CheckedTargets(table, { checkedTarget: '已测', checkedRegion: '已验' });
});

// Marks are compared whole: "毛坯房" contains "毛坯" but does not fit it. For scopes, the floor's type
// adds no bit to 8 | 16 = 24, but does add one to 16.
it.each([
  ['without a building', [[floor]], library({}, target()), false],
  ['without targets', [[rough]], library(), false],
  ['with a target for this building', [[rough]], library({}, target({ tags: '精装,毛坯' })), true],
  ['with a target for others', [[rough]], library({}, target({ tags: '精装,毛坯房' })), false],
  ['in a building without a mark', [[plain]], library({}, target({ tags: '精装' })), true],
  ['for floors, on a floor', [[rough], [floor]], library({ scope: 8 | 16 }, target()), true],
  ['for rooms, on a floor', [[rough], [floor]], library({ scope: 16 }, target()), false],
  ['limited to another region', [[rough]], library({ regionId: 'B2' }, target()), false],
])('offers a library %s: %s', (_, path, node, isVisible) => {
  const ctrl = new LibraryCategoryCtrl(checked, STAGE_WORKS);
  // The library sits two categories deep, so the same expectation also covers the recursion
  // through categories.
  const category = { id: 'C', name: 'C', children: [{ id: 'S', name: 'S', children: [node] }] } as any;
  expect([ctrl.isVisible(node, path), ctrl.isVisible(category, path)]).toEqual([isVisible, isVisible]);
});

// A boolean from the configured filter overrides marks and scope; null is no decision and leaves
// it to them. Without a building the answer is true before any of this is asked.
it.each([
  ['any target without a building', [[floor]], { tags: '精装', scope: 1 }, undefined, true],
  ['none for other buildings', [[rough]], { tags: '精装' }, undefined, false],
  ['none for other types', [[rough], [floor]], { scope: 16 }, undefined, false],
  ['what the deployment allows', [[rough]], { tags: '精装' }, true, true],
  ['not what it forbids', [[rough]], {}, false, false],
  ['the rest by the rules', [[rough]], { tags: '精装' }, null, false],
])('offers %s', (_, path, more, decision, isVisible) => {
  // Undefined stands for a deployment that has no filter at all, unlike null, which a filter
  // returns.
  if (decision !== undefined) Velmor.config.set({ 'library:select:filterTarget': () => decision });
  expect(new LibraryTargetCtrl(checked).isVisible(target(more), path)).toBe(isVisible);
});

// The count is the largest number of targets already chosen that still leaves room: with formula
// 8, two chosen allow a third and three block a fourth. Formula 64 has no entry, so a single
// chosen target blocks the next.
it.each([
  [1, 100],
  [2, 1],
  [4, 1],
  [8, 2],
  [4096, 2],
  [64, 0],
])('of formula %i lets the user add a target to %i others and no more', (formula, count) => {
  const ctrl = new LibraryTargetCtrl(checked);
  const chosen = (number: number) => [Array.from({ length: number }, () => target({ formula }))];
  expect(ctrl.isDisabled(target({ formula }), false, chosen(count))).toBe(false);
  expect(ctrl.isDisabled(target({ formula }), false, chosen(count + 1))).toBe(true);
  // A target that is selected stays enabled even beyond the limit.
  expect(ctrl.isDisabled(target({ formula }), true, chosen(count + 1))).toBe(false);
  // One chosen target of another formula is enough to disable this one, whatever the limit.
  expect(ctrl.isDisabled(target({ formula: 16 }), false, chosen(1))).toBe(true);
});

it('tags what has been accepted, and not what only begins alike', async () => {
  const regions = new RegionSelectCtrl(checked, 1024);
  // Type 2 ** 32 becomes 0 in a 32-bit "&", so the group shares no bit with 1024 and stays
  // visible.
  const building = {
    ...rough,
    children: [floor, region('B1F10', 8), region('hidden', 1024), region('group', 2 ** 32)],
  };
  // Loading for target T keeps only "B1F1-T", which does not start with "B1F10-", so B1F10 gets a
  // plain name.
  const shown = await firstValueFrom(regions.getChildren(building, [[target()]]));
  expect(shown.map((one) => regions.name(one))).toEqual([{ id: 'B1F1', name: 'B1F1', tag: '已验' }, 'B1F10', 'group']);

  // This replaces the loaded ids with those of the deepest chosen region, B1F1. "B1F10-T1" is not
  // among them, so T1 stays untagged below.
  await firstValueFrom(new LibraryCategoryCtrl(checked, STAGE_WORKS).getChildren(library(), [[rough], [floor]]));
  const targets = new LibraryTargetCtrl(checked);
  expect(targets.name(target())).toEqual({ id: 'T', name: 'T', tag: '已测' });
  expect(targets.name(target({ id: 'T1', name: 'T1' }))).toBe('T1');
});

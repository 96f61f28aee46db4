/*
 * Checks the pure functions behind the choosers: how model texts are read, combined and written,
 * where typed materials land in the tree, and how chosen places are named. The inputs are built
 * afresh for each case, because choosing sets marks on the objects themselves.
 */
import type { MaterialCategory } from '@app/api/v2/materials/material.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { customMaterial, listedMaterial, materialTree, type MaterialNode } from './material-tree';
import { chosenModels, readModels, writeModels } from './model-groups';
import { chosenPlaces, placeTree } from './usage-places';

describe('models', () => {
  // Choices from several groups are combined, so A and B with X give A/X and B/X, while a group
  // without a choice adds nothing. In the third text just the first colon ends the group name; the
  // others belong to the models.
  it.each([
    ['牌号:A,B|表面|直径:X,Y', ['A', 'B', 'X'], ['A/X', 'B/X']],
    ['牌号:A,B|直径:X,Y', ['Y'], ['Y']],
    ['配比:1:2,1:3', ['1:2'], ['1:2']],
    ['牌号:A', [], []],
  ])('of %s with %j chosen are %j, after the samples', (text, chosen, names) => {
    const groups = readModels(text);
    for (const model of groups.flatMap(({ models }) => models)) model.selected = chosen.includes(model.name);
    expect(chosenModels([{ name: '封样', selected: true }, { name: '另一封样' }], groups)).toEqual(['封样', ...names]);
  });

  it('can be typed for a material that has none', () => {
    const groups = readModels(undefined);
    // Even a missing text yields one nameless group, so there is a place to push to.
    groups[0].models.push({ name: 'M1' });
    expect(readModels(writeModels(groups))).toEqual([{ name: '', models: [{ name: 'M1' }] }]);
  });
});

describe('materials', () => {
  const catalogue = [
    { id: 'c', name: '土建', children: [{ id: 's', name: '钢材', material: [{ id: 'm', name: '钢筋' }] }] },
  ] as MaterialCategory[];
  const custom = [customMaterial('铁丝', '卷', 's')];
  // Writes a tree as text, with children in brackets after their parent.
  const outline = (nodes: MaterialNode[]): string =>
    nodes.map(({ name, children }) => (children ? `${name}(${outline(children)})` : name)).join(' ');

  it.each([
    ['list', '土建(钢材(钢筋)) 铁丝 手动录入'],
    ['list2', '土建(钢材(钢筋 铁丝 手动录入))'],
    ['header', '土建(钢材(钢筋)) 铁丝'],
    [undefined, '土建(钢材(钢筋))'],
  ] as const)('that were typed in are placed by %s', (placement, tree) => {
    expect(outline(materialTree(catalogue, custom, placement))).toBe(tree);
  });

  it('are found again by a typed name, those of a subcategory only there', () => {
    // 钢筋 comes from the catalogue and is found from a foreign category too; 铁丝 was typed in under
    // `s` and is found just there.
    const tree = materialTree(catalogue, custom, 'list2');
    const idOf = (name: string, categoryId: string) => listedMaterial(tree, name, categoryId)?.id;
    expect([idOf('钢筋', 'other'), idOf('铁丝', 's'), idOf('铁丝', 'other')]).toEqual([
      'm',
      'custom-s-铁丝',
      undefined,
    ]);
  });
});

it('names the deepest chosen places by their paths, buildings first', () => {
  const regions = [
    { name: '地下室', regionType: '64' },
    { name: '1#楼', regionType: '4', children: [{ name: '1层' }, { name: '2层' }] },
  ];
  // The building moves to the front although it came second, so `places[0].children[1]` is its
  // second floor.
  const places = placeTree(regions as unknown as Region[]);
  for (const place of [...places, places[0].children[1]]) place.selected = true;
  expect(chosenPlaces(places)).toEqual(['1#楼2层', '地下室']);
  // 后浇带 is not in the tree, so it leaves no mark and is not among the answers.
  expect(chosenPlaces(placeTree(regions as unknown as Region[], ['1#楼2层', '后浇带']))).toEqual(['1#楼2层']);
});

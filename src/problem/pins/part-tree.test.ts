/*
 * Checks which problems are offered for an area and its finish, how many levels the tree gets, and
 * to which unit and team a problem falls. The builders use one text as id, name and tag, so that
 * expected values can be read straight from the fixtures. The tree tests run `partTree` and follow
 * its result with `libraryPaths`.
 */
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import { libraryPaths } from '../library/problem-tree';
import { defaultTeam, defaultUnit, type Divisions } from './division-defaults';
import { areaOf, partTree } from './part-tree';

const category = (id: string, ...children: LibraryCategory[]) => ({ id, name: id, children });
const library = (name: string, categoryId: string, ...tags: string[]) =>
  ({ id: name, name, categoryId, targets: tags.map((one) => ({ id: one, name: one, tags: one })) }) as LibraryRecord;
/**
 * The third item has both separators and is split at the comma only, into 精装 and 毛坯、公区. So it fits
 * 精装 but not 公区, which is why the first case leaves it out.
 */
const libraries = [library('墙', 'A1', '毛坯、公区', '精装修', '精装,毛坯、公区', ''), library('自定义', 'B1', '无')];

it.each([
  [{ regionType: 16, flags: 1 }, '精装', ['毛坯、公区']],
  [{ regionType: 16 }, undefined, ['毛坯、公区', '精装修', '精装,毛坯、公区']],
  [{ regionType: 16 }, '精装', ['精装修', '精装,毛坯、公区']],
  [{ regionType: 16 }, '简装', undefined],
])('offers in %j, finished as %s, the problems %j', (region, tag, names) => {
  // No item fits 简装, so the lone category ends up without children, there is no path, and the
  // expected names are undefined.
  const { data, title } = partTree([category('A', category('A1'))], libraries, areaOf(region, tag).words);
  const [path] = libraryPaths(data, title.length);
  expect(title).toHaveLength(3);
  expect(path?.at(-1)!.children!.map(({ name }) => name)).toEqual(names);
});

it("has four levels under several categories, and keeps users' own problems", () => {
  // The item of 自定义 is tagged 无, which isn't among the words, yet it stays; A1 loses all its
  // items, so only the path through B is left.
  const { data, title } = partTree([category('A', category('A1')), category('B', category('B1'))], libraries, ['简装']);
  expect(libraryPaths(data, title.length).map((path) => path.map(({ id }) => id))).toEqual([['B', 'B1', '自定义']]);
});

it.each([
  ['水电', 'R1F2', '乙', '乙电工'],
  ['土建', 'R1F2', '甲', '甲杂工'],
  ['水电', 'R2', '甲', '甲杂工'],
])('%s in %s falls to %s and %s', (professionId, regionId, unit, team) => {
  // The first character of `divideId` names the owning unit: 乙电工 belongs to 乙.
  const division = (divideType: number, divideId: string, profession: string) => ({
    ...{ type: 2, bId: divideId[0], divideType, divideId, divideName: divideId },
    ...{ professionId: profession, regionId: 'R1' },
  });
  const divisions: Divisions = {
    professions: [
      division(1, '甲', '土建'),
      division(1, '乙', '水电'),
      division(2, '乙木工', '木'),
      division(2, '乙电工', '水电'),
    ],
    regions: ['甲', '乙'].map((divideId) => ({ divideId, regionId: 'R1' })),
    units: ['甲', '乙'].map((id) => ({
      id,
      name: id,
      type: 2,
      partnerType: 1,
      teams: [{ id: '', name: `${id}杂工` }],
    })),
  };
  // 甲 has no team of its own among the professions, so 土建 is expected to fall to the team listed
  // in its unit. R2 lies outside R1, and there even 水电 goes to the first unit.
  expect(defaultUnit({ professionId, regionId }, divisions)?.name).toBe(unit);
  expect(defaultTeam(unit, { professionId, regionId }, divisions)?.name).toBe(team);
});

/*
 * Expands a compact plan of checks into a table of category trees and a flat table of libraries
 * with their targets. Two separate walks go through the same plan, and both derive ids from
 * positions by childId, which is how a library's categoryId meets the right category. Inserting or
 * moving an entry in the plan therefore changes the ids of those after it and of everything below
 * them. Append new entries where ids must stay as they are.
 */
import { Table } from '../table';
import { regionType } from './regions';

export interface Target {
  id: string;
  libraryId: string;
  name: string;
  /** 1 a control item (主控项目), 2 a general one. */
  target: number;
  formula: number;
  warpOperate: number;
  /**
   * Read together with warpOperate: a single limit such as '8' for atMost, the lower and upper
   * bounds such as '-5,8' for between. Plain items leave it empty, with warpOperate 0.
   */
  warpValue: string;
  maxRate: string;
  qualifiedRate: number;
  measurementsNumber: number;
  singleGroup: number;
  singleGroup2: string;
  childMerge: number;
  childCount: number;
  secondaries: unknown[];
  flags: number;
  options: number;
  tags: string;
  extend: string;
  remark: string;
}

export interface Library {
  id: string;
  categoryId: string;
  type: number;
  name: string;
  aliasName: string;
  code: string;
  state: number;
  /**
   * A union of region type bits, so one library can apply to several kinds of region.
   */
  scope: number;
  flags: number;
  options: number;
  extends: string;
  groupId: string;
  professionId: string;
  targets: Target[];
}

export interface Category {
  id: string;
  /**
   * Empty for a category at the top of its tree.
   */
  parentId: string;
  type: number;
  name: string;
  state: number;
  extend: string;
  children: Category[];
}

/**
 * Only these three fields are required, as library supplies defaults for the rest. An id,
 * categoryId, type or groupId given in a plan would be overwritten.
 */
type LibraryPlan = Partial<Library> & { name: string; scope: number; targets: Partial<Target>[] };
type CategoryPlan = { name: string; children?: CategoryPlan[]; libraries?: LibraryPlan[] };

const { building, floor, room, basement, garden, piles, outdoor, pit } = regionType;
const inside = building | floor | room | basement;
const ground = piles | pit | outdoor | garden;

/**
 * Since more is spread last, a plan can replace the defaults: 顶板水平度极差 gets formula 32 and
 * singleGroup 5 but keeps maxRate '1.5'.
 */
const measured = (name: string, warpOperate: number, warpValue: string, more: Partial<Target> = {}) => ({
  name,
  warpOperate,
  warpValue,
  formula: 2,
  singleGroup: 1,
  maxRate: '1.5',
  ...more,
});
const atMost = 2;
const between = 16;
/**
 * Passed as more to mark a control item; without it a target falls back to 2, a general one.
 * Sharing the object is harmless because it is only spread.
 */
const control = { target: 1 };
const item = (name: string, more: Partial<Target> = {}) => ({ name, formula: 1, ...more });

/** What is checked in each business, by its code: categories, their libraries and the libraries' targets. */
const checks: Record<number, CategoryPlan[]> = {
  1: [
    {
      name: '主体结构',
      libraries: [
        {
          name: '混凝土结构工程',
          scope: inside,
          targets: [
            measured('截面尺寸偏差', between, '-5,8', control),
            measured('表面平整度', atMost, '8'),
            measured('垂直度', atMost, '8'),
            measured('顶板水平度极差', atMost, '15', { formula: 32, singleGroup: 5 }),
            measured('楼板厚度偏差', between, '-5,8', { formula: 16, singleGroup: 3 }),
          ],
        },
        {
          name: '砌筑工程',
          scope: inside,
          targets: [
            measured('墙面表面平整度', atMost, '8'),
            measured('墙面垂直度', atMost, '5'),
            measured('门窗洞口尺寸偏差', between, '-10,10', control),
          ],
        },
      ],
    },
    {
      name: '装饰装修',
      libraries: [
        {
          name: '抹灰工程',
          scope: inside,
          targets: [
            measured('墙体表面平整度', atMost, '4'),
            measured('墙面垂直度', atMost, '4'),
            measured('室内净高极差', atMost, '20', { formula: 8, singleGroup: 5 }),
            measured('阴阳角方正', atMost, '4'),
          ],
        },
        {
          name: '地面工程',
          scope: floor | room,
          targets: [measured('地面表面平整度', atMost, '4', { tags: '精装' }), measured('地面水平度极差', atMost, '10')],
        },
      ],
    },
  ],
  16384: [
    {
      name: '地基与基础',
      children: [
        {
          name: '桩基工程',
          libraries: [
            {
              name: '灌注桩成孔',
              scope: ground,
              extends: 'point',
              targets: [
                item('孔深符合设计要求', control),
                item('沉渣厚度符合规范要求', control),
                measured('桩位偏差', atMost, '70'),
              ],
            },
            {
              name: '钢筋笼制作安装',
              scope: ground,
              targets: [item('主筋规格、数量', control), measured('主筋间距偏差', between, '-10,10')],
            },
          ],
        },
      ],
    },
    {
      name: '主体结构',
      children: [
        {
          name: '钢筋工程',
          libraries: [
            {
              name: '钢筋安装',
              scope: inside,
              targets: [
                item('受力钢筋的牌号、规格和数量', control),
                item('钢筋连接方式及接头位置', control),
                measured('受力钢筋间距偏差', between, '-10,10', { measurementsNumber: 5 }),
                measured('保护层厚度偏差', between, '-5,5', { measurementsNumber: 5 }),
              ],
            },
          ],
        },
        {
          name: '模板工程',
          libraries: [
            {
              name: '模板安装',
              scope: inside,
              targets: [
                item('模板支架稳固，立杆间距符合方案', control),
                item('接缝严密，板面清理干净'),
                measured('轴线位置偏差', atMost, '5', { measurementsNumber: 5 }),
              ],
            },
          ],
        },
        {
          name: '混凝土工程',
          libraries: [
            {
              name: '混凝土浇筑',
              scope: inside | ground,
              targets: [item('混凝土强度等级及坍落度', control), item('外观质量无严重缺陷', control), item('养护措施到位')],
            },
          ],
        },
      ],
    },
    {
      name: '建筑装饰装修',
      children: [
        {
          name: '防水工程',
          libraries: [
            {
              name: '卫生间防水',
              scope: floor | room,
              targets: [item('蓄水试验24小时无渗漏', control), item('涂膜厚度符合设计要求', control), item('管根、阴角附加层')],
            },
          ],
        },
      ],
    },
  ],
};

/** The category trees of every business. */
export const categories = () =>
  new Table<Category>(Object.entries(checks).flatMap(([type, plans]) => numberCategories(plans, Number(type), '')));

/** Every library, with its targets. */
export const libraries = () =>
  new Table<Library>(Object.entries(checks).flatMap(([type, plans]) => numberLibraries(plans, Number(type), '')));

/**
 * Each level adds five digits, counted from 1, to its parent's id; at the top the type, padded to
 * ten digits, takes the parent's place. The first category of type 1 is 000000000100001, and its
 * second child would be 00000000010000100002. Positions above 99999 would break the fixed width.
 */
const childId = (parentId: string, type: number, index: number) =>
  (parentId || String(type).padStart(10, '0')) + String(index + 1).padStart(5, '0');

/**
 * Children stay nested in their parents, so only top categories become rows of the table, and
 * finding a deeper one means walking down from them.
 */
function numberCategories(plans: CategoryPlan[], type: number, parentId: string): Category[] {
  return plans.map(({ name, children = [] }, index) => {
    const id = childId(parentId, type, index);
    return { id, parentId, type, name, state: 2, extend: '', children: numberCategories(children, type, id) };
  });
}

function numberLibraries(plans: CategoryPlan[], type: number, parentId: string): Library[] {
  // A category's libraries are numbered after its child categories, since both draw on the same
  // ids. With two children, the first library would get index 2 and end in 00003.
  return plans.flatMap(({ children = [], libraries = [] }, index) => {
    // Must be computed just as in numberCategories, or the libraries would point to categories
    // that do not exist.
    const categoryId = childId(parentId, type, index);
    return [
      ...libraries.map((plan, position) => library(plan, type, categoryId, children.length + position)),
      ...numberLibraries(children, type, categoryId),
    ];
  });
}

/**
 * The order of spreading decides: defaults first, then the plan, then the ids, which a plan cannot
 * change. Targets are built the same way and take their ids from the library's. The code drops the
 * first five digits of the id, so 00000000010000100001 gives FX000010000100001.
 */
function library({ targets, ...plan }: LibraryPlan, type: number, categoryId: string, index: number): Library {
  const id = childId(categoryId, type, index);
  return {
    aliasName: plan.name.slice(0, 5),
    code: `FX${id.slice(5)}`,
    state: 2,
    flags: 0,
    options: 0,
    extends: '',
    professionId: 'civil',
    ...plan,
    id,
    categoryId,
    type,
    groupId: `library-${id}`,
    targets: targets.map((target, position) => ({
      target: 2,
      formula: 1,
      warpOperate: 0,
      warpValue: '',
      maxRate: '',
      qualifiedRate: 80,
      measurementsNumber: 0,
      singleGroup: 1,
      singleGroup2: '',
      childMerge: 0,
      childCount: 0,
      secondaries: [],
      flags: 0,
      options: 0,
      tags: '',
      extend: '',
      remark: '',
      name: '',
      ...target,
      id: childId(id, type, position),
      libraryId: id,
    })),
  };
}

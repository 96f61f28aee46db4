/*
 * Builds three trees: the grading checks, the weekly checks and the matters of hoisting machines.
 * The first two come from the one table `works`, which `tree` walks twice with a different `pick`
 * of libraries, so their categories cannot drift apart. The libraries in that table are made by
 * `measured` and `chosen`, where the position of a target decides its level. The hoisting matters
 * stand apart and share only the `Library` type.
 */
import { GradeWarpOperate } from '../../../src/dangerous/grading/conditions';
import type { Checks, TargetPlan } from './target-plans';

/**
 * Taken from `Checks` so that it follows that interface; `libraries` is optional there, and
 * `undefined` has to be removed before the array type can be indexed.
 */
type Library = NonNullable<Checks['libraries']>[number];

/**
 * `weeklyChecks` compares with `===`, so a library whose flags joined STATIC and DYNAMIC would
 * drop out of the weekly tree.
 */
const [STATIC, DYNAMIC, DAILY_RECORD] = [1, 2, 8];
/**
 * Read by target position, so only three graded targets get a level. `measured` with 5 and 12
 * gives `≥12` level 1, `[5,12)` level 2 and `<5` level 4; exactly 5 falls in the middle and
 * exactly 12 in the gravest.
 */
const LEVELS = [1, 2, 4];

/** Gravest from `high` on, and least grave below `low`. */
const measured = (name: string, flags: number, low: number, high: number): Library => ({
  name,
  flags,
  options: 1,
  targets: [
    { name: `≥${high}`, warpOperate: GradeWarpOperate.AtLeast, warpValue: `${high}` },
    { name: `${low}~${high}`, warpOperate: GradeWarpOperate.Range, warpValue: `[${low},${high})` },
    { name: `<${low}`, warpOperate: GradeWarpOperate.Below, warpValue: `${low}` },
  ].map((target, index) => ({ ...target, target: 1, options: LEVELS[index] })),
});

/** The gravest first. */
const chosen = (name: string, flags: number, names: string[], ...information: TargetPlan[]): Library => ({
  name,
  flags,
  options: 2,
  targets: [
    ...names.map((one, index) => ({ name: one, target: 2, options: LEVELS[index] })),
    ...information.map((item) => ({ ...item, target: 4 })),
  ],
});

/**
 * The order of the libraries matters: `firstReports` pairs its grades with them by position and
 * finds the category by its name.
 */
const works: Record<string, Record<string, Library[]>> = {
  基坑工程: {
    深基坑: [
      measured('开挖深度(m)', STATIC, 5, 12),
      chosen(
        '周边环境',
        STATIC,
        ['紧邻地铁或重要管线', '周边有建筑物', '周边空旷'],
        { name: '支护单位', flags: 1 },
        { name: '专家论证日期', flags: 2 },
        { name: '支护形式', flags: 4, extend: '排桩,地下连续墙,土钉墙' },
      ),
      measured('当前挖深(m)', DYNAMIC, 3, 8),
      chosen('施工工况', DYNAMIC, ['拆除支撑', '土方开挖', '底板已浇筑']),
    ],
  },
  模板工程及支撑体系: {
    高大模板: [measured('搭设高度(m)', STATIC, 5, 8), chosen('施工工况', DYNAMIC, ['混凝土浇筑', '架体搭拆', '养护'])],
  },
  脚手架工程: {
    落地式脚手架: [measured('搭设高度(m)', STATIC, 24, 50), measured('作业面高度(m)', DYNAMIC, 15, 40)],
    悬挑式脚手架: [measured('分段高度(m)', STATIC, 10, 20), chosen('施工工况', DYNAMIC, ['拆除', '搭设', '使用'])],
  },
};

/**
 * `pick` gets all libraries of one kind at once, so it can filter them or append to them. The
 * library objects are not copied: a change to one in the grading tree shows in the weekly tree
 * too.
 */
const tree = (pick: (libraries: Library[]) => Library[]): Checks[] =>
  Object.entries(works).map(([name, kinds]) => ({
    name,
    children: Object.entries(kinds).map(([kind, libraries]) => ({ name: kind, libraries: pick(libraries) })),
  }));

/** By these a report is graded. */
export const gradingChecks = tree((libraries) => libraries);

/** The same categories, with what is asked each week. */
export const weeklyChecks = tree((libraries) => [
  ...libraries.filter(({ flags }) => flags === DYNAMIC),
  { name: '作业记录', flags: DAILY_RECORD, scope: 1, targets: [] },
]);

/**
 * Ids count from 1 in the order of the names, so a new kind belongs at the end if the present ids
 * are to stay.
 */
const machineKinds = ['塔式起重机', '施工升降机', '物料提升机'].map((name, index) => ({ id: index + 1, name }));

/**
 * `work` goes into the library's name and into two targets: 安装 gives 起重机械安装告知, 安装高度(m) and 安装日期.
 * Targets with `flags` 1 carry a `formula`, those with `flags` 2 don't.
 */
const matter = (work: string): Library => ({
  name: `起重机械${work}告知`,
  targets: [
    { name: '设备类型', flags: 1, options: 1, formula: 6, tags: JSON.stringify(machineKinds) },
    { name: '设备备案号', flags: 1, options: 1, formula: 2 },
    { name: `${work}高度(m)`, flags: 1, options: 1, formula: 1 },
    { name: `${work}日期`, flags: 1, options: 1, formula: 4 },
    { name: '备注', flags: 1, formula: 12 },
    { name: '专项施工方案', flags: 2, options: 1, professionId: 'plan' },
    { name: '特种作业人员证书', flags: 2 },
    { name: '现场核验记录', flags: 2, options: 1, judgingUnit: '3' },
  ],
});

export const hoistingMatters: Checks[] = [{ name: '起重机械事项', libraries: [matter('安装'), matter('拆卸')] }];

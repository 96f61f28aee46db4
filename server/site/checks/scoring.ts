/*
 * Builds two separate trees: score sheets that take points off, and evaluation checks that rate
 * items by category weight. In the first, `item` turns a record of problems into targets with
 * deductions, and `sheet` wraps the items of a category that needs only one sheet. In the second,
 * `evaluated` is called once for each type of project and puts that type's own works among the
 * common categories. No code adds up the weights, so whoever changes one has to keep the totals.
 */
import { BONUS } from '../../../src/api/v2/safety/safety-evaluation.model';
import { ScoringItemKind } from '../../../src/api/v2/safety/safety-scoring.model';
import type { Checks } from './target-plans';

/**
 * `item` stores these in the library's `flags`. `rated` also sets `flags`, but on targets, where 1
 * means that photos are needed.
 */
const { Guarantee, General, Other } = ScoringItemKind;

/** An item of a score sheet with its full score, and what each of its problems takes off. */
const item = (flags: number, name: string, weights: number, problems: Record<string, number>) => ({
  name,
  flags,
  weights,
  targets: Object.entries(problems).map(([name, weights]) => ({ name, weights })),
});

/** A category that has one sheet. */
const sheet = (name: string, weights: number, libraries: Checks['libraries']): Checks => ({
  name,
  weights,
  children: [{ name: `${name}检查评分表`, libraries }],
});

/** Shortened score sheets: each has 100 points, and so have the categories together. */
export const scoreSheets: Checks[] = [
  sheet('安全管理', 25, [
    item(Guarantee, '安全生产责任制', 30, {
      未建立安全生产责任制: 10,
      责任制未经责任人签字确认: 3,
      未配备专职安全员: 5,
    }),
    item(Guarantee, '安全技术交底', 30, { 未进行书面安全技术交底: 10, 交底未履行签字手续: 4 }),
    item(General, '持证上岗', 20, { 特种作业人员未持证上岗: 5 }),
    item(General, '安全标志', 20, { 危险部位未悬挂安全标志: 4, 未绘制安全标志布置图: 3 }),
  ]),
  sheet('文明施工', 25, [
    item(Guarantee, '现场围挡', 30, { 工地未设置封闭围挡: 10, 围挡不坚固或不整洁: 5 }),
    item(Guarantee, '现场防火', 30, { 灭火器材失效: 5, 未办理动火审批手续: 5 }),
    item(General, '生活设施', 40, { 食堂未办理卫生许可证: 5, 生活垃圾未及时清理: 3 }),
  ]),
  {
    name: '脚手架',
    weights: 30,
    children: [
      {
        name: '扣件式钢管脚手架',
        libraries: [
          item(Guarantee, '立杆基础', 60, { 立杆底部缺少垫板: 5, 未设置扫地杆: 10 }),
          item(General, '层间防护', 40, { 作业层下未设安全平网: 5 }),
        ],
      },
      {
        name: '悬挑式脚手架',
        libraries: [
          item(Guarantee, '悬挑钢梁', 60, { 钢梁固定段长度不足: 5, 钢梁锚固措施不符合要求: 10 }),
          item(General, '架体防护', 40, { 架体外侧未用密目网封闭: 5 }),
        ],
      },
    ],
  },
  sheet('施工机具', 20, [
    item(Other, '钢筋机械', 50, { 传动部位未设防护罩: 2, 未做保护接零: 10 }),
    item(Other, '电焊机', 50, { 未设置防雨罩: 2 }),
  ]),
];

/** A check item; a target whose name ends in "*" needs check photos. */
const rated = (name: string, ...targets: string[]) => ({
  name,
  targets: targets.map((name) => ({ name: name.replace('*', ''), flags: Number(name.endsWith('*')) })),
});

/**
 * Only 实体防护 differs between types, taking `works` as its single subcategory. The bonus weighs 0,
 * so the other two still make 40 + 60 = 100, and its name is read from `BONUS` to stay identical
 * to the one used there. `extend` is added to all three at the end.
 */
const evaluated = (extend: string, works: Checks): Checks[] =>
  [
    {
      name: '安全管理',
      weights: 40,
      children: [
        { name: '责任体系', libraries: [rated('人员配备', '项目负责人到岗履职', '专职安全员按规定配备')] },
        { name: '教育培训', libraries: [rated('三级教育', '新进场人员教育记录齐全')] },
      ],
    },
    { name: '实体防护', weights: 60, children: [works] },
    {
      name: BONUS.name,
      weights: 0,
      children: [{ name: '智慧工地', libraries: [rated('信息化应用', '实名制门禁', '扬尘在线监测', '塔吊安全监控')] }],
    },
  ].map((category) => ({ ...category, extend }));

/**
 * The category names occur twice in this list, so a lookup by name has to consider `extend` as
 * well. In the first type 楼层临边设置防护栏杆* loses its star and gets `flags` 1, while 楼梯口防护严密 gets 0.
 */
export const evaluationChecks: Checks[] = [
  ...evaluated('房建', {
    name: '高处作业',
    libraries: [rated('临边防护', '楼层临边设置防护栏杆*', '楼梯口防护严密'), rated('洞口防护', '电梯井口设置防护门')],
  }),
  ...evaluated('市政', {
    name: '沟槽作业',
    libraries: [rated('沟槽支护', '支护与方案一致*', '槽边堆载符合要求'), rated('占道施工', '交通警示设施齐全')],
  }),
];

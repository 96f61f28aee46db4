/*
 * Holds the tree for measuring finished work, grouped by structure and decoration. Most targets
 * come from `atMost` and `within`, and a `formula` in the options replaces their default 2, just
 * as 8192 replaces the 1 of `judged`. `secondaries` splits a target into kinds and sets
 * `childCount` to match, so the two must not be edited separately. A kind without `warpValue`
 * falls back on the target's limit: for 接缝高低差 wall tiles have 0.5, floor tiles 1, and stone keeps
 * 3. Options spread later win, so `preset` comes before the remark.
 */
import { PRESET_POINTS } from '../../../src/api/v2/checks/library.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { atMost, control, judged, secondaries, within, type Checks } from './target-plans';

/**
 * Joined into scopes below. Concrete and masonry take all four types; the interior dimensions and
 * the whole decoration category are limited to `Floor | Room`, so they don't apply to a building
 * as a whole or to a basement.
 */
const { Building, Floor, Room, Basement } = RegionType;

/** Measured at points that are set in advance, each with its design value. */
const preset = { options: PRESET_POINTS, formula: 4096, singleGroup: 1 };

/** 实测实量 */
export const measurementChecks: Checks[] = [
  {
    name: '主体结构',
    libraries: [
      {
        name: '混凝土结构工程',
        aliasName: '混凝土',
        scope: Building | Floor | Room | Basement,
        targets: [
          within(-5, 8, '截面尺寸偏差', control),
          atMost(8, '表面平整度', { remark: '用2米靠尺和楔形塞尺检查，每面墙取两处，记录较大值。' }),
          atMost(8, '垂直度'),
          atMost(15, '顶板水平度极差', { formula: 32, singleGroup: 5 }),
          within(-5, 8, '楼板厚度偏差', { formula: 16, singleGroup: 3 }),
        ],
      },
      {
        name: '砌筑工程',
        aliasName: '砌筑',
        scope: Building | Floor | Room | Basement,
        targets: [atMost(8, '墙面表面平整度'), atMost(5, '墙面垂直度'), within(-10, 10, '门窗洞口尺寸偏差', control)],
      },
      {
        name: '户内尺寸',
        scope: Floor | Room,
        targets: [
          within(-20, 20, '结构净高', { ...preset, remark: '用激光测距仪在房间中部测量，预设值为设计净高。' }),
          within(-10, 10, '门洞宽度', { ...preset, remark: '用钢卷尺在洞口中部测量，预设值为设计宽度。' }),
        ],
      },
    ],
  },
  {
    name: '装饰装修',
    libraries: [
      {
        name: '抹灰工程',
        aliasName: '抹灰',
        scope: Floor | Room,
        targets: [
          atMost(4, '墙体表面平整度'),
          atMost(4, '墙面垂直度'),
          atMost(20, '室内净高极差', { formula: 8, singleGroup: 5 }),
          atMost(4, '阴阳角方正'),
        ],
      },
      {
        name: '地面工程',
        aliasName: '地面',
        scope: Floor | Room,
        targets: [
          atMost(4, '地面表面平整度', { tags: '精装' }),
          atMost(10, '地面水平度极差', { formula: 32, singleGroup: 5 }),
        ],
      },
      {
        name: '房间尺寸与观感',
        aliasName: '房间',
        scope: Floor | Room,
        targets: [
          atMost(4, '饰面平整度', secondaries({ name: '普通抹灰' }, { name: '高级抹灰', warpValue: '3' })),
          atMost(3, '接缝高低差', {
            formula: 16,
            ...secondaries(
              { name: '墙砖', warpValue: '0.5', singleGroup: '2' },
              { name: '地砖', warpValue: '1', singleGroup: '2/3' },
              { name: '石材', singleGroup: '3' },
            ),
          }),
          atMost(10, '吊顶水平度极差', { formula: 64, singleGroup: 3, singleGroup2: '3/5' }),
          atMost(10, '窗台标高极差', { formula: 4, singleGroup: 3 }),
          within(-20, 20, '室内净高偏差', { formula: 4096, singleGroup: 3 }),
          within(-15, 15, '开间进深偏差', {
            formula: 4096,
            childMerge: 1,
            ...secondaries({ name: '开间', singleGroup: '2' }, { name: '进深', singleGroup: '2' }),
          }),
          judged('渗漏', { formula: 8192, qualifiedRate: 100 }),
          judged('空鼓', { formula: 8192, ...secondaries({ name: '墙面' }, { name: '地面' }) }),
          judged('裂缝', { formula: 8192, childMerge: 1, ...secondaries({ name: '顶棚' }, { name: '墙面' }) }),
        ],
      },
    ],
  },
];

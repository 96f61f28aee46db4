import { RegionType } from '../../../src/api/v2/region.model';
import type { Checks } from '../libraries';
import { atMost, control, within } from './target-plans';

const { Building, Floor, Room, Basement } = RegionType;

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
          atMost(8, '表面平整度'),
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
    ],
  },
];

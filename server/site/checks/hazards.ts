/*
 * Holds one category of hazards, in which some libraries list concrete problems and the rest share
 * one generic set.
 */
import type { Checks } from './target-plans';

/**
 * Gives every name the same `checkOkDescription`, which thus acts as the heading of a group.
 */
const under = (checkOkDescription: string, ...names: string[]) => names.map((name) => ({ name, checkOkDescription }));

/** Of hazards without a chip, the patrol describes the problem. */
const described = ['临边', '临电', '外架', '设备使用', '三宝四口', '其他'].map((name) => ({
  name,
  targets: under('现场隐患', '防护缺失', '其它'),
}));

/**
 * Nine libraries: three written out and six from `described`. A target outside `under`, such as
 * 基础积水, has no heading.
 */
export const hazardChecks: Checks[] = [
  {
    name: '危险源隐患',
    libraries: [
      {
        name: '塔式起重机',
        targets: [
          ...under('安全装置', '力矩限制器失灵', '起升高度限位器失灵', '其它'),
          ...under('吊钩与钢丝绳', '吊钩防脱装置损坏', '钢丝绳断丝超标'),
          { name: '基础积水' },
        ],
      },
      {
        name: '施工升降机',
        targets: [...under('安全装置', '防坠安全器超期未检', '层门未关闭', '其它'), { name: '未挂限载标志' }],
      },
      {
        name: '配电箱',
        targets: [...under('箱体与接线', '箱门未上锁', '漏电保护器失灵', '一闸多机', '其它'), { name: '无巡检记录' }],
      },
      ...described,
    ],
  },
];

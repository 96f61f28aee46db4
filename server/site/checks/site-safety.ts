/*
 * Gives six types of inspection the same tree of checks, keyed by batch type. The tree exists once
 * and all keys point to it, so a change made through one type shows in the others.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import { judged, type Checks } from './target-plans';

/**
 * `photoStatus` belongs to the library and so covers all its problems; a problem that needs
 * another value has to go into another item.
 */
const item = (name: string, photoStatus: number, ...problems: string[]) => ({
  name,
  photoStatus,
  targets: problems.map((problem) => judged(problem)),
});

const checks: Checks[] = [
  {
    name: '高处作业',
    libraries: [
      item('临边防护', 1, '临边未设防护栏杆', '防护栏杆高度不足'),
      item('洞口防护', 1, '洞口盖板未固定', '电梯井口无防护门'),
      item('安全带使用', 0, '悬空作业未系安全带'),
    ],
  },
  {
    name: '消防安全',
    libraries: [item('消防器材', 4, '灭火器失效'), item('动火作业', 0, '动火未办理审批', '无人监护')],
  },
  { name: '施工用电', libraries: [item('配电箱', 1, '漏电保护器失灵', '一闸多机'), item('配电线路', 0, '电缆破损')] },
  { name: '模板支架', libraries: [item('支架基础', 4, '立杆悬空'), item('支架构造', 0, '未设剪刀撑')] },
  { name: '文明施工', libraries: [item('材料堆放', 1, '材料堆放超高', '通道被占用')] },
  { name: '基坑工程', libraries: [item('基坑支护', 4, '坑边堆载超限', '排水不畅')] },
];

/**
 * A type added here gets the checks without further work, since the keys are made from this list.
 */
export const INSPECTION_TYPES: number[] = [
  BatchType.PicketCheck,
  BatchType.Patrol,
  BatchType.DailySafetyCheck,
  BatchType.WeeklySafetyCheck,
  BatchType.ContractorMonthlyCheck,
  BatchType.DeveloperMonthlyCheck,
];

/** The periodic inspections and the picket checks all look at the same things. */
export const siteSafetyChecks = Object.fromEntries(INSPECTION_TYPES.map((type) => [type, checks]));

import { Velmor } from '@app/core/velmor';

/** The cells of a usage row in their order, each with what is counted in it. */
export const countedBusinesses = (): [name: string, counted: string][] => [
  ['实测实量', '上传的实测点数'],
  ['工序验收', '工序验收记录表数'],
  ['材料验收', '材料验收记录表数'],
  [Velmor.config.get('biz256:title') ?? '', '发现的问题数'],
  ['安全巡检', '发现的问题数'],
  ['安全验收', '验收的点位数'],
  ['现场实景', '上传的照片数量'],
  ['移动验房', '发现的问题数'],
  ['土方外运', '出场车次'],
  ['桩基验收', '验收的桩基数量'],
];

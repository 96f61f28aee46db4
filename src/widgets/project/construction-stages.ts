/**
 * Two fixed lists of stages, for building and for municipal works, each pairing a numeric id with
 * the name shown. Within a list each id is a different power of two.
 */
export interface ConstructionStage {
  id: number;
  name: string;
}

/** The construction stages (施工阶段) of building works. */
export const buildingStages: ConstructionStage[] = [
  { id: 1024, name: '基坑土方' },
  { id: 2048, name: '桩基' },
  { id: 8, name: '基础施工' },
  { id: 4096, name: '主体施工' },
  { id: 512, name: '装修及安装' },
];

/**
 * Ids 8 and 512 also occur in the building list, with the same names.
 */
export const municipalStages: ConstructionStage[] = [
  { id: 1, name: '土石方施工' },
  { id: 2, name: '基坑开挖施工' },
  { id: 4, name: '桩基施工' },
  { id: 8, name: '基础施工' },
  { id: 16, name: '主体结构施工' },
  { id: 32, name: '附属结构施工' },
  { id: 64, name: '盾构法隧道施工' },
  { id: 128, name: '矿山法隧道施工' },
  { id: 256, name: '维护结构施工' },
  { id: 512, name: '装修及安装' },
];

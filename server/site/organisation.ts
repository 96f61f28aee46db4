/** The two sites of the platform. A site's code begins the ids of everything that belongs to it. */
export const sites = [
  { code: 'STUVK', name: '临江市建设工程', developer: '临江城建集团', company: '临江城建第一工程公司' },
  { code: 'MIRNA', name: '青溪区建设工程', developer: '青溪建投集团', company: '青溪建投工程公司' },
];

export type SiteCode = string;

/** Bits of a unit's type. */
export const unitType = { supervision: 1, construction: 2, thirdParty: 4, developer: 8, owner: 32768 };

export interface Unit {
  id: string;
  parentId: string;
  name: string;
  aliasName: string;
  type: number;
  /** Among construction units: 1 the general contractor, 2 a subcontractor. */
  partnerType: number;
  contractCode: string;
}

const unitList = [
  ['50001', '宏筑建筑工程有限公司', '宏筑建筑', unitType.construction, 1, 'SG-2025-018'],
  ['50002', '鼎安机电安装有限公司', '鼎安机电', unitType.construction, 2, 'FB-2025-042'],
  ['60001', '明衡工程监理有限公司', '明衡监理', unitType.supervision, 0, 'JL-2025-007'],
  ['70001', '信衡工程咨询有限公司', '信衡咨询', unitType.thirdParty, 0, 'ZX-2025-003'],
] as const;

/** The units that work on a site: contractors, supervision, third party and the owner's project company. */
export const unitsOf = (site: SiteCode): Unit[] => [
  ...unitList.map(([id, name, aliasName, type, partnerType, contractCode]) => ({
    id: site + id,
    parentId: '',
    name,
    aliasName,
    type,
    partnerType,
    contractCode,
  })),
  {
    id: `${site}01001`,
    parentId: `${site}01`,
    name: sites.find(({ code }) => code === site)!.company,
    aliasName: '建设单位',
    type: unitType.owner,
    partnerType: 0,
    contractCode: '',
  },
];

export interface Team {
  id: string;
  unitId: string;
  name: string;
}

export const teamsOf = (unitId: string): Team[] =>
  (unitId.endsWith('50001') ? ['钢筋班组', '木工班组', '混凝土班组', '抹灰班组'] : ['水电班组']).map((name, index) => ({
    id: `${unitId}-T${index + 1}`,
    unitId,
    name,
  }));

/** The owner's group, its regions and their companies, nested. */
export function enterpriseTree(site: SiteCode) {
  const { developer, company } = sites.find(({ code }) => code === site)!;
  const common = { status: 1, extends: 1, type: unitType.developer, enterpriseName: developer };
  const place = site === 'STUVK' ? '114.1117,22.6310' : '114.2510,22.7205';
  const projects = {
    ...common,
    id: `${site}01001`,
    parentId: `${site}01`,
    name: company,
    aliasName: company.slice(-6),
    latitudeAndLongitude: place,
    children: [],
  };
  const region = { ...common, id: `${site}01`, parentId: site, name: `${developer}南部区域`, children: [projects] };
  return { ...common, id: site, parentId: '', name: developer, children: [region] };
}

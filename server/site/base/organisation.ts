import { EnterpriseType, type Enterprise } from '../../../src/api/v2/organisation/enterprise.model';
import { PartnerType, type PartnerUnit, type Team } from '../../../src/api/v2/organisation/partner.model';
import { Table } from '../../table';

/** The two sites of the platform. A site's code begins the ids of everything that belongs to it. */
export const sites = [
  {
    code: 'STUVK',
    name: '临江市建设工程',
    developer: '临江城建集团',
    company: '临江城建第一工程公司',
    place: '114.1117,22.6310',
  },
  {
    code: 'MIRNA',
    name: '青溪区建设工程',
    developer: '青溪建投集团',
    company: '青溪建投工程公司',
    place: '114.2510,22.7205',
  },
];

const siteOf = (id: string) => sites.find(({ code }) => id.startsWith(code)) ?? sites[0];

export type Unit = PartnerUnit & { contractCode: string };

/** The units that work on a site: contractors, supervision, third party and the owner's project company. */
export function unitsOf(site: string): Unit[] {
  const unit = (id: string, type: number, partnerType: number, name: string, aliasName: string, contractCode = '') => ({
    id: site + id,
    name,
    aliasName,
    type,
    partnerType,
    contractCode,
  });
  return [
    unit('50001', PartnerType.Construction, 1, '宏筑建筑工程有限公司', '宏筑建筑', 'SG-2025-018'),
    unit('50002', PartnerType.Construction, 2, '鼎安机电安装有限公司', '鼎安机电', 'FB-2025-042'),
    unit('60001', PartnerType.Supervision, 0, '明衡工程监理有限公司', '明衡监理', 'JL-2025-007'),
    unit('70001', EnterpriseType.ThirdParty, 0, '信衡工程咨询有限公司', '信衡咨询', 'ZX-2025-003'),
    unit('01001', PartnerType.Developer, 0, siteOf(site).company, siteOf(site).company),
  ];
}

/** The units of all sites. */
export const units = () => new Table(sites.flatMap(({ code }) => unitsOf(code)));

export const teamsOf = (unitId: string): Team[] =>
  (unitId.endsWith('50001') ? ['钢筋班组', '木工班组', '混凝土班组', '抹灰班组'] : ['水电班组', '消防班组']).map(
    (name, index) => ({ id: `${unitId}-${index + 1}`, name }),
  );

/** The owner's group with its region and the region's company. */
export function enterpriseTree(site: string): Enterprise {
  const { code, developer, company, place } = siteOf(site);
  const common = { enterpriseName: developer, status: 1, extends: 1 };
  return {
    ...common,
    id: code,
    name: developer,
    children: [
      {
        ...common,
        id: `${code}01`,
        parentId: code,
        name: `${developer}南部区域`,
        aliasName: '南部区域',
        children: [
          {
            ...common,
            id: `${code}01001`,
            parentId: `${code}01`,
            name: company,
            latitudeAndLongitude: place,
            children: [],
          },
        ],
      },
    ],
  };
}

/*
 * Describes the projects of the sites as nested parts and turns them into a flat table of regions.
 * The helpers build parts without ids; `number` then walks each tree, deriving ids, full names and
 * inherited status from the parent. Since an id is made of positions, the order of the parts
 * decides it, and other tables refer to regions by these ids. `projectsOf` relies on the same
 * scheme when it selects projects by the beginning of their id.
 */
import { siteOf } from '../../../src/api/region-ids';
import { ProjectStatus, RegionType, type Region as RegionRecord } from '../../../src/api/v2/organisation/region.model';
import { Table } from '../../table';
import { DISTRICT } from '../station/supervise-bodies';
import { sites } from './organisation';

/**
 * The four fields that `number` fills in for every region, and which readers of the table may
 * therefore count on.
 */
export type Region = Required<Pick<RegionRecord, 'parentId' | 'fullName' | 'status' | 'orderNo'>> & RegionRecord;

/** A region before it has got its place among the others. */
export type Part = Partial<Omit<Region, 'children'>> & { name: string; regionType: number; children?: Part[] };

/** Marks the floor from which a building may be sold. */
const PRESALE = '1';

/**
 * The presale mark goes on the floor two thirds of the way up, rounded up: floor 4 of six, floor 3
 * of four. Rooms are named by floor and position, so the third room on floor 2 is 203; the fixed
 * zero suits up to nine rooms on a floor.
 */
export const building = (name: string, floors: number, tags = '毛坯', rooms = 4): Part => ({
  name,
  tags,
  regionType: RegionType.Building,
  children: Array.from({ length: floors }, (_, floor) => ({
    name: `${floor + 1}层`,
    regionType: RegionType.Floor,
    ...(floor + 1 === Math.ceil((2 * floors) / 3) && { property: PRESALE }),
    children: Array.from({ length: rooms }, (_, room) => ({
      name: `${floor + 1}0${room + 1}`,
      regionType: RegionType.Room,
    })),
  })),
});

/** The type of a single pile, which no region picker offers. */
const PILE = 4096;

const piles = (count: number): Part[] =>
  Array.from({ length: count }, (_, index) => ({ name: `ZH${index + 1}`, regionType: PILE }));

const stage = (name: string, ...children: Part[]): Part => ({ name, regionType: RegionType.Stage, children });

/**
 * The position in this list becomes the last five characters of the id: 1#楼 ends in 00001 and the
 * basement in 00004. New parts belong at the end, or the ids of those behind them change.
 */
const firstStage = () =>
  stage(
    '一期',
    building('1#楼', 6),
    building('2#楼', 6),
    building('3#楼', 4, '精装'),
    { name: '地下室', regionType: RegionType.Basement },
    { name: '桩基工程', regionType: RegionType.Pile, children: piles(12) },
    { name: '室外工程', regionType: RegionType.Outdoor },
    { name: '园林景观', regionType: RegionType.Landscaping },
  );

const secondStage = () =>
  stage('二期', building('4#楼', 5), building('5#楼', 5), { name: '基坑工程', regionType: RegionType.FoundationPit });

/** Where buildings are accepted face by face, their `tags` count their floors. */
const byFaces = (part: Part): Part => ({
  ...part,
  children: part.children!.map((one) => (one.tags ? { ...one, tags: String(one.children!.length) } : one)),
});

/**
 * Without stages of its own a project gets one stage with a single building of three floors, and
 * `extends` is then 1. The status stands both on the region and in `extend`. The number in the
 * extension's id comes from the longitude, 114.1117 giving 1141117, so projects need longitudes
 * that differ in the fourth decimal.
 */
export function project(name: string, longitude: number, latitude: number, address: string, ...children: Part[]): Part {
  return {
    name,
    regionType: RegionType.Project,
    status: ProjectStatus.UnderConstruction,
    children: children.length ? children : [stage('主体工程', building('1#楼', 3))],
    extend: {
      status: ProjectStatus.UnderConstruction,
      latitudeAndLongitude: `${longitude},${latitude}`,
      address,
      actualWorkNumber: 86,
      planWorkNumber: 120,
      sectionList: '',
      routeList: '',
      id: `${DISTRICT}${Math.round(longitude * 1e4)}`,
      extends: children.length ? 0 : 1,
    },
  };
}

/**
 * Changes both places that hold the status and returns a new part. The stages and buildings below
 * follow, as `number` hands down the project's status to parts without one.
 */
function withStatus(part: Part, status: number): Part {
  return { ...part, status, extend: { ...part.extend!, status } };
}

/**
 * Each key must be the code of a site, since `numbered` looks the projects up by it. Order matters
 * here too: the first project becomes STUVK0100100001, the id that the parameters name as
 * `Command_Center`.
 */
export const projectsBySite = (): Record<string, Part[]> => ({
  STUVK: [
    project('临江花园', 114.1117, 22.631, '临江市滨江东路18号', firstStage(), secondStage()),
    project('望山雅苑', 114.1294, 22.6423, '临江市望山路66号', byFaces(firstStage()), byFaces(secondStage())),
    project('滨河小学扩建工程', 114.0986, 22.6258, '临江市滨河路9号'),
    project('城南人民医院门诊综合楼', 114.1052, 22.6121, '临江市城南大道201号'),
    project('金桂路商业中心', 114.1203, 22.6187, '临江市金桂路33号'),
    project('高新园标准厂房', 114.1478, 22.6355, '临江市高新三路5号'),
    project(
      '东湖安置房',
      114.1389,
      22.6242,
      '临江市东湖街道湖心路12号',
      stage('主体工程', building('东单元', 3), building('西单元', 3)),
    ),
    project('市民文体中心', 114.1161, 22.6489, '临江市文华路1号'),
    withStatus(project('北站货运仓库', 114.0893, 22.6516, '临江市北站路77号'), ProjectStatus.NotStarted),
    withStatus(project('青松公寓', 114.0934, 22.6377, '临江市青松巷4号'), ProjectStatus.Delivered),
  ],
  MIRNA: [
    project('青溪湾家园', 114.251, 22.7205, '青溪区溪湾路8号', firstStage(), secondStage()),
    project('青溪中学教学楼', 114.2433, 22.7281, '青溪区学府路2号'),
    project('南岭污水处理厂', 114.2668, 22.7127, '青溪区南岭路150号'),
  ],
});

/** What the city's two supervision stations oversee lies below their tenants. */
const stationProjects = () => ({
  STUVK08001: project('江北实验学校', 114.1032, 22.6551, '临江市江北路28号'),
  STUVK08002: project('南湾科技园', 114.1351, 22.6102, '临江市南湾大道6号'),
});

/** Every region by id; the projects are the ones that nothing contains. */
export const regions = () => numbered(projectsBySite());

/**
 * Site projects go below the company 01001 of their site, station projects below their tenant. The
 * latter start counting at the tenant's own number, so the project of STUVK08001 gets the id
 * STUVK0800108001 and its `sourceId` does not clash with the 00001 of a site's project.
 */
export function numbered(projects: Record<string, Part[]>): Table<Region> {
  const all: Region[] = [];
  for (const { code } of sites) number(projects[code], { id: `${code}01001`, fullName: '', status: 0 }, all);
  for (const [tenant, part] of Object.entries(stationProjects()))
    number([part], { id: tenant, fullName: '', status: 0 }, all, Number(tenant.slice(5)));
  return new Table(all);
}

/** Gives the parts of a region their ids, five characters longer than its own. */
function number(parts: Part[], parent: Pick<Region, 'id' | 'fullName' | 'status'>, all: Region[], first = 1): Region[] {
  // The inherited status comes before the part, so a part's own status wins; id, names and order
  // come after it and cannot be set by a part. `sourceId` is the id without the ten characters of
  // the company or tenant: 00001 for a first project, 0000100002 for its second stage. Full names
  // are joined without a separator.
  return parts.map((part, index) => {
    const id = parent.id + String(index + first).padStart(5, '0');
    const region: Region = {
      status: parent.status,
      ...part,
      id,
      parentId: parent.id,
      fullName: parent.fullName + part.name,
      sourceId: id.slice(10),
      orderNo: index + 1,
      children: [],
    };
    // Adding the region before going deeper puts each parent ahead of its descendants in the list.
    // `children` then receives the same objects that the list holds, not copies.
    all.push(region);
    region.children = number(part.children ?? [], region, all);
    return region;
  });
}

/** The projects of a site, of one of the owner's companies, or of a unit that works on the site. */
export function projectsOf(all: Table<Region>, enterpriseId: string): Region[] {
  // The beginning of the id is tried first, because companies and stations have ten characters
  // just like units. STUVK01001 finds its own ten projects, whereas STUVK50001 begins no project's
  // id and so gets those of the whole site. An id of another length that matches nothing yields an
  // empty list.
  const projects = all.all(({ regionType }) => regionType === RegionType.Project);
  const own = projects.filter(({ id }) => id.startsWith(enterpriseId));
  const isUnit = !own.length && enterpriseId.length === 10;
  return isUnit ? projects.filter(({ id }) => id.startsWith(siteOf(enterpriseId))) : own;
}

import { enterpriseOf } from '../../../src/api/region-ids';
import type { DrawingGeometry } from '../../../src/api/v2/files/drawing.model';
import { RegionType, type SceneRecord } from '../../../src/api/v2/organisation/region.model';
import { FacePhotos, type FaceProgress } from '../../../src/api/v2/progress/progress.model';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { libraries } from '../base/libraries';
import { regions } from '../base/regions';

const projects = (site: Site) => site.get(regions).all(({ regionType }) => regionType === RegionType.Project);

const REPORTS: [days: number, phaseName: string, description: string][] = [
  [-5, '主体施工', '1#楼3层结构浇筑完成，4层支模。'],
  [-14, '主体施工', '1#楼2层结构浇筑完成，地下室顶板防水施工。'],
  [-45, '基础施工', '地下室底板浇筑完成。'],
];

/** The first three projects of each site have been reported on. */
export const sceneRecords = (site: Site) =>
  new Table<SceneRecord & { creatorUserId: string }>(
    projects(site)
      .filter(({ orderNo }) => orderNo <= 3)
      .flatMap(({ id }) =>
        REPORTS.map(([days, phaseName, progressDescription]) => ({
          id: `scene-${id}${days}`,
          regionId: id,
          reportDate: daysFromNow(days, '00:00'),
          phaseName,
          progressDescription,
          reportPerson: '陈志强',
          creatorUserId: '1001',
        })),
      ),
  );

/** Where each project is photographed, on the plan of its site. */
export const cameraPoints = (site: Site): DrawingGeometry[] =>
  projects(site).flatMap(({ id }) =>
    (
      [
        ['大门', 'camera', 60, -70],
        ['塔吊', 'camera', 200, -80],
        ['全景', 'camera-video', 130, -180],
      ] as const
    ).map(([aliasName, type, ...coordinates], index) => ({
      id: `point${index + 1}-${id}`,
      uniqueId: 'site',
      group: `epc-project-${enterpriseOf(id)}-${id}`,
      aliasName,
      geometry: JSON.stringify({ type: 'Feature', properties: { type }, geometry: { type: 'Point', coordinates } }),
    })),
  );

export const faceGroup = (buildingId: string, bit: unknown, kind: unknown) => `face-${buildingId}-${bit}-${kind}`;

const firstBuildings = (site: Site) =>
  projects(site)
    .filter(({ children }) => children.length > 1)
    .map(({ children }) => children[0].children[0]);

/** Each report came with a photo. */
export const scenePhotos = (site: Site) =>
  site
    .get(sceneRecords)
    .all()
    .map(({ id, regionId, reportDate }) => ({ group: `${regionId}-${id}`, creationTime: reportDate }));

/** The further groups that begin with a photo: each project's gate, and faces of the first buildings. */
export const progressPhotoGroups = (site: Site): string[] => [
  ...projects(site).map(({ id }) => `${id}-point1-${id}`),
  ...firstBuildings(site).flatMap(({ id }) => [
    ...[2, 4, 8].map((bit) => faceGroup(id, bit, FacePhotos.Original)),
    faceGroup(id, 2, FacePhotos.Completed),
  ]),
];

export const ALL_FACES = 30;

/** Floor, who accepted, the faces, and the owner's result. */
const ACCEPTED: [number, number, number, number?][] = [
  [1, 3, ALL_FACES],
  [2, 2, ALL_FACES],
  [2, 1, 6],
  [3, 2, 6],
  [3, 1, 4, 4],
];

/** What was accepted face by face before the app came, in the buildings whose floors are counted in their `tags`. */
export const acceptedFaces = (site: Site): FaceProgress[] =>
  firstBuildings(site)
    .filter(({ tags }) => Number(tags))
    .flatMap(({ children }) =>
      site
        .get(libraries)
        .all(({ name }) => ['模板安装', '钢筋安装', '混凝土浇筑'].includes(name))
        .flatMap(({ id: libraryId }) =>
          ACCEPTED.map(([floor, roleType, opinion, superResult]) => {
            return { libraryId, regionId: children[floor - 1].id, roleType, opinion, superResult };
          }),
        ),
    );

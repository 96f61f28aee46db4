/*
 * Turns regions into rows of map shapes, each with its geometry stored as GeoJSON text. Projects
 * with more than one stage are picked from the regions table, and each yields a site plan and a
 * world map, both placed by offsets in degrees from the project's centre. The camera points of the
 * image progress are added after them. Centres come from the regions' `extend`, so the regions
 * table supplies all positions here.
 */
import { enterpriseOf } from '../../../src/api/region-ids';
import { Drawing, type DrawingGeometry } from '../../../src/api/v2/files/drawing.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { Site } from '../../site';
import { Table } from '../../table';
import { cameraPoints } from '../progress/image-progress';
import { regions, type Region } from './regions';

/** Shapes on drawings and maps. The site begins with the outlines of its large projects and their buildings. */
export const geometries = (site: Site) =>
  new Table<DrawingGeometry>(
    site
      .get(regions)
      .all(({ regionType, children }) => regionType === RegionType.Project && children.length > 1)
      .flatMap((project) => [...siteMap(project), ...worldMap(project)])
      .concat(cameraPoints(site)),
  );

type Place = [longitude: number, latitude: number];

/**
 * The text holds the longitude first, as `project` in regions.ts writes it, whatever the field's
 * name suggests. Only a region with `extend` may come here: stages and buildings are made without
 * it.
 */
const centreOf = ({ extend }: Region) => extend!.latitudeAndLongitude!.split(',').map(Number) as Place;

const shape = (type: string, coordinates: unknown, properties: object = {}) =>
  JSON.stringify({ type: 'Feature', properties, geometry: { type, coordinates } });

/**
 * Grows east and north from the given south-west corner. The first point is repeated at the end
 * because a GeoJSON ring must be closed, and the outer array is the polygon's list of rings.
 */
function rectangle([longitude, latitude]: Place, width: number, height: number): Place[][] {
  const [right, top] = [longitude + width, latitude + height].map((edge) => Number(edge.toFixed(6)));
  return [
    [
      [longitude, latitude],
      [right, latitude],
      [right, top],
      [longitude, top],
      [longitude, latitude],
    ],
  ];
}

/**
 * Negative offsets go west and south. Rounding to six decimals drops the noise of floating-point
 * sums.
 */
const moved = ([longitude, latitude]: Place, east: number, north: number): Place => [
  Number((longitude + east).toFixed(6)),
  Number((latitude + north).toFixed(6)),
];

/** The project's outline and its cameras. */
function siteMap(project: Region): DrawingGeometry[] {
  const centre = centreOf(project);
  const common = { uniqueId: Drawing.Sites, group: `epc-project-${enterpriseOf(project.id)}-${project.id}` };
  const camera = (number: number, place: Place) => ({
    ...common,
    id: `${project.id}-camera${number}`,
    aliasName: `${number}号摄像头`,
    geometry: shape('Point', place),
  });
  // The corner lies half the width and height from the centre, which centres the outline: 114.1117
  // gives 114.1101 to 114.1133. The cameras' offsets stay inside it.
  return [
    {
      ...common,
      id: `${project.id}-outline`,
      aliasName: project.name,
      geometry: shape('Polygon', rectangle(moved(centre, -0.0016, -0.0012), 0.0032, 0.0024)),
    },
    camera(1, moved(centre, -0.0013, 0.0009)),
    camera(2, moved(centre, 0.0012, -0.0008)),
  ];
}

/** The project's area and its buildings, whose faces 1 and 3 look onto a street. */
function worldMap(project: Region): DrawingGeometry[] {
  const centre = centreOf(project);
  const area = { uniqueId: Drawing.World, group: `epc-world-${project.id}`, id: project.id, aliasName: project.name };
  const outline = rectangle(moved(centre, -0.0015, -0.0011), 0.003, 0.0022);
  // Stages form rows going south and buildings form columns going east, 0.0009 apart. The third
  // building starts at 0.0006 and ends at 0.0012, inside the area's edge at 0.0015; a fourth would
  // start on that edge. Six floors give a height of 18.
  const buildings = project.children.flatMap((stage, row) =>
    stage.children
      .filter(({ regionType }) => regionType === RegionType.Building)
      .map(({ id, name, children }, column) => ({
        uniqueId: Drawing.World,
        group: `epc-world-${stage.id}`,
        id,
        aliasName: name,
        geometry: shape(
          'Polygon',
          rectangle(moved(centre, -0.0012 + column * 0.0009, 0.0004 - row * 0.0009), 0.0006, 0.0002),
          { id, name, regionType: RegionType.Building, actives: '1,3', height: children.length * 3, base_height: 0 },
        ),
      })),
  );
  const properties = { id: project.id, name: project.name, regionType: RegionType.Project };
  return [{ ...area, geometry: shape('Polygon', outline, properties) }, ...buildings];
}

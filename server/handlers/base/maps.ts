/*
 * Answers the map requests of the app: tiles, style and sprite from two fixed pictures, place
 * search and address lookup from the stored projects, and markers and engineering sites from the
 * site's own tables. The default export holds the lines of outside servers, `places` the
 * operations of the app's own server. Search and lookup both depend on the address and position in
 * each project's `extend`.
 */
import { readFileSync } from 'node:fs';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { Call } from '../../call';
import { answers, outsideAnswers } from '../../handlers';
import type { Site } from '../../site';
import { engineeringSites } from '../../site/base/engineering-sites';
import { regions, type Region } from '../../site/base/regions';
import { batchMarkers, pilesOf } from '../../site/quality/piles';

/**
 * The picture is read once, when the module loads, so a missing one shows at the start and not at
 * the first request. The path is relative to this module, whatever the working directory.
 */
const picture = (name: string) => {
  const content = readFileSync(new URL(`../../site/${name}.png`, import.meta.url));
  return (_: object, { reply }: Call) => reply.type('image/png').send(content);
};
const tile = picture('map-tile');
const sprite = picture('map-sprite');

/** The one picture of the sprite, a hydrant. */
const spriteIndex = () => ({ xfs: { x: 0, y: 0, width: 48, height: 48, pixelRatio: 2 } });

/**
 * Takes the projects of all enterprises, unlike the function of the same name beside the regions
 * table, which takes an enterprise.
 */
const projectsOf = (site: Site) => site.get(regions).all(({ regionType }) => regionType === RegionType.Project);

/**
 * The text is longitude first, then latitude, parted by a comma. Each project must have one.
 */
const positionOf = ({ extend }: Region) => extend!.latitudeAndLongitude!;

const hasKey = (key = '') => /^[0-9a-f]{32}$/.test(key);
/**
 * A refusal here is a normal answer with status '0' in its body, not an HTTP error.
 */
const refused = { status: '0', info: 'INVALID_USER_KEY' };

/** The online maps, which show the same streets everywhere, and the search for places, which knows the projects. */
export default outsideAnswers({
  'GET /appmaptile': tile,
  'GET /vt/{layers}': tile,
  'GET /onlinelabel/': tile,

  'GET /style/v1.json': (_, { origin }) => ({
    version: 8,
    name: '临江市',
    center: [114.1117, 22.631],
    zoom: 15,
    sprite: `${origin}/sprite/sprite`,
    sources: {
      streets: { type: 'raster', tileSize: 256, tiles: [`${origin}/appmaptile?x={x}&y={y}&z={z}`] },
    },
    layers: [{ id: 'streets', type: 'raster', source: 'streets' }],
  }),
  'GET /sprite/sprite.json': spriteIndex,
  'GET /sprite/sprite@2x.json': spriteIndex,
  'GET /sprite/sprite.png': sprite,
  'GET /sprite/sprite@2x.png': sprite,

  'GET /v3/assistant/inputtips?key&keywords': ({ key, keywords = '' }, { site }) =>
    hasKey(key)
      ? {
          status: '1',
          tips: projectsOf(site)
            .filter((project) => `${project.name}${project.extend!.address}`.includes(keywords))
            .map((project) => ({
              id: project.id,
              name: project.name,
              district: project.extend!.address,
              location: positionOf(project),
            })),
        }
      : refused,

  /** Names the place after the nearest project. */
  'GET /v3/geocode/regeo?key&location': ({ key, location = '' }, { site }) => {
    if (!hasKey(key)) return refused;
    const [longitude, latitude] = location.split(',').map(Number);
    // The distance is in degrees and serves only for comparison: from 114.1,22.6 to 114.4,23.0 it
    // is the root of 0.3² + 0.4², so 0.5.
    const distance = (project: Region) => {
      const [east, north] = positionOf(project).split(',').map(Number);
      return Math.hypot(east - longitude, north - latitude);
    };
    // At least one project must exist, since the nearest is read unchecked.
    const [nearest] = projectsOf(site).sort((one, other) => distance(one) - distance(other));
    return { status: '1', regeocode: { formatted_address: `${nearest.extend!.address}附近` } };
  },
});

export const places = answers({
  'batchs.getRegionPointInfo': ({ regionId = '' }, { site }) => {
    // Piles come first; the batch markers appear only for a region that has none.
    const piles = pilesOf(site, regionId);
    return piles.length ? piles : batchMarkers(site, regionId);
  },

  'sourceExtension.getProjectAndSiteShipListById': ({ projectId }, { site }) =>
    site.get(engineeringSites).all(({ engineeringId }) => engineeringId === projectId),

  /** The list holds all sites of the engineering. */
  'sourceExtension.updateProSubSiteById': ({ projectId, body }, { site }) => {
    // The old sites go before the new ones are put, so that a site dropped from the list
    // disappears. An empty list removes them all.
    const sites = site.get(engineeringSites);
    sites.delete(sites.all(({ engineeringId }) => engineeringId === projectId).map(({ id }) => id));
    sites.put(body);
    return true;
  },
});

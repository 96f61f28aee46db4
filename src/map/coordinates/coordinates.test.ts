/*
 * Checks the conversions with fixed numbers, then the GeoJSON walk against those same conversions,
 * and last the reading of position texts. The walk's expectations come from `transform`, so a
 * wrong formula shows up in the first table only.
 */
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { CoordTransform } from './coord-transform';
import { CoordUtils } from './coord-utils';
import { readLatLng } from './position-text';

const transform = new CoordTransform();
const utils = new CoordUtils();

// The configuration is shared by the whole program, so each test starts with a new one and no
// `coordType` is left over from the test before.
beforeEach(() => (Velmor.config = new AppConfig()));

describe('CoordTransform', () => {
  // The offset at 114, 22.5 is 0.004992 and -0.002869: one direction adds it, the other subtracts
  // it. Longitude 73.66 and latitude 53.55 already count as outside, and `force` converts even
  // there.
  it.each([
    ['wgs84togcj02', [114, 22.5], [114.004992, 22.497131]],
    ['gcj02towgs84', [114, 22.5], [113.995008, 22.502869]],
    ['gcj02tobd09', [114, 22.5], [114.006432, 22.506342]],
    ['bd09togcj02', [114, 22.5], [113.993558, 22.493676]],
    ['wgs84togcj02', ['114.0', '22.5'], [114.004992, 22.497131]],
    // Outside of China positions are published as they are.
    ['wgs84togcj02', [10, 10], [10, 10]],
    ['gcj02towgs84', [10, 10], [10, 10]],
    ['gcj02towgs84', [10, 10, true], [9.986821, 10.001428]],
    ['gcj02towgs84', [73.66, 30], [73.66, 30]],
    ['gcj02towgs84', [114, 53.55], [114, 53.55]],
  ] as const)('%s%j', (operation, [longitude, latitude, force], [x, y]) => {
    // Rows without a third value pass undefined, which leaves the check for China on.
    const result = transform[operation](longitude, latitude, force as true);
    expect(result[0]).toBeCloseTo(x, 6);
    expect(result[1]).toBeCloseTo(y, 6);
  });
});

describe('CoordUtils', () => {
  const feature = (geometry: object): any => ({ type: 'Feature', properties: {}, geometry });
  const point = () => feature({ type: 'Point', coordinates: [114, 22.5, 8] });

  // The third number, 8, stays only where nothing is converted. The text '2' must act like the
  // number 2.
  it.each([
    [undefined, [114, 22.5, 8]],
    [0, [114, 22.5, 8]],
    [1, transform.gcj02tobd09(114, 22.5)],
    [2, transform.gcj02towgs84(114, 22.5)],
    ['2', transform.gcj02towgs84(114, 22.5)],
    [3, [114, 22.5, 8]],
  ])('follows the configured map %j', (coordType, coordinates) => {
    Velmor.config.set({ coordType: coordType as number });
    expect(utils.trans(point()).geometry.coordinates).toEqual(coordinates);
  });

  it('reaches every position of a geometry, however deep', () => {
    // One array serves all the cases, which works because converting builds new positions and
    // never writes into this one.
    const here = [114, 22.5];
    const there = transform.gcj02towgs84(114, 22.5);
    const converted = (type: string, coordinates: unknown) =>
      utils.transTo(feature({ type, coordinates }), 2)!.geometry.coordinates;
    expect(converted('LineString', [here, here])).toEqual([there, there]);
    expect(converted('Polygon', [[here], [here]])).toEqual([[there], [there]]);
    expect(converted('MultiPolygon', [[[here]]])).toEqual([[[there]]]);
    const mixed = feature({
      type: 'GeometryCollection',
      geometries: [
        { type: 'MultiPoint', coordinates: [here] },
        { type: 'Point', coordinates: here },
      ],
    });
    expect(utils.transTo(mixed, 2)!.geometry.geometries.map((one: any) => one.coordinates)).toEqual([[here], there]);
  });

  it('answers only for features', () => {
    const one = point();
    // Source and target are both 0, so the very same object comes back. A bare geometry gets no
    // answer, and a feature without a geometry passes unchanged.
    expect(utils.transTo(one, 0)).toBe(one);
    expect(utils.transTo(one.geometry, 2)).toBeUndefined();
    expect(utils.transTo(feature(null as never), 2)).toEqual(feature(null as never));
  });

  it('turns device positions into kept ones', () => {
    // The arguments are target, then source: to GCJ-02 from WGS84.
    expect(utils.transLngLat([114, 22.5], 0, 2)).toEqual(transform.wgs84togcj02(114, 22.5));
  });
});

// An empty part must not be read as a number: Number('') is 0, and ',22.54' would become a place
// at longitude 0.
it.each([
  ['114.05,22.54', [22.54, 114.05]],
  [' 114.05 , 22.54 ', [22.54, 114.05]],
  ['114.05', undefined],
  [',22.54', undefined],
  ['', undefined],
  [null, undefined],
])('reads the position %j', (text, latLng) => expect(readLatLng(text)).toEqual(latLng));

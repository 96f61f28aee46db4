/** Longitude and latitude in degrees, in this order. */
export type Position = [longitude: number, latitude: number];

/**
 * Strings are accepted too, since the methods that take this type pass it through Number first.
 */
type Degrees = number | string;

/** Converts points between WGS-84, GCJ-02 and BD-09, by the formulas that everybody uses. */
export class CoordTransform {
  readonly PI = 3.141592653589793;
  /** The axis of the Krasovsky ellipsoid in metres, and the square of its eccentricity. */
  readonly a = 6378245;
  readonly ee = 0.006693421622965943;
  /** 3000 π / 180. */
  readonly x_PI = 52.35987755982988;

  /**
   * Adds the offset in degrees. Points outside the box come back unchanged, only converted to
   * numbers.
   */
  wgs84togcj02(longitude: Degrees, latitude: Degrees): Position {
    const [lng, lat] = [Number(longitude), Number(latitude)];
    if (this.out_of_china(lng, lat)) return [lng, lat];
    const [east, north] = this.offset(lng, lat);
    return [lng + east, lat + north];
  }

  /**
   * Takes the offset at the given point, because the WGS-84 point is not known yet, so the result
   * is a close approximation. The formula amounts to lng - east: with lng 116 and an offset of
   * 0.005 it gives 232 - 116.005 = 115.995. With force the offset is applied outside the box as
   * well.
   */
  gcj02towgs84(longitude: Degrees, latitude: Degrees, force = false): Position {
    const [lng, lat] = [Number(longitude), Number(latitude)];
    if (this.out_of_china(lng, lat) && !force) return [lng, lat];
    const [east, north] = this.offset(lng, lat);
    return [2 * lng - (lng + east), 2 * lat - (lat + north)];
  }

  /**
   * Treats the point as radius and angle, nudges both by a small wave and then adds a fixed shift.
   * There is no check of the box here.
   */
  gcj02tobd09(longitude: Degrees, latitude: Degrees): Position {
    const [lng, lat] = [Number(longitude), Number(latitude)];
    const z = Math.sqrt(lng * lng + lat * lat) + 0.00002 * Math.sin(lat * this.x_PI);
    const theta = Math.atan2(lat, lng) + 0.000003 * Math.cos(lng * this.x_PI);
    return [z * Math.cos(theta) + 0.0065, z * Math.sin(theta) + 0.006];
  }

  /**
   * Undoes gcj02tobd09 in reverse order: first the shift, then the waves with the opposite sign.
   * The waves are computed from the shifted point instead of the original one, so a round trip is
   * very close but not exact.
   */
  bd09togcj02(longitude: Degrees, latitude: Degrees): Position {
    const [x, y] = [Number(longitude) - 0.0065, Number(latitude) - 0.006];
    const z = Math.sqrt(x * x + y * y) - 0.00002 * Math.sin(y * this.x_PI);
    const theta = Math.atan2(y, x) - 0.000003 * Math.cos(x * this.x_PI);
    return [z * Math.cos(theta), z * Math.sin(theta)];
  }

  /**
   * Takes degrees east of 105 and north of 35, and gives the offset to the north in metres. At 0,
   * 0 the waves and the root vanish and -100 remains.
   */
  transformlat(x: number, y: number): number {
    const { PI } = this;
    let sum = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * Math.sqrt(Math.abs(x));
    sum += ((20 * Math.sin(6 * x * PI) + 20 * Math.sin(2 * x * PI)) * 2) / 3;
    sum += ((20 * Math.sin(y * PI) + 40 * Math.sin((y / 3) * PI)) * 2) / 3;
    sum += ((160 * Math.sin((y / 12) * PI) + 320 * Math.sin((y * PI) / 30)) * 2) / 3;
    return sum;
  }

  /**
   * The counterpart for the offset to the east, also in metres; at 0, 0 it gives 300.
   */
  transformlng(x: number, y: number): number {
    const { PI } = this;
    let sum = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * Math.sqrt(Math.abs(x));
    sum += ((20 * Math.sin(6 * x * PI) + 20 * Math.sin(2 * x * PI)) * 2) / 3;
    sum += ((20 * Math.sin(x * PI) + 40 * Math.sin((x / 3) * PI)) * 2) / 3;
    sum += ((150 * Math.sin((x / 12) * PI) + 300 * Math.sin((x / 30) * PI)) * 2) / 3;
    return sum;
  }

  /**
   * The borders themselves count as outside. So does NaN, since every comparison with it is false,
   * which lets unreadable input skip the offset.
   */
  out_of_china(longitude: Degrees, latitude: Degrees): boolean {
    const [lng, lat] = [Number(longitude), Number(latitude)];
    return !(lng > 73.66 && lng < 135.05 && lat > 3.86 && lat < 53.55);
  }

  /**
   * Turns metres into degrees with the ellipsoid's radii at this latitude; a degree of longitude
   * shrinks with the cosine. At 105, 35 the 300 m to the east become about 0.0033 degrees and the
   * -100 m to the north about -0.0009. East comes first, as in Position.
   */
  private offset(lng: number, lat: number): Position {
    const radLat = (lat / 180) * this.PI;
    const magic = 1 - this.ee * Math.sin(radLat) * Math.sin(radLat);
    const sqrtMagic = Math.sqrt(magic);
    const north = this.transformlat(lng - 105, lat - 35);
    const east = this.transformlng(lng - 105, lat - 35);
    return [
      (east * 180) / ((this.a / sqrtMagic) * Math.cos(radLat) * this.PI),
      (north * 180) / (((this.a * (1 - this.ee)) / (magic * sqrtMagic)) * this.PI),
    ];
  }
}

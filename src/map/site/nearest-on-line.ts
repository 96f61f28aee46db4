type Place = number[];

/** The place of a line, given by longitude and latitude, that lies nearest to a point. */
export function nearestOnLine(line: Place[], [longitude, latitude]: Place): Place {
  // Degrees of longitude are shorter than those of latitude.
  const scale = Math.cos((latitude * Math.PI) / 180);
  const distance = ([x, y]: Place) => Math.hypot((x - longitude) * scale, y - latitude);
  const candidates = line.slice(1).map(([endX, endY], index) => {
    const [x, y] = line[index];
    const [east, north] = [(endX - x) * scale, endY - y];
    const length = east * east + north * north;
    const share = length ? ((longitude - x) * scale * east + (latitude - y) * north) / length : 0;
    const reached = Math.min(Math.max(share, 0), 1);
    return [x + reached * (endX - x), y + reached * (endY - y)];
  });
  return candidates.reduce((nearest, one) => (distance(one) < distance(nearest) ? one : nearest), line[0]);
}

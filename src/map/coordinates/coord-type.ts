/** The coordinate system of a map. Positions are kept in the first. */
export enum CoordType {
  /** GCJ-02. */
  Geode = 0,
  /** BD-09. */
  Baidu = 1,
  /** The system of device positions and of our own vector tiles. */
  WGS84 = 2,
  /** A road map that fits GCJ-02 positions as they are. */
  Google = 3,
}

/** Tile addresses of the online maps on their hosts, in which "{s}" stands for a digit. Nothing without a host. */
const onHost = (path: string) => (host: string) => host && host + path;

export const onlineTiles = {
  /** GCJ-02 with Chinese labels. */
  road: onHost('/appmaptile?lang=zh_cn&size=1&style=7&x={x}&y={y}&z={z}'),
  /** GCJ-02, from above. */
  satellite: onHost('/appmaptile?style=6&x={x}&y={y}&z={z}'),
  /** BD-09. Its servers want the same zoom everywhere. */
  labelled: onHost('/onlinelabel/?qt=tile&x={x}&y={y}&z=18'),
  /** Fits GCJ-02 positions. */
  plainRoad: onHost('/vt/lyrs=r&hl=zh-CN&gl=cn&x={x}&y={y}&z={z}'),
};

import type { StyledFeature } from '@app/map/raster/geometry-layer';

/** A point of a project's drawing with the icon of a camera, or of a video camera where its text speaks of one. */
export function withCameraIcon(shape: StyledFeature): StyledFeature {
  if (shape.geometry.type !== 'Point') return shape;
  const iconUrl = `shared/images/${JSON.stringify(shape).includes('video') ? 'video' : 'camera'}.png`;
  return { ...shape, options: { ...shape.options, icon: { iconUrl, iconSize: [30, 30], iconAnchor: [15, 15] } } };
}

import L from 'leaflet';
import { MarkerClusterGroup, type MarkerClusterGroupOptions } from 'leaflet.markercluster';

/** A layer that joins markers within 40 pixels of each other into one icon with their number. */
export function clusterGroup(className: string, options: MarkerClusterGroupOptions = {}): L.FeatureGroup {
  const group = new MarkerClusterGroup({
    maxClusterRadius: 40,
    showCoverageOnHover: false,
    iconCreateFunction: (cluster) =>
      L.divIcon({
        html: `<div><span>${cluster.getChildCount()}</span></div>`,
        className: `marker-cluster ${className}`,
        iconSize: [30, 30],
      }),
    ...options,
  });
  return group as unknown as L.FeatureGroup;
}

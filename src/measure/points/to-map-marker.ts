/*
 * Turns stored geometry records into markers for the map. The outer function takes what the
 * markers of one drawing have in common and returns a mapper for single records. The mapper has
 * the geometry text read, which yields either a place or a shape, builds the tag from it and hands
 * both to newMarker.
 */
import { centerOfMass } from '@turf/center-of-mass';
import type { Feature } from 'geojson';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { StyledFeature } from '@app/map/raster/geometry-layer';
import { MarkerKind, type PointMarker, type PointTag } from './point-marker.model';

type Place = [latitude: number, longitude: number];

export interface MarkerOrigin extends Pick<PointTag, 'point' | 'measure' | 'targetId' | 'region'> {
  /** Of the drawing's file. */
  uniqueId?: string;
  /** A line or an area becomes a point at its centre of mass. */
  centresShapes?: boolean;
}

/** Makes markers of geometry records. One without a geometry, or with one that can't be read, gives none. */
export function toIMapMarker({ uniqueId, centresShapes, ...origin }: MarkerOrigin) {
  return (geo: DrawingGeometry): PointMarker | undefined => {
    const shape = readGeometry(geo.geometry?.trim(), centresShapes);
    if (!shape) return undefined;
    const { place, ...drawn } = shape;
    // A dataType of 0 counts as missing here, because || passes over it.
    const dataType = geo.dataType || (place ? MarkerKind.Point : MarkerKind.Shape);
    const { aliasName: text, extend, orderNo } = geo;
    const tag: PointTag = { ...origin, ...drawn, type: 'task', geo, title: '', text, extend, orderNo };
    // A shape has no single place and gets [0, 0]; where it really lies is in tag.geometry.
    return newMarker(place ?? [0, 0], dataType, uniqueId, tag);
  };
}

export function newMarker(latlng: Place, dataType: number, drawingId: string | undefined, tag: PointTag): PointMarker {
  const status = { selected: false, editing: false, current: false };
  return { id: tag.geo.id!, latlng, iconSize: [30, 30], iconAnchor: [15, 15], drawingId, dataType, status, tag };
}

function readGeometry(
  text: string | undefined,
  centresShapes?: boolean,
): ({ place?: Place } & Pick<PointTag, 'mask' | 'geometry' | 'finishedRate'>) | undefined {
  if (!text) return undefined;
  if (!text.startsWith('{')) {
    const [lat, lng] = text.split(',').map(Number);
    // The sum is finite only if both numbers are: "31.2" leaves lng undefined, the sum is NaN and
    // no marker results.
    return Number.isFinite(lat + lng) ? { place: [lat, lng] } : undefined;
  }
  try {
    const feature: StyledFeature = JSON.parse(text);
    const { geometry } = feature;
    const finishedRate = geometry?.options?.progres;
    if (geometry?.type === 'Point') return { place: reversed(geometry.coordinates), finishedRate };
    if (!geometry || !centresShapes) return { geometry: feature, finishedRate };
    // The outline is kept as mask, since the place alone would lose it.
    return { place: reversed(centerOfMass(feature as Feature).geometry.coordinates), mask: feature };
  } catch {
    return undefined;
  }
}

/**
 * GeoJSON puts the longitude first: [121.5, 31.2] becomes [31.2, 121.5].
 */
const reversed = ([lng, lat]: number[]): Place => [lat, lng];

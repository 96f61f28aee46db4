import type { Enterprise } from '@app/api/v2/organisation/enterprise.model';
import type { Project } from '@app/api/v2/organisation/region.model';
import { readLatLng } from '@app/map/coordinates/position-text';
import { COMPANY_ID } from '@app/map/home/company-markers';
import type { HomeMarker } from '@app/map/layout/home-marker.model';

const BADGE_LENGTH = 4;
const COMPANY = { extends: 1, show: true };
const PROJECT = { extends: 2, show: false };

interface Place {
  id: string;
  name: string;
  aliasName?: string;
  position?: string;
}

/** The markers with the enterprises of a tree's first three levels. */
export function withCompanies(markers: HomeMarker[], tree: Enterprise[]): HomeMarker[] {
  const levels = (enterprises: Enterprise[] | undefined, depth: number): Enterprise[] =>
    depth ? (enterprises ?? []).flatMap((one) => [one, ...levels(one.children, depth - 1)]) : [];
  const places = levels(tree, 3).map((one) => ({ ...one, position: one.latitudeAndLongitude }));
  return merged(markers, places, COMPANY);
}

/** Projects are hidden until their company is opened. */
export function withProjects(markers: HomeMarker[], projects: Project[]): HomeMarker[] {
  const places = projects.map((one) => ({ ...one, position: one.extend?.latitudeAndLongitude }));
  return merged(markers, places, PROJECT);
}

/** A place that comes again, from the server after the phone's copy, brings its marker up to date. */
function merged(markers: HomeMarker[], places: Place[], kind: typeof COMPANY): HomeMarker[] {
  const byId = new Map(markers.map((marker) => [marker.id, marker]));
  for (const { id, name, aliasName, position } of places) {
    const known = byId.get(id);
    const latlng = readLatLng(position) ?? known?.latlng;
    const names = { name: (aliasName || name).slice(0, BADGE_LENGTH), fullName: name };
    if (latlng) byId.set(id, { id, status: 1, ...kind, ...known, ...names, latlng });
  }
  return [...byId.values()];
}

/** The companies of a tree as a list, each before those below it. */
export function companiesOf(top?: Enterprise): Enterprise[] {
  if (!top?.children) return [];
  return [...(top.id.length === COMPANY_ID ? [top] : []), ...top.children.flatMap((child) => companiesOf(child))];
}

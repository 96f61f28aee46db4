import { toast } from '@app/core/toast';
import type { HomeMarker } from '../layout/home-marker.model';

/** The length of a company's id; its projects have longer ones. */
export const COMPANY_ID = 10;

export function showingCompanies<Marker extends HomeMarker>(markers: Marker[]): Marker[] {
  return markers.map((marker) => ({ ...marker, show: marker.id.length <= COMPANY_ID }));
}

/** The markers with only a company's projects shown. When it has none, the user is told and nothing is to change. */
export function showingProjectsOf<Marker extends HomeMarker>(
  company: Pick<HomeMarker, 'id'>,
  markers: Marker[],
  isWanted: (project: Marker) => unknown = () => true,
): Marker[] | undefined {
  const isShown = (one: Marker) => one.id !== company.id && one.id.startsWith(company.id) && !!isWanted(one);
  if (markers.some(isShown)) return markers.map((one) => ({ ...one, show: isShown(one) }));
  toast('暂无项目');
  return undefined;
}

/*
 * Opens the location picker with the address and position a record already has, and copies the
 * choice into that same record. Callers get nothing back: the object they passed changes once the
 * user has picked.
 */
import { map, type Observable } from 'rxjs';
import type { EngineeringSite } from '@app/api/v2/organisation/engineering.model';
import type { RegionExtension } from '@app/api/v2/organisation/region.model';
import type { Navigator } from '@app/core/navigator';
import type { PickedLocation } from '../position/picked-location.model';

/** Lets the user pick where a project lies, and writes it into the record. */
export function locateProject(nav: Navigator, extend: RegionExtension): void {
  pick(nav, extend.address, extend.latitudeAndLongitude).subscribe((place) => Object.assign(extend, place));
}

/** The same for a site. */
export function locateSite(nav: Navigator, site: EngineeringSite): void {
  // A site keeps its address under another name, so the fields are mapped before they are copied.
  pick(nav, site.siteAddress, site.latitudeAndLongitude).subscribe(({ address, latitudeAndLongitude }) =>
    Object.assign(site, { siteAddress: address, latitudeAndLongitude }),
  );
}

/**
 * The defaults replace undefined, but not null. A missing district or name counts as empty text,
 * so the address is never "undefined".
 */
function pick(nav: Navigator, name = '', location = '') {
  const picked: Observable<PickedLocation> = nav.modal(() => import('../position/location-picker.page'), {
    item: { name, location },
  });
  return picked.pipe(
    map((place) => ({ latitudeAndLongitude: place.location, address: (place.district ?? '') + (place.name ?? '') })),
  );
}

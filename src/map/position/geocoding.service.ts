import { Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { Http, parseBody, type ParameterPairs } from '@app/platform/http';
import { settings } from '@app/settings';
import type { PickedLocation } from './picked-location.model';

const CITY = '35';

/** Places by their names, and addresses by their positions, from the online map service. */
@Injectable({ providedIn: 'root' })
export class GeocodingService {
  private readonly http = new Http();

  tips(keywords: string): Observable<PickedLocation[]> {
    const { tipsKey } = settings.maps.geocoding;
    return this.get('/v3/assistant/inputtips', { key: tipsKey, city: CITY, keywords }).pipe(
      // What has no position, such as a bus line, can't be picked.
      map(({ tips = [] }) => tips.filter(({ location }: PickedLocation) => typeof location === 'string' && location)),
    );
  }

  /** Nothing when the service doesn't know the place. */
  address(location: string): Observable<PickedLocation | undefined> {
    const values = { poitype: '', radius: '10', extensions: 'all', batch: 'false', roadlevel: '0' };
    const { addressKey } = settings.maps.geocoding;
    return this.get('/v3/geocode/regeo', { key: addressKey, location, ...values }).pipe(
      map(({ regeocode }) => regeocode && { location, district: regeocode.formatted_address }),
    );
  }

  private get(path: string, values: Record<string, string>): Observable<any> {
    const params: ParameterPairs = Object.entries(values);
    return this.http
      .request('GET', settings.maps.geocoding.address + path, { params })
      .pipe(map(({ body }) => parseBody(body) ?? {}));
  }
}

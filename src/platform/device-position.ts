import { Geolocation, type Position } from '@capacitor/geolocation';
import { Observable } from 'rxjs';

/** Follows the phone's position (WGS-84) until nobody listens any more. Errors are logged, since the next fix may come. */
export function devicePositions(): Observable<Position['coords']> {
  return new Observable((subscriber) => {
    const options = { enableHighAccuracy: true, maximumAge: 10_000 };
    const watch = Geolocation.watchPosition(options, (position, error) => {
      if (position) subscriber.next(position.coords);
      else console.warn('no position:', error);
    });
    watch.catch((error) => subscriber.error(error));
    return () => void watch.then((id) => Geolocation.clearWatch({ id })).catch(() => undefined);
  });
}

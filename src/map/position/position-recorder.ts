import { concatMap, first, map, timeout, type Observable, type ObservableInput } from 'rxjs';
import { notSaved } from '@app/core/local/local-table';
import { toast } from '@app/core/toast';
import { asSameUser, isOtherUser } from '@app/core/user/same-user';
import { Velmor } from '@app/core/velmor';
import { devicePositions } from '@app/platform/device-position';
import { CoordTransform, type Position } from '../coordinates/coord-transform';

/** A later fix would tell where the user has gone since. */
const LONGEST_WAIT = 120_000;

/** Where the phone is, in GCJ-02. Waits until it knows, so a page takes it until it goes. */
export function firstFix(): Observable<Position> {
  return devicePositions().pipe(
    first(({ longitude }) => !!longitude),
    map(({ longitude, latitude }) => new CoordTransform().wgs84togcj02(longitude, latitude)),
  );
}

/** Begins at once and outlives the page: stores the next fix, "longitude,latitude", or says that it could not. */
export function recordPosition(store: (lngAndLat: string) => ObservableInput<unknown>): void {
  let hasFix = false;
  firstFix()
    .pipe(
      timeout(LONGEST_WAIT),
      asSameUser(),
      concatMap((position) => {
        hasFix = true;
        return store(position.join());
      }),
    )
    .subscribe({
      error: (failure) => {
        if (hasFix) notSaved()(failure);
        else if (!isOtherUser(failure)) Velmor.error(() => toast('未能获取位置，请检查定位权限'))(failure);
      },
    });
}

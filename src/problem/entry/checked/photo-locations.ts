/*
 * Works out the place of a photo and then stores it as a row that ties the photo to its batch.
 * Nothing is stored before the returned observable is subscribed to.
 */
import dayjs from 'dayjs';
import { concatMap, first, map, of, type Observable } from 'rxjs';
import type { BatchRecord } from '@app/api/v2/batch.model';
import type { FileRecord } from '@app/api/v2/file.model';
import type { LocalBizType } from '@app/core/local/modules/local-biz-type';
import { Velmor } from '@app/core/velmor';
import { CoordTransform } from '@app/map/coordinates/coord-transform';
import { PhotoSource } from '@app/media/camera/photo-source';
import { devicePositions } from '@app/platform/device-position';

/** Records where a photo of an inspection was taken: one from the album says so itself, for another the phone is asked. */
export function recordPhotoLocation(
  local: Pick<LocalBizType, 'localLocationInfo'>,
  batch: BatchRecord,
  photo: FileRecord,
): Observable<unknown> {
  // Readings of the phone without a longitude, or with 0, are passed over. The next one is
  // converted from WGS-84 to GCJ-02 and joined with a comma; `first` fails if the stream ends
  // before that. An album photo without coordinates still gets a row.
  const place: Observable<{ lngAndLat: string; locationType: string | number }> =
    photo.sourceType === PhotoSource.Album
      ? of({ lngAndLat: photo.latlng ?? '', locationType: 1 })
      : devicePositions().pipe(
          first(({ longitude }) => !!longitude),
          map(({ longitude, latitude }) => new CoordTransform().wgs84togcj02(longitude, latitude).join()),
          map((lngAndLat) => ({ lngAndLat, locationType: '1' })),
        );
  // Each row gets a new id, so the place of a photo is found by `locationId`.
  return place.pipe(
    concatMap((where) =>
      local.localLocationInfo.addOrUpdate({
        id: Velmor.uuid(),
        pId: batch.id,
        projectId: batch.regionId,
        projectName: batch.name,
        teamId: batch.teamId,
        locationId: photo.id,
        appCreationTime: dayjs(photo.creationTime).toISOString(),
        ...where,
      }),
    ),
  );
}

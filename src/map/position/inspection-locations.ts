import dayjs from 'dayjs';
import { EMPTY, concatMap } from 'rxjs';
import type { BatchRecord } from '@app/api/v2/checks/batch.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { InspectionLocation } from '@app/api/v2/safety/safety-patrol.model';
import type { LocalBizType } from '@app/core/inspections/local-biz-type';
import { Velmor } from '@app/core/velmor';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { recordPosition } from './position-recorder';

/** A photo that tells its own position has a number, what the phone was asked for a text. */
export const LocationType = { AlbumPhoto: 1, Photo: '1', Start: '2', End: '4' } as const;

type Store = Pick<LocalBizType, 'localLocationInfo' | 'localBiz296Config' | 'files'>;
type Occasion = Pick<InspectionLocation, 'locationType' | 'locationId' | 'appCreationTime'>;

/** Records where a picket check starts or ends. The batch is read when the fix comes: its id may change until then. */
export function recordLocation(local: Store, batch: BatchRecord, occasion: Occasion): void {
  recordPosition((lngAndLat) => local.localLocationInfo.addOrUpdate(location(batch, lngAndLat, occasion)));
}

/** Records where a photo was taken, in an inspection that asks for it. One from the album says so itself. */
export function recordPhotoLocation(local: Store, batch: BatchRecord, photo: FileRecord): void {
  if (!local.localBiz296Config) return;
  const taken = { locationId: photo.id, appCreationTime: dayjs(photo.creationTime).toISOString() };
  const at = (lngAndLat: string, locationType: string | number) =>
    location(batch, lngAndLat, { ...taken, locationType });
  if (photo.sourceType === PhotoSource.Album)
    return local.localLocationInfo.addOrUpdateInvoke(at(photo.latlng ?? '', LocationType.AlbumPhoto));
  recordPosition((lngAndLat) =>
    local.files
      .get(photo.id)
      .pipe(
        concatMap((kept) => (kept ? local.localLocationInfo.addOrUpdate(at(lngAndLat, LocationType.Photo)) : EMPTY)),
      ),
  );
}

function location({ id, regionId, name, teamId }: BatchRecord, lngAndLat: string, occasion: Occasion) {
  return { id: Velmor.uuid(), pId: id, projectId: regionId, projectName: name, teamId, lngAndLat, ...occasion };
}

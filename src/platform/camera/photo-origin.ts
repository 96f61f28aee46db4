import dayjs from 'dayjs';

export interface PhotoOrigin {
  time?: Date;
  /** Longitude and latitude as the satellites give them (WGS-84). */
  position?: [number, number];
}

/** When and where a photo was taken, as far as the picture carries it. */
export async function readOrigin(photo: Blob): Promise<PhotoOrigin> {
  const { load } = await import('exifreader');
  try {
    const { exif, gps } = load(await photo.arrayBuffer(), { expanded: true });
    const taken = exif?.DateTimeOriginal?.description.replace(/^(\d+):(\d+):/, '$1-$2-');
    const time = dayjs(taken ?? '');
    const { Longitude, Latitude } = gps ?? {};
    return {
      // A camera whose clock was never set writes zeros, or when its clock began.
      time: time.year() > 2000 ? time.toDate() : undefined,
      position: Longitude && Latitude ? [Longitude, Latitude] : undefined,
    };
  } catch {
    return {};
  }
}

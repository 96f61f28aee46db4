/** The numbers of a position text, "longitude,latitude", as a raster map and the records want them: latitude first. */
export function readLatLng(text?: string | null): [latitude: number, longitude: number] | undefined {
  const [longitude, latitude] = (text ?? '').split(',').map((part) => (part.trim() ? Number(part) : Number.NaN));
  return Number.isFinite(longitude) && Number.isFinite(latitude) ? [latitude, longitude] : undefined;
}

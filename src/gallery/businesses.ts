import type { GalleryEntry } from './gallery-entry';

/** Whose pages the gallery shows: each folder keeps its entries itself. */
export const businesses: Record<string, () => Promise<{ default: GalleryEntry[] }>> = {
  auth: () => import('@app/auth/auth.gallery'),
  desktop: () => import('@app/desktop/desktop.gallery'),
  map: () => import('@app/map/map.gallery'),
  media: () => import('@app/media/media.gallery'),
};

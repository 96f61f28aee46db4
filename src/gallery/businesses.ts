/*
 * Maps the first part of a gallery address to a function that imports that folder's list of
 * entries. Nothing loads until a function is called, so opening one page fetches the list of its
 * own business alone, while the full listing calls them all. A key is both the heading shown and
 * the word used in links, so renaming one changes the addresses of its pages.
 */
import type { GalleryEntry } from './gallery-entry';

/** Whose pages the gallery shows: each folder keeps its entries itself. */
export const businesses: Record<string, () => Promise<{ default: GalleryEntry[] }>> = {
  acceptance: () => import('@app/acceptance/acceptance.gallery'),
  auth: () => import('@app/auth/auth.gallery'),
  dangerous: () => import('@app/dangerous/dangerous.gallery'),
  desktop: () => import('@app/desktop/desktop.gallery'),
  map: () => import('@app/map/map.gallery'),
  material: () => import('@app/material/material.gallery'),
  media: () => import('@app/media/media.gallery'),
  message: () => import('@app/message/message.gallery'),
  gallery: () => import('./gallery.gallery'),
  filters: () => import('@app/widgets/filter-pages/filter-pages.gallery'),
  widgets: () => import('@app/widgets/widgets.gallery'),
  measure: () => import('@app/measure/measure.gallery'),
  progress: () => import('@app/progress/progress.gallery'),
  problem: () => import('@app/problem/problem.gallery'),
  supervise: () => import('@app/supervise/supervise.gallery'),
  report: () => import('@app/report/report.gallery'),
  records: () => import('@app/acceptance/records/records.gallery'),
  safety: () => import('@app/safety/safety.gallery'),
};

import type { GalleryEntry } from '@app/gallery/gallery-entry';

const entries: GalleryEntry[] = [];

export default entries;

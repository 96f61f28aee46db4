import type { GalleryEntry } from '@app/gallery/gallery-entry';
import { entryEntries } from './packages/entry.gallery';

const entries: GalleryEntry[] = [...entryEntries];

export default entries;

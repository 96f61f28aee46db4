import { SectionTable } from './section-table';

/** Kept up to date by the version sync. */
export class LocalSection extends SectionTable {}

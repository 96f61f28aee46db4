import { RegionLayoutTable } from './region-layout-table';

/** Kept up to date by the version sync. */
export class LocalRegionAndHouse extends RegionLayoutTable {}

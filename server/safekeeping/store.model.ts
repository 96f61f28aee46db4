import type { Api } from '../../src/api/api';
import type { LocalTable } from '../../src/core/local/local-table';
import type { LocalBizModule } from '../../src/core/local/modules/local-biz-module';
import type { LocalPackages } from '../../src/core/local/packages/local-packages';
import type { Site } from '../site';

/** What the contract test needs to know of a store. It works in the first package that the list offers. */
export interface Store<Module extends LocalBizModule = any> {
  packages(api: Api, site: string): LocalPackages<Module>;
  /** Saves a record as the business's page does, a new one for each number. The test adds the photos. */
  record(module: Module, number: number, site: Site): Promise<Saved>;
  /** The id of the user under whom the sample site has the record, once for each time that it has it. */
  authors(site: Site, id: string): (string | number | undefined)[];
  /** Another business that keeps its records in the same tables. */
  besides?: Store;
  /** The server appends the rows, so a lost answer may double one. */
  appends?: boolean;
  /** For records about a subject of the server: closes it, or takes it away where that is not the same. */
  end?(site: Site, id: string, isGone?: boolean): void;
  /** For records that take the place of the server's, whoever has made these. */
  rivals?: Rivals<Module>;
  /** All rows go in one request that is never taken apart. */
  isOneRequest?: boolean;
  meeting?: Meeting<Module>;
  /** Who records, and on which site: 1001 on "STUVK" when left out. */
  user?: number;
  site?: string;
}

export interface Saved {
  id: string;
  table: LocalTable<any>;
  /** The group of its photos; none where the business takes no photos. */
  group?: string;
}

/** What two phones make of one record of the package. It has two parts, each of which says a number. */
export interface Rivals<Module> {
  change(module: Module, part: number, value: string): Promise<unknown>;
  /** What the parts say on the server. */
  found(site: Site): string[];
}

/** For records whose ids follow from their places: what colleagues with packages of one morning record at one place. */
export interface Meeting<Module> {
  /** Yields the group of its photos. */
  record(module: Module, place: number, name: string): Promise<string>;
  /** What the sample site has of that place, each with the group of its photos. */
  found(site: Site, regionId: string, place: number): { name: string; group: string }[];
}

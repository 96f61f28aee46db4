import type { Region } from '@app/api/v2/organisation/region.model';

/** The `projectCompanyName` of a project or region that the server no longer lists. */
export const REMOVED = 'rm';

interface PackageEntry extends Omit<Partial<Region>, 'id' | 'name' | 'children'> {
  id: string;
  name: string;
  /** `REMOVED`, where the server no longer lists it. */
  projectCompanyName?: string;
  /** When the user put it before the others. */
  pinnedAt?: number;
}

/** A region whose package is on the phone or can be downloaded. */
export interface PackageRegion extends PackageEntry {
  /** How far a running download or upload is: "40%". */
  extends?: string | null;
  /** A refresh has broken off: some of its tables are new and others old. */
  isPartial?: boolean;
  /** Set by the lists: something was recorded and waits, or is put aside. */
  offline?: boolean;
  /** Set by the lists: why the server has refused something that waits. */
  refusal?: string;
}

/** A project with the regions whose packages are on the phone, or with those that the server offers. */
export interface PackageProject extends PackageEntry {
  /** "local" when its regions are on the phone. */
  sourceId?: string;
  children: PackageRegion[];
}

/** A kind of records that a package holds, where a business has several. */
export interface BusinessChoice {
  label: string;
  value: string | number;
}

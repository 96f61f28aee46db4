import type { BusinessChoice, PackageProject, PackageRegion } from '@app/core/local/packages/package.model';

/** A region as the package lists hand it on. */
export interface OpenedRegion extends PackageRegion {
  parent: PackageProject;
  /** The kind of records that the user chose, where a business has several. */
  value?: BusinessChoice['value'];
}

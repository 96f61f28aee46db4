import type { SignedInUser } from './signed-in-user.model';

/* For whom a tile of the workbench or an entry of the report centre is. */

/** The set is the sum of its role types. While nobody is signed in, the role type is 0 and lies in every set. */
export const hasAnyRole =
  (set: number) =>
  ({ roleType }: { roleType: number }) =>
    (roleType | set) === set;

/** The administrator works everywhere. */
export function worksOn({ id, enterprise }: SignedInUser, projects: string[]): boolean {
  return (
    String(id) === '1' || !!enterprise.regions?.some((region) => projects.some((one) => region.id.startsWith(one)))
  );
}

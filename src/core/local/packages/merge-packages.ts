import { REMOVED, type PackageProject } from './package.model';

/**
 * Gives the packages on the phone their places in the server's list and marks what that list lacks. Yields the server's
 * projects with the regions that are not on the phone.
 */
export function mergePackages(local: PackageProject[], server: PackageProject[]): PackageProject[] {
  for (const project of local) {
    const offered = place(project, server);
    project.extend = offered?.extend ?? project.extend;
    const regions = offered?.children ?? [];
    for (const region of project.children) place(region, regions);
    project.property = regions.findLast(({ property }) => property)?.property ?? project.property;
  }
  const known = new Set(local.flatMap(({ children }) => children.map(({ id }) => id)));
  return server
    .map((project, orderNo) => ({
      ...project,
      orderNo,
      children: (project.children ?? [])
        .map((region, position) => ({ ...region, orderNo: position }))
        .filter(({ id }) => !known.has(id)),
    }))
    .filter(({ children }) => children.length);
}

function place<Entry extends Pick<PackageProject, 'id' | 'orderNo' | 'projectCompanyName'>>(
  entry: Entry,
  listed: Entry[],
): Entry | undefined {
  const position = listed.findIndex(({ id }) => id === entry.id);
  if (position < 0) entry.projectCompanyName = REMOVED;
  else entry.orderNo = position;
  return listed[position];
}

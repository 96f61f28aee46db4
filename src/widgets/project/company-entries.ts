import { enterpriseOf } from '@app/api/region-ids';
import type { Enterprise } from '@app/api/v2/organisation/enterprise.model';
import { ProjectStatus, type Project } from '@app/api/v2/organisation/region.model';

/** A company or a project; the length of its id tells which. */
export interface CompanyEntry {
  id: string;
  name: string;
  /** The name after the enterprise's, where it has one. */
  fullName: string;
  status?: number;
  /** Latitude and longitude. */
  latlng?: number[];
}

/**
 * The companies of an enterprise tree and the projects under construction. Offers what has a position on the map; with
 * `ownId` it offers the companies of that enterprise and every project with an extension record instead, and
 * `withRegions` all that lies below the top of the tree, whatever its level.
 */
export function companyEntries(
  [top]: Enterprise[],
  projects: Project[],
  ownId?: string,
  withRegions = false,
): CompanyEntry[] {
  const isOffered = (company: Enterprise) =>
    ownId === undefined
      ? !!company.latitudeAndLongitude && (company !== top || company.id.length !== 7)
      : company.id.startsWith(ownId) && (company.id.length > 7 || (withRegions && company !== top));
  const companies = withAllBelow(top)
    .filter(isOffered)
    .map((company) => entryOf(company, company === top ? company.enterpriseName : '', company));

  const ownerOf = (project: Project) =>
    companies.find(({ id }) => ownId !== undefined && id === enterpriseOf(project.id))?.name ?? project.enterpriseName;
  const built = projects
    .filter(({ status, extend }) => status === ProjectStatus.UnderConstruction && extend)
    .filter(({ extend }) => ownId !== undefined || extend!.latitudeAndLongitude)
    .map((project) => entryOf(project, ownerOf(project), project.extend!));
  return [...companies, ...built];
}

function withAllBelow(company?: Enterprise): Enterprise[] {
  return company ? [company, ...(company.children ?? []).flatMap(withAllBelow)] : [];
}

function entryOf(
  { id, name, aliasName }: Enterprise | Project,
  owner = '',
  { status, latitudeAndLongitude }: Pick<Enterprise, 'status' | 'latitudeAndLongitude'>,
): CompanyEntry {
  const shown = aliasName || name;
  const latlng = latitudeAndLongitude?.split(',').map(Number).reverse();
  return { id, name: shown, fullName: owner + shown, status, latlng };
}

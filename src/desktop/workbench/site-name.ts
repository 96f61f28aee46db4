import type { SiteRecord } from '@app/core/user/signed-in-user.model';

/** A site that the configuration does not name goes by the user's unit there; where he has several, they tell them apart. */
export function siteName({ id, name, unitName }: SiteRecord, sites: SiteRecord[]): string {
  if (!name) return unitName;
  return sites.filter((site) => site.id === id).length > 1 ? `${name}（${unitName}）` : name;
}

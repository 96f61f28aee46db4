import type { SiteRecord } from '@app/core/user/signed-in-user.model';

/** A site that the configuration does not name goes by the user's unit there. */
export function siteName({ name, unitName }: SiteRecord): string {
  return name || unitName;
}

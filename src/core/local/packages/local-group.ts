import { firstValueFrom } from 'rxjs';
import { Velmor } from '../../velmor';
import type { LocalPackages } from './local-packages';

export interface GroupMember {
  local: LocalPackages<any>;
  property: string;
}

/** Tells for each of several businesses whether recorded data waits for its upload. */
export class LocalGroup {
  /** One record for all groups: a tile's mark may hang on a business of another group. */
  private static shared: { site?: string; flags: Record<string, boolean> } = { flags: {} };

  constructor(private readonly members: GroupMember[]) {
    const site = members[0]?.local.enterpriseId;
    if (site !== LocalGroup.shared.site) LocalGroup.shared = { site, flags: {} };
  }

  get flags(): Record<string, boolean> {
    return LocalGroup.shared.flags;
  }

  /** Begins at once. A flag whose data cannot be read stays as it was. */
  async refresh(): Promise<void> {
    const { flags } = this;
    await Promise.all(
      this.members.map(async ({ local, property }) => {
        try {
          flags[property] = await firstValueFrom(local.hasOffline());
        } catch (error) {
          Velmor.error()(error);
        }
      }),
    );
  }
}

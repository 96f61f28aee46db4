/*
 * Saves a special check the way `checks` does for any module, then patches the saved matter before
 * returning it. The patch needs the id from the first step, so the order is fixed. Authors are
 * found by the same shared store.
 */
import { firstValueFrom } from 'rxjs';
import type { LocalSpecialCheck } from '../../../src/safety/special-check/local-special-check';
import { LocalSpecialCheckPackages } from '../../../src/safety/special-check/local-special-check-packages';
import type { Store } from '../store.model';
import { checks } from './checks';

const anyCheck = checks(LocalSpecialCheckPackages);

/** Only a check that is ready goes up. */
export const specialCheck: Store<LocalSpecialCheck> = {
  packages: (api, site) => new LocalSpecialCheckPackages(api, site),
  async record(module, number, site) {
    const saved = await anyCheck.record(module, number, site);
    await firstValueFrom(module.matters.patch(null, { id: saved.id, options: 2 }));
    return saved;
  },
  authors: anyCheck.authors,
};

/*
 * Confirms a new delivery through the app's own `confirm` and looks for it among the site's
 * material batches. For rivals, two reviews of one existing delivery each change the remark on a
 * different line, and `found` returns the remarks in line order, so that `part` is also the
 * position in its result.
 */
import { firstValueFrom, lastValueFrom } from 'rxjs';
import { SupplyType } from '../../../src/api/v2/materials/material.model';
import { copyRecord } from '../../../src/core/local/storage/copy-record';
import { Velmor } from '../../../src/core/velmor';
import type { LocalMaterial } from '../../../src/material/store/local-material';
import { LocalMaterialPackages } from '../../../src/material/store/local-material-packages';
import { optionGroup } from '../../../src/material/store/photo-groups';
import { linesOf } from '../../../src/material/store/result-rules';
import { Site } from '../../site';
import { materialBatches } from '../../site/quality/material-batches';
import type { Store } from '../store.model';

const DELIVERY = 'delivery-2';

export const materials: Store<LocalMaterial> = {
  packages: (api, site) => new LocalMaterialPackages(api, site),
  async record(local) {
    const { enterpriseId, regionId } = local;
    const id = Velmor.uuid();
    // A new `Site` makes its lists afresh, so the template is the delivery as first made, whatever
    // has since changed on the running site.
    const delivery = materialBatches(new Site()).find('delivery-1')!;
    const { regionName, approachDate, batchNumber, materialAcceptance } = delivery;
    const head = { id, enterpriseId, regionId, regionName, approachDate, batchNumber };
    // `lastValueFrom` waits until the whole confirmation completes; `firstValueFrom` would
    // unsubscribe after the first value.
    await lastValueFrom(local.confirm({ ...head, supplyType: SupplyType.Developer, materialAcceptance }));
    return { id, table: local.localRecord_up, group: optionGroup(id, 1) };
  },
  authors: (site, id) =>
    site
      .get(materialBatches)
      .all((batch) => batch.id === id)
      .map(({ creatorUserId }) => creatorUserId),
  rivals: {
    /** The remarks on the two lines of a delivery. */
    async change(local, part, remark) {
      const record = (await firstValueFrom(local.localRecord_down.get(DELIVERY)))!;
      // The remark goes on a copy, because `review` is given the record as it was beside the
      // reviewed one.
      const reviewed = copyRecord(record);
      linesOf(reviewed)[part].remark = remark;
      await lastValueFrom(local.review(reviewed, record));
    },
    found: (site) => linesOf(site.get(materialBatches).find(DELIVERY)!).map(({ remark }) => remark!),
  },
};

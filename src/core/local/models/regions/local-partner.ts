/*
 * Keeps one list of construction partners for each enterprise. It belongs to no region, so the
 * region id is empty and the table is named after the enterprise.
 */
import type { Api } from '@app/api/api';
import type { PartnerEnterprise } from '@app/api/v2/organisation/enterprise.model';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import { DownloadTable } from '../../transfer/download-table';

/** The construction units that an enterprise works with. */
export class LocalPartner extends DownloadTable<PartnerEnterprise> {
  constructor(api: Api, enterpriseId: string) {
    super(
      api,
      enterpriseId,
      '',
      {
        table: `partner_${enterpriseId}`,
        // The type narrows the list; the nulls keep `options` in its place.
        request: (options) =>
          api.enterprises.partners(enterpriseId, PartnerType.Construction, null, null, null, null, null, options),
      },
      [],
    );
  }
}

import { Pipe, type PipeTransform } from '@angular/core';
import type { Region } from '@app/api/v2/organisation/region.model';

/** Names the regions that a batch covers; the current one is named only when it stands alone. */
@Pipe({ name: 'regionNames' })
export class RegionNamesPipe implements PipeTransform {
  transform(
    records: { regionId: string }[] | null | undefined,
    regions: Pick<Region, 'id' | 'name'>[],
    current?: Pick<Region, 'id'> | null,
  ): string {
    const ids = new Set((records ?? []).map(({ regionId }) => regionId));
    if (ids.size > 1 && current) ids.delete(current.id);
    return regions
      .filter(({ id }) => ids.has(id))
      .map(({ name }) => name)
      .join(',');
  }
}

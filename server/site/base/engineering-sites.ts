import type { EngineeringSite } from '../../../src/api/v2/organisation/engineering.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { Site } from '../../site';
import { Table } from '../../table';
import { regions } from './regions';

/** Every stage begins with the gate through which its material comes. */
export const engineeringSites = (site: Site) =>
  new Table<EngineeringSite>(
    site
      .get(regions)
      .all(({ regionType }) => regionType === RegionType.Project)
      .flatMap(({ name, extend, children }) =>
        children.map(({ id, sourceId }) => ({
          id: `site-${id}`,
          engineeringId: id,
          sourceId,
          siteName: `${name}南门`,
          siteAddress: extend!.address,
          latitudeAndLongitude: extend!.latitudeAndLongitude,
        })),
      ),
  );

import { firstValueFrom } from 'rxjs';
import type { MeasurePointCtrl } from '../../../src/measure/packages/measure-point-ctrl';
import { LocalMeasurePointPackages } from '../../../src/measure/store/local-measure-point-packages';
import { geometries } from '../../site/base/geometries';
import type { Store } from '../store.model';

export const presetPoints: Store<MeasurePointCtrl> = {
  packages: (api, site) => new LocalMeasurePointPackages(api, site),

  async record({ localMeasureGeo: table, regionId }, number) {
    const [id, group] = [`point${number}`, `measure-geo-${regionId}-floor--T${number}`];
    await firstValueFrom(table.setGroup(group, [{ id, group, uniqueId: 'floor', geometry: '-40,60', extend: '2900' }]));
    return { id, table };
  },

  authors: (site, id) =>
    site
      .get(geometries)
      .all((point) => point.id === id)
      .map((point) => (point as { creatorUserId?: string }).creatorUserId),
};

/*
 * Saves preset measuring points by group and reads them back from the site's geometries.
 * `setGroup` takes the new points of a group together with those known before, so a change has to
 * hand over the complete group. In `rivals` two people each add a point to one shared group, and
 * `found` returns the `extend` of both.
 */
import { firstValueFrom } from 'rxjs';
import type { DrawingGeometry } from '../../../src/api/v2/files/drawing.model';
import type { MeasurePointCtrl } from '../../../src/measure/packages/measure-point-ctrl';
import { LocalMeasurePointPackages } from '../../../src/measure/store/local-measure-point-packages';
import { geometries } from '../../site/base/geometries';
import type { Store } from '../store.model';

/**
 * Region 'R' and target 'T3' give 'measure-geo-R-floor--T3'.
 */
const groupOf = (regionId: string, target: string) => `measure-geo-${regionId}-floor--${target}`;

export const presetPoints: Store<MeasurePointCtrl> = {
  packages: (api, site) => new LocalMeasurePointPackages(api, site),

  async record({ localMeasureGeo: table, regionId }, number) {
    // The id follows from the number, so recording the same number again writes the same point.
    const [id, group] = [`point${number}`, groupOf(regionId, `T${number}`)];
    await firstValueFrom(
      table.setGroup(group, [{ id, group, uniqueId: 'floor', geometry: '-40,60', extend: '2900' }], []),
    );
    return { id, table };
  },

  authors: (site, id) =>
    site
      .get(geometries)
      .all((point) => point.id === id)
      .map((point) => (point as { creatorUserId?: string }).creatorUserId),

  rivals: {
    async change({ localMeasureGeo: table, measureGeo, regionId }, part, extend) {
      const group = groupOf(regionId, 'shared');
      const isOfGroup = (point: DrawingGeometry) => point.group === group;
      const downloaded = await firstValueFrom(measureGeo.findAll(isOfGroup));
      // Everyone else's points stay in the list; only an earlier version of this part's own point
      // is left out, to be replaced below.
      const points = downloaded.filter(({ id }) => id !== `part${part}`);
      const point = { id: `part${part}`, group, uniqueId: 'floor', geometry: '-40,60', extend };
      await firstValueFrom(table.setGroup(group, [...points, point], downloaded));
    },
    found: (site) => ['part0', 'part1'].map((id) => site.get(geometries).find(id)?.extend as string),
  },
};

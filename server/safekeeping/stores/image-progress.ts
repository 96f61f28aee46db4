/*
 * Saves a scene record for the current region under a new id and finds its creators among the
 * site's scene records by that id. Region and id together also make the photo group, so each
 * record has a group of its own.
 */
import { firstValueFrom } from 'rxjs';
import { Velmor } from '../../../src/core/velmor';
import { photoGroup, type LocalScene } from '../../../src/progress/scene/local-scene';
import { LocalScenePackages } from '../../../src/progress/scene/local-scene-packages';
import { sceneRecords } from '../../site/progress/image-progress';
import type { Store } from '../store.model';

export const imageProgress: Store<LocalScene> = {
  packages: (api, site) => new LocalScenePackages(api, site),

  async record({ localSceneList: table, regionId }) {
    const id = Velmor.uuid();
    await firstValueFrom(table.addOrUpdate({ id, regionId, reportDate: '2026-05-20', phaseName: '主体施工' }));
    return { id, table, group: photoGroup(regionId, id) };
  },

  authors: (site, id) =>
    site
      .get(sceneRecords)
      .all((record) => record.id === id)
      .map(({ creatorUserId }) => creatorUserId),
};

/*
 * Keeps the records of the real scene, sends warnings to people, and reports the progress of
 * floors and their faces. For the progress, the stored accepted faces are joined with entries
 * derived from batch checks on each request, so checkedFaces has to give the same fields as the
 * stored ones. The files of a face are found through the group that faceGroup makes of region,
 * opinion and flags.
 */
import { randomUUID } from 'node:crypto';
import { PointResult } from '../../../src/api/v2/checks/batch.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import type { SceneRecord } from '../../../src/api/v2/organisation/region.model';
import type { FaceProgress } from '../../../src/api/v2/progress/progress.model';
import { now } from '../../dates';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { tell } from '../../site/base/messages';
import { people } from '../../site/base/people';
import { files } from '../../site/files';
import { acceptedFaces, ALL_FACES, faceGroup, sceneRecords } from '../../site/progress/image-progress';
import { isPassed, mattersOf } from '../../site/quality/batch-checks';
import { batches } from '../../site/quality/batches';

/** A batch that names no faces is about its whole floor. */
const checkedFaces = (site: Site, buildingId: string): FaceProgress[] =>
  site
    .get(batches)
    .all(({ regionId }) => regionId.startsWith(buildingId))
    .flatMap(({ id, libraryId = '', regionId, opinion }) =>
      mattersOf(site, id).map((matter) => ({
        libraryId,
        regionId,
        roleType: matter.roleType === EnterpriseType.Construction ? 2 : 1,
        opinion: Number(opinion) || ALL_FACES,
        superResult: isPassed(matter) ? 1 : PointResult.Burst,
      })),
    );

export default answers({
  /** The latest first; of one day, the one that came last. */
  'regions.realSceneGet': ({ regionId }, { site }) =>
    site
      .get(sceneRecords)
      .all((record) => record.regionId === regionId)
      .reverse()
      .sort((one, other) => other.reportDate.localeCompare(one.reportDate)),

  'regions.realScenePut': ({ regionId, body }, { site, user }) => {
    // Region and creator stand after the spread, so the region asked for and the signed-in user
    // prevail over what the body says.
    site.get(sceneRecords).put(body.map((one: SceneRecord) => ({ ...one, regionId, creatorUserId: String(user.id) })));
    return true;
  },

  'sourceExtension.sendWarningMessage': ({ body }, { site }) => {
    // People without a user name are left out of the warning.
    const readers = site.get(people).all(({ userName }) => userName);
    for (const { messageType: kind, title, content, level } of body.data) {
      // Made once per warning, so all its readers share one task id and time, while the next
      // warning in the same call gets its own.
      const news = { taskId: randomUUID(), kind, title, content, level, creationTime: now() };
      tell(
        site,
        news,
        readers.map(({ id }) => id),
      );
    }
    return true;
  },

  'progres.progressOfImageDetailEpc': ({ regionId = '', libraryIds = '' }, { site }) =>
    [...site.get(acceptedFaces), ...checkedFaces(site, regionId)].filter(
      (record) => record.regionId.startsWith(regionId) && libraryIds.split(',').includes(record.libraryId),
    ),

  'progres.libraryProgressFileEpc': ({ regionId = '', opinion, flags }, { site }) =>
    site.get(files).all(({ group }) => group === faceGroup(regionId, opinion, flags)),
});

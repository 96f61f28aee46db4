/*
 * Keeps dangerous sub-projects together with a log of the operations on them. The three writing
 * answers go through one function that merges what was sent into the stored sub-project and adds a
 * log entry, so the two tables move together. Creating and patching then also copy photos between
 * groups, which makes a picture taken in one place appear in another. The reading answers prepare
 * the next operation or list the logged ones in reverse.
 */
import { randomUUID } from 'node:crypto';
import { DangerousAction, type DangerousProject } from '../../../src/api/v2/safety/dangerous.model';
import { mainGroup, operationGroup } from '../../../src/dangerous/store/photo-groups';
import type { Call } from '../../call';
import { now } from '../../dates';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { regions } from '../../site/base/regions';
import { dangerousOperations, dangerousProjects, registered } from '../../site/dangerous/dangerous-projects';
import { files } from '../../site/files';

const operationsOf = (site: Site, id: string) =>
  site.get(dangerousOperations).all(({ dangerousId }) => dangerousId === id);

/**
 * Copies the photos of the source group into another group. The new id is built from the group and
 * the old id, so the originals stay where they are and copying again yields the same ids.
 */
function showAlsoIn(site: Site, group: string, source?: string): void {
  const photos = site.get(files).having('group', source);
  site.get(files).put(photos.map((file) => ({ ...file, id: `${group}-${file.id}`, group })));
}

/** Keeps the sub-project as it was sent, and logs its operation. A work record is known again by its group. */
function change({ site, user }: Call, { record, ...sent }: DangerousProject): void {
  const stored = site.get(dangerousProjects).find(sent.id);
  const all = [...(stored?.records ?? []), ...(sent.records ?? [])];
  // A Map keeps the last entry for a key at the place of the first: stored g1, g2 and sent g2, g3
  // give g1, the sent g2, g3. Records without an id receive one here.
  const records = [...new Map(all.map((one) => [one.groupId, { ...one, id: one.id ?? randomUUID() }])).values()];
  const project = { ...stored, ...sent, records, lastModificationTime: now() };
  // Taken from the merged sub-project, so the log entry has these values even when an update did
  // not send them.
  const { implementName, implementDate1, implementDate2, dynamicLevel } = project;
  const by = { creationTime: now(), creationName: user.name, creatorUserId: user.id };
  site.get(dangerousProjects).put([project]);
  // The stamp is spread last, so the time and user set here win over those in the sent record.
  site
    .get(dangerousOperations)
    .put([{ ...record!, implementName, implementDate1, implementDate2, dynamicLevel, ...by }]);
}

export default answers({
  /** The second stages have yet to be assigned, but for the one on which a pit has been reported. */
  'dangerous.querySupervise': ({ regionId }, { site }) => {
    const hasReports = site.get(dangerousProjects).all((project) => project.regionId === regionId).length > 0;
    if (!hasReports && site.get(regions).find(regionId)?.orderNo !== 1) return null;
    return { department: '临江市建设工程安全监督站', district: '江北区', supervisoryGroup: '监督一组' };
  },

  'dangerous.queryDangerousNewApp': ({ EngineeringId, Status }, { site }) =>
    site
      .get(dangerousProjects)
      .all(({ regionId, status }) => regionId === EngineeringId && (!Status || status === Number(Status)))
      .map((project) => {
        // Numbers the operation to come: after two logged ones the id ends in -3. The client needs
        // it beforehand, as the photo group of an operation is named after it.
        const id = `${project.id}-${operationsOf(site, project.id).length + 1}`;
        return {
          ...project,
          record: { id, dangerousId: project.id, action: DangerousAction.Update, gradeDetailRecord: [] },
        };
      }),

  'dangerous.postDangerous': ({ body }, call) => {
    change(call, { ...registered(body), record: body.record });
    // The photos of the first operation also become those of the sub-project.
    showAlsoIn(call.site, mainGroup(body.id), operationGroup(body.id, body.record.id));
    return true;
  },

  'dangerous.patchDangerousNew': ({ body }, call) => {
    for (const update of body as DangerousProject[]) {
      change(call, update);
      // A work record without an id is a new one, and its photos are shown with the operation too.
      // This still works after change, which gives ids to copies and leaves the sent records as
      // they were.
      showAlsoIn(
        call.site,
        operationGroup(update.id, update.record!.id),
        update.records?.find(({ id }) => !id)?.groupId,
      );
    }
    return true;
  },

  'dangerous.putDangerous': ({ id, body }, call) => {
    if (!call.site.get(dangerousProjects).find(id)) throw new Refusal(404, '危大工程不存在');
    change(call, body);
    return true;
  },

  'dangerous.queryDangerousRecord': ({ dangerousId }, { site }) => operationsOf(site, dangerousId).reverse(),

  'dangerous.queryGradeDetail': ({ dangerousId, recordId }, { site }) =>
    operationsOf(site, dangerousId)
      .filter(({ id }) => !recordId || id === recordId)
      .reverse()
      .flatMap(({ gradeDetailRecord }) => gradeDetailRecord ?? []),
});

/*
 * Lists the stored files that exist from the start, each tied to a group id. The groups are
 * derived from the reports, machines and applications themselves, so new ones get their files
 * without an edit here.
 */
import { machineGroup, mainGroup, operationGroup } from '../../../src/dangerous/store/photo-groups';
import type { Site } from '../../site';
import { firstReports } from './dangerous-projects';
import { hoistingMachines } from './hoisting-machines';
import { applications } from './hoisting-matters';

type StoredFile = [idAndGroup: string, uniqueId: string, name?: string];

/** The files with which sub-projects, machines and applications begin. */
export function dangerousFiles(site: Site): StoredFile[] {
  // Reads `firstReports` rather than the register, because `registered` drops the `record` whose
  // id the operation group needs.
  const photos = [
    ...site.get(firstReports).flatMap(({ id, record }) => [mainGroup(id), operationGroup(id, record!.id)]),
    ...site
      .get(hoistingMachines)
      .all()
      .map(({ id }) => machineGroup(id)),
  ];
  // Takes the first detail that has a `groupId`; an application without any would throw here.
  const plans = site
    .get(applications)
    .all()
    .map(({ machineItemApproveDetails }) => machineItemApproveDetails.find(({ groupId }) => groupId)!.groupId!);
  return [
    ...photos.map((group): StoredFile => [group, 'problem-photo']),
    ...plans.map((group): StoredFile => [group, 'safety-manual.pdf', '专项施工方案.pdf']),
    ['matter-plan-enclosure', 'safety-manual.pdf', '方案编制要点.pdf'],
    ['59c709e3-9b0c-43c5-9ec6-6486427fecd1', 'rectification-notice.pdf', '执法文书电子送达确认书.pdf'],
  ];
}

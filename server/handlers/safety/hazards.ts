/*
 * Answers the requests about safety devices and the patrol records made at them. A stored matter
 * serves as a patrol record: its `bid` points to the device, its problems give the level and the
 * state of rectification. Queries first narrow the matters by type, place, flags and day, then
 * sort them, and only then turn them into records. Binding a chip changes the devices in the
 * site's store, which the device lists read too.
 */
import dayjs from 'dayjs';
import { siteOf, stageOf } from '../../../src/api/region-ids';
import { RectifyStatus } from '../../../src/api/v2/checks/problem.model';
import type { PatrolRecord, SafetyDevice } from '../../../src/api/v2/safety/safety-patrol.model';
import { answers } from '../../handlers';
import { page } from '../../page';
import type { Site } from '../../site';
import { regions } from '../../site/base/regions';
import { files } from '../../site/files';
import { matters } from '../../site/quality/batches';
import type { Matter } from '../../site/quality/check-records';
import { devices } from '../../site/safety/hazards';
import { CLOSED, problemsOf } from '../../site/quality/problem-results';

/**
 * Region ids are matched by their beginning, so a region brings in those whose ids extend its own;
 * without an id every device matches.
 */
const devicesIn = (site: Site, regionId = '') =>
  site.get(devices).all((device) => device.regionId.startsWith(regionId));

/** The less time is given, the graver the level. */
const levelOf = (days: number) => (days <= 1 ? 'A' : days <= 3 ? 'B' : 'C');

function patrolRecord(site: Site, matter: Matter): PatrolRecord {
  const problems = problemsOf(site, matter);
  const device = site.get(devices).find(matter.bid);
  // The states are bits, so one call can test for several at once. For a matter without problems
  // the test holds, and the record reads as rectified and closed.
  const allIn = (states: number) => problems.every(({ rectifyStatus }) => rectifyStatus & states);
  // The shortest time limit decides the level: limits of 5 and 2 days give 2, hence B. Without
  // problems `situation` is 0 and `extend` undefined. Submitted problems count as rectified but
  // not as closed, so a record can be the first without the second.
  return {
    id: matter.id,
    regionName: `${site.get(regions).find(stageOf(matter.regionId))?.fullName ?? ''}${device?.regionName ?? ''}`,
    creatorUserName: matter.checkedUser ?? '',
    creationTime: matter.checkedDate!,
    situation: problems.length && `${problems.length}个问题`,
    extend: problems.length ? levelOf(Math.min(...problems.map(({ timeLimit }) => Number(timeLimit)))) : undefined,
    rectifysituation: allIn(RectifyStatus.Submitted | CLOSED) ? '已整改' : '待整改',
    closeStatus: allIn(CLOSED) ? '已闭合' : '未闭合',
    groupId: site.get(files).all(({ group }) => group.endsWith(matter.id))[0]?.group ?? matter.id,
    details: problems.map(({ id, targetName = '', accountabilityUnitName, liabilityName }) => ({
      id,
      targetName,
      accountabilityUnitName,
      liabilityName,
    })),
  };
}

export default answers({
  'safe.getDevices': ({ regionId }, { site }) => devicesIn(site, regionId),

  'safe.getDeviceHistories': ({ regionId }, { site }) =>
    devicesIn(site, regionId).map(({ id, qrCode = '' }) => ({ id, qrCode })),

  /** A chip belongs to the device to which it was bound last. */
  'safe.post': ({ body }, { site }) => {
    const table = site.get(devices);
    for (const device of body as SafetyDevice[]) {
      // The chip is taken from its holders before the device is stored; the other way round, the
      // loop would also find the new holder and clear its chip. If two devices in the body share a
      // chip, the later one keeps it.
      for (const other of table.all(({ chipId }) => chipId === device.chipId)) other.chipId = undefined;
      table.put([device]);
    }
    return true;
  },

  'safe.queryInspectionRecords': (asked, { site }) => {
    const { enterpriseId, batchType, regionId, flags, fromDate = '', toDate = '9', skip, limit } = asked;
    // Days are compared as text, which works because the format runs from year to day; the default
    // '9' sorts after any year that starts with 1 or 2. Missing flags become -1, which has all
    // bits set, but a matter whose tags are 0 still fails the test.
    const found = site.get(matters).all((matter) => {
      const day = dayjs(matter.checkedDate).format('YYYY-MM-DD');
      return (
        matter.batchType === Number(batchType) &&
        matter.regionId.startsWith(regionId || siteOf(enterpriseId)) &&
        Number(matter.tags) & Number(flags ?? -1) &&
        day >= fromDate &&
        day <= toDate
      );
    });
    found.sort((one, other) => dayjs(other.checkedDate).diff(one.checkedDate));
    return page(
      found.map((matter) => patrolRecord(site, matter)),
      skip,
      limit,
    );
  },
});

/*
 * Turns batches and their matters into the acceptance records that the pages read. partyChecks
 * folds a batch's checks into fields named after party and check, and acceptanceBatch adds the
 * batch's own data; a single batch can also carry its matters, with each target described from its
 * library. The list filters by the checks, sorts by the latest one and then cuts out the page. The
 * order in which mattersOf gives the checks matters throughout, since first and last are read from
 * it.
 */
import type {
  AcceptanceBatch,
  AcceptanceMatter,
  AcceptanceTarget,
} from '../../../src/api/v2/checks/acceptance-batch.model';
import type { BatchRecord, TargetValueRecord } from '../../../src/api/v2/checks/batch.model';
import { TargetKind } from '../../../src/api/v2/checks/library.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { answers } from '../../handlers';
import { page } from '../../page';
import type { Site } from '../../site';
import { regions } from '../../site/base/regions';
import {
  batchesOf,
  findBatch,
  isPassed,
  lowestRate,
  mattersOf,
  passRate,
  targetOf,
  targetValuesOf,
} from '../../site/quality/batch-checks';
import type { Matter } from '../../site/quality/check-records';
import { isWithin } from '../../site/reports/report-figures';

/** In the records the developer's region (64) and group (128) stand with the third party, his other levels together. */
const partyByRole: Record<number, string> = {
  1: 'super',
  2: 'main',
  4: 'third',
  5: 'branch',
  64: 'third',
  128: 'third',
};

/** The first and the last check of each party, in the fields that are named after it. */
function partyChecks(site: Site, batch: BatchRecord): object {
  // The names of the fields are put together at run time, such as mainFirstDate or
  // superLastResult, so a search for the full name does not lead here.
  const fields: Record<string, unknown> = {};
  const isControl = (value: TargetValueRecord) => Number(targetOf(site, value).target) === TargetKind.Control;
  for (const matter of mattersOf(site, batch.id)) {
    // A role that the table does not list belongs to the developer's other levels, which therefore
    // overwrite each other's last check.
    const party = partyByRole[matter.roleType] ?? 'partyA';
    // For partyA the rates have a shorter prefix than the rest: partyALastDate, but
    // partyLastResultPercent.
    const rated = party === 'partyA' ? 'party' : party;
    const control = targetValuesOf(matter).filter(isControl);
    // True as soon as one value belongs to a target that is not a control one; otherwise the
    // result's percentage stays undefined.
    const hasMeasured = targetValuesOf(matter).length > control.length;
    const set = (check: 'First' | 'Last') =>
      Object.assign(fields, {
        [`${party}${check}Date`]: matter.checkedDate,
        [`${party}${check}UserName`]: matter.checkedUser,
        [`${party}${check}Result`]: isPassed(matter) ? '1' : '4',
        [`${rated}${check}ResultPercent`]: hasMeasured ? lowestRate(site, matter) : undefined,
        [`${rated}Control${check}Percent`]: control.length ? passRate(control) : undefined,
      });
    // The first check of a party fills both sets, and each later one replaces the Last fields
    // only. After checks on days 1, 4 and 9, First shows day 1 and Last day 9. The test looks for
    // the key and not its value, as a check without a date still counts.
    if (!(`${party}FirstDate` in fields)) set('First');
    set('Last');
  }
  return fields;
}

/**
 * The party fields come first in the object, so they cannot displace the batch's own.
 */
const acceptanceBatch = (site: Site, batch: BatchRecord): AcceptanceBatch => ({
  ...partyChecks(site, batch),
  id: batch.id,
  name: batch.name,
  batchNo: batch.batchNo ?? 1,
  batchType: batch.batchType,
  regionId: batch.regionId,
  regionName: site.get(regions).find(batch.regionId)?.fullName ?? batch.name,
  libraryId: batch.libraryId ?? '',
  libraryName: batch.libraryName ?? '',
  teamName: batch.teamName,
});

function acceptanceTarget(site: Site, matter: Matter, value: TargetValueRecord): AcceptanceTarget {
  const target = targetOf(site, value);
  // Offsets are read just for targets with a warp value. Empty entries have to go before the
  // conversion, as Number('') would add a 0 that nobody measured.
  const measured = target.warpValue ? value.values.flatMap(({ values }) => values.filter(Boolean).map(Number)) : [];
  // The offset farthest from zero, with its sign kept: 3, -5 and 4 give -5. Text that is no number
  // is dropped, and with nothing left the offset is undefined.
  const [offset] = measured.filter(Number.isFinite).sort((one, other) => Math.abs(other) - Math.abs(one));
  // The formula goes out under two names. Each point's values are joined to one text, so that
  // ['3', '-5'] arrives as "3,-5".
  return {
    ...value,
    creatorUserName: matter.checkedUser,
    tag_TargetName: target.name ?? '',
    tag_Target: String(target.target ?? TargetKind.General),
    tag_Formula: target.formula,
    tagFormula: target.formula,
    tag_WarpOperate: target.warpOperate ?? '',
    tag_WarpValue: target.warpValue ?? '',
    tag_Remark: target.remark,
    tag_MeasurementsNumber: target.measurementsNumber,
    maxOffsetValue: offset,
    offset,
    values: value.values.map((point) => ({ ...point, values: String(point.values) })),
  };
}

/**
 * Without an enterprise type the role stands in for it, capped at Developer, so that the roles
 * above that number still read as the developer.
 */
const acceptanceMatter = (site: Site, matter: Matter): AcceptanceMatter => ({
  id: matter.id,
  enterpriseType: matter.enterpriseType ?? Math.min(matter.roleType, EnterpriseType.Developer),
  roleType: matter.roleType,
  checkedUser: matter.checkedUser ?? '',
  librarys: (matter.libraries ?? []).map((library) => ({
    ...library,
    targets: library.targets.map((value) => acceptanceTarget(site, matter, value)),
  })),
});

/**
 * Batches offered for procedure acceptance are sorted by their number, and one without a number
 * counts as 1, as it does in acceptanceBatch.
 */
export default answers({
  /** The batch that was checked last comes first. */
  'batchs.acceptanceBatchsQuery': (filter, { site, user }) => {
    const { enterpriseId, BatchType: type, RegionId: regionId, LibraryId: libraryId, BId: bid } = filter;
    // A list of creators goes before MySelf; an empty text means anybody.
    const creators = filter.Creatoruserid || (filter.MySelf === '1' ? String(user.id) : '');
    // One and the same check has to meet all the conditions. A batch checked by the creator in May
    // and by somebody else in June is not found for that creator and June.
    const isAsked = ({ checkedDate = '', creatorUserId, roleType }: Matter) =>
      isWithin(checkedDate, filter.From, filter.To) &&
      (!creators || creators.split(',').includes(creatorUserId)) &&
      (!filter.RoleType || roleType === Number(filter.RoleType));
    // The filter also removes batches without checks, as some is false for an empty list, and the
    // last check can be read only after that. The date for sorting is that of the batch's last
    // check, even if an earlier one met the filter.
    const found = batchesOf(site, { enterpriseId, type, regionId, libraryId, bid })
      .map((batch) => ({ batch, checks: mattersOf(site, batch.id) }))
      .filter(({ checks }) => checks.some(isAsked))
      .map(({ batch, checks }) => ({ batch, date: checks.at(-1)!.checkedDate ?? '' }))
      .sort((one, other) => other.date.localeCompare(one.date));
    return page(
      found.map(({ batch }) => acceptanceBatch(site, batch)),
      filter.Skip,
      filter.Limit,
    );
  },

  'batchs.batchsGet': ({ id, fields = '' }, { site }) => ({
    ...acceptanceBatch(site, findBatch(site, id)),
    ...(fields.includes('matter') && { matters: mattersOf(site, id).map((matter) => acceptanceMatter(site, matter)) }),
  }),

  /** A room has the batches of its floor that cover it, too. */
  'batchs.procedureAcceptanceBatch': ({ enterpriseId, batchType, regionId = '', libraryid }, { site }) =>
    batchesOf(site, { enterpriseId, type: batchType, libraryId: libraryid })
      .filter((batch) => [batch, ...(batch.batchRegionShipsDto ?? [])].some((one) => one.regionId.startsWith(regionId)))
      .sort((one, other) => (one.batchNo ?? 1) - (other.batchNo ?? 1))
      .map(({ id, name, batchNo }) => ({ batchid: id, name, batchNo })),
});

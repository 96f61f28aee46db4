/*
 * Keeps acceptance batches and the matters, that is the checks made on them, and derives the
 * results the screens ask for. Two answers store what is sent; the others read the two tables and
 * compute on each request, so no summary is saved that could go stale. A matter's role decides
 * which party it counts for, and that party's name becomes the prefix of the result fields.
 * Matters are put in order of their check date first, because what counts as a first or last check
 * rests on that order. Names and kinds of targets are looked up in the libraries table, since the
 * measured values carry just the ids.
 */
import { siteOf } from '../../src/api/region-ids';
import {
  PointResult,
  type BatchRecord,
  type CheckingParty,
  type CoreBatchRecord,
  type MatterRecord,
  type TargetValueRecord,
} from '../../src/api/v2/batch.model';
import type {
  AcceptanceBatch,
  AcceptanceMatter,
  AcceptanceTarget,
  TargetResult,
} from '../../src/api/v2/acceptance-batch.model';
import { EnterpriseType } from '../../src/api/v2/enterprise.model';
import { TargetKind, type LibraryTarget } from '../../src/api/v2/library.model';
import { answers } from '../handlers';
import { page } from '../page';
import { Refusal } from '../refusal';
import type { Site } from '../site';
import { batches, matters, type Matter } from '../site/batches';
import { libraries } from '../site/libraries';
import { withEarlierTargets } from '../site/measurements';
import { membershipOf } from '../site/people';
import { regions } from '../site/regions';

const SUBCONTRACTOR = 5;
const PROJECT_LEVEL = 16;

/**
 * The values serve as prefixes of field names in the replies, so changing one renames fields such
 * as superFirstDate. A role that is missing here counts as partyA.
 */
const partyByRole: Record<number, CheckingParty | 'branch'> = {
  [EnterpriseType.Supervision]: 'super',
  [EnterpriseType.Construction]: 'main',
  [EnterpriseType.ThirdParty]: 'third',
  [SUBCONTRACTOR]: 'branch',
  [PROJECT_LEVEL]: 'project',
};
const partyOf = ({ roleType }: MatterRecord) => partyByRole[roleType] ?? 'partyA';
/** Measurements name the developer's type whoever made them; the role tells better. */
const enterpriseTypeOf = ({ roleType, enterpriseType = roleType }: MatterRecord) =>
  roleType <= EnterpriseType.ThirdParty ? roleType : enterpriseType;
/**
 * Percent fields drop the A that the other fields keep: partyAFirstDate stands beside
 * partyFirstResultPercent.
 */
const rated = (party: string) => (party === 'partyA' ? 'party' : party);

/**
 * Oldest check first. The dates are compared as text, and a matter without a date sorts before the
 * dated ones. partyChecks, rolesOf and batchsQuery depend on this order.
 */
const mattersOf = (site: Site, batchId: unknown) =>
  site
    .get(matters)
    .all((matter) => matter.batchId === batchId)
    .sort((one, other) => (one.checkedDate ?? '').localeCompare(other.checkedDate ?? ''));

/**
 * The parameter hides the libraries table imported above: here it is the matter's own list. A
 * matter without libraries has no target values.
 */
const targetValuesOf = ({ libraries = [] }: MatterRecord) => libraries.flatMap(({ targets }) => targets);

/**
 * An unknown library or target gives an empty object, so callers can read name or formula without
 * a check and get undefined.
 */
const targetOf = (site: Site, { libraryId, targetId }: TargetValueRecord): Partial<LibraryTarget> =>
  site
    .get(libraries)
    .find(libraryId)
    ?.targets.find(({ id }) => id === targetId) ?? {};

function passRate(targets: TargetValueRecord[]): number {
  const points = targets.flatMap(({ values }) => values);
  // The share of points that passed: 3 of 4 give 0.75. Without any points the rate is 1, which
  // also avoids dividing by zero.
  return points.length ? points.filter(({ result }) => result === PointResult.Pass).length / points.length : 1;
}

/** As the phone sums up a check: by its measured targets. */
function lowestRate(site: Site, matter: MatterRecord): number {
  // Targets with formula 1 are left out. A target that is not found in its library has no formula
  // and so still counts.
  const measured = targetValuesOf(matter).filter((value) => targetOf(site, value).formula !== 1);
  // The worst target decides: rates of 0.9 and 0.75 give 0.75. The leading 1 is the answer when
  // nothing was measured, where Math.min alone would return Infinity.
  return Math.min(1, ...measured.map((value) => passRate([value])));
}

/**
 * Goes by the result of the target, not of its points. A matter without targets passes, and so
 * does a target that has no result yet.
 */
const isPassed = (matter: MatterRecord) => targetValuesOf(matter).every(({ result }) => result !== PointResult.Burst);

/** The first and the last check of each party, in the fields that are named after it. */
function partyChecks(site: Site, batch: BatchRecord): object {
  const fields: Record<string, unknown> = {};
  for (const matter of mattersOf(site, batch.id)) {
    const party = partyOf(matter);
    const all = targetValuesOf(matter);
    // The library may hold the kind as text, hence Number. A target that is not found becomes NaN
    // and never counts as a control target.
    const control = all.filter((one) => Number(targetOf(site, one).target) === TargetKind.Control);
    // Writes one set of fields under the party's prefix. For a supervisor's first check these are
    // superFirstDate, superFirstUserName, superFirstResult, superFirstResultPercent and
    // superControlFirstPercent.
    const set = (check: 'First' | 'Last') =>
      Object.assign(fields, {
        [`${party}${check}Date`]: matter.checkedDate,
        [`${party}${check}UserName`]: matter.checkedUser,
        [`${party}${check}Result`]: isPassed(matter) ? '1' : '4',
        [`${rated(party)}${check}ResultPercent`]: passRate(all),
        [`${rated(party)}Control${check}Percent`]: passRate(control),
      });
    // Tests for the key and not its value, because a first check without a date still sets the key
    // to undefined and must not be replaced by the second.
    if (!(`${party}FirstDate` in fields)) set('First');
    // Overwritten by each later check of the party, so the newest one remains. With a single
    // check, First and Last hold the same values.
    set('Last');
  }
  return fields;
}

/**
 * The party fields are spread first, so the batch's own fields would win if a name were the same.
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

/** A role's result for a target: of its first check, and of its last one when it checked again. */
function targetResult(first: TargetValueRecord, last?: TargetValueRecord): TargetResult {
  const { targetId, libraryId, result, rate, resultDescribe } = first;
  // Without a later check this is undefined, and spreading it adds no to_ fields at all.
  const again = last && { to_Result: last.result, to_Rate: last.rate, to_ResultDescribe: last.resultDescribe };
  return { targetId, libraryId, result, rate, resultDescribe, ...again };
}

/**
 * Groups a batch's checks by role. No group is empty, each runs from oldest to newest, and the
 * groups stand in the order in which the roles first checked.
 */
function rolesOf(site: Site, batchId: unknown): Matter[][] {
  const byRole = new Map<number, Matter[]>();
  for (const matter of mattersOf(site, batchId))
    byRole.set(matter.roleType, [...(byRole.get(matter.roleType) ?? []), matter]);
  return [...byRole.values()];
}

/**
 * Shows one role's checks as a single matter. Needs at least one check, as rolesOf guarantees. The
 * first check supplies the id, the user and the list of targets; a target that appears just in the
 * last check is not shown.
 */
function acceptanceMatter(site: Site, checks: Matter[]): AcceptanceMatter {
  const [first] = checks;
  // Empty after a single check, so that the first check is not also reported as a repeat of
  // itself.
  const again = checks.length > 1 ? targetValuesOf(checks.at(-1)!) : [];
  return {
    id: first.id,
    enterpriseType: first.enterpriseType ?? first.roleType,
    roleType: first.roleType,
    checkedUser: first.checkedUser ?? '',
    librarys: (first.libraries ?? []).map(({ targets, ...library }) => ({
      ...library,
      targets: targets.map((value): AcceptanceTarget => {
        const target = targetOf(site, value);
        // Paired by target id alone. A target that the last check did not measure again has no
        // partner and keeps its first values.
        const last = again.find(({ targetId }) => targetId === value.targetId);
        return {
          ...targetResult(value, last),
          batchId: value.batchId,
          creatorUserName: first.checkedUser,
          tag_TargetName: target.name ?? '',
          tag_Target: String(target.target ?? TargetKind.General),
          tag_Formula: target.formula,
          tag_WarpOperate: target.warpOperate ?? '',
          tag_WarpValue: target.warpValue ?? '',
          values: (last ?? value).values.map((point) => ({ ...point, values: point.values.join(',') })),
        };
      }),
    })),
  };
}

function find(site: Site, id: string): BatchRecord {
  const batch = site.get(batches).find(id);
  if (!batch) throw new Refusal(404, '验收批不存在');
  return batch;
}

/**
 * The criteria as they come from the query, as text. An absent or empty one does not restrict,
 * apart from regionId, which then falls back to the start of the enterprise id.
 */
interface BatchFilter {
  enterpriseId: string;
  type?: string;
  regionId?: string;
  libraryId?: string;
  bid?: string;
}

/**
 * The type is a bit mask: asking for 6 finds batches of type 2 and of type 4. A region id matches
 * as a prefix, so it takes in whatever lies below it; without one, the first five characters of
 * enterpriseId serve as the prefix. Several library ids may be given, separated by commas.
 */
const batchesOf = (site: Site, { enterpriseId, type, regionId = '', libraryId = '', bid }: BatchFilter) =>
  site
    .get(batches)
    .all(
      (batch) =>
        (!type || batch.batchType & Number(type)) &&
        batch.regionId.startsWith(regionId || enterpriseId.slice(0, 5)) &&
        (!libraryId || libraryId.split(',').includes(batch.libraryId ?? '')) &&
        (!bid || batch.bid === bid),
    );

export default answers({
  'batchs.batchBatchs': ({ body }, { site }) => {
    site.get(batches).put(body);
    return true;
  },

  'batchs.batchMatterBatchs': ({ body }, { site, user }) => {
    const table = site.get(matters);
    // The stored matter has to be looked up before the put below, as its earlier targets go into
    // the one that is about to be saved.
    const sent = (body as MatterRecord[]).map((matter) => withEarlierTargets(matter, table.find(matter.id)));
    // A party type or checker that was sent is kept and otherwise filled in from the user's
    // membership and name. The creator is always the current user, as text, because
    // acceptanceBatchsQuery compares it with pieces of a string.
    const signed = (matter: MatterRecord): Matter => ({
      ...matter,
      enterpriseType: matter.enterpriseType ?? membershipOf(siteOf(matter.regionId), user).type,
      checkedUser: matter.checkedUser ?? user.name,
      creatorUserId: String(user.id),
    });
    table.put(sent.map(signed));
    return true;
  },

  'batchs.acceptanceBatchsQuery': (filter, { site, user }) => {
    // The defaults leave the period open: any text is at least the empty string, and dates that
    // begin with 2 sort before '9'.
    const {
      enterpriseId,
      BatchType: type,
      RegionId: regionId,
      LibraryId: libraryId,
      BId: bid,
      From = '',
      To = '9',
    } = filter;
    // Named creators go before MySelf; without either, the creator is not looked at.
    const creator = filter.Creatoruserid || (filter.MySelf === '1' ? String(user.id) : '');
    // One and the same check must meet all the conditions. The date is cut to its day for the
    // upper end, since '2024-05-31 14:20' sorts after '2024-05-31' and the last day would be lost.
    const found = batchesOf(site, { enterpriseId, type, regionId, libraryId, bid }).filter(({ id }) =>
      mattersOf(site, id).some(
        ({ checkedDate = '', creatorUserId, roleType }) =>
          checkedDate >= From &&
          checkedDate.slice(0, 10) <= To &&
          (!creator || creator.split(',').includes(creatorUserId)) &&
          (!filter.RoleType || roleType === Number(filter.RoleType)),
      ),
    );
    return page(
      found.map((batch) => acceptanceBatch(site, batch)),
      filter.Skip,
      filter.Limit,
    );
  },

  'batchs.batchsGet': ({ id, fields = '' }, { site }) => ({
    ...acceptanceBatch(site, find(site, id)),
    ...(fields.includes('matter') && { matters: rolesOf(site, id).map((checks) => acceptanceMatter(site, checks)) }),
  }),

  'batchs.batchsQuery': ({ enterpriseId, type, regionId, libraryId, bId }, { site }) =>
    batchesOf(site, { enterpriseId, type, regionId, libraryId, bid: bId }).map((batch): CoreBatchRecord => {
      const checks = mattersOf(site, batch.id);
      const fields: Record<string, unknown> = {};
      // Later checks overwrite the result, rate and date, so these describe the party's newest
      // check, while Times counts upwards: three checks by one party give 3. The rate is that of
      // the worst target, unlike the overall share in partyChecks.
      for (const matter of checks) {
        const party = partyOf(matter);
        fields[`${party}Result`] = isPassed(matter) ? '1' : '4';
        fields[`${rated(party)}ResultPercent`] = lowestRate(site, matter);
        fields[`${party}Date`] = matter.checkedDate;
        fields[`${party}Times`] = Number(fields[`${party}Times`] ?? 0) + 1;
      }
      return {
        ...batch,
        ...fields,
        libraryId: batch.libraryId ?? '',
        batchNo: batch.batchNo ?? 1,
        targets: [...new Set(checks.flatMap(targetValuesOf).map(({ targetId }) => targetId))],
        regions: batch.batchRegionShipsDto ?? [],
      };
    }),

  'batchs.procedureAcceptanceBatch': ({ enterpriseId, batchType, regionId, libraryid }, { site }) =>
    batchesOf(site, { enterpriseId, type: batchType, regionId, libraryId: libraryid })
      .sort((one, other) => (one.batchNo ?? 1) - (other.batchNo ?? 1))
      .map(({ id, name, batchNo }) => ({ batchid: id, name, batchNo })),

  'batchs.batchTargetInfo': ({ batchType, roleType, regionId = '' }, { site }) =>
    site
      .get(matters)
      .all(
        (matter) =>
          matter.batchType === Number(batchType) &&
          matter.regionId.startsWith(regionId) &&
          enterpriseTypeOf(matter) === Number(roleType),
      )
      .flatMap(targetValuesOf)
      .map((value) => ({ regionId: value.regionId, targetId: value.targetId })),

  'batchs.measureReport': ({ batchId }, { site }) => {
    const batch = find(site, batchId);
    return {
      id: batchId,
      regionId: batch.regionId,
      regionName: site.get(regions).find(batch.regionId)?.fullName ?? batch.name,
      resultItems: rolesOf(site, batchId).flatMap((checks) => {
        // Pairs the first and last check in the same way as acceptanceMatter, so both replies show
        // the same to_ fields.
        const again = checks.length > 1 ? targetValuesOf(checks.at(-1)!) : [];
        return targetValuesOf(checks[0]).map((value) => ({
          ...targetResult(
            value,
            again.find(({ targetId }) => targetId === value.targetId),
          ),
          roleType: checks[0].roleType,
          matterId: checks[0].id,
          targetName: targetOf(site, value).name ?? '',
          tagFormula: targetOf(site, value).formula,
        }));
      }),
    };
  },

  'batchs.targetValues': ({ batchType, regionId = '', batchId, matterId, libraryId }, { site }) =>
    site
      .get(matters)
      .all(
        (matter) =>
          (!batchType || matter.batchType & Number(batchType)) &&
          matter.regionId.startsWith(regionId) &&
          (!batchId || matter.batchId === batchId) &&
          (!matterId || matter.id === matterId),
      )
      .flatMap(targetValuesOf)
      .filter((value) => !libraryId || value.libraryId === libraryId)
      .flatMap((value) =>
        value.values.map((point) => ({
          ...point,
          targetName: targetOf(site, value).name,
          regionFullName: site.get(regions).find(point.regionId)?.fullName,
        })),
      ),

  'batchs.libraryExtends': ({ batchType, regionId = '', geomeryPointId }, { site }) =>
    site
      .get(matters)
      .all((matter) => matter.batchType === Number(batchType) && matter.regionId.startsWith(regionId))
      .flatMap((matter) =>
        (matter.libraries ?? []).flatMap(({ libraryExtends = [] }) =>
          libraryExtends.map((form) => ({ ...form, matterId: matter.id, regionId: matter.regionId, online: '1' })),
        ),
      )
      .filter((form) => !geomeryPointId || form.geomeryPointId === geomeryPointId),

  /** The order in which the site works: each library of a type after the one before. */
  'batchs.queryLibraryWorkFlow': ({ batchType }, { site }) => {
    // The type must be equal here and is not treated as a mask. The order of the libraries table
    // is the order of work.
    const steps = site.get(libraries).all(({ type }) => type === Number(batchType));
    // Dropping the first step shifts the index by one, so steps[index] is the predecessor: A, B, C
    // give A to B and B to C. A single library gives no links.
    return steps.slice(1).map(({ id }, index) => ({ id, fromLibraryId: steps[index].id, nextLibraryId: id }));
  },
});

/*
 * Stores batches and the matters checked in them, and reads them back as panel rows, reports,
 * target values and forms. A matter sent in is first merged with the points already stored under
 * its id and then signed with the user's data. When batches are queried, partyFields condenses
 * their checks into the fields of the site's panel, while measureReport sets each role's first
 * check beside its last. Both read the checks in the order in which mattersOf gives them. Regions
 * are matched by the start of their id.
 */
import { siteOf } from '../../../src/api/region-ids';
import type { TargetResult } from '../../../src/api/v2/checks/acceptance-batch.model';
import {
  BatchType,
  type CoreBatchRecord,
  type MatterRecord,
  type TargetValueRecord,
} from '../../../src/api/v2/checks/batch.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { groupedBy } from '../../../src/core/values/grouped-by';
import { PANEL_RULES, slotOf, type PanelName } from '../../../src/measure/checks/batch/panel-rules';
import { FAILED, PASSED, slotFields } from '../../../src/measure/checks/batch/party-slots';
import type { Call } from '../../call';
import { siteTime } from '../../dates';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { libraries } from '../../site/base/libraries';
import { parameters } from '../../site/base/parameters';
import { membershipOf } from '../../site/base/people';
import { regions } from '../../site/base/regions';
import {
  batchesOf,
  findBatch,
  isPassed,
  lowestRate,
  mattersOf,
  targetOf,
  targetValuesOf,
} from '../../site/quality/batch-checks';
import { batches, matters } from '../../site/quality/batches';
import type { Matter } from '../../site/quality/check-records';
import { withEarlierPoints } from '../../site/quality/measurements';
import { pileForms } from '../../site/quality/piles';
import { tally } from '../../site/reports/report-figures';

/** Measurements name the developer's type whoever made them; the role tells better. */
const enterpriseTypeOf = ({ roleType, enterpriseType = roleType }: MatterRecord) =>
  roleType <= EnterpriseType.ThirdParty ? roleType : enterpriseType;

/** A measurement sends no words for its result: then it reads as the points that passed, of all. */
function described(value: TargetValueRecord): string {
  const { passed, total } = tally([value]);
  // An empty text counts as missing, too: with 8 of 10 points passed it reads "8/10".
  return value.resultDescribe || `${passed}/${total}`;
}

/** A role's result for a target: of its first check, and of its last one when it checked again. */
function targetResult(first: TargetValueRecord, last?: TargetValueRecord): TargetResult {
  const { targetId, libraryId, result, rate } = first;
  // Without a later check this is undefined, and spreading it adds no to_ fields at all.
  const again = last && { to_Result: last.result, to_Rate: last.rate, to_ResultDescribe: described(last) };
  return { targetId, libraryId, result, rate, resultDescribe: described(first), ...again };
}

/** Each role's last result, in the fields in which the site's check panel keeps it. One that has none still counts. */
function partyFields(call: Call, checks: Matter[]): Partial<CoreBatchRecord> {
  // The site's parameter picks the panel, and the choice decides which role writes to which
  // fields.
  const panel = (parameters(call)['biz16384:panel'] as PanelName) ?? 'new';
  const fields: Record<string, unknown> = {};
  // Each check overwrites the result, rate and date of the one before, so the last remains, while
  // the number of times adds up. Three checks by one role leave the third result and a count of 3.
  for (const matter of checks) {
    const party = slotOf(PANEL_RULES[panel], matter.roleType);
    // A role without a slot in the site's panel borrows the classic one, just to know the field in
    // which its checks are counted.
    const { result, percent, date, times } = slotFields(party ?? slotOf(PANEL_RULES.classic, matter.roleType)!);
    fields[times] = Number(fields[times] ?? 0) + 1;
    // The borrowed slot must not receive a result, so a role that the panel lacks stops here with
    // its count.
    if (!party) continue;
    fields[result] = isPassed(matter) ? PASSED : FAILED;
    fields[percent] = lowestRate(call.site, matter);
    fields[date] = matter.checkedDate;
  }
  return fields;
}

/**
 * measureReport takes the ends of each group as first and last check, so the order of the checks
 * has to survive the grouping.
 */
const rolesOf = (site: Site, batchId: unknown) => groupedBy(mattersOf(site, batchId), ({ roleType }) => roleType);

/**
 * The queries read batchType in two ways. For targetValues it is a bit mask, where "6" finds types
 * 2 and 4 and an absent one finds any; batchTargetInfo, libraryExtends and the work flow want the
 * exact number.
 */
export default answers({
  'batchs.batchBatchs': ({ body }, { site }) => {
    site.get(batches).put(body);
    return true;
  },

  'batchs.batchMatterBatchs': ({ body }, { site, user }) => {
    const table = site.get(matters);
    // The stored matter has to be looked up before put writes the new one under the same id, or
    // its earlier points could not be merged.
    const sent = (body as MatterRecord[]).map((matter) => withEarlierPoints(matter, table.find(matter.id)));
    // Fills in what the sender left out: the enterprise type from his membership at the site, and
    // his name. The creator is always the signed-in user, whatever was sent, and a missing check
    // date stays missing.
    const signed = (matter: MatterRecord): Matter => ({
      ...matter,
      checkedDate: matter.checkedDate && siteTime(matter.checkedDate),
      enterpriseType: matter.enterpriseType ?? membershipOf(siteOf(matter.regionId), user).type,
      // Some pages send the name with which he signs in.
      checkedUser: matter.checkedUser && matter.checkedUser !== user.userName ? matter.checkedUser : user.name,
      creatorUserId: String(user.id),
    });
    table.put(sent.map(signed));
    return true;
  },

  'batchs.batchsQuery': ({ enterpriseId, type, regionId, libraryId, bId }, call) =>
    batchesOf(call.site, { enterpriseId, type, regionId, libraryId, bid: bId }).map((batch): CoreBatchRecord => {
      // Read once and used twice, for the party fields and for the list of targets.
      const checks = mattersOf(call.site, batch.id);
      // The party fields follow the batch, so figures taken from the checks replace any stored
      // with it. The Set names a target once, even if several parties or checks have measured it.
      return {
        ...batch,
        ...partyFields(call, checks),
        libraryId: batch.libraryId ?? '',
        batchNo: batch.batchNo ?? 1,
        targets: [...new Set(checks.flatMap(targetValuesOf).map(({ targetId }) => targetId))],
        regions: batch.batchRegionShipsDto ?? [],
      };
    }),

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
    const batch = findBatch(site, batchId);
    return {
      id: batchId,
      regionId: batch.regionId,
      regionName: site.get(regions).find(batch.regionId)?.fullName ?? batch.name,
      resultItems: rolesOf(site, batchId).flatMap((checks) => {
        // A single check is not compared with itself, so its rows carry no to_ fields.
        const again = checks.length > 1 ? targetValuesOf(checks.at(-1)!) : [];
        // The first check sets the rows, and each looks up its own target in the last one. A
        // target missing there keeps its first result alone.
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
    Number(batchType) === BatchType.ProcedureCheck
      ? pileForms(site, regionId, geomeryPointId)
      : site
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
    // The order of the table is taken as the order of work.
    const steps = site.get(libraries).all(({ type }) => type === Number(batchType));
    // Dropping the first step shifts the index by one, so steps[index] is the one before: A, B and
    // C give A to B and B to C. With one library or none the list is empty.
    return steps.slice(1).map(({ id }, index) => ({ id, fromLibraryId: steps[index].id, nextLibraryId: id }));
  },
});

import { projectOf, stageOf } from '../../../src/api/region-ids';
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { UsageRow } from '../../../src/api/v2/system/app-usage.model';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { enterpriseTree } from '../../site/base/organisation';
import { people } from '../../site/base/people';
import { projectsOf, regions } from '../../site/base/regions';
import { materialBatches } from '../../site/quality/material-batches';
import {
  checksIn,
  groupsOf,
  isWithin,
  problemsIn,
  tally,
  type Check,
  type Party,
  type ReportScope,
} from '../../site/reports/report-figures';

type Asked = { enterpriseId: string; Regionids?: string; FromDate?: string; ToDate?: string };

const scopeOf = ({ enterpriseId, Regionids, FromDate, ToDate }: Asked): ReportScope => ({
  enterpriseId,
  regionIds: Regionids,
  fromDate: FromDate,
  toDate: ToDate,
});

const usersOf = (checks: Check[], party: Party) =>
  new Set(checks.filter((check) => check.party === party).map(({ userId }) => userId)).size;

/** In the order of the report's columns. Nobody here photographs the site or carts earth away with the app. */
function usageOf(site: Site, scope: ReportScope & { regionIds: string }): UsageRow['items'] {
  const checks = (batchType: number) => checksIn(site, { ...scope, batchType });
  const problems = (batchType: number) => problemsIn(site, { ...scope, batchType }).length;
  const procedures = checks(BatchType.ProcedureAcceptance | BatchType.ProcedureCheck);
  const deliveries = site
    .get(materialBatches)
    .all(
      ({ regionId, creationTime }) =>
        regionId.startsWith(scope.regionIds) && isWithin(creationTime, scope.fromDate, scope.toDate),
    );
  const piles = procedures
    .filter(({ regionId }) => site.get(regions).find(regionId.slice(0, 25))?.regionType === RegionType.Pile)
    .flatMap(({ regionId, points }) => points.map(({ geomeryPointId }) => regionId + geomeryPointId));
  return [
    tally(checks(BatchType.Measurement)).total,
    procedures.length,
    deliveries.length,
    problems(BatchType.DailyInspection),
    problems(BatchType.SafetyInspection),
    tally(checks(BatchType.SafetyAcceptance)).total,
    0,
    problems(BatchType.SpecialCheck),
    0,
    new Set(piles).size,
  ].map((count) => ({ count }));
}

const ranked = <Row>(rows: Row[], nameOf: (row: Row) => string) =>
  groupsOf(rows, nameOf)
    .map((group) => ({ name: nameOf(group[0]), number: group.length }))
    .sort((one, other) => other.number - one.number);

export default answers({
  'appUsed.usedReport': (asked, { site }) => {
    const row = ({ id, name }: { id: string; name: string }, children: UsageRow[] = []): UsageRow => ({
      name,
      items: usageOf(site, { ...scopeOf(asked), regionIds: id }),
      children,
    });
    const projects = (companyId: string) =>
      projectsOf(site.get(regions), companyId).map((project) =>
        row(
          project,
          project.children.map((stage) => row(stage)),
        ),
      );
    const companies = enterpriseTree(asked.enterpriseId).children.flatMap(({ children }) => children);
    return companies.map((company) => row(company, projects(company.id)));
  },

  'reports.querySoftOptionStatistics': (asked, { site }) =>
    groupsOf(checksIn(site, scopeOf(asked)), ({ regionId }) => stageOf(regionId))
      .map((checks) => {
        const [{ regionId, project }] = checks;
        return {
          projectId: projectOf(regionId),
          projectName: project?.name ?? '',
          regionId: stageOf(regionId),
          regionName: site.get(regions).find(stageOf(regionId))?.name ?? '',
          mainNum: usersOf(checks, 'main'),
          superNum: usersOf(checks, 'super'),
          partyNum: usersOf(checks, 'party'),
        };
      })
      .sort((one, other) => one.regionId.localeCompare(other.regionId)),

  'reports.querySoftOptionStatisticsByPerson': (asked, { site }) =>
    groupsOf(checksIn(site, { ...scopeOf(asked), roleType: asked.roleType }), ({ userId }) => userId).map((checks) => {
      const [{ userId, userName }] = checks;
      const person = site.get(people).find(userId);
      return {
        id: asked.Regionids ?? '',
        creatorUserId: userId,
        userName: person?.name ?? userName,
        phone: person?.mobile ?? '',
        num: checks.length,
      };
    }),

  'reports.querySoftOptionStatisticsByPersonDetail': (asked, { site }) =>
    checksIn(site, { ...scopeOf(asked), userIds: asked.creatorUserId })
      .map(({ batchType, regionName, userName, date }) => ({
        batchType,
        regionName,
        creatorUserName: userName,
        creationTime: date,
      }))
      .reverse(),

  'safe.getInspection': (scope, { site }) => {
    const problems = problemsIn(site, { ...scope, batchType: BatchType.HazardSource | BatchType.SafetyInspection });
    return {
      members: ranked(problems, ({ check }) => check.userName),
      problems: ranked(problems, ({ targetName, description }) => description || targetName),
    };
  },
});

/*
 * Compares pass rates and problem counts between areas, companies, projects, regions and the
 * parties that check. The three comparisons load the checks of the asked scope once, cut them by
 * region id prefix and by party, and give each slice to tally. A company's figures therefore come
 * from all checks below its id and are not added up from its project rows. The weak spots are
 * grouped by target instead.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import type { PartyFigures, ScoreHeading, ScoreRow } from '../../../src/api/v2/reports/comparison.model';
import { CompareLevel, type MeasurementCompareRow } from '../../../src/api/v2/reports/quality-report.model';
import { groupedBy } from '../../../src/core/values/grouped-by';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { categories } from '../../site/base/libraries';
import { enterpriseTree } from '../../site/base/organisation';
import { projectsOf, regions } from '../../site/base/regions';
import { checksIn, problemsIn, tally, type Check, type Party, type Problem } from '../../site/reports/report-figures';

/** The developer's levels by their role types, as the figures of measuring and those of problems name them. */
const measuringLevels: Record<number, string> = { 32: 'area', 64: 'region', 128: 'group', 256: 'city' };
/**
 * Three role types share one name here, so their problems fall into one figure, while measuring
 * keeps them apart.
 */
const inspectingLevels: Record<number, string> = { 32: 'company', 64: 'party', 128: 'party', 256: 'party' };

/**
 * Only the developer's checks are split by level. Role type 64 gives "region" with the measuring
 * levels and "party" with the inspecting ones; a role type that the table lacks gives "project".
 */
const partyOf = ({ party, matter }: Check, levels: Record<number, string>) =>
  party === 'party' ? (levels[matter.roleType] ?? 'project') : party;

const within = <Row extends { regionId: string }>(rows: Row[], id: string) =>
  rows.filter(({ regionId }) => regionId.startsWith(id));
const by = (checks: Check[], party: Party) => checks.filter((check) => check.party === party);
const closed = (problems: Problem[]) => problems.filter(({ isClosed }) => isClosed).length;

/**
 * Companies are the second level of the tree, below the areas.
 */
const companiesOf = (enterpriseId: string) => enterpriseTree(enterpriseId).children.flatMap(({ children }) => children);
const projectsIn = (site: Site, companyId: string) => projectsOf(site.get(regions), companyId);

function partyFigures(checks: Check[], problems: Problem[]): PartyFigures {
  const figures: Record<string, number | undefined> = {};
  // Each name yields two keys, such as mainTotal_PointNum and mainPassRate. A check lands under
  // one name only, as partyOf returns a single one.
  for (const party of ['main', 'super', 'third', 'project', ...Object.values(measuringLevels)]) {
    const { total, rate } = tally(checks.filter((check) => partyOf(check, measuringLevels) === party));
    Object.assign(figures, { [`${party}Total_PointNum`]: total, [`${party}PassRate`]: rate });
  }
  // The endings differ from those above, so both loops can fill one object: "main" adds mainNum
  // and mainCloseNum. A party without problems gets 0 for both.
  for (const party of ['main', 'super', 'project', 'company', 'party']) {
    const found = problems.filter(({ check }) => partyOf(check, inspectingLevels) === party);
    Object.assign(figures, { [`${party}Num`]: found.length, [`${party}CloseNum`]: closed(found) });
  }
  return figures;
}

/** A category, library or target: the ids of what lies below it begin with its own. */
interface Heading extends ScoreHeading {
  id: string;
  children: Heading[];
}

/** What the checks have looked at. */
function headingsOf(site: Site, checks: Check[]): Heading[] {
  // Checks with the same libraryId share a library, so the first of a group is enough. One without
  // a library gives an empty list, which flatMap removes. All targets of a library become
  // headings, including those that no check has touched.
  const libraries = groupedBy(checks, ({ libraryId }) => libraryId)
    .flatMap(([{ library }]) => library ?? [])
    .sort((one, other) => one.id.localeCompare(other.id))
    .map(({ id, name, targets }) => ({
      id,
      name,
      children: targets.map((target) => ({ id: target.id, name: target.name, children: [] })),
    }));
  // A library belongs to the category whose id begins its own. Categories left without a library
  // are dropped.
  return site
    .get(categories)
    .all()
    .map(({ id, name }) => ({ id, name, children: libraries.filter((library) => library.id.startsWith(id)) }))
    .filter(({ children }) => children.length);
}

/**
 * Walks down the headings with the same checks at every depth; only the id prefix narrows the
 * targets. The result has the shape of the headings, so child number n belongs to heading number
 * n, and an empty id takes in all targets.
 */
function scoresOf(checks: Check[], { id, children }: Pick<Heading, 'id' | 'children'>): ScoreRow {
  const score = (some: Check[]) => {
    const { rate } = tally(some.flatMap(({ targets }) => targets).filter(({ targetId }) => targetId.startsWith(id)));
    // An undefined rate stays undefined instead of turning into NaN, which keeps "nothing
    // measured" apart from a score of 0. A rate of 0.85 becomes 85.
    return rate && rate * 100;
  };
  return {
    value: score(checks),
    main: score(by(checks, 'main')),
    super: score(by(checks, 'super')),
    party: score(by(checks, 'party')),
    child: children.map((heading) => scoresOf(checks, heading)),
  };
}

export default answers({
  'reports.measurementCompare': ({ enterpriseId, fromDate, toDate, BatchType: batchType }, { site }) => {
    const checks = checksIn(site, { enterpriseId, batchType, fromDate, toDate });
    const figures = (some: Check[]) => {
      const { total, failed, rate } = tally(some);
      // For the two inspection types total_PointNum carries the number of failed points. A missing
      // type becomes NaN, then 0 in the bitwise and, so all points are counted.
      const countsProblems = Number(batchType) & (BatchType.DailyInspection | BatchType.SafetyInspection);
      return { total_PointNum: countsProblems ? failed : total, passRate: rate };
    };
    // The rows form one flat list in which `level` tells them apart: a company with 2 projects
    // gives 1 + 2 × 2 = 5 rows, each project's parties right after the project.
    return companiesOf(enterpriseId).flatMap(({ id, name }): MeasurementCompareRow[] => [
      { level: CompareLevel.Company, enterpriseId: id, enterpriseName: name, ...figures(within(checks, id)) },
      ...projectsIn(site, id).flatMap(({ id: projectId, name: projectName }) => {
        const own = within(checks, projectId);
        // flatMap removes one level only, so the key and value pairs stay whole for
        // Object.fromEntries. Three parties with two pairs each give six keys, and the developer's
        // levels are not told apart here.
        const parties = (['main', 'super', 'party'] as const).flatMap((party) => {
          const { total_PointNum, passRate } = figures(by(own, party));
          return [
            [`${party}Total_PointNum`, total_PointNum],
            [`${party}PassRate`, passRate],
          ];
        });
        return [
          { level: CompareLevel.Project, enterpriseId: id, projectId, projectName, ...figures(own) },
          { level: CompareLevel.Parties, projectId, ...Object.fromEntries(parties) },
        ];
      }),
    ]);
  },

  'reports.querMeasurementCompareV2': (scope, { site }) => {
    // Both get the same scope, so points and problems in a row cover the same range.
    const [checks, problems] = [checksIn(site, scope), problemsIn(site, scope)];
    const totals = ({ id, name }: { id: string; name: string }) => {
      const { total, rate } = tally(within(checks, id));
      const found = within(problems, id);
      return { name, point: total, value: rate, problemNum: found.length, problemCloseNum: closed(found) };
    };
    // Each level is cut anew from the full lists, so a check below a company counts there even if
    // it lies in none of the listed projects.
    return enterpriseTree(scope.enterpriseId).children.map((area) => ({
      ...totals(area),
      children: area.children.map((company) => ({
        ...totals(company),
        children: projectsIn(site, company.id).map((project) => ({
          ...totals(project),
          children: [partyFigures(within(checks, project.id), within(problems, project.id))],
        })),
      })),
    }));
  },

  'reports.regionScoreCompareReport': (
    { enterpriseId, ids = '', fromDate, toDate, Batchtype: batchType },
    { site },
  ) => {
    const checks = checksIn(site, { enterpriseId, batchType, regionIds: ids, fromDate, toDate });
    if (!checks.length) return { list: [], headings: [] };
    const headings = headingsOf(site, checks);
    // One row for each asked id, in the order asked. The root has an empty id, so its value covers
    // all targets and becomes the row's total.
    const list = ids.split(',').map((id) => {
      const { value, ...scores } = scoresOf(within(checks, id), { id: '', children: headings });
      // An id may stand for a region or a company. One that is neither keeps its row, with an
      // empty name.
      const name = site.get(regions).find(id)?.fullName ?? companiesOf(enterpriseId).find((one) => one.id === id)?.name;
      return { ...scores, name: name ?? '', total: value };
    });
    return { list, headings };
  },

  /** Only what is measured has a pass rate: an inspection records nothing but what is wrong. */
  'reports.batchWeakSpotTarget': ({ enterpriseId, BatchType: batchType, RegionIds: regionIds, Limit }, { site }) => {
    // The check stays beside its target, because the library's name and the batch type are read
    // from it after grouping.
    const measured = checksIn(site, { enterpriseId, batchType, regionIds }).flatMap((check) =>
      check.targets
        .filter(({ values }) => values.some((point) => point.values?.length))
        .map((target) => ({ check, target })),
    );
    const items = groupedBy(measured, ({ target }) => target.targetId).map((found) => {
      const [{ check, target }] = found;
      // One tally runs over the target in all checks together, so the rate is not a mean of the
      // checks' rates.
      const { total, burst, rate = 0 } = tally(found.map((one) => one.target));
      const targetName = check.library?.targets.find(({ id }) => id === target.targetId)?.name ?? '';
      return {
        targetName: [check.libraryName, targetName].filter(Boolean).join('-'),
        batchType: check.batchType,
        qualifiedRate: rate,
        popPointRate: burst / total,
      };
    });
    // The lowest rate comes first, and sorting before the cut keeps the worst ones. A missing or
    // zero Limit becomes undefined, with which slice returns the whole list.
    return {
      items: items.sort((one, other) => one.qualifiedRate - other.qualifiedRate).slice(0, Number(Limit) || undefined),
    };
  },
});
